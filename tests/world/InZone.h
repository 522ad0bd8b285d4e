#pragma once

#include "../features/Playing.h"
#include "../server/PlainClient.h"
#include "core/UserSetting.h"
#include "engine/Camera.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRoot.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "ui/MessageBox.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"

/// Fixture with a new character in its first zone. Pets are not summoned automatically.
class InZone : public Playing
{
protected:
    const Ref<EntityMgr> entities = EntityMgr::instance();
    using PlainClient = server::PlainClient;

    InZone()
    {
        GameData::userSetting.autoSummon = false;
        SceneChanger::Inst()->ChangeScene(player.record.Pos.nZone);
        EXPECT_TRUE(waitFor([this] { return hasArrived(); }));
        run(0.2); // until the periodic updates have run
    }

    static bool waitFor(const std::function<bool()>& condition, double seconds = 60)
    {
        return Pilot::until(condition, seconds);
    }
    /// Whether the character is in its zone and the loading window is closed. Also closes the attendance window.
    bool hasArrived() const
    {
        Pilot::closeGreeting();
        return player.isInZone && entities->_MyChar && SceneChanger::Inst()->loadingDone &&
               !NGUIManager::instance()->IsLoadedActive(NGType::Loading);
    }
    /// Touches the screen at this point of the world.
    static void touch(Vec3 point, double seconds = 0.2)
    {
        const auto pixel = Camera::main()->toScreen(point);
        ASSERT_TRUE(pixel);
        ASSERT_FALSE(Touch::objectAt(*pixel)) << "covered by a window: " << Touch::objectAt(*pixel)->name;
        Finger finger;
        finger.pressAt(UIRoot::find()->fromPixels(*pixel));
        run(seconds);
        finger.release();
        run(0.2);
    }
    static void returnToCharacters()
    {
        Pilot::closeGreeting();
        MessageBox::Inst(); // exists since the lobby, in the game
        const auto windows = NGUIManager::instance();
        windows->PushHideUI(NGType::Setting, {NGType::Revive}); // a dead character could not open the settings
        windows->GetUI(NGType::Setting, true)->OnOpen();
        Pilot::press("InterSetting.btnSelectWnd");
        Pilot::press("MessagePopup.buttonDatas1.button"); // confirms
        run(0.1);
    }
    /// Returns to the character selection, and enters again. The client then reloads the character's data.
    void enterAgain() const
    {
        const std::string start = "InterCharacterSelect.viewselectchar.btnStart";
        returnToCharacters();
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(Pilot::find(start)); }));
        Pilot::press(start);
        ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
        run(1);
    }
    /// Returns the client's character of player `other`, or null while none is loaded.
    Ref<EntityPlayer> figureOf(const server::Player& other) const
    {
        return entities->FindPlayer(other.record.dwPlayerID);
    }
};

/// Fixture with a second player, Mei, whom the test controls through a PlainClient.
class WithMei : public InZone
{
protected:
    PlainClient client{service};
    server::Player& mei = client.enter("Mei");
    const Ref<EntityMyself> own = entities->_MyChar;
};
