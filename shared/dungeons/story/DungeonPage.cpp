/*
 * Draws one dungeon and lets the player enter it, sweep it or reset its runs. The controls read
 * the table row and the player's progress through closures, so a redraw after a change of progress
 * or energy brings them up to date. Entering and sweeping pass through the same gate,
 * canRunOrSays, which stops at the first obstacle and tells the player. Sweeping adds demands of
 * its own and works out how many runs to offer. The two free functions, which list dungeons and
 * draw star conditions, serve other screens as well.
 */
#include "shared/dungeons/story/DungeonPage.h"

#include "config/MapAi.h"
#include "host/Texts.h"
#include "screens/Children.h"
#include "shared/buying/Buying.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonRewards.h"
#include "shared/dungeons/story/EliteDungeonManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/dungeons/sweepTicket.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/DungeonPrompt.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/CommonUI/StarConditions.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using CommonNotice::floatText, ScriptCallHost::phrase;

List<LookupResult<DungeonBaseNewRow>> dungeonsOf(int64_t type, int64_t chapter) {
  List<LookupResult<DungeonBaseNewRow>> dungeons;
  // Chapter 0 takes the rows of the type whatever their Oder. Otherwise the first number of Oder
  // must be the chapter, and a row with an empty Oder is left out before that number is read.
  for (const auto& row : DungeonBaseNewData.rows())
    if (row.Type == type && (chapter == 0 || (!row.Oder.empty() && row.Oder[0] == chapter)))
      dungeons.push_back(&row);
  // Compares the Oder lists number by number, so {1, 2} comes before {1, 10}, and both before {2,
  // 1}. Rows with equal lists keep their table order.
  std::ranges::stable_sort(
      dungeons, std::ranges::lexicographical_compare, [](const auto& row) -> auto& { return row->Oder; });
  return dungeons;
}

void showStarConditions(Node parent, int64_t dungeonId) {
  auto row = DungeonBaseNewData.Get(dungeonId);
  // There is one star more than there are conditions: two conditions give the indexes 0, 1 and 2.
  // The trim comes before the return, so that an unknown dungeon is trimmed too, to 0.
  trimChildren(parent, row ? row->EvalCond.size() + 1 : 0);
  if (!row) return;
  auto dungeon = StoryDungeonManager::progress(dungeonId);
  const auto& met = dungeon.orEmpty().m_starsIndexList;
  for (int64_t index = 0; index <= row->EvalCond.size(); ++index)
    guarded([&] {
      // Star 0 has no entry in EvalCond and is met once a best time is recorded. The others are
      // looked up by their number, counted from 1.
      const bool isMet = index ? contains(met, index) : dungeon.orEmpty().m_bestTime > 0;
      CommonUI::addMainStarCondition(parent, {.index = index, .dungeonId = dungeonId, .met = isMet});
    });
}

static bool canReset(int64_t dungeonId) {
  // Resetting is possible only when today's runs are used up: with 1 run left the answer is no,
  // however many resets remain.
  return StoryDungeonManager::runsLeftToday(dungeonId) == 0 &&
         StoryDungeonManager::resetsLeftToday(dungeonId) > 0;
}

Controls DungeonPage::controls() {
  return {
      {"Name", says([this] { return row().DungeonName; })},
      {"Power", says([this] {
         const int64_t value = row().BattlePoint;
         return phrase(
             "Chongwu_NewDesc6", Markup::inNeedColour(str(value), value, PlayerInfo::me().battleValue));
       })},
      {"Lacks", says([this] { return whyNotReady(); })},
      {"Stars", Trait{.draw = [this](Node node) { showStarConditions(node, id_); }}},
      {"Rewards", itemCells([this] { return rewardItems(row()); })},
      {"Energy", showsWhile([this] { return CommonUI::energyToEnter(id_) > 0; }), says([this] {
         return phrase("FB_Energy", CommonUI::energyToEnter(id_), PlayerInfo::record().energy);
       })},
      {"Runs", says([this] {
         return phrase("FB_RunsLeft", str(StoryDungeonManager::runsLeftToday(id_), "/", row().MaxTime));
       })},
      {"Btn_Reset", label("FB_Reset"), press(&DungeonPage::reset),
       showsWhile([this] { return canReset(id_); })},
      {"Btn_Award", label("FB_Award"), press([this] { DungeonManager::takeConquestReward(id_, 1); }),
       showsWhile([this] { return StoryDungeonManager::conquestReward(id_) == StoryDungeonManager::ready; })},
      {"Btn_Sweep", label("Chongwu_NewDesc22"), press(&DungeonPage::sweep)},
      {"Tickets", costs([this] { return costOfSweeping(id_); })},
      {"Btn_Challenge", label("Chongwu_NewDesc23"), press(&DungeonPage::challenge)},
  };
}

