/*
 * Fills the chores tab of the assistant window: buying running time, claiming the day's reward,
 * switching chores, and starting or stopping them. Nothing shown is cached here. Each redraw reads
 * the setup, the server values and the saved switches again, so whoever changes one of them has to
 * cause a redraw, either directly or through an event that enable() subscribes to. Requests go out
 * from buy() and claim(); the handlers of the replies only report how it went.
 */
#include "config/columns.h"
#include "core/eventHub.h"
#include "features/achievements/LongTermGoalManager/LongTermGoalManager.h"
#include "features/assistant/AssistantWindow.h"
#include "features/assistant/chores.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/ServerValueManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/restingButtons.h"
#include "shared/buying/ShopManager.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace AssistantManager;
using ScriptCallHost::GetGlobalSetupTextParam2, ScriptCallHost::phrase;

namespace {

const Screen<> AssistantChoresPage{.path = "ui/AiFriday/AiFridayLogicA", .chain = 1001, .later = true};
const FeatureTab tab{
    window,
    chorePage,
    {.name = "AssistantPlay_Text006",
     .show = [] { AssistantChoresPage.Open(); },
     .hide = [] { AssistantChoresPage.Close(); },
     .redPoint = [] { return offerIsRed() || rewardIsRed(); }}};

void GS2U_HelperBuyRet(const msg::GS2U_HelperBuyRet& reply) {
  succeeded(reply.m_err_code, "Fuben_BaseDesc10");
}
void GS2U_HelperDailyAwardRet(const msg::GS2U_HelperDailyAwardRet& reply) { refused(reply.m_errorCode); }
const Handlers handlers{GS2U_HelperBuyRet, GS2U_HelperDailyAwardRet};
// The page doesn't watch this server value itself: a change becomes dotsChanged, which redraws the
// open page, so that Claimed takes the place of Btn_Claim.
const HearsServerValue claimed{rewardTaken, [](int64_t) { eventHub::emit(dotsChanged); }};

struct Offer {
  Cost price = {};
  int64_t days = 0;
};
// Only the setup's first row counts: two numbers for the price, then the days. Without a row the
// price count is 0, which keeps the Offer control hidden.
Offer offer() {
  const auto& offers = GetGlobalSetupTextParam2("Xiaozhushou_Buy");
  if (offers.empty()) return {};
  return {{offers[0][0], offers[0][1]}, offers[0][2]};
}

// The day's reward: of the setup's list, the one for the highest world level that is reached.
List<ItemCellData> reward() {
  List<List<int64_t>> rewards = GetGlobalSetupTextParam2("Xiaozhushou_DailyReward");
  // The order matters, since each row that is reached replaces the one before. With rows from
  // levels 1, 100 and 200 and a world level of 150, the row of 100 is left; below level 1 the list
  // stays empty.
  std::ranges::stable_sort(rewards, {}, [](const auto& entry) { return entry[0]; });
  List<ItemCellData> shown;
  for (const auto& [fromLevel, other, id, count] : rowsOf<4>(rewards))
    if (fromLevel <= ServerValueManager::info().worldLevel)
      shown = {{.m_itemId = CurrencyType::asItem(id), .m_itemNum = count}};
  return shown;
}

// A price of 0 stays plain, without the colour that tells whether the player has enough.
std::string amount(const Cost& cost) {
  if (!cost.count) return "0";
  return cost.enough() ? Markup::inGreen(cost.count) : Markup::inRed(cost.count);
}

class Page final : public PanelScript, public QuickTapGuard {
  // Offer and Active exclude each other through timeRuns(). The countdown is given redraw() so
  // that the two can change places when the time is up.
  Controls controls() override {
    return {
        {"Picture", sprite("xiaozhushou01/xiaozhushou01")},
        {"Offer", showsWhile([] { return !timeRuns() && offer().price.count > 0; })},
        {"Offer/Text",
         says([] { return phrase("AssistantPlay_Text028", offer().price.count, offer().days); })},
        {"Offer/Price",
         saysInLine([] { return phrase("TicketPromotion9", offer().price.item, offer().price.count); })},
        {"Offer/Btn_Buy", says([] { return phrase("AssistantPlay_Text016", offer().price.count); }),
         press(&Page::buy), redPoint(offerIsRed)},
        {"Active", showsWhile(timeRuns)},
        {"Active/Text", label("AssistantPlay_Text014")},
        {"Active/Time",
         countsDown(
             phrase("AiHelperText010") + "{0}:{1}:{2}", secondsLeft, Node::Timer::hours, &Page::redraw)},

        {"Reward", itemCells(reward)},
        {"Btn_Claim", label("AssistantPlay_Text112"), showsWhile([] { return !rewardTaken(); }),
         press(&Page::claim), redPoint(timeRuns)},
        {"Claimed", label("AssistantPlay_Text113"), showsWhile([] { return rewardTaken() != 0; })},

        {"Chore", hidden()},
        {"Chores", copies("Chore", chores, &Page::drawChore)},
        {"Btn_Default", label("AssistantPlay_Text022"), press([this] {
           resetChores();
           redraw();
         })},
        {"Btn_Run",
         says([] { return phrase(doesChores() ? "AssistantPlay_Text024" : "AssistantPlay_Text023"); }),
         press(&Page::startOrStop), restsOnceChanged(doesChores)},
    };
  }
  void enable() override {
    assistantActivity().collects = true;
    redrawsOn(dotsChanged, choresEnded, ShopManager::pricesTold);
  }
  void disable() override {
    assistantActivity().collects = false;
    eventHub::emit(LongTermGoalManager::changed);
  }

  void drawChore(Node row, const Chore& each) {
    row.child("Name").setText(each.text);
    row.child("Cost").setActive(each.spends.has_value());
    if (each.spends)
      row.child("Cost").setInLineText(phrase("AutoExport2032", each.spends->item, amount(*each.spends)));
    // The id is copied into the callback, because each is only a reference and the tap comes after
    // this call has returned.
    drawToggle(row.child("Toggle"), chore(each.id).isOn(), [this, id = each.id](bool on) {
      chore(id).set(on);
      redraw();  // a switch may change what other chores cost
    });
  }

  void buy() {
    markOfferSeen();
    const Cost price = offer().price;
    if (PlayerInfo::checkCurrencyEnough(price.item, price.count))
      send(msg::U2GS_HelperBuy{}, until([] { return ServerValueManager::info().assistantUntil; }));
    else hasAllOrShows({price}, "GoldDeficiency", window.wayBackTo(chorePage));
  }
  void claim() {
    if (!timeRuns()) return say("AssistantPlay_Text027");
    // By the time this runs the page may have been closed, and disable() has cleared collects.
    // Setting it to plain true would leave it on without an open page.
    const Callback<> over = [] { assistantActivity().collects = AssistantChoresPage.isOpen(); };
    if (send(msg::U2GS_HelperDailyAward{}, until([] { return rewardTaken(); }), {over, over}))
      assistantActivity().collects = false;  // the reward shows as usual, and doesn't just fly into the bag
  }
  void startOrStop() {
    // Once the time has run out a tap stops the chores, whatever doesChores() says; they start
    // only with time left and none under way.
    if (!timeRuns()) {
      stopChores();
      say("AssistantPlay_Text027");
    } else if (doesChores()) {
      stopChores();
      say("AssistantPlay_Text025");
    } else startChores();
    redraw();
  }
};

}  // namespace

SCREEN(AssistantChoresPage, Page)

}  // namespace layer
