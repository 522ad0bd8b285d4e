#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/NGUIBehaviour.h"

#include <map>

struct _PACKET_RESPONSE_NICKNAME_COLOR_CHANGE;

/// Chooses the colours of the player's name and of its outline. Colours are six hexadecimal digits here.
class InterNicknameColor : public NGUIBehaviour
{
public:
    int32_t nItemSerial = 0, nCount = 1; // of what pays for it
    int32_t colorType = 0;               // which one the palette sets: 0 the name's, 1 the outline's
    std::string colorForeOld, colorBackOld, colorFore, colorBack;
    std::map<std::string, Ref<Sprite>> dicPalette; // by their colours
    inline static const Vec3 offsetChexkMark{8, 0, 0};

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateColor();

    // ---- For buttons
    void OnTab0() { OnTab(0); }
    void OnTab1() { OnTab(1); }
    void OnChange();
    void OnInit(); // white, with a black outline
    void OnConfirm();

    std::array<Ref<Toggle>, 2> toggleTab;
    Opt<Label> labelColor1; // the name in these colours
    Opt<Label> labelColor2; // and in the usual ones
    Ref<Table> uiTable;
    Template<Sprite> baseColor;
    Ref<GameObject> goForeColor, goBackColor; // on the colours that are chosen
    Opt<GameObject> goChangeMessage;          // while they are others than before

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
