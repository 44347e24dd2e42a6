/*
 * Lets the player enter the demon square alone or with a team, after making sure that there are
 * runs and passes. Both buttons go through mayEnterOrOffers(), which either allows the entry or
 * offers what is missing and, once passes are bought, goes on to the entry that was asked for. The
 * numbers live in DemonSquareManager; the screen redraws when the manager tells of changed runs or
 * an ended lock. Show() receives the argument stored when the tab was opened and makes the offers
 * that follow a victory.
 */
#include "core/lookUp.h"
#include "core/message.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/teams/TeamManager.h"
#include "features/trials/square/DemonSquareManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/buying/ShopManager.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"
#include "shared/player/PrivilegeManager.h"
#include "shared/player/VipManager.h"
#include "shared/screens/ItemCells.h"
#include "shared/start/TimeManager.h"

namespace layer {

using namespace DemonSquareManager;
using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace {

// The entry screen, a tab of the dungeon hub.
class SquarePanel final : public PanelScript {
  // The lock's countdown is handed redraw as well: when the lock runs out by itself no message
  // comes, yet the enter buttons have to wake up.
  Controls controls() override {
    return {
        {"Background", sprite("emoguangchang/emoguangchang")},
        {"Text_Info", label("DemonSquare_Desc15")},
        {"Text_Rules", label("DemonSquare_Desc16")},
        {"Text_Inspire", says([] { return phrase("DemonSquare_Desc18", inspireAddition()); })},
        {"Text_Rewards", says([] { return phrase("DemonSquare_Desc21") + phrase("DemonSquare_Desc77"); })},
        {"Rewards", itemCells(rewards)},
        {"Text_Runs", label("DemonSquare_Desc9")},
        {"Tip_Runs", label("DemonSquare_Desc10")},
        {"Runs", says([] {
           const auto& today = runs().today;
           return (today.left() ? Markup::inGreen : Markup::inRed)(
               str(today.m_fightCount, "/", today.m_maxFightCount));
         })},
        {"Btn_Add", press(buyRuns)},
        {"Tog_Merge", label("DemonSquare_Desc13"), onWhile([] { return runs().merges(); }),
         toggles([](bool on) { toggleMerging(runs(), on); })},
        {"Text_Passes", label("DemonSquare_Desc20")},
        {"Passes", says([] {
           // Green also when more passes are held than needed, since the missing number is then
           // negative.
           return (passesMissing() > 0 ? Markup::inRed : Markup::inGreen)(
               str(passesHeld(), "/", passesNeeded()));
         })},
        {"Btn_Passes", press([] { showWays(currentSettings().passId); })},
        {"Btn_Enter", label("DemonSquare_Desc14"), press(&SquarePanel::enter),
         enabledWhile([] { return !secondsLocked(); })},
        {"Btn_Team", label("DemonSquare_Desc84"), press(&SquarePanel::enterInTeam),
         enabledWhile([] { return !secondsLocked(); })},
        {"Lock", showsWhile([] { return secondsLocked() > 0; })},
        {"Lock/Text", label("DemonSquare_Desc11")},
        {"Lock/Time", countsDown("{0}:{1}", secondsLocked, Node::Timer::minutes, &SquarePanel::redraw)},
        {"Lock/Tip", saysInLine([] {
           return phrase(
               "DemonSquare_Desc12", MaxLevelManager::levelText(currentSettings().levelWithoutLock));
         })},
        {"Lock/Btn_Unlock", press(payToUnlock)},
    };
  }
  void enable() override {
    redrawsOn(runsChanged, unlocked);
    // The runs are counted by day, so they have to be asked for again when a new one begins.
    TimeManager::askEachDay("DemonSquarePanel", askRuns);
    const WayBack way = runs().around();
    PromotionCenterManager::showTag(
        child("PromotionTag"), DungeonHubManager::tab(DungeonHubManager::demonSquare)->promotionKind,
        way.leave, way.back);
    constexpr int64_t privilege = 2;
    PrivilegeManager::showBenefit(child("Privilege"), privilege, way.leave, way.back);
  }
  // The number picker belongs to this screen and mustn't outlive it.
  void disable() override { MergeNumberPanel.Close(); }

  static List<ItemCellData> rewards() {
    List<ItemCellData> items;
    // Only the first column, the item's id, is used, so the cells show no amounts.
    for (const auto& row : ScriptCallHost::GetGlobalSetupTextParam2("DemonSquad_RewardPre"))
      items.push_back({.m_itemId = row[0]});
    return items;
  }
  static void buyRuns() { runs().buyMore(); }
  static void showWays(int64_t itemId) { ItemWayManager::show(itemId, runs().around()); }
  // Merged runs cost passes for each: 1 per entry and 3 runs at once need 3. With 1 held,
  // passesMissing() gives 2.
  static int64_t passesNeeded() { return currentSettings().passesPerEntry * runs().runsAtOnce(); }
  static int64_t passesMissing() { return passesNeeded() - passesHeld(); }

  // Whether the player can enter now. If passes are missing, they can buy them, and `goOn` runs after that.
  bool mayEnterOrOffers(void (*goOn)()) {
    // The order counts: the map and the runs are checked before passes are offered, so nobody is
    // asked to buy passes for an entry that can't happen.
    if (!DungeonManager::canEnterMapOrSays(mapAI)) return false;
    if (!runs().today.left()) {
      say("DemonSquare_Desc24");
      buyRuns();
      return false;
    }
    // Has to come before passesMissing(), which multiplies by the runs at once. With 3 merged and
    // 1 left, the count drops to 1.
    runs().count = std::min(runs().count, runs().most());  // on a new day fewer may be left than were merged
    const bool hasChosen = runs().merge > MergeableRuns::chosen;  // else the player has yet to say how many
    if (!hasChosen || !runs().canMerge()) runs().resetMerging();
    // The count may just have changed, and with it the passes shown as needed.
    redraw();
    if (passesMissing() <= 0) return true;
    offerPasses(goOn);
    return false;
  }
  void enterInTeam() {
    if (mayEnterOrOffers(formTeam)) formTeam();
  }
  void enter() {
    if (!mayEnterOrOffers(enterAlone)) return;
    // Players above this level enter without a question. At the level itself they are still asked.
    if (PlayerInfo::myLevel() > GetGlobalSetupParam("DemonSquad_TSSX")) return enterAlone();
    CommonNotice::confirm(
        {.title = phrase("emgc_tishi01"),
         .content = phrase("emgc_tishi02"),
         .buttons = {
             {phrase("emgc_tishi03"), [] { enterAlone(); }, "Atlas00/H00_btn_da02"},
             {phrase("emgc_tishi04"), {}, "Atlas00/H00_btn_da03"}}});
  }

  // The steps follow one another through callbacks: ask the prices, confirm, pay, buy, then goOn.
  // Passes can arrive or the screen can close between any two, so each step up to the purchase is
  // wrapped in ifStillMissing().
  void offerPasses(void (*goOn)()) {
    const int64_t pass = currentSettings().passId;
    const ShopManager::Counts missing{{pass, passesMissing()}};
    // `then` runs only while the screen is there and the missing number is the same. Otherwise the
    // whole check starts over, because the amount in `missing` and the price no longer fit.
    auto ifStillMissing = [this, goOn](auto then) {
      return whileHere(unlessChanged(passesMissing, then, [this, goOn] {
        if (mayEnterOrOffers(goOn)) goOn();  // some have come since
      }));
    };
    auto buy = ifStillMissing([missing, goOn] {  // pay() may have asked whether diamonds can stand in
      ShopManager::buyQuickly(missing, goOn, runs().around());
    });
    auto ask = [pass, buy, ifStillMissing](const ShopManager::Prices& prices) {
      auto price = lookUp(prices, pass);
      // A pass that has no price in the reply can't be offered, so the player isn't asked.
      if (!price) return;
      const Cost cost{price->currencyOrItem, price->totalPrice};
      CommonNotice::confirm(
          {.title = phrase("Yingqin_text100"),
           .content = phrase("Emgc_lpgm", pass, cost.item, cost.count),
           .buttons = noOrYes("DemonSquare_Desc6", "DemonSquare_Desc5", ifStillMissing([cost, buy] {
                                pay(cost, {}, buy, runs().around());
                              }))});
    };
    ShopManager::askPrices(missing, ifStillMissing(ask));
  }

  // Offers more runs to a player who comes back from a victory and has none left.
  static void offerRuns() {
    if (!offersRuns()) return;
    // Cleared before anything is offered, so one victory brings the offer once, even if there turn
    // out to be runs left.
    setOffersRuns(false);
    if (runs().today.left()) return;
    const int64_t vipFunction = runs().vipFunctionId(), bought = runs().today.m_buyFightCountDay;
    // With a limit of 3, a player who has bought 2 gets the purchase screen, and one who has
    // bought 3 is shown what a higher VIP level gives. The count is passed as a function so that
    // it can be read again after a purchase.
    if (bought < VipManager::valueOf(vipFunction))
      return CommonNotice::openBuyCount(
          vipFunction, [] { return runs().today.m_buyFightCountDay; }, runs().priceLadder(), {}, buyMoreRuns);
    auto showVip = [=](bool) {
      constexpr int64_t target = 1;
      const auto& team = TeamManager::team();
      // Only the leader of an existing team changes its setting; for anyone else that step is left
      // out.
      if (team.teamID && team.leaderID == PlayerInfo::me().id) TeamManager::changeSetting(target, 0);
      CommonNotice::openVipPower(vipFunction, bought, runs().around());
    };
    CommonNotice::confirm(
        {.title = phrase("Yingqin_text100"),
         .content = phrase("AutoExport1598"),
         .buttons = noOrYes("DemonSquare_Desc6", "DemonSquare_Desc5", showVip)});
  }

 public:
  void Show(int64_t argument) {
    // Undoes the hold that was set when the reply opened this screen. It comes before the early
    // returns, or the hub's tabs would stay stuck.
    DungeonHubManager::setCanSwitchTabs(true);
    // The hub may have been closed while this screen was loading, and a tab has no place without
    // it.
    if (!DungeonHubManager::DungeonHubPanel.isOpen()) return Close();
    if (!isWon()) return;
    if (argument == moreRuns) buyRuns();
    if (argument == morePasses) showWays(currentSettings().passId);
    offerRuns();
  }
};

}  // namespace

SCREEN(DemonSquareManager::DemonSquarePanel, SquarePanel)

}  // namespace layer
