#pragma once

// Couples; mentors and their disciples.

#include "tables/rows/Row.h"

/// Events in the couple calendar. dwDayType 0: each year on the date dwCountValue (100 × month + day). dwDayType 1: on a day
/// counted from today; dwCountValue 1 is today, 2 is tomorrow.
struct _TABLE_COUPLE
{
    uint32_t dwID = 0;
    int32_t dwDayType = 0;    // step kind (0 or 1)
    int32_t dwCountValue = 0; // count (days) of the step
    int32_t dwSkill01 = 0;    // first couple skill
    int32_t dwSkill02 = 0;    // second couple skill
    Term dwDescription;

    FIELDS(dwID, dwDayType, dwCountValue, dwSkill01, dwSkill02, dwDescription)
};

/// Couple levels and the points they need.
struct _TABLE_COUPLE_LEVEL
{
    uint32_t dwID = 0;
    int32_t dwCoupleType = 0;
    int32_t dwCoupleLevel = 0;
    int32_t dwCouplePoint = 0; // points needed for the level
    int32_t dwSkill01 = 0;     // first skill of the level
    int32_t dwSkill02 = 0;     // second skill of the level

    FIELDS(dwID, dwCoupleType, dwCoupleLevel, dwCouplePoint, dwSkill01, dwSkill02)
};

/// Likeability levels of mentors and disciples, with the passive skills gained.
struct _TABLE_TEACHER
{
    uint32_t dwID = 0;
    uint32_t dw_Exp = 0;          // mentor's likeability at which the level ends
    uint32_t dw_sum_exp = 0;      // disciples' total likeability at which the level ends
    Entries<uint32_t> dw_teacher; // values for the mentor
    uint32_t dw_teacher_likeability = 0;
    Entries<uint32_t> dw_student; // values for the disciple
    uint32_t dw_student_likeability = 0;

    FIELDS(dwID, dw_Exp, dw_sum_exp, dw_teacher, dw_teacher_likeability, dw_student, dw_student_likeability)
};
