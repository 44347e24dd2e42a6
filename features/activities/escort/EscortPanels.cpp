/*
 * Draws the three escort screens: the waiting cart with its buttons, the way to the NPC or the
 * list of attacked carts, and the progress of a cart under way. The panels keep next to no state
 * and read EscortManager through small functions each time they draw. A press calls the manager,
 * whose `changed` event then redraws the cart and progress panels. The way panel alone is given
 * data, the EscortVisit that chooses between its two faces.
 */
#include "core/timer.h"
#include "features/activities/escort/EscortManager.h"
#include "host/Activities.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/restingButtons.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/VipManager.h"

namespace layer {

using namespace EscortManager;
using ScriptCallHost::phrase;

namespace {

// The cart that waits for the player, who may ask for another one.
class CartPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    // Renewing, insuring and starting all need a cart that hasn't left, so their buttons go once
    // it is under way.
    const auto waits = [] { return !isUnderWay(); };
    return {
        {"Btn_Quit", press(&CartPanel::Close)},
        {"Title", label("FourSeaEscortPanel_Title")},
        {"Cart", showsWhile([] { return convoy().m_award_id != 0; }), says([] {
           // The award id stands for the waiting cart: its name and grade are both looked up by
           // it, and 0 means that there is none.
           const int64_t reward = convoy().m_award_id;
           return phrase("FourSeaEscortPanel_Cart", cartName(reward), gradeOfCart(reward));
         })},
        {"Insured", showsWhile(isInsured), label("FourSeaEscortPanel_Insured")},
        {"Left", says([] { return phrase("FourSeaEscortPanel_Left", escortsLeft()); })},
        {"Twice", showsWhile([] { return !doubleHours().empty(); }),
         says([] { return phrase("FourSeaEscortPanel_Twice", doubleHours()); })},
        {"UnderWay", showsWhile([] { return isUnderWay(); }), label("Convoy_Whole_Text30")},
        {"Btn_Refresh", showsWhile(waits),
         says([] { return phrase("FourSeaEscortPanel_Refresh", freeRefreshes()); }),
         greyWhile([] { return escortsLeft() <= 0 || freeRefreshes() <= 0 || hasBestCart(); }), press([] {
           // The press repeats the tests that turn the button grey, so the player reads the
           // reason. The order decides which one: no escort left, then the best cart already
           // there, then no free refresh.
           if (!mayStartOrSays()) return;
           if (hasBestCart()) say("FourSeaEscortPanel_HasBest");
           else if (freeRefreshes() > 0) refreshQuality();
           else say("FourSeaEscortPanel_NoRefresh");
         }),
         restsOnceChanged([] { return convoy().m_award_id; })},
        {"Btn_Best", showsWhile([=] { return waits() && !hasBestCart(); }), says([] {
           // Read when drawn, so the text and the payment in takeBestCart take their price from
           // the same offer.
           const Cost price = bestCartOffer().price;
           return phrase(
               "FourSeaEscortPanel_Best", price.count,
               PlayerInfo::currencyName(CurrencyType::ofItem(price.item)));
         }),
         greyWhile([] { return escortsLeft() <= 0 || needsVip(); }), press([this] {
           if (!mayStartOrSays()) return;
           // The missing level is told before any payment begins.
           if (needsVip()) say("FourSeaEscortPanel_Vip", bestCartOffer().vipLevel);
           else takeBestCart(wayBack());
         })},
        {"Btn_Insure", showsWhile([=] { return waits() && !isInsured(); }),
         label("FourSeaEscortPanel_Insure"), greyWhile([] { return escortsLeft() <= 0; }), press([] {
           if (mayStartOrSays()) insureCart();
         })},
        {"Btn_Start", showsWhile(waits), label("FourSeaEscortPanel_Start"),
         greyWhile([] { return escortsLeft() <= 0; }), press([] {
           if (mayStartOrSays()) EscortManager::start();
         }),
         restsOnceChanged([] { return convoy().m_award_id; })},
    };
  }
  void enable() override {
    redrawsOn(changed);
    // The waiting cart may be out of date when the screen opens. The answer emits `changed`, so
    // the subscription has to stand before the request.
    askConvoy();
  }

