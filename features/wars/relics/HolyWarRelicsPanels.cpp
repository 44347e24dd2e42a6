/*
 * Draws the floors of the relics with their needs and bosses, the overlay during a fight, and the
 * player's limits. The panels keep no copy of the server's data: they read floors(), bossesOn(),
 * ranks() and limits() as they draw, and redraw on the event named by changed. The state held here
 * is the floor and boss chosen in Panel, which Show() and choose() set and the controls read.
 * Entering a floor, walking to the altar and showing drops are left to the managers.
 */
#include "config/nameOfMap.h"
#include "core/lookUp.h"
#include "core/timeText.h"
#include "features/guild/help/SOSManager.h"
#include "features/wars/DamageRanks.h"
#include "features/wars/relics/HolyWarRelicsManagerPrivate.h"
#include "features/wars/ruins/StarrySkyRuinsManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/BossList.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MonsterInfo.h"

namespace layer {

using namespace HolyWarRelicsManager;
using ScriptCallHost::phrase;

namespace {

// Panel and LimitsPanel share this and curseText(), so both word the figures alike.
std::string rewardsText() {
  return phrase("HolyWarRelicsPanel_Awards", limits().rewards, limits().mostRewards);
}
std::string curseText() { return phrase("HolyWarRelicsPanel_Curse", limits().curse, limits().mostCurse); }

// The floors, what each asks for, and the bosses of one.
class Panel final : public PanelScript {
  // The functions that capture this read shown_ when they run, not when the table is built, so
  // choose() has only to set it and redraw.
  Controls controls() override {
    return {
        {"Title", label("HolyWarRelicsPanel_Tab")},
        {"Floors", copies(
                       "Floors/Floor", [] { return HolyWarRelicData.rows(); }, &Panel::drawFloor)},
        {"Needs", saysInLine([this] { return needsText(shown_.mapId); })},
        {"Bosses", live(copies(
                       "Bosses/Boss", [this] { return bossesOn(shown_.mapId); }, &Panel::drawBoss))},
        {"Boxes", says([this] {
           // Each entry of m_box_list stands for one box: with entries for floors A, A and B,
           // floor A shows 2.
           return phrase(
               "HolyWarRelicsPanel_Boxes",
               std::ranges::count(floors().m_box_list, shown_.mapId, &msg::RelicBox::m_map_data_id));
         })},
        {"Awards", says(rewardsText)},
        {"Curse", says(curseText)},
        {"Resets", showsWhile([] { return !curseResetTimes().empty(); }),
         says([] { return phrase("HolyWarRelicsPanel_Resets", curseResetTimes()); })},
        {"Altar", showsWhile([] { return altarHours(timer::timeOfDay()).has_value(); }),
         live(says(&Panel::altar))},
        {"Btn_Drops", label("StarrySkyRuinsPanel_Drops"),
         press([] { StarrySkyRuinsManager::showDrops(BossHuntManager::HolyWarRelics); })},
        {"Btn_Enter", label("HolyWarRelicsPanel_Enter"),
         press([this] { HolyWarRelicsManager::enter(shown_.mapId, shown_.bossId); })},
    };
  }
  void enable() override {
    // Asks anew whenever the screen is enabled. Until the server has told of a floor's bosses,
    // bossesOn() fills the list from the table.
    redrawsOn(changed);
    send(msg::U2GS_GetHolyWarUI{});
  }

  void drawFloor(Node row, const HolyWarRelicRow& floor) {
    row.child("Name").setText(nameOfMap(floor.ID));
    row.child("Chosen").setActive(floor.ID == shown_.mapId);
    row.setGrey(!areMet(needsOf(floor.ID)));
    // {id} leaves bossId at 0, so a boss chosen on one floor is never passed to Btn_Enter together
    // with another floor.
    row.onPress(whileHere([this, id = floor.ID] { choose({id}); }));
  }
  void drawBoss(Node row, const msg::RelicBoss& boss) {
    row.child("Name").setText(MonsterInfo::nameOf(boss.m_boss_id));
    // Level 0 means that none is known, and the text is emptied instead of showing a grade of 0.
    row.child("Level").setText(boss.m_level ? phrase("grade", boss.m_level) : "");
    row.child("State").setText(stateText(boss));
    row.child("Chosen").setActive(boss.m_boss_id == shown_.bossId);
    // A second press on the chosen boss takes the choice back: bossId becomes 0, and Btn_Enter
    // then leads to the floor alone.
    row.onPress(
        whileHere([this, id = boss.m_boss_id] { choose({shown_.mapId, shown_.bossId == id ? 0 : id}); }));
  }
  // Needs altarHours() to have a value, which is the condition under which the Altar control is
  // shown. A start tomorrow has a day's seconds added: 20:00 comes as 72000 + 86400 = 158400,
  // which is later than any now, and the remainder by 86400 turns it back into 72000 for the
  // clock.
  std::string altar() {
    const int64_t now = timer::timeOfDay();
    const auto hours = *altarHours(now);
    return hours.start <= now
               ? phrase("HolyWarRelicsPanel_AltarNow")
               : phrase("HolyWarRelicsPanel_Altar", timer::clockText(double(hours.start % 86400)));
  }
  void choose(RelicsVisit shown) {
    shown_ = shown;
    redraw();
  }

