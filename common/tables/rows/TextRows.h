#pragma once

// Texts by number, error texts, emoticons, banned words, speech bubbles and voices.

#include "tables/rows/Row.h"

/// Interface texts by number.
struct _TABLE_String
{
    uint32_t dwIndex = 0;
    Term szText;

    std::string Text() const { return szText.text(); }

    FIELDS(dwIndex, szText)
};

/// Messages for error codes and for server notices. The key is the absolute value of the error code, or the number of the
/// notice.
struct _TABLE_ERRORMESSAGE
{
    uint32_t dwID = 0;
    Term szText;
    // 0 message box; 1 only in the log; 2 message box that runs the caller's callback when it closes;
    // 3 notice in the chat; 4 message on the screen; 5 text that scrolls across the screen
    int32_t dwShowType = 0;

    std::string Text() const { return szText.text(); }

    FIELDS(dwID, szText, dwShowType)
};

struct _TABLE_Emoticon
{
    int32_t dwID = 0;
    Term szKeyName;
    // hexadecimal Unicode code point of the emoticon, possibly with whitespace around it
    std::string szIcon;
    int32_t dwType = 0; // unused

    std::string KeyName() const { return szKeyName.text(); }

    FIELDS(dwID, szKeyName, szIcon, dwType)
};

/// Words banned in names, in chat, or in both.
struct _TABLE_BANNED_WORD
{
    uint32_t dwID = 0;
    std::string szWord;
    uint32_t dwType = 0;    // 1 = in names; 2 = in the chat; 3 = in both
    uint32_t dwCulture = 0; // must be 2: the client ignores other words

    FIELDS(dwID, szWord, dwType, dwCulture)
};

/// Lists of up to three texts for a creature's speech bubble.
struct _TABLE_BUBBLE_SAY
{
    int32_t dwID = 0;
    int32_t dwShowTime = 0; // unused: see dwBubbleIntervalTime of _TABLE_CREATURE
    int32_t dwSay01 = 0;    // first text (_TABLE_BUBBLE_SAY_STRING row)
    int32_t dwSay02 = 0;
    int32_t dwSay03 = 0;

    FIELDS(dwID, dwShowTime, dwSay01, dwSay02, dwSay03)
};

/// Texts of speech bubbles.
struct _TABLE_BUBBLE_SAY_STRING
{
    int32_t dwID = 0;
    int32_t dwShapeType = 0; // bubble shape: 1 normal; 2 loud; 3 quiet
    Term szMessage;

    std::string Message() const { return szMessage.text(); }

    FIELDS(dwID, dwShapeType, szMessage)
};

/// Voice files.
struct _TABLE_SOUND
{
    int32_t dwID = 0;
    // path of the voice file below "Sounds", without ".wav"
    std::string szSoundPath;

    FIELDS(dwID, szSoundPath)
};

/// Lists of up to three voice files for a creature.
struct _TABLE_SOUND_LIST
{
    int32_t dwID = 0;
    int32_t dwSnd01 = 0; // first voice row (_TABLE_SOUND)
    int32_t dwSnd02 = 0; // second voice row
    int32_t dwSnd03 = 0; // third voice row

    FIELDS(dwID, dwSnd01, dwSnd02, dwSnd03)
};