  static bool mayStartOrSays() {  // an escort is left today; otherwise the player reads that there is none
    if (escortsLeft() <= 0) say("FourSeaEscortPanel_NoneLeft");
    return escortsLeft() > 0;
  }
  // The level asked for is enough: if 4 is needed, 3 is too low and 4 will do.
  static bool needsVip() { return VipManager::levelInForce() < bestCartOffer().vipLevel; }
  static bool isInsured() { return convoy().m_insured == 1; }
};

// Shows the way to the carts, or a list of other players whose carts need help.
class WayPanel final : public PanelScript {
  Controls controls() override {
    // Tested at each draw and not when the controls are made, as the same panel can be shown again
    // with another visit.
    const auto helps = [this] { return !given_.attacked.empty(); };
    return {
        {"Btn_Quit", press(&WayPanel::Back)},
        {"Title", says([=] { return phrase(helps() ? "FourSeaEscort_Help" : "FourSeaEscortPanel_Title"); })},
        {"Attacked", showsWhile(helps),
         copies(
             "Attacked/Row", [this] { return given_.attacked; }, &WayPanel::draw)},
        {"Way", showsWhile([=] { return !helps(); })},
        {"Way/Rule", label("EscortQuikeEnterPanel_Rule")},
        {"Way/Left", says([] { return phrase("FourSeaEscortPanel_Left", escortsLeft()); })},
        {"Way/Twice", showsWhile([] { return !doubleHours().empty(); }),
         says([] { return phrase("FourSeaEscortPanel_Twice", doubleHours()); })},
        {"Way/Btn_Go", label("EscortQuikeEnterPanel_Go"), press(&WayPanel::go)},
    };
  }
  void go() {
    // Without a start place the panel stays open, and goToStart does nothing more than log. On
    // another map it isn't closed here either, as the journey comes before the walk.
    const auto start = startPlace();
    if (start && start->mapId == DungeonManager::map().id) Close();  // it would cover the way there
    goToStart();
  }
  void draw(Node row, const msg::AttackedCart& cart) {
    row.child("Name").setText(Markup::safe(cart.m_name));
    row.child("Level").setText(phrase("EscortQuikeEnterPanel_Level", cart.m_level));
    row.child("Btn_Help").setText(phrase("EscortQuikeEnterPanel_Help"));
    // Keeps the id alone, as the press comes long after draw has returned and the cart it was
    // given may be gone.
    row.child("Btn_Help").onPress([id = cart.m_playerID] { goToHelpMember(id); });
  }

  EscortVisit given_;

 public:
  void Show(const EscortVisit& given) {
    // The visit is copied because the controls read it on later draws. An empty list of attacked
    // carts turns the panel to the way to the player's own cart.
    given_ = given;
    comesBackTo(given.back);
  }
};

// Beside the way: the cart's life, how far it has come, and the time that is left.
class ProgressPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Name", says([] { return cartName(convoy().m_award_id); })},
        {"Life", filled([] { return cart().life; })},
        {"Way", filled([] { return cart().progress; }), says(wayText)},
        {"Time", countsDown("WildEscortBattleInfo_Time", escortSecondsLeft)},
        {"Rides", showsWhile([] { return cart().isRidden; }), label("WildEscortBattleInfo_Rides")},
        {"Btn_Ride", showsWhile([] { return !cart().isRidden; }), label("WildEscortBattleInfo_Ride"),
         press(LocalPlayer::OnCarrier)},
        {"Safe", showsWhile([] { return safeSeconds() > 0; }),
         countsDown("WildEscortBattleInfo_Safe", safeSeconds, Node::Timer::seconds, &ProgressPanel::redraw)},
    };
  }
  // The host's reports on life, progress, riding and protection all emit this event, so the bars
  // follow the cart without a timer of their own.
  void enable() override { redrawsOn(changed); }

  // Falls below 0 once the protection is over, or if there was none, and the line is hidden then.
  // No event marks that moment, so the countdown itself is given redraw to call at its end.
  static double safeSeconds() { return cart().safeUntil - timer::time(); }
};

}  // namespace

SCREEN(EscortCartPanel, CartPanel)
SCREEN(EscortWayPanel, WayPanel)
SCREEN(EscortProgressPanel, ProgressPanel)

}  // namespace layer
