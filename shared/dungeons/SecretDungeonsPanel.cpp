/*
 * Draws a row for each secret dungeon that DungeonManager lists, with one button to enter and one
 * to invite friends. The panel keeps no data of its own: the row count and the entry at each index
 * are read from the manager, and secretDungeonsChanged has them drawn again.
 */
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonRequests.h"

namespace layer {
namespace {

// The secret dungeons: the player goes in, or asks friends to come along.
class DungeonsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("DemonMain_Title")},
        {"Dungeons",
         rows([] { return std::ssize(DungeonManager::secretDungeons()); }, &DungeonsPanel::drawDungeon)},
        {"Btn_Quit", press(&DungeonsPanel::Back)},
    };
  }
  void enable() override { redrawsOn(DungeonManager::secretDungeonsChanged); }

  void drawDungeon(Node row, int64_t index) {
    const int64_t id = DungeonManager::secretDungeons()[index].m_secretID;
    row.child("Name").setText(DungeonBaseNewData.Get(id).orEmpty().DungeonName);
    row.child("Btn_Enter").setText(ScriptCallHost::phrase("DemonMain_Enter"));
    // Both handlers hold the dungeon's id and not its index, which could stand for another dungeon
    // after the list has changed.
    row.child("Btn_Enter").onPress([id] { DungeonManager::enterSecretDungeon(id); });
    row.child("Btn_Invite").setText(ScriptCallHost::phrase("DemonMain_Invite"));
    row.child("Btn_Invite").onPress([id] { DungeonManager::SecretDungeonFriendsPanel.Open(id); });
  }
};

}  // namespace

SCREEN(DungeonManager::SecretDungeonsPanel, DungeonsPanel)

}  // namespace layer
