/*
 * Leads the player to the screens of functions and finds those in which they lag behind. The table
 * `features` joins each function to its battle value, the value wanted at a level and its jump;
 * Open, battleValueFrom and weakestFeatures all read it. addStrongerLinks makes buttons from
 * links(), and a press goes to followLink. Outside the main city, that stores the opening in
 * `plannedInCity` and leaves the map, and runOnceInCity runs it on arrival.
 */
#include "shared/guides/FeatureWays.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "schema/UIJumpManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/equipment/EquipWork.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/guides/GuideManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {
namespace FeatureWays {
namespace {

using EquipWork::Work;

// Holds one call at most: a new plan takes the place of the old one.
AccountState<Callback<>> plannedInCity;

// Battle values that the server sends: each system has a number there.
using BattleValue = std::optional<double>;
// The number is a template argument so that each instance is a plain function, as the pointer
// Feature::value needs.
template <int64_t system>
BattleValue systemValue() {
  return double(PlayerInfo::battleValueFrom(system));
}
template <const char* function>
BattleValue featureValue() {
  // A missing function gives an empty value and not 0, which would make the player look as far
  // behind as possible.
  if (!findFunction(function)) return {};
  return callFeature(function).real();
}
// Named arrays, because a string literal can't be a template argument.
constexpr char titlesFunction[] = "AchievementManager.GetAllTitleBattleValue",
               flightFunction[] = "WingManager.GetWingFlyBattleValue";
template <Work... works>
BattleValue equipWorkValue() {
  return double(EquipWork::battleValue({works...}));
}
// An empty value keeps a function out of weakestFeatures, and battleValueFrom turns it into 0.
BattleValue unknownValue() { return {}; }

// The functions with which the player grows.
const struct Feature {
  int64_t functionId;
  BattleValue (*value)();             // what the player has from it; empty: nobody knows
  // Points to a column and not to a value, so that the row can be chosen later by the player's
  // level.
  int64_t FailStrongerRow::* wanted;  // the column with what players of their level should have
  int64_t jumpId = 0;                 // the jump that leads to its screen; 0: the function's own
} features[] = {
    {46, featureValue<titlesFunction>, &FailStrongerRow::Value46},
    {48, systemValue<4>, &FailStrongerRow::Value48},
    {82, systemValue<6>, &FailStrongerRow::Value82},
    {103, systemValue<5>, &FailStrongerRow::Value103},
    {121, featureValue<flightFunction>, &FailStrongerRow::Value121, 9},
    {127, equipWorkValue<Work::strengthening>, &FailStrongerRow::Value127},
    {134, systemValue<11>, &FailStrongerRow::Value134},
    {137, systemValue<2>, &FailStrongerRow::Value137},
    {140, equipWorkValue<Work::furtherLevels>, &FailStrongerRow::Value140},
    {141, unknownValue, &FailStrongerRow::Value141},
    {142, equipWorkValue<Work::gems, Work::refining>, &FailStrongerRow::Value142},
    {144, systemValue<8>, &FailStrongerRow::Value144, 60},
    {149, systemValue<3>, &FailStrongerRow::Value149, 79},
    {157, systemValue<7>, &FailStrongerRow::Value157, 56},
    {161, []() -> BattleValue { return double(growthOf(WhatGrows::Pet).spirit.battleValue()); },
     &FailStrongerRow::Value161, 21},
    {162, []() -> BattleValue { return double(growthOf(WhatGrows::Wing).spirit.battleValue()); },
     &FailStrongerRow::Value162},
    {163, []() -> BattleValue { return double(growthOf(WhatGrows::Mount).spirit.battleValue()); },
     &FailStrongerRow::Value163},
    {172, systemValue<9>, &FailStrongerRow::Value172},
    {176, unknownValue, &FailStrongerRow::Value176},
    {177, systemValue<10>, &FailStrongerRow::Value177, 45},
    {192, systemValue<1>, &FailStrongerRow::Value192, 72},
};
// Gives null for ids outside the table, such as 119 and 154, which Open handles by itself.
const Feature* findFeature(int64_t functionId) {
  auto feature = std::ranges::find(features, functionId, &Feature::functionId);
  return feature == std::end(features) ? nullptr : feature;
}

// The functions whose battle values lag behind most, sorted by id.
List<int64_t> weakestFeatures() {
  constexpr int64_t most = 4;
  // A list of lists, of which the first holds the ids to compare.
  const auto& candidates = ScriptCallHost::GetGlobalSetupTextParam2("FailStrongerOpenactionId");
  auto row = FailStrongerData.Get(PlayerInfo::me().level);
  if (!row || candidates.empty()) return {};
  std::vector<std::pair<double, int64_t>> behind;
  for (int64_t id : candidates[0]) {
    const Feature* feature = findFeature(id);
    if (!feature || GuideManager::isLocked(id)) continue;
    auto wanted = double((*row).*feature->wanted);
    // Ranks by the share reached, not by the gap: 300 of 1000 gives 0.3 and comes before 90 of 100
    // with 0.9, though both belong to different scales. If nothing is wanted, a value of 0 isn't
    // behind, so there is no division by 0.
    if (auto value = feature->value(); value && *value < wanted) behind.emplace_back(*value / wanted, id);
  }
  // Stable, so equal shares keep the order of the setup.
  std::ranges::stable_sort(behind, {}, &std::pair<double, int64_t>::first);
  List<int64_t> ids;
  for (auto [share, id] : behind)
    if (ids.size() < most) ids.push_back(id);
  // The choice is made by share and only then ordered by id: if 142 has 0.2 and 46 has 0.5, the
  // result is 46, 142.
  std::ranges::sort(ids);
  return ids;
}

struct Link {
  std::string text, icon;
  Function<void(Callback<> hide, Callback<> show)> open;
};
// Without a row in Openaction, the link has an empty name and icon.
Link linkTo(int64_t functionId, Function<void(Callback<> hide, Callback<> show)> open) {
  auto function = OpenactionData.Get(functionId);
  return {function.orEmpty().Name, function.orEmpty().photo, std::move(open)};
}

// The guardian and the promotion come first if they apply, and the weakest functions fill what is
// left of the four places: two if both are there.
List<Link> links() {
  constexpr int64_t guardians = 154, switchOfGuardians = 144, places = 4, renewal = 2;
  // Place 0 is filled at the call, here with `show`; the second argument is fixed.
  const StoredCall guardian{"GuardManager.JumpPage", {ArgumentPlace{0}, renewal}};
  List<Link> all;
  if (guardian.isThere() && ServerSwitchManager::activityIsOpen(switchOfGuardians) &&
      !GuideManager::isLocked(guardians) && !callFeature("GuardManager.HaveGuardByType", {renewal}).truth())
    all.push_back(linkTo(guardians, [guardian](const Callback<>& hide, const Callback<>& show) {
      hide();
      guardian(std::array{asValue(show)});
    }));
  if (CareerStageManager::tasksAheadAreDone())
    all.push_back(
        {ScriptCallHost::phrase("ChengJiuMenu2_2"), "Atlas03/03_btn_YYHD_zhz",
         [](const Callback<>& hide, const Callback<>& show) {
           // Takes `show` before `hide`, the other way round than Link::open.
           CareerStageManager::openPromotion(show, hide);
         }});
  for (int64_t id : weakestFeatures())
    if (all.size() < places)
      all.push_back(
          linkTo(id, [id](const Callback<>& hide, const Callback<>& show) { Open(id, hide, show); }));
  return all;
}

// Leaves the map for the main city. If the player isn't let out, `refused` runs, and the call that waited
// before waits on.
void leaveMap(Callback<> inTheCity, const Callback<>& refused = {}) {
  // Plans the call before asking to leave, so that it already waits when the city is reached.
  const Callback<> before = std::exchange(*plannedInCity, std::move(inTheCity));
  DungeonManager::goOn(
      [] { DungeonManager::enterOrLeaveMap(); },
      [before, refused] {
        *plannedInCity = before;
        // Comes after the old plan is back in place; a call that `refused` plans would otherwise
        // be overwritten.
        refused();
      });
}

// In the city the link gets both callbacks. Elsewhere the caller's screen is hidden at once and
// the link opens later with empty ones; `show` then serves as the answer to a refusal.
void followLink(const Link& link, const Callback<>& hide, const Callback<>& show) {
  if (DungeonManager::isMainCity()) return link.open(hide, show);
  hide();
  leaveMap([open = link.open] { open({}, {}); }, show);
}

}  // namespace

// Empties the slot before the call runs, so the call runs once and may itself plan another.
void runOnceInCity() { std::exchange(*plannedInCity, {})(); }

void Open(int64_t functionId, Callback<> hide, Callback<> show) {
  constexpr int64_t wingSoul = 162, mountSoul = 163;
  constexpr int64_t keepsakes = 119, guardians = 154, withoutScreen = 102, jumpInstead = 153;
  // Must come before the search of the table, which also has 162 and 163 and would send them
  // through a jump.
  if (functionId == wingSoul || functionId == mountSoul) {
    hide();
    return growthOf(functionId == wingSoul ? WhatGrows::Wing : WhatGrows::Mount)
        .open(0, spiritPage, feedingTab, show);
  }
  const Feature* feature = findFeature(functionId);
  // A jump in the table goes before the function's own: 121 uses jump 9, while 46 has none and is
  // opened by its function id.
  if (feature && feature->jumpId) return UIJumpManager::jumpTo(feature->jumpId, {hide, show});
  if (feature || functionId == keepsakes || functionId == guardians)
    return UIJumpManager::jumpToFunction(functionId, {hide, show});
  if (functionId == withoutScreen) return UIJumpManager::jumpTo(jumpInstead, {hide, show});
  // Other ids have no screen here: the caller's screen is hidden and nothing opens.
  hide();
}

double battleValueFrom(int64_t functionId) {
  const Feature* feature = findFeature(functionId);
  return feature ? feature->value().value_or(0) : 0;
}

void addStrongerLinks(Node parent, Callback<> hide, Callback<> show, bool withoutPrompt) {
  const Node block = Prefabs::loadOnce(parent, "FailStronger", "UI/Prefabs/Common/FailStronger");
  if (!block) return;
  const Node pattern = block.child("Item");
  block.child("Text").setText(withoutPrompt ? std::string() : ScriptCallHost::phrase("LoserFastGo"));
  pattern.setActive(false);
  // The block may remain from an earlier call, so its old links go first. The pattern is named
  // "Item" and survives.
  for (Node old : block.children())
    if (old.name().starts_with("Link")) old.destroy();
  int64_t count = 0;
  for (const Link& link : links()) {
    // The prefix "Link" is what the cleanup above looks for, so the two must stay alike.
    Node button = pattern.clone(block, str("Link", ++count));
    button.child("Text").setText(link.text);
    button.child("Icon").setSprite(link.icon);
    // Captures the link by value, because the list it comes from ends with the loop.
    button.onPress([=] { followLink(link, hide, show); });
  }
}

void planForCity(Callback<> call) { *plannedInCity = std::move(call); }
void leaveFor(Callback<> call) {
  if (DungeonManager::isMainCity()) return call();
  // For an empty call, a copy of the waiting one is passed, so leaveMap replaces the plan with
  // itself.
  leaveMap(call ? std::move(call) : *plannedInCity);
}
void openInCity(CityScreen screen) {
  // Merely plans the screen and doesn't leave the map.
  planForCity([screen] {
    callFeature(
        screen == TeamBattle ? "SquardManager.ShowMainPanel" : "PromotionCenterManager.OpenTimeBattlePanel");
  });
}

void openEquipment() { openWornEquipment(); }

namespace byName {
// The two unused parameters keep `way` in fourth place for callers by name; it is split into the
// callbacks that hide and show.
static void Open(int64_t functionId, const Value& /*p1*/, const Value& /*p2*/, const WayBack& way) {
  FeatureWays::Open(functionId, way.leave, way.back);
}
}  // namespace byName
}  // namespace FeatureWays

namespace OpenUI = FeatureWays;  // its name outside the layer
MODULE(
    "manager/OpenUI", OpenUI, byName::Open, knownAs("OnBackCityCall", runOnceInCity),
    knownAs("GetChildSystemBattleValue", battleValueFrom), knownAs("OpenPlayerEquipBag", openEquipment))

}  // namespace layer
