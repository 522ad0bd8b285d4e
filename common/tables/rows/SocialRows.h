#pragma once

// Couples; mentors and their disciples.

#include "tables/rows/Row.h"

/// Events in the couple calendar. dwDayType 0: each year on the date dwCountValue (100 × month + day). dwDayType 1: on a day
/// counted from today; dwCountValue 1 is today, 2 is tomorrow.
struct _TABLE_COUPLE
{
    uint32_t dwID = 0;
    int32_t dwDayType = 0;
    int32_t dwCountValue = 0;
    int32_t dwSkill01 = 0; // unused
    int32_t dwSkill02 = 0; // unused
    Term dwDescription;

    FIELDS(dwID, dwDayType, dwCountValue, dwSkill01, dwSkill02, dwDescription)
};

/// Couple levels and the points they need.
struct _TABLE_COUPLE_LEVEL
{
    uint32_t dwID = 0;
    int32_t dwCoupleType = 0;  // unused
    int32_t dwCoupleLevel = 0; // unused
    int32_t dwCouplePoint = 0; // points needed for the level
    int32_t dwSkill01 = 0;     // passive skill of the level; its abilities have the same id (_TABLE_PASSIVE_ABILITY)
    int32_t dwSkill02 = 0;     // unused

    FIELDS(dwID, dwCoupleType, dwCoupleLevel, dwCouplePoint, dwSkill01, dwSkill02)
};

/// Likeability levels of mentors and disciples, with the passive skills gained.
struct _TABLE_TEACHER
{
    uint32_t dwID = 0;
    uint32_t dw_Exp = 0;          // mentor's likeability at which the level ends
    uint32_t dw_sum_exp = 0;      // disciples' total likeability at which the level ends
    Entries<uint32_t> dw_teacher; // passive skills of the mentor (_TABLE_PASSIVE)
    uint32_t dw_teacher_likeability = 0;
    Entries<uint32_t> dw_student; // passive skills of each disciple (_TABLE_PASSIVE)
    uint32_t dw_student_likeability = 0;

    FIELDS(dwID, dw_Exp, dw_sum_exp, dw_teacher, dw_teacher_likeability, dw_student, dw_student_likeability)
};
