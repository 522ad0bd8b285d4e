#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/NGUIBehaviour.h"

#include <map>

struct _PACKET_RESPONSE_NICKNAME_COLOR_CHANGE;

/// Window for choosing the colours of the player's name and of its outline.
class InterNicknameColor : public NGUIBehaviour
{
public:
    int32_t nItemSerial = 0, nCount = 1; // item that pays for the change
    int32_t colorType = 0;               // colour set by the palette: 0 name, 1 outline
    std::string colorForeOld, colorBackOld, colorFore, colorBack;
    std::map<std::string, Ref<Sprite>> dicPalette; // by colour
    inline static const Vec3 offsetChexkMark{8, 0, 0};

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateColor();

    // ---- Widget handlers
    void OnTab0() { OnTab(0); }
    void OnTab1() { OnTab(1); }
    void OnChange();
    void OnInit(); // resets to white with a black outline
    void OnConfirm();

    std::array<Ref<Toggle>, 2> toggleTab;
    Opt<Label> labelColor1; // preview with the chosen colours
    Opt<Label> labelColor2; // preview with the default colours
    Ref<Table> uiTable;
    Template<Sprite> baseColor;
    Ref<GameObject> goForeColor, goBackColor; // marks on the chosen colours
    Opt<GameObject> goChangeMessage;          // shown while the colours differ from the saved ones

    LAYOUT_FIELDS(toggleTab, labelColor1, labelColor2, uiTable, baseColor, goForeColor, goBackColor, goChangeMessage)
    LAYOUT_HANDLERS(On(toggleTab, OnTab0, OnTab1), OnConfirm, OnInit)

protected:
    void created() override;
    void started() override;

private:
    void OnTab(int32_t type);
    void TakeColors(const Held<_PACKET_RESPONSE_NICKNAME_COLOR_CHANGE>& reply);
    void ShowMark(const Ref<GameObject>& mark, int32_t type, const std::string& color);
};
