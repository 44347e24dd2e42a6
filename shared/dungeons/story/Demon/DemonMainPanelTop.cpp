/*
 * Lists the secret dungeons from FBManager, with buttons to enter one or to invite friends to it,
 * and draws the list again when FBManager reports a change.
 */
#include "host/Texts.h"
#include "schema/FBManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/dungeons/FBRequests.h"

namespace layer {
namespace {

// The secret dungeons: the player goes in, or asks friends to come along.
class SecretPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("DemonMain_Title")},
        {"Dungeons", rows([] { return std::ssize(FBManager::secretDungeons()); }, &SecretPanel::drawDungeon)},
        {"Btn_Quit", press(&SecretPanel::Back)},
    };
  }
  void enable() override { redrawsOn(FBManager::secretDungeonsChanged); }

  void drawDungeon(Node row, int64_t index) {
    // The buttons capture this id and not the index, so a press still means the same dungeon if
    // the list has changed since the row was drawn.
    const int64_t id = FBManager::secretDungeons()[index].m_secretID;
    // A dungeon without a row in the table gets an empty name, and its buttons still work with the
    // id.
    row.child("Name").setText(DungeonBaseNewData.Get(id).orEmpty().DungeonName);
    row.child("Btn_Enter").setText(ScriptCallHost::phrase("DemonMain_Enter"));
    row.child("Btn_Enter").onPress([id] { FBManager::U2GS_EnterSecretCopyMap(id); });
    row.child("Btn_Invite").setText(ScriptCallHost::phrase("DemonMain_Invite"));
    row.child("Btn_Invite").onPress([id] { FBManager::FBFriendsPanel.Open(id); });
  }
};

}  // namespace

SCREEN(FBManager::DemonMainPanelTop, SecretPanel)

}  // namespace layer
