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

/// The new character stands in its first zone, alone: its companion waits until it is called.
///
///     PlainClient mei(service);
///     mei.enter("Mei");                                  // another player, who only speaks packets
///     ASSERT_TRUE(waitFor([&] { return others() == 1; }));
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
        run(0.2); // until those have looked whose turn it is then
    }

    static bool waitFor(const std::function<bool()>& condition, double seconds = 60)
    {
        return Pilot::until(condition, seconds);
    }
    /// With nothing in front of the field.
    bool hasArrived() const
    {
        Pilot::closeGreeting();
        return player.isInZone && entities->_MyChar && SceneChanger::Inst()->loadingDone &&
               !NGUIManager::instance()->IsLoadedActive(NGType::Loading);
    }
    /// A finger on this point of the world.
    static void touch(Vec3 point, double seconds = 0.2)
    {
        const auto pixel = Camera::main()->toScreen(point);
        ASSERT_TRUE(pixel);
        ASSERT_FALSE(Touch::objectAt(*pixel)) << "a window is in the way: " << Touch::objectAt(*pixel)->name;
        Finger finger;
        finger.pressAt(UIRoot::find()->fromPixels(*pixel));
        run(seconds);
        finger.release();
        run(0.2);
    }
    static void returnToCharacters()
    {
        Pilot::closeGreeting();
        MessageBox::Inst(); // the lobby has made it
        const auto windows = NGUIManager::instance();
        windows->PushHideUI(NGType::Setting, {NGType::Revive}); // who is dead would have to start the client again
        windows->GetUI(NGType::Setting, true)->OnOpen();
        Pilot::press("InterSetting.btnSelectWnd");
        Pilot::press("MessagePopup.buttonDatas1.button"); // yes
        run(0.1);
    }
    /// With the same character. The client then knows all that the service has of it.
    void enterAgain() const
    {
        const std::string start = "InterCharacterSelect.viewselectchar.btnStart";
        returnToCharacters();
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(Pilot::find(start)); }));
        Pilot::press(start);
        ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
        run(1);
    }
    /// The figure of this player, once it is there.
    Ref<EntityPlayer> figureOf(const server::Player& other) const
    {
        return entities->FindPlayer(other.record.dwPlayerID);
    }
};

/// Mei stands there, too: another player, who only speaks packets.
class WithMei : public InZone
{
protected:
    PlainClient client{service};
    server::Player& mei = client.enter("Mei");
    const Ref<EntityMyself> own = entities->_MyChar;
};