  RelicsVisit shown_;

 public:
  // A visit without a map keeps the floor shown before. If there is none, the loop takes the first
  // row whatever it asks for, then each later row whose needs are met, so the last such row wins.
  // With floors 1, 2 and 3 of which 1 and 2 are met, it ends at 2; with none met, it stays at 1.
  // This counts on the table listing the floors from the top down.
  void Show(const RelicsVisit& shown) {
    if (shown.mapId) shown_ = shown;
    if (shown_.mapId) return;
    for (const auto& floor : HolyWarRelicData.rows())  // the deepest that lets the player in
      if (!shown_.mapId || areMet(needsOf(floor.ID))) shown_.mapId = floor.ID;
  }
};

// The screen over the fight: the floor's bosses, the damage that players
// do to the current one, and the altar.
class FightPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Altar", showsWhile([] { return bool(altar()); }),
         says([] { return phrase("HolyWarRelicsBattleUI_Altar", altar()->m_server_id); }),
         press(walkToAltar)},
        {"AltarSoon", live(showsWhile([] { return secondsToAltarFight() > 0; })), live(says([] {
           return phrase(
               "HolyWarRelicsBattleUI_AltarSoon", timer::countdownText(double(secondsToAltarFight())));
         })),
         pressableWhile(mayBeHere), press(walkToAltar)},
        {"Left/Bg/HurtPanel/Self/Helper", showsWhile(SOSManager::isAwayToHelp),
         label("HolyWarRelicsBattleUI_Helps")},
    };
  }
  void enable() override { redrawsOn(changed); }

  // Goes by the floor where the player is, not by one chosen in Panel.
  static LookupResult<msg::RelicAltar> altarHere() {
    return lookUp(floors().m_chancel_list, DungeonManager::map().id, &msg::RelicAltar::m_map_data_id);
  }
  static LookupResult<msg::RelicAltar> altar() {  // this floor's, while servers fight over it
    // Any state but 1 is treated like a missing altar, which hides the Altar row. mayBeHere()
    // ignores the state, so AltarSoon can be pressed before the fight begins.
    const auto altar = altarHere();
    return altar && altar->m_state == 1 ? altar : nullptr;
  }
  // This floor has the altar, or the server hasn't told which floor has it.
  static bool mayBeHere() { return altarHere() || floors().m_chancel_list.empty(); }
  static List<BossList::Boss> bosses() {
    List<BossList::Boss> all;
    const int64_t floor = DungeonManager::map().id;
    // stateText() is worked out at each call, so the texts are as fresh as the last time the list
    // was asked for.
    for (const auto& boss : bossesOn(floor))
      all.push_back({boss.m_boss_id, boss.m_level, stateText(boss), placeOf(floor, boss.m_boss_id)});
    return all;
  }

  static RankPage::Definition hurtRanking() {
    RankPage::Definition ranking = rankingOf(ranks);
    ranking.drawMine = [](Node row, const Ranker& mine) {
      double most = 0;
      // The player's bar is measured against the highest damage in the list: 300 of their own
      // against 1200 fills a quarter. The list is searched for its maximum, so its order doesn't
      // matter. An empty list gives 0 instead of a division by zero, and min() holds the bar at
      // full if the player's amount exceeds the list's.
      for (const auto& fighter : ranks().m_rank_list) most = std::max(most, double(fighter.m_damage));
      row.setValue(most > 0 ? std::min(mine.amount / most, 1.0) : 0);
      row.child("Name").setText(Markup::safe(mine.name));
      row.child("Damage").setText(mine.values[0]);
      showPlace(row, mine.rank, usualMedals, "", "Rank/Image");
    };
    return ranking;
  }

  // bosses is handed over as a function, but hurtRanking() is called once, when the panel is
  // built. Its drawMine therefore reads ranks() itself at each draw.
  BossList bosses_{*this, "Bosses", bosses};
  RankPage hurt_{*this, "Left/Bg/HurtPanel", hurtRanking()};
};

// Beside that: how much curse the player bears, and how many rewards they have had today.
class LimitsPanel final : public PanelScript {
  Controls controls() override { return {{"Curse", says(curseText)}, {"Awards", says(rewardsText)}}; }
  void enable() override { redrawsOn(changed); }
};

}  // namespace

// Ties the Screen constants of the private header to the classes that run them.
SCREEN(HolyWarRelicsPanel, Panel)
SCREEN(HolyWarRelicsFightPanel, FightPanel)
SCREEN(HolyWarRelicsLimitsPanel, LimitsPanel)

}  // namespace layer
