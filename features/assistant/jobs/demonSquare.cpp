#include <algorithm>
#include <set>

#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/AssistantManager.h"
#include "features/trials/square/DemonSquareManager.h"
#include "schema/DemonSquareManager.h"
#include "schema/DungeonManager.h"
#include "schema/ShopManager.h"
#include "schema/StoryDungeonManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/PurchaseBundle.h"
#include "shared/buying/Spent.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/VipManager.h"

namespace layer {

using namespace JobRunner;
using namespace DemonSquareManager;

// The demon square, which the player enters without a team. Further runs and passes are bought if the
// options allow it.
namespace {

constexpr int64_t id = 3;
enum Step : int64_t {
  usesCard = 1,
  buysRun,
  buysPasses,
  merges,
  asks,
  enters,
  arrives,
  fights,
  leaves,
  ends
};
enum Options : int64_t { passes = 4, merging };

struct State {
  bool isRefused = false;                     // the server has refused to sell a further run
  bool usesCard = false, buysPasses = false;  // it was asked for, and the step waits until that is over
  bool isPriceNew = false;                    // the price of a pass has just been asked for
  Callback<> paid = {};                       // notes that a run is paid, once the server has sold it
};
AccountState<State> state;
MapState<bool> isOver;  // the fight on this map; also known after a lost connection
struct Today {
  bool wasVain = false;                    // the server took the money for a run, but doesn't count it
  bool mergedInVain = false;               // runs were merged, and the player hasn't got in since
  bool enteredInVain = false;              // they tried to enter, and haven't got in since
  std::set<std::string_view> reasonsRead;  // reasons for not playing that the player has read
};
DayState<Today> today;

void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply) {
  if (dungeonOfPurchase(reply) != mapID) return;
  state->isRefused |= reply.m_result != 0;
  if (const Callback<> paid = std::exchange(state->paid, {}); !reply.m_result) paid();
}

int64_t missingPasses(int64_t entries) {
  return std::max<int64_t>(0, math::product(currentSettings().passesPerEntry, entries) - passesHeld());
}

PriceLadder::Costs priceOfRun() {
  return PriceLadder::price(runs().priceLadder(), counts().m_buyFightCountDay);
}
// Runs stay merged on the server, whether the player has merged them or an entry that was refused. After such
// an entry the price may not be paid yet.
bool isMerged() { return runs().merged >= MergeableRuns::fewest; }
int64_t priceOfMerging(int64_t entries) {
  const bool isPaid = isMerged() && !today->enteredInVain;
  return isPaid ? 0 : math::product(runs().mergePrice(), std::max<int64_t>(0, entries - 1));
}
int64_t wantedRuns() {  // how many runs to merge into the next entry
  const int64_t left = std::max<int64_t>(1, runs().most());
  const int64_t all = isMerged() ? std::min(runs().merged, left) : left;
  if (!isMerged() && (!settingIsOn(merging) || today->mergedInVain)) return 1;
  return PlayerInfo::checkCurrencyEnough(CurrencyType::boundDiamonds, priceOfMerging(all)) ? all : 1;
}
// Whether the player can pay for these entries in one, with the passes that are missing, and with `withRun`
// also for a further run.
bool canPay(int64_t entries, bool withRun) {
  PurchaseBundle all;
  if (withRun) all.costs = priceOfRun();
  PriceLadder::add(all.costs, CurrencyItem::boundDiamonds, priceOfMerging(entries));
  if (const int64_t count = missingPasses(entries)) {
    if (!settingIsOn(passes) || ItemBags::freeCells(1) < 1) return false;
    all.goods[currentSettings().passId] = count;
  }
  return all.canBeHad();
}
bool mayBuyRun() {
  return settingIsOn(furtherRuns) && !state->isRefused && !today->wasVain &&
         counts().m_buyFightCountDay < VipManager::valueOf(runs().vipFunctionId()) && canPay(0, true);
}
bool canBuyRun() { return mayBuyRun() && canPay(1, true); }

// How many runs are left. Each run makes it forget that.
const Needed<msg::GS2U_DungeonTeamExpInfo> info{askRuns};

AssistantJob::Answer able() {
  if (!info.isTold() || (!counts().m_maxFightCount && !counts().m_fightCount)) return info.ask();
  const bool knowsShop = !missingPasses(wantedRuns()) || !settingIsOn(passes) ||
                         ShopManager::countForSale(currentSettings().passId);
  if (missingPasses(1) && !knowsShop) return AssistantJob::later;
  const auto refuses = [](std::string_view why) {
    if (today->reasonsRead.insert(why).second) say(why);
    return AssistantJob::no;
  };
  if (missingPasses(1) && ItemBags::freeCells(1) < 1) return refuses("Bb_buzu1");
  if (!canPay(1, false)) return refuses("AutoExport1249");
  if (counts().left() > 0 || hasCard()) return AssistantJob::yes;
  if (!mayBuyRun()) return AssistantJob::no;
  return canPay(1, true) ? AssistantJob::yes
                         : refuses("AutoExport1248");  // enough for the run, but not for a pass as well
}

int64_t askRunsThen(int64_t next) {
  askRuns();
  await(msg::GS2U_DungeonTeamExpInfo::id);
  return next;
}
int64_t buyRun() {
  const bool isPriceNew = std::exchange(state->isPriceNew, false);
  if (counts().left() > 0) return buysPasses;
  if (!canBuyRun()) return AssistantJob::nothingNow;
  if (missingPasses(1) && !isPriceNew) {  // the run would be bought in vain if a pass costs too much by now
    state->isPriceNew = true;
    ShopManager::askAnew({{currentSettings().passId, 1}}, {}, quietly);
    await(msg::GS2U_GetShopDataInfoRet::id);
  } else {
    state->paid = Spent::on(priceOfRun());
    buyMoreRuns();
    await(msg::GS2U_buyDungeonFightCountResult::id);
  }
  return buysRun;
}
int64_t buyPasses() {
  const int64_t all = wantedRuns();
  const int64_t entries = canPay(all, false) ? all : 1;
  if (!canPay(entries, false)) return AssistantJob::nothingNow;
  if (!missingPasses(entries)) return merges;
  const auto waits = [] { return job() == id && step() == buysPasses; };
  const auto goOn = [waits] {
    if (waits()) setStep(id, merges);
  };
  AssistantManager::buyItem(currentSettings().passId, missingPasses(entries), goOn, waits);
  return buysPasses;
}
void merge() {
  MergeableRuns& all = runs();
  const int64_t count = wantedRuns();
  if (isMerged() || count < MergeableRuns::fewest || missingPasses(count)) return;
  today->mergedInVain = true;
  all.merge = MergeableRuns::chosen;
  all.count = count;
  if (!all.askToMerge()) all.resetMerging();
}
void enter() {
  MergeableRuns& all = runs();
  all.resetMerging();
  if (const int64_t count = wantedRuns();
      isMerged() && count >= MergeableRuns::fewest && !missingPasses(count)) {
    all.merge = MergeableRuns::agreed;
    all.count = count;
  }
  today->enteredInVain = true;
  enterAlone();
}

int64_t play(int64_t at) {
  const bool isThere = isOnMap(mapID);
  switch (at) {
    case usesCard:
      if (state->usesCard) return onceThere(false, buysRun);
      if (counts().left() > 0 || !hasCard()) return buysRun;
      state->usesCard = true;
      AssistantManager::useItem(cardItem(), 1, [](bool) {
        state->usesCard = false;
        if (job() != id || step() != usesCard) return;
        setStep(id, buysRun);
        askRunsThen(buysRun);  // the card has given a run
      });
      return at;
    case buysRun: state->buysPasses = false; return buyRun();
    case buysPasses: return std::exchange(state->buysPasses, true) ? onceThere(false, merges) : buyPasses();
    case merges: merge(); return asks;
    case asks: return underWay<msg::U2GS_mergeFightCount>() ? at : askRunsThen(enters);
    case enters:
      if (isThere) return arrives;
      if (!leave()) return at;
      if (counts().left() <= 0) {
        today->wasVain = true;
        return AssistantJob::nothingNow;
      }
      enter();
      info.forget();
      return arrives;
    case arrives:
      if (isThere) {
        today->mergedInVain = today->enteredInVain = false;
        drinkPotion();
      }
      return onceThere(isThere, fights);
    case fights:
      if (!inCity() && !*isOver) return at;
      [[fallthrough]];
    case leaves: return leave() ? askRunsThen(ends) : at;
    default: return AssistantJob::done;  // the server has told by now how many runs are left
  }
}

void GS2U_TeamCopyMapSettleAccounts(const msg::GS2U_TeamCopyMapSettleAccounts& end) {
  if (end.m_dungeonType != mapAI) return;
  info.forget();
  *isOver = true;
  setStep(id, leaves);
}
const Handlers handlers{GS2U_buyDungeonFightCountResult, GS2U_TeamCopyMapSettleAccounts};

const AssistantJob square{
    {.id = id,
     .able = able,
     .step = play,
     .eachMinute =
         [] {
           if (isOnMap(mapID)) drinkPotion();
         },
     .resumes = {MapAi::demonSquare, enters},
     .done =
         [] {
           if (counts().m_maxFightCount || counts().m_fightCount)
             return counts().left() > 0 ? AssistantJob::no : AssistantJob::yes;
           return JobRunner::ask(askRuns);
         },
     .asksAnew = askRuns,
     .doubled = 4,
     .forget = [] { state->isRefused = false; }}};

}  // namespace
}  // namespace layer
