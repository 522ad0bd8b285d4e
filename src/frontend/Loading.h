#pragma once

#include "ui/NGUIBehaviour.h"

/// Covers the change to another scene with one of several pictures.
class Loading : public NGUIBehaviour
{
public:
    std::vector<std::string> m_List; // the pictures, as templates

    void SetProgress(float) {}
    void OnOpen() override;
    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(m_List)
};
