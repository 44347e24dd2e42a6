#include "shared/dungeons/group/InspireManager.h"

#include <map>

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/BattleManager.h"
#include "host/PlayerPrefs.h"
#include "schema/Host.h"
#include "schema/InspireManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/fightNews.h"
#include "shared/dungeons/group/GuidedInspireManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/items/ItemWayManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/AsNews.h"
#include "shared/notices/AssistantActivity.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"

namespace layer {
namespace InspireManager {
namespace {

using PlayerInfo::CostVerdict;

// Inspiration that is being bought by itself.
struct AutoPurchase {
  std::array<Column, 2> columns = {};
  std::array<int64_t, 2> left = {};  // how many of each column can still be bought
  int64_t merged = 1;
  // When it ends, unless the host tells before that how the last purchase went.
  double ends = std::numeric_limits<double>::infinity();
};
struct Visit {
  bool began = false;  // startAutoInspire() has run on this map
  std::optional<AutoPurchase> purchase = {};
};
MapState<Visit> visit;

struct State {
  int64_t step = 0;  // number of the latest automatic purchase: answers to earlier ones are ignored
  std::map<std::pair<int64_t, int64_t>, double> due;  // by player and column: when mayBuy() is true again
};
AccountState<State> state;

}  // namespace

Column column(int64_t index) {
  auto row = MapsettingData.Get(DungeonManager::map().id);
  if (!row || row->InspireConsume.empty()) return {};
  const auto [other, kind, id, price, most] = columns<5>(row->InspireConsume[index - 1]);
  return {
      .price = {id, price},
      .most = most,
      .buff = row->InspireAttribute.empty() ? 0 : row->InspireAttribute[index - 1][0]};
}

bool areInspiresSold() {
  return !GuidedInspireManager::isHere() &&
         std::ranges::any_of(
             MapsettingData.Get(DungeonManager::map().id).orEmpty().InspireConsume,
             [](const auto& sale) { return sale[4] > 0; });
}
static const MainMenuEntry entry{
    {.name = "InspireBtn",
     .area = MainMenuEntry::strip,
     .shows = areInspiresSold,
     .press = DungeonWays::openInspire,
     .textKey = "DemonSquare_Desc47"}};

Cost price(int64_t index, int64_t runs) { return column(index).price.times(runs); }

int64_t mergedRuns() {
  constexpr int64_t neverMerged[] = {MapAi::borderTreasure, MapAi::flameDemon, MapAi::guildDefence, 38};
  if (!contains(neverMerged, DungeonManager::map().ai) && !GuidedInspireManager::isHere())
    return BattleManager::MergeTimes();
  BattleManager::SetMergeTimes(0);
  return 0;
}

void buyInspire(int64_t column, int64_t mergeCount, int64_t playerId) {
  send(msg::U2GS_dungeons_inspire_buy{
      .m_objectId = playerId ? playerId : PlayerInfo::me().id,
      .m_merged_times = mergeCount,
      .m_index = column});
}

bool mayBuy(int64_t column, int64_t playerId) {
  constexpr double answerTakes = 2;
  double& due = state->due[{playerId ? playerId : PlayerInfo::me().id, column}];
  if (timer::time() < due) return false;
  due = timer::time() + answerTakes;
  return true;
}
void allowNextPurchase(int64_t playerId) {
  std::erase_if(state->due, [=](const auto& purchase) { return purchase.first.first == playerId; });
}

// Buying by itself

std::string autoInspireKey() { return str("AutoInspire", PlayerInfo::me().id, DungeonManager::map().id); }

namespace {

// The columns to buy by themselves: while the assistant plays, those in its settings; else both or
// none, as the player has chosen.
std::array<bool, 2> wantedColumns() {
  if (!AssistantManager::assistantIsPlaying()) {
    const bool wishes = PlayerPrefs::GetInt(autoInspireKey()) == 1;
    return {wishes, wishes};
  }
  auto isSet = [](int64_t setting) { return callFeature("AiFridayHost.SettingIsOn", {setting}).truth(); };
  constexpr int64_t buysLeft = 6, buysRight = 7;  // ids of the assistant's settings
  return {isSet(buysLeft), isSet(buysRight)};
}

// The first column, from `from` on, that is wanted and can still be bought: 0 the
// left one, 1 the right one, 2 none.
size_t nextColumnToBuy(size_t from) {
  const auto wants = wantedColumns();
  while (from < 2 && !(wants[from] && visit->purchase->left[from] > 0)) ++from;
  return from;
}

void buyNextFrom(size_t first) {
  const size_t which = nextColumnToBuy(first);
  if (which == 2) return endAutoInspire();
  constexpr double longest = 10;
  auto answered = [which, step = ++state->step](CostVerdict code, int64_t) {
    if (!isAutoInspiring() || state->step != step) return;  // too late
    switch (code) {
      case PlayerInfo::costHeld:
      case PlayerInfo::costAgreed:
        buyInspire(static_cast<int64_t>(which) + 1, visit->purchase->merged);
        visit->purchase->ends = timer::time() + longest;
        --visit->purchase->left[which];
        if (nextColumnToBuy(0) == 2) endAutoInspire();
        break;
      case PlayerInfo::costLacking:
        say(which ? "Zdgw_text8" : "Zdgw_text6");
        buyNextFrom(which + 1);
        break;
      case PlayerInfo::costDeclined: endAutoInspire();
    }
  };
  const auto& price = visit->purchase->columns[which].price;
  const bool asks = which == 0 || !AssistantManager::assistantIsPlaying();
  constexpr double patience = 30;  // seconds for the player to answer whether diamonds may pay for it
  visit->purchase->ends = timer::time() + patience;
  const CommonNotice::AsNews byItself({"inspire", visit->purchase->ends});
  PlayerInfo::checkCurrencyEnough(
      price.item, math::product(price.count, visit->purchase->merged), answered, asks);
}

bool noteFirstToday() {  // on these two maps only the day's first visit counts; elsewhere it is always true
  const int64_t ai = DungeonManager::map().ai;
  if (ai != MapAi::flameDemon && ai != MapAi::guildDefence) return true;
  const std::string mark = str("AutoInspire", ai);
  if (!ServerValueManager::isNewDayFor(mark)) return false;
  ServerValueManager::markToday(mark);
  return true;
}

// The map loads again after a lost connection: the last purchase gets no answer
// any more, so the next one begins.
void goOnAfterLoss() {
  if (visit->purchase && visit->purchase->ends < std::numeric_limits<double>::infinity()) buyNextFrom(0);
}

}  // namespace

void startAutoInspire() {
  if (std::exchange(visit->began, true)) return goOnAfterLoss();
  AutoPurchase purchase{
      .columns = {column(1), column(2)}, .merged = std::max<int64_t>(BattleManager::MergeTimes(), 1)};
  const bool sells = purchase.columns[0].most > 0 || purchase.columns[1].most > 0;
  auto bought = BattleManager::inspired(PlayerInfo::me().id);
  if (wantedColumns() == std::array{false, false} || !sells || !bought || !noteFirstToday()) return;
  for (size_t i = 0; i < 2; ++i) purchase.left[i] = purchase.columns[i].most - bought->bought[i];
  visit->purchase = purchase;
  continueAutoInspire();
}
bool isAutoInspiring() { return visit->purchase && timer::time() < visit->purchase->ends; }
void continueAutoInspire() {
  if (isAutoInspiring()) buyNextFrom(0);
}
void endAutoInspire() { visit->purchase.reset(); }

}  // namespace InspireManager

MODULE("ui/DailyPanel/InspireManager", InspireManager, knownAs("CheckToAutoInspire", startAutoInspire))

}  // namespace layer