void DungeonPage::enable() { redrawsOn(StoryDungeonManager::changed, PlayerInfo::energyChanged); }

bool DungeonPage::isElite() const { return row().Type == MapAi::eliteDungeon; }

std::string DungeonPage::whyNotReady() const {
  // An unlocked elite dungeon takes the second branch too and gets an empty text, because
  // isUnlocked already requires that no levels are missing.
  return isElite() && !EliteDungeonManager::isUnlocked(id_) ? EliteDungeonManager::whyLocked(id_)
                                                            : StoryDungeonManager::missingLevels(id_);
}

bool DungeonPage::canRunOrSays() const {
  // The order is lock, runs, energy, and the player hears of one obstacle at a time. Holding 5
  // energy passes for a dungeon that costs 5, while a cost of 6 brings the energy prompt.
  if (const std::string why = whyNotReady(); !why.empty()) {
    floatText(why);
    return false;
  }
  if (StoryDungeonManager::runsLeftToday(id_) == 0) {
    say("NewMiaoShuDesc24");
    return false;
  }
  if (CommonUI::energyToEnter(id_) <= PlayerInfo::record().energy) return true;
  DungeonPrompt::showLackOfEnergy(CommonUI::buyEnergy);
  return false;
}

void DungeonPage::challenge() {
  if (!canRunOrSays()) return;
  if (isElite()) StoryDungeonManager::enterElite(id_);
  else StoryDungeonManager::enterDungeon(id_);
}

void DungeonPage::sweep() {
  // An elite dungeon needs one recorded win before it can be swept, any other needs all 3 stars.
  const bool knowsIt =
      isElite() ? EliteDungeonManager::isPassed(id_) : StoryDungeonManager::starsOf(id_) == 3;
  if (!knowsIt) return say(isElite() ? "FB_SweepOnceWon" : "Chongwu_NewDesc21");
  if (!canRunOrSays()) return;
  const auto ticket = sweepTicket(id_);
  // A dungeon for which sweepTicket gives nothing is swept without one. If tickets are short,
  // nothing is sent, and the player is shown the item instead.
  if (!ticket || ticket->enough()) {
    // Only elite dungeons can offer several runs at once. A count of 1 or less goes to the plain
    // single sweep.
    const int64_t runs = isElite() ? runsToSweep() : 1;
    return runs > 1 ? sweepSeveral(runs) : StoryDungeonManager::sweepDungeon(id_);
  }
  say("Fuben_BaseDesc9");
  ItemWayManager::show(ticket->item, wayBack());
}

int64_t DungeonPage::runsToSweep() const {  // as many as the player has runs, energy and tickets for
  int64_t runs = StoryDungeonManager::runsLeftToday(id_);
  // Whole runs are counted by integer division: with 3 runs left, 25 energy at 10 a run and 4
  // tickets at 2 a run, the result is min(3, 2, 2) = 2. A cost of 0 sets no limit, and testing for
  // it prevents a division by zero.
  if (const int64_t energy = CommonUI::energyToEnter(id_); energy > 0)
    runs = std::min(runs, PlayerInfo::record().energy / energy);
  if (const auto ticket = sweepTicket(id_); ticket && ticket->count > 0)
    runs = std::min(runs, ticket->held() / ticket->count);
  return runs;
}
void DungeonPage::sweepSeveral(int64_t runs) const {
  // The panel receives the count along with its own means to send and to listen. The request names
  // the dungeon but carries no count. The ID is copied into send, so the closure doesn't depend on
  // this page.
  CommonNotice::SweepRunsPanel.Open(
      {.dungeonId = id_,
       .sweepCount = runs,
       .send = [id = id_](After after) { return send(msg::U2GS_MopUpCopyMap{id}, std::move(after)); },
       .hear =
           [](Callback<Gains> swept) {
             return message::subscribe<msg::GS2U_MopUpCopyMapResult>(
                 [swept](const msg::GS2U_MopUpCopyMapResult& reply) { swept(gains(reply)); });
           }});
}

void DungeonPage::reset() {
  auto costs = [id = id_] { return StoryDungeonManager::resetPrice(id); };
  // Read once, so that the question and the payment use the same price. The closures hold the ID
  // and not the page, since the answer comes later.
  const auto price = costs();
  auto reset = unlessChanged(costs, [id = id_] { StoryDungeonManager::resetRuns(id); });
  CommonNotice::askToConfirm(
      phrase("FB_ResetCosts", PriceLadder::text(price)), [price, reset, id = id_, around = wayBack()] {
        // A new day may have brought runs while the question was open.
        if (!canReset(id)) return say("FB_RunsLeft", StoryDungeonManager::runsLeftToday(id));
        PriceLadder::pay(price, reset, around);
      });
}

}  // namespace layer
