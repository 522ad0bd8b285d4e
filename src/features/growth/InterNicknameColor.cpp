/*
 * Lets the player pick a name colour and an outline colour from a palette built out of a table,
 * and asks the server to apply them. Colours are kept as hexadecimal text, which is at once the
 * palette's key, the state that is compared and the value that is sent. Opening the window loads
 * the character's saved pair into both the current and the old texts; the palette and the reset
 * button alter only the current ones, then call UpdateColor to redraw the preview and the marks.
 * The character's record changes only when the reply arrives, and then the window closes.
 */
#include "features/growth/InterNicknameColor.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Player.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/Row.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

#include <charconv>

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterNicknameColor.prefab", InterNicknameColor)

/// Normalizes a colour for comparison.
std::string tidied(std::string_view color)
{
    // Two spellings of one colour must give the same palette key: "FF00AA" followed by a zero
    // character becomes "ff00aa".
    std::string text(trimmed(color));
    std::erase(text, '\0');
    // The parameter is unsigned because std::tolower is undefined for negative values.
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return text;
}

// Reads hexadecimal RGB. The whole text must be digits: "ff00zz" is refused although "ff00" could
// be read, and so are an empty text, a "0x" prefix and a number above 32 bits.
std::optional<Color> colorOf(const std::string& text)
{
    uint32_t rgb = 0;
    const char* const end = text.data() + text.size();
    const auto read = std::from_chars(text.data(), end, rgb, 16);
    if (text.empty() || read.ec != std::errc() || read.ptr != end) return std::nullopt;
    return UICommon::ColorRGB(rgb, 1);
}

// Null while the player's character does not exist, so callers test the result each time.
Held<_CREATURE_PC> ownRecord()
{
    const auto own = EntityMgr::instance()->_MyChar;
    return own ? own->info : nullptr;
}
} // namespace

// ---- Window

void InterNicknameColor::created()
{
    NGUIBehaviour::created();
    for (const auto& mark : {goForeColor, goBackColor}) {
        // As siblings of the table, the marks are not among the children that started() clears and
        // lays out.
        mark->setParent(uiTable->object()->parent(), false); // scrolls with the palette
        mark->setActive(false);
    }
}

void InterNicknameColor::started()
{
    UICommon::DestroyActiveChild(uiTable->object());
    const auto tables = TableManager::instance();
    for (const _TABLE_NAMECOLOR* row : tables->Query("dwID != 0", tables->mTableNamecolor)) {
        const std::string key = tidied(row->szText);
        const auto swatch = baseColor.copy(uiTable->object());
        const auto button = swatch->object()->get<Button>();
        // The button's normal colour is also the data that OnChange reads back, so a click needs
        // no link to the row.
        button->setColors(colorOf(key).value_or(Color()));
        button->onClick.add({this, &InterNicknameColor::OnChange});
        // If two rows have the same colour, both swatches appear, but emplace keeps the first, and
        // the mark goes there.
        dicPalette.emplace(key, swatch);
    }
    uiTable->reposition();
    // Comes after reposition(), because ShowMark copies the positions of the swatches. An earlier
    // call would have found the palette empty.
    UpdateColor();
}

void InterNicknameColor::OnOpen()
{
    NGUIBehaviour::OnOpen();
    const auto own = ownRecord();
    const std::string name = own ? own->szName.str() : "";
    for (const auto& label : {labelColor1, labelColor2})
        label->setText(StringMng::Format(TableHelper::GetString(557), "[" + name + "]"));
    colorType = 0;
    toggleTab[0]->setValue(true);
    colorFore = own ? tidied(own->szNickNameColor.view()) : "";
    colorBack = own ? tidied(own->szNickNameLineColor.view()) : "";
    // The two colours fall back together: a readable name colour is dropped too if the outline
    // colour is empty or unreadable.
    if (!colorOf(colorFore) || !colorOf(colorBack)) {
        colorFore = GameData::colorWhiteText;
        colorBack = GameData::colorBlackText;
    }
    // Copied after the fallback, so the window opens with no change pending even when the defaults
    // were used.
    colorForeOld = colorFore;
    colorBackOld = colorBack;
    UpdateColor();
}

void InterNicknameColor::OnClose(bool)
{
    NGUIBehaviour::OnClose(false);
    EnableNGUIDestroy(60);
}

void InterNicknameColor::UpdateColor()
{
    goChangeMessage->setActive(colorFore != colorForeOld || colorBack != colorBackOld);
    // A text that cannot be read leaves the preview as it was.
    if (const auto color = colorOf(colorFore)) labelColor1->setColor(*color);
    if (const auto color = colorOf(colorBack)) labelColor1->setEffectColor(*color);
    ShowMark(goForeColor, 0, colorFore);
    ShowMark(goBackColor, 1, colorBack);
}

void InterNicknameColor::ShowMark(const Ref<GameObject>& mark, int32_t type, const std::string& color)
{
    const auto swatch = dicPalette.find(color);
    // Only the mark of the current tab can show, and only if its colour is in the palette.
    mark->setActive(colorType == type && swatch != dicPalette.end());
    if (swatch == dicPalette.end()) return;
    mark->setWorldPosition(swatch->second->object()->worldPosition());
    // The offset is in local units and must follow the world placement, which would otherwise
    // overwrite it.
    mark->setPosition(mark->position() + offsetChexkMark);
}

// ---- Widget handlers

void InterNicknameColor::OnTab(int32_t type)
{
    // Only the tab that is now on may set the type; a call from a tab going off is ignored.
    if (!Toggle::current()->value()) return;
    colorType = type;
    UpdateColor();
}

void InterNicknameColor::OnChange()
{
    // The text must have the same form as the palette's keys, or ShowMark finds no swatch.
    const std::string color = UICommon::ColorCode(Button::current()->color(Control::State::Normal));
    (colorType == 0 ? colorFore : colorBack) = color;
    UpdateColor();
}

void InterNicknameColor::OnInit()
{
    colorFore = GameData::colorWhiteText;
    colorBack = GameData::colorBlackText;
    UpdateColor();
}

void InterNicknameColor::OnConfirm()
{
    // An unchanged pair ends here with a message, so no request is sent for it.
    if (colorFore == colorForeOld && colorBack == colorBackOld) return MessageBox::Set(TableHelper::GetString(847));
    const auto changed = [this](const auto& reply) { TakeColors(reply); };
    packets().Send_ReqNicknameColorChange(covered(this, changed), nItemSerial, nCount, colorFore, colorBack);
}

void InterNicknameColor::TakeColors(const Held<_PACKET_RESPONSE_NICKNAME_COLOR_CHANGE>& reply)
{
    // Stores the colours from the reply, not the chosen ones. The character is looked up again
    // because it may have gone since the request.
    if (const auto own = ownRecord()) {
        own->szNickNameColor = tidied(reply->szNickNameColor.view());
        own->szNickNameLineColor = tidied(reply->szNickNameLineColor.view());
    }
    UpdateItemData(user(), reply->ItemData);
    if (const auto own = EntityMgr::instance()->_MyChar) own->UpdateNameColor();
    OnClose(false);
}
