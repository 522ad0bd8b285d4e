#pragma once

#include "core/RenderCamera.h"
#include "engine/ui/Button.h"

class Character;
struct _TABLE_ITEM;

/// Screenshot tool for item icons. Captures armour on a figure, and weapons alone. Reads the item ids from lists in the data
/// folder.
class IconImageGenerate : public Component
{
public:
    Ref<RenderCamera> rendercamera;
    Ref<Button> btnArmor, btnWeapon;

    std::vector<std::string> itemListArmor, itemListWeapon;
    bool isCaptureProcess = false; // true while capturing

    void OnArmor();
    void OnWeapon();

    LAYOUT_FIELDS(rendercamera, btnArmor, btnWeapon)
    LAYOUT_HANDLERS(On(btnArmor, OnArmor), On(btnWeapon, OnWeapon))

protected:
    void started() override;

private:
    using Capture = Task (IconImageGenerate::*)(const _TABLE_ITEM* item);
    void Begin(const std::vector<std::string>& items, Capture capture, const std::string& kind, Vec3 camera);
    Task CaptureAll(std::vector<std::string> items, Capture capture, std::string kind);
    Task CaptureArmor(const _TABLE_ITEM* item);
    Task CaptureWeapon(const _TABLE_ITEM* item);
    void Wear(const _TABLE_ITEM& item);

    Ref<Character> _character;
    int _LoadEquipCount = 0; // number of pending loads
    Ref<GameObject> goWeapon;
};
