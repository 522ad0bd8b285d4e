#pragma once

#include "core/RenderCamera.h"
#include "engine/ui/Button.h"

class Character;
struct _TABLE_ITEM;

/// A tool for those who draw icons: takes pictures of items, one after the other. Armour is worn, and seen from ahead and
/// from the side; a weapon is seen alone. Which ones, say two lists in the data folder: one number of an item on each line.
class IconImageGenerate : public Component
{
public:
    Ref<RenderCamera> rendercamera;
    Ref<Button> btnArmor, btnWeapon;

    std::vector<std::string> itemListArmor, itemListWeapon;
    bool isCaptureProcess = false; // pictures are being taken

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
    int _LoadEquipCount = 0; // what is on its way
    Ref<GameObject> goWeapon;
};
