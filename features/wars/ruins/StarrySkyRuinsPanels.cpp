/*
 * Shows the maps of the ruins with today's bosses and finds, and the overlay during a fight there.
 * Panel picks the records of the chosen map out of the overview that covers all maps; FightPanel
 * reads the data of the map where the player is. Pressing a follow button only sends a request,
 * and the row changes after the manager has taken in the answer and emitted the event on which
 * both screens redraw.
 */
#include "config/nameOfMap.h"
#include "core/timeText.h"
#include "features/wars/DamageRanks.h"
#include "features/wars/ruins/StarrySkyRuinsManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/activities/Schedule.h"
#include "shared/dungeons/BossList.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MonsterInfo.h"

namespace layer {

using namespace StarrySkyRuinsManager;
using ScriptCallHost::phrase;

namespace {

// The maps, and the bosses and finds that one of them has today. The player can follow each of these.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("StarrySkyRuinsPanel_Tab")},
        {"Time", says([] { return CommonUI::scheduleText(gate.functionId, true); })},
        {"Maps", copies("Maps/Map", maps, &Panel::drawMap)},
        {"Bosses", copies(
                       "Bosses/Boss", [this] { return onMap(overview().m_boss_list); }, &Panel::drawBoss)},
        {"Finds",
         copies(
             "Finds/Find", [this] { return onMap(overview().m_collection_list); }, &Panel::drawFind)},
        {"Btn_Drops", label("StarrySkyRuinsPanel_Drops"),
         press([] { showDrops(BossHuntManager::StarryRuins); })},
        {"Btn_Enter", label("StarrySkyRuinsPanel_Enter"), press([this] {
           // The check itself tells the player why they can't enter, so nothing more is said here.
           if (DungeonManager::canEnterMapOrSays(shown_.mapId)) DungeonManager::enterOrLeaveMap(shown_.mapId);
         })},
    };
  }
  // The overview of an earlier request is shown until the new one arrives.
  void enable() override {
    redrawsOn(changed);
    send(msg::U2GS_GetHolyRuinsUI{});
  }

  // Takes the list by value because it erases from it: the manager's overview must keep the
  // records of the other maps. It serves bosses and finds alike, as both carry m_map_data_id.
  template <class Record>
  List<Record> onMap(List<Record> all) const {
    erase_if(all, [this](const Record& record) { return record.m_map_data_id != shown_.mapId; });
    return all;
  }
  void drawMap(Node row, int64_t map) {
    row.child("Name").setText(nameOfMap(map));
    row.child("Chosen").setActive(map == shown_.mapId);
    row.child("Followed").setActive(followsAnyOn(map));
    row.onPress(whileHere([this, map] {
      // exchange() stores the new map and returns the old visit, so the comparison still sees
      // where the player was. {map} also sets id to 0, which drops the mark on a boss or find.
      const bool isOther = std::exchange(shown_, {map}).mapId != map;
      redraw();
      // Pressing the map already shown keeps the lists where they are scrolled. For another map
      // they go to the top, after redraw() has filled them with its rows.
      if (!isOther) return;
      for (std::string_view list : {"Bosses", "Finds"}) child(list).scrollTo(0);
    }));
  }
  void drawBoss(Node row, const msg::GS2U_GetHolyRuinsUIRet::Boss_list& boss) {
    row.child("Name").setText(MonsterInfo::nameOf(boss.m_boss_id));
    row.child("Level").setText(phrase("grade", boss.m_level));
    // The parameter hides the enumerator boss, hence its full name.
    drawFollowed(row, StarrySkyRuinsManager::boss, boss.m_boss_id, boss.m_is_attention);
  }
  // Finds are numbered by their place among those of this map, counted from 1: index 0 reads as 1.
  // If the server lists them in another order, the numbers move with it.
  void drawFind(Node row, const msg::GS2U_GetHolyRuinsUIRet::Collection_list& find, int64_t index) {
    row.child("Name").setText(phrase("StarrySkyRuinsPanel_Find", index + 1));
    row.child("High").setActive(isHighGrade(shown_.mapId, find.m_collection_id));
    row.child("High").setText(phrase("StarrySkyRuinsPanel_High"));
    drawFollowed(row, collectable, find.m_collection_id, find.m_is_attention);
  }
  // The button asks for the opposite of what the row shows. The map is copied into the press, so
  // the request names the map for which the row was drawn. The key joins id and follows, and so
  // differs once the mark has changed.
  void drawFollowed(Node row, StarrySkyRuinsManager::Kind kind, int64_t id, bool follows) {
    const Node button = row.child("Btn_Follow");
    button.setText(phrase(follows ? "StarrySkyRuinsPanel_Followed" : "StarrySkyRuinsPanel_Follow"));
    onPressOnceRead(
        button, str(id, follows), [=, map = shown_.mapId] { setFollowed(map, kind, id, !follows); });
    row.child("Chosen").setActive(id == shown_.id);
  }

  RuinsVisit shown_;

 public:
  // Keeps the map shown before if the visit names none, and falls back on the first of the table.
  // With an empty table mapId stays 0 and the lists stay empty.
  void Show(const RuinsVisit& shown) {
    if (shown.mapId) shown_ = shown;
    if (const auto all = maps(); !shown_.mapId && !all.empty()) shown_.mapId = all[0];
  }
};

// The screen over a fight in the ruins.
class FightPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Collected", says([] { return phrase("StarrySkyRuinsBattleUI_Collected", limits().collected); })},
        {"Curse", says([] { return phrase("StarrySkyRuinsBattleUI_Curse", limits().curse); })},
    };
  }
  void enable() override { redrawsOn(changed); }

  // m_revive_time is a point in time, so the time left is counted at each call: 1000 at time 940
  // leaves 60.
  static List<BossList::Boss> bosses() {
    List<BossList::Boss> all;
    for (const auto& boss : ruinsHere().m_boss_list) {
      all.push_back(
          {boss.m_boss_id, boss.m_level, BossList::respawnText(double(boss.m_revive_time) - timer::time()),
           placeOfBoss(DungeonManager::map().id, boss.m_boss_id)});
    }
    return all;
  }

  BossList bosses_{*this, "Bosses", bosses};
  // Uses the common ranking as it is, without a drawing of its own for the player's row.
  RankPage hurt_{*this, "Ranks", rankingOf(ranks)};
};

}  // namespace

SCREEN(StarrySkyRuinsPanel, Panel)
SCREEN(StarrySkyRuinsFightPanel, FightPanel)

}  // namespace layer
