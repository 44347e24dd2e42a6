/*
 * Shows the entry conditions, rewards and remaining runs of the bone yard, and starts a fight, a
 * sweep or a purchase of runs. The page keeps no data of its own: it asks for the day's counts
 * when it is enabled, the manager stores the reply, and countsChanged redraws the page. Each
 * button checks its conditions here before a request goes out or another screen opens, and the
 * lack of a run leads to the offer to buy one.
 */
#include "features/trials/boneyard/BoneYardManager.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/sweepTicket.h"
#include "shared/gains/GainsManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"
#include "shared/start/TimeManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace BoneYardManager;
using ScriptCallHost::phrase;

namespace {

// The tab of the dungeon hub from where the player enters or sweeps the bone yard.
class MainPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Background", sprite("maiguzhidi/maiguzhidi")},
        {"Text_Title", label("WalkDemon_Desc2")},
        {"Text_Rule", label("WalkDemon_Desc1")},
        {"Text_Level", says([] {
           auto colour = isTooLow() ? Markup::inDarkRed : Markup::inDarkGreen;
           return phrase("WalkDemon_Desc4", colour.colour, levelToEnter());
         })},
        {"Text_Rewards", label("WalkDemon_Desc3")},
        {"Text_Preview", label("WalkDemon_Desc6")},
        {"Rewards", itemCells(rewards)},
        {"Text_Runs", label("WalkDemon_Desc5")},
        {"Text_Count", says([] {
           auto colour = counts().left() ? Markup::inDarkGreen : Markup::inDarkRed;
           return colour(str(counts().left(), "/", counts().m_maxFightCount));
         })},
        {"Btn_Add", press(buyRuns)},
        {"Btn_Sweep", label("WalkDemon_Desc7"), press(sweep)},
        {"Btn_Challenge", label("WalkDemon_Desc8"), press(challenge)},
        {"Btn_SweepAll", label("Yjsd_text7"), press(sweepAll), showsWhile([] {
           return DungeonHubManager::limitOfSweeps(DungeonHubManager::dungeonRuns).shows <=
                  PlayerInfo::me().vip;
         })},
    };
  }
  void enable() override {
    redrawsOn(countsChanged);
    askForCounts();
    // The counts are those of one day, so they have to be asked for again when the day changes
    // while the page is open.
    TimeManager::askEachDay("DemonicHuntingPanel", whileHere([] { askForCounts(); }));
  }
  static void askForCounts() { send(msg::U2GS_DungeonBoneYardInfo{}); }

  static bool isTooLow() { return PlayerInfo::myLevel() < levelToEnter(); }

  static void buyRuns() {
    auto buy = [](int64_t times = 1) {
      send(msg::U2GS_buyDungeonFightCount{.m_dungeonID = mapID, .m_times = times});
    };
    const auto hub = DungeonHubManager::wayToHub();
    // The number bought today is passed as a function, so the offer can read the current value
    // after a purchase.
    CommonNotice::openBuyCountOrVip(
        vipRuns, [] { return counts().m_buyFightCountDay; },
        DungeonHubManager::runPriceLadder(DungeonHubManager::boneYardTrial), {}, buy, hub);
  }

  // Returns false even if the player goes on to buy a run: the server answers the purchase later,
  // so they have to press the button again.
  static bool hasRunOrOffersOne() {
    if (counts().left()) return true;
    say("BaiGuiBaseDesc04");
    buyRuns();
    return false;
  }
  static void challenge() {
    if (isTooLow()) return say("BaiGuiBaseDesc03", levelToEnter());
    // The order matters: && skips the map's own check when no run is left, so the player hears of
    // one obstacle at a time.
    if (hasRunOrOffersOne() && DungeonManager::canEnterMapOrSays(mapID)) send(msg::U2GS_EnterBondYard{});
  }
  static void sweep() {
    const SweepNeeds needs = sweepNeeds();
    if (needs.areMet()) {
      if (hasRunOrOffersOne()) BoneYardSweepPanel.Open(0);
      return;
    }
    // Either level would do, so the text names both, while the button leads only to the way of
    // raising VIP.
    constexpr int64_t toVip = 120;
    auto raiseVip = [hub = DungeonHubManager::wayToHub()](bool) { UIJumpManager::jumpTo(toVip, hub); };
    CommonNotice::confirm(
        {.title = phrase("提示"),
         .content = phrase("WalkDemon_Desc13", phrase("{0}级", needs.level), needs.vip),
         .buttons = {{phrase("取消"), {}, "Atlas00/H00_btn_da01"}, {phrase("确定"), raiseVip}}});
  }

  static void sweepAll() {
    const auto ticket = sweepTicket(mapID);
    if (!ticket) return;
    // The offer comes from a function that reads the counts at each call, so runs used or bought
    // in the meantime show up in it. Only the ticket is fixed beforehand.
    DungeonHubManager::offerSweeps([ticket] {
      const auto hub = DungeonHubManager::wayToHub();
      // Runs that could still be bought count towards the boss calls too: with 10 waves, 2 runs
      // left and 3 for sale, there are 10 * (2 + 3) = 50.
      const int64_t left = counts().left(), more = runsForSale();
      return DungeonHubManager::SweepAllOffer{
          .tab = DungeonHubManager::boneYardTrial,
          .dungeonId = mapID,
          .name = phrase("埋骨之地"),
          .runsLeft = left,
          .runsForSale = more,
          .boughtToday = counts().m_buyFightCountDay,
          .ticketsOfRun = *ticket,
          .bossCalls = waves() * (left + more),
          .bossCallCost = bossPrice(),
          .leave = hub.leave,
          .back = hub.back,
          .swept = askForCounts};
    });
  }
};

}  // namespace

SCREEN(BoneYardManager::BoneYardMainPanel, MainPanel)

}  // namespace layer
