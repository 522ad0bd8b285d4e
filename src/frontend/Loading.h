#pragma once

#include "ui/NGUIBehaviour.h"

/// Loading screen with a random picture, shown while a zone loads.
class Loading : public NGUIBehaviour
{
public:
    std::vector<std::string> m_List; // template paths of the pictures

    void SetProgress(float) {}
    void OnOpen() override;
    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(m_List)
};
