/*
 * Fills the cells that lists of dungeons show, and opens the player's own screens. Both cell
 * functions join the dungeon's table row with what the player has reached, then set the parts of
 * the cell by their names. A press on an elite cell stores the choice in StoryDungeonManager and
 * raises an event, while a press on a team cell leaves the dungeon in the marks of DungeonManager
 * and opens the team screen.
 */
#include "config/MapAi.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonRewards.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/models/ModelManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DungeonWays {

Node addEliteDungeon(int64_t dungeonId, Node grid) {
  const bool isChosen = dungeonId == StoryDungeonManager::chosenElite(),
             isLit = isChosen || StoryDungeonManager::isConquered(dungeonId);
  const std::string name = str(dungeonId);
  // The grid keeps at most one cell, named after its dungeon's id: cells with another name go, and
  // one with the same name stays if its look still fits.
  for (Node old : grid.children()) {
    // A cell that was lit for being chosen is made anew: nothing takes the light from it.
    const bool wasChosen = old.child("Task").isActiveSelf();
    if (old.name() == name && (isLit || !wasChosen)) continue;
    // The effects under the box are given back to ModelManager first, while the cell that holds
    // them still exists.
    for (Node effect : old.child("box").children()) ModelManager::destroyVFXModel(effect);
    old.destroy();
  }
  const auto& row = DungeonBaseNewData.Get(dungeonId).orEmpty();
  // Odd ids take the prefab that ends in 1, even ones that in 2: dungeon 7 gets m_Eliteprefabs1.
  Node cell =
      Prefabs::loadOnce(grid, name, str("UI/Prefabs/CommonUI/m_Eliteprefabs", dungeonId % 2 ? "1" : "2"));

  const bool isBoss = !row.MonsterShow.empty();
  const auto reward = StoryDungeonManager::conquestReward(dungeonId);
  Node box = cell.child("box"), boss = cell.child("bossImage");
  // The first digit tells a boss from an ordinary dungeon, the second whether the reward is ready:
  // a boss with a ready reward shows RW_Baoxiang43, an ordinary dungeon without one RW_Baoxiang31.
  box.setSprite(
      str("CityTextures/RW_Baoxiang", isBoss ? "4" : "3", reward == StoryDungeonManager::ready ? "3" : "1"));
  box.setActive(reward != StoryDungeonManager::taken);
  boss.setActive(isBoss);
  if (isLit) {
    cell.setTexture("UI/Atlas/Sprites/JYFB_BT2");
    boss.setColor({});
  }
  cell.child("men").setActive(reward != StoryDungeonManager::closed);
  cell.child("name").setText(row.DungeonName);
  // The first dungeon of the first elite chapter alone shows this part; if the chapter has no row
  // or an empty list, no cell does.
  const auto& first = DungeonChapterData.Get(key(MapAi::eliteDungeon, 1)).orEmpty().DunInitID;
  cell.child("dizuo").setActive(!first.empty() && first[0] == dungeonId);
  cell.child("Task").setActive(isChosen);
  // The press itself redraws nothing: the light moves once a listener of `changed` calls
  // addEliteDungeon() again.
  cell.child("Image").onPress([dungeonId] {
    StoryDungeonManager::chosenElite() = dungeonId;
    eventHub::emit(StoryDungeonManager::changed);
  });
  return cell;
}

void showTeamDungeon(int64_t dungeonId, Node cell) {
  const auto& row = DungeonBaseNewData.Get(dungeonId).orEmpty();
  const EntryConditions asked = entryConditions(row);
  // A 0 asks for no earlier dungeon. A missing dungeon is told before a missing level: at level
  // 45, a reached dungeon that asks for 50 names the 50, an unreached one names the dungeon to do
  // first.
  const bool isReached = asked.dungeon == 0 || countsAsDone(asked.dungeon),
             isOpen = isReached && asked.level <= PlayerInfo::me().level;
  const std::string text =
      isOpen      ? phrase("点击进入")
      : isReached ? phrase("ZDFB_KQDJ", asked.level)
                  : phrase("TeamOpenCondition3", DungeonBaseNewData.Get(asked.dungeon).orEmpty().DungeonName);

  cell.child("name/Text").setText(row.DungeonName);
  Node icon = cell.child("icon"), state = cell.child("grade/Text"), button = cell.child("Button");
  icon.setSprite("UI/Atlas/Sprites/TeamDungeonTextures/" + row.TeamPicture);
  icon.setGrey(!isOpen);
  state.setText(text);
  state.setActive(!isOpen);
  button.setActive(isOpen);
  // The screen is opened with a way back only, so the dungeon travels in the mark, which has to be
  // set before Open().
  button.onPress([dungeonId] {
    DungeonManager::marks().lastTeamDungeon = dungeonId;
    TeamDungeonsPanel.Open(wayBackFrom(TeamDungeonsPanel.name));
  });
  cell.child("lock").setActive(!isOpen);

  const auto& dungeons = StoryDungeonManager::teamDungeons();
  // An entry in the list is not enough: the dungeon counts as passed once it has a best time above
  // 0.
  cell.child("passed").setActive(std::ranges::any_of(dungeons, [&](const msg::DungeonProgress& dungeon) {
    return dungeon.m_dungeonID == dungeonId && dungeon.m_bestTime > 0;
  }));
  constexpr int64_t most = 3;
  List<ItemCellData> drops = shownItems(row);
  // Shortens only: without the check, resize() would fill up a list of two with an empty third
  // item.
  if (drops.size() > most) drops.resize(most);
  showItemCells(cell.child("drop"), drops);
}

void openPlayer() { BagMainPanel.Open(); }
void openEquipment() { openWornEquipment(); }
using namespace EquipScreens;
void openCareers(Callback<> back) { openCareerPage(careersPage, true, std::move(back)); }
void openSkills(Callback<> back) { openCareerPage(skillsPage, true, std::move(back)); }
void openFashions(Callback<> back) { openCareerPage(fashionPage, true, std::move(back)); }
void openCloaks(Callback<> back, int64_t career) { openCareerPage(cloakPage, true, std::move(back), career); }

}  // namespace DungeonWays
}  // namespace layer
