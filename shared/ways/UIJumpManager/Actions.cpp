/*
 * Keeps what jumps lead to in two tables, one by function and one by jump id, whose rows call
 * features by name. Action::open() searches a table for the first row of the id whose `when`
 * holds, checks that its feature is there and that `needs` is met, then runs `leave` and the row.
 * The row reads its arguments, the way back among them, from the values in Given. Rows are put
 * together by chained calls, each of which moves the row on to the next.
 */
#include "shared/ways/UIJumpManager/Actions.h"

#include "core/Module.h"
#include "core/print.h"
#include "core/str.h"
#include "host/Texts.h"
#include "shared/activities/WorldServer.h"
#include "shared/bag/PlayerMainPanel.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerInfoManager.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/tasks/TaskManager.h"
#include "shared/ways/JumpTarget.h"

namespace UIJumpManager {

// The && lets this be called on a temporary, which moves through the chain without a copy. A
// second when() replaces the first test and doesn't add to it.
Action Action::when(Test test) && {
  when_ = std::move(test);
  return std::move(*this);
}
Action Action::when(Place place, int64_t value) && {
  return std::move(*this).when([=](const Given& given) { return given[place].whole() == value; });
}
Action Action::then(Call call) && {
  then_ = std::move(call);
  return std::move(*this);
}
// Steps take the place of both calls in run(), but there() still looks at the calls: if a named
// one is missing, the steps don't run either.
Action Action::does(Steps steps) && {
  steps_ = std::move(steps);
  return std::move(*this);
}
Action Action::exists(Function<bool()> test) && {
  exists_ = std::move(test);
  return std::move(*this);
}
Action Action::needs(Test test, std::string_view reason) && {
  needs_ = std::move(test);
  reason_ = reason;
  return std::move(*this);
}

// Each part that isn't set counts as fulfilled. A row without calls, steps or exists() is
// therefore there, and run() leads it to nothing.
bool Action::there() const {
  return (!opens_ || opens_.there()) && (!then_ || then_.there()) && (!exists_ || exists_());
}

static Callback<> wayBack(const Given& given) {
  return offering::argument<Callback<>>(given.values, back.index);
}
static void toNothing(const Given& given) { Jumped{.back = wayBack(given)}.toNothing(); }

// The order of the two calls matters: for function 568 with P1 = 1 the panel opens first, and its
// shop after it.
void Action::run(const Given& given) const {
  if (steps_) return steps_(given);
  if (!opens_ && !then_) return toNothing(given);
  if (opens_) opens_(given.values);
  if (then_) then_(given.values);
}

bool Action::open(std::span<const Action> actions, int64_t id, const Given& given, const Callback<>& leave) {
  bool isKnown = false;
  // The first row whose `when` holds decides. Later rows of the id aren't tried, even if the
  // feature of this one is missing.
  for (const Action& action : actions) {
    if (!contains(action.ids_, id)) continue;
    const bool there = action.there();
    // Noted before `when` is tested, so that an id whose conditions all fail can be told from one
    // whose feature is missing.
    isKnown |= there;
    if (action.when_ && !action.when_(given)) continue;
    // A failed `needs` still returns true: the jump is dealt with, the player has read why, and
    // `leave` hasn't run.
    if (there && action.needs_ && !action.needs_(given)) {
      if (!action.reason_.empty()) say(action.reason_);
    } else if (there) {
      // Leaving comes first, or it could close what the row has just opened.
      leave();
      action.run(given);
    } else {
      for (const Call& call : {action.opens_, action.then_})
        if (call && !call.there()) call();  // logs it of a feature that lacks only this
    }
    return there;
  }
  // A feature is there, but no row's `when` held. The caller's screen closes, and the way back
  // goes along so that it can open again.
  if (isKnown) {
    leave();
    toNothing(given);
  }
  return isKnown;
}

namespace {

// The question is put when the player jumps, long after the table was built. The test keeps just a
// view of the name, so pass a literal.
Action::Test asks(std::string_view question) {
  return [=](const Given&) { return callFeature(question).truth(); };
}
bool hasLifeCard(const Given&) { return ServerValue{Variant_Type_FixedPlayer, 14, 16, 19}() != 0; }

constexpr int64_t bigLifeCard = 5;  // a page of the VIP screen

constexpr std::string_view notYet = "AutoExport1866";

// What opens as the world server grows.
Action grown(int64_t state, List<int64_t> ids, Call opens, std::string_view isOpen = {}) {
  return Action(std::move(ids), std::move(opens))
      .needs(
          [=](const Given&) {
            // The state is tested first: for grown(2, ...) a state of 1 refuses without asking the
            // feature. An empty `isOpen` leaves the decision to the state alone.
            return WorldServerManager::state() >= state && (isOpen.empty() || callFeature(isOpen).truth());
          },
          notYet);
}

// A tab of the player's own screen.
constexpr int64_t oldEquipment = 5, divineSeats = 6, holyWings = 7;
// The call takes the way back second, before the pages, unlike the parameters here: function 360
// calls Open with 6, back, 2, none. The row counts as there only if the panel has the tab, so a
// tab that isn't registered is handled like a missing feature.
Action playerTab(
    List<int64_t> ids, int64_t tab, Call::Argument page = none, Call::Argument subpage = none,
    Call::Argument then = back) {
  return Action(std::move(ids), {"PlayerInfoManager.Open", {tab, then, page, subpage}}).exists([tab] {
    return PlayerInfoManager::panel.tab(tab) != nullptr;
  });
}

// The page is a template argument, so that openChapters<4> can stand in a row as a plain function
// that takes Given alone.
template <int64_t page>
void openChapters(const Given& given) {
  TaskManager::OpenTaskChapterPanel(page, wayBack(given));
}
void openBag(const Given& given) { PlayerMainPanel.Open(1, wayBack(given)); }

// Functions of features that others bring along, who are called by name, and those of the player's own screen.
// All others tell a JumpTarget. Numbers in front of the way back are pages and tabs.
// clang-format off
const Action functions[] = {
    // the player's own screen
    playerTab({182}, 1),
    playerTab({337, 341}, oldEquipment),
    playerTab({358}, divineSeats, 1),
    playerTab({360}, divineSeats, 2),
    playerTab({362}, holyWings, 1, 2).when(P1, 2),
    playerTab({362}, holyWings, 1, 3).when(P1, 3),
    playerTab({362}, holyWings, 1, 4).when(P1, 4),
    playerTab({362}, holyWings, 2).when(P1, 5),
    playerTab({362}, holyWings, 1, 1),
    playerTab({377}, 9, 1, none, none),
    playerTab({378}, 9, 2, none, none),

    // further growth
    {{194, 198, 199, 200, 201}, {"PredictionBookManager.RequestOpenPredictionBoolMainPanel", {P1, back}}},

    // wars of the world server and on the borders
    grown(2, {388}, {"DarkPhlogisticManager.OpenDarkPhlogisticPanel", {back}}, "DarkPhlogisticManager.FuncIsOpen"),
    grown(2, {398}, {"LongYanChiefManager.OpenLongYanChiefPanel", {back}}, "LongYanChiefManager.FuncIsOpen"),
    grown(2, {560}, {"AbysmalSeaChiefManager.OpenAbysmalSeaChiefPanel", {back}}, "AbysmalSeaChiefManager.FuncIsOpen"),
    grown(2, {567}, {"RelicChiefManager.OpenRelicChiefPanel", {back}}, "RelicChiefManager.FuncIsOpen"),
    grown(2, {568}, {"ResourceTreasureManager.OpenPanel", {back}}, "ResourceTreasureManager.FuncIsOpen").when(P1, 1)
        .then("ResourceTreasureManager.OpenResourceFieldShopPanel"),
    grown(2, {568}, {"ResourceTreasureManager.OpenPanel", {back}}, "ResourceTreasureManager.FuncIsOpen"),
    grown(2, {389}, {"RewardOrderManager.OpenMainPanel", {1, back}}, "DarkPhlogisticManager.FuncIsOpen"),
    grown(2, {399}, {"RewardOrderManager.OpenMainPanel", {2, back}}, "LongYanChiefManager.FuncIsOpen"),
    grown(2, {561}, {"RewardOrderManager.OpenMainPanel", {3, back}}, "AbysmalSeaChiefManager.FuncIsOpen"),
    grown(2, {569}, {"RewardOrderManager.OpenMainPanel", {4, back}}, "RelicChiefManager.FuncIsOpen"),

    // shops
    {{227, 228, 229, 246, 247, 287, 381, 563}, {"TreasureHuntManager.RequestOpenTreasureHuntMainPanel", {P1, back}}},

    // recharges, VIP, battle passes
    {{260}, {"TotalRechargeManager.OpenTotalRechargePanel", {back}}},
    {{235}, {"ZeroRMBBuyManager.RequestData", {true, back}}},
    {{537}, {"NewBattlePassManager.OpenMainPanel"}},

    // These lead nowhere.
    {{24, 62, 65, 67, 69, 74, 75, 83, 88, 99, 100, 106, 111, 112, 113, 120, 122, 126, 128, 129, 130, 135, 139, 193}},
};

// Jumps that no function stands behind.
const Action jumps[] = {
    Action({54, 55}).does(openBag),
    Action({99}).does(openChapters<1>),
    {{100}},
    Action({102}).does(openChapters<4>),
    Action({144}, {"UpCareerManager.OpenUpCareerMainEnterPanel", {back}}).needs(asks("UpCareerManager.MayEnterOrSays")),
    Action({164}).does([](const Given& given) { CommonUI::openGuild(wayBack(given)); }),
    Action({533}, {"VipMainManager.RequestOpenVipMainPanel", {bigLifeCard}}).needs(hasLifeCard, "HQTJ_Text1"),
};
// clang-format on

}  // namespace

void leadsNowhere(std::string_view reason) {
  print(reason);
  say("AutoExport613");
}

bool leadTo(std::string_view function, std::initializer_list<Value> arguments, const Callback<>& leave) {
  // Tested before `leave`, so that a missing function doesn't cost the player the screen that they
  // are on. What the feature answers isn't looked at: true means that it was found and called.
  if (!findFunction(function)) {
    leadsNowhere(str("按功能开放跳转未定义：", function));
    return false;
  }
  leave();
  callFeature(function, arguments);
  return true;
}

// Rows of one id have to keep their order. For 362 the rows for P1 from 2 to 5 stand before the
// one without a condition, which takes each other value and would hide them if it came first.
std::span<const Action> byFunction() { return functions; }
std::span<const Action> byJump() { return jumps; }

}  // namespace UIJumpManager
