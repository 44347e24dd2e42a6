#include "shared/guides/StrengthenManager.h"

#include <algorithm>
#include <map>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/timer.h"
#include "host/Texts.h"
#include "schema/StrengthenManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/Talents.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {
namespace StrengthenManager {
namespace {

struct State {
  std::map<int64_t, bool> due;  // by the id of the hint
  bool shows = false;           // the button in the main menu
  int64_t next = 1, left = 0;   // the group to ask next, and how many are left to ask
};
AccountState<State> state;

// On each map the button sparkles until the player has pressed it.
struct Seen {
  bool is = false;
};
MapState<Seen> seen;

const MainMenuEntry entry{
    {.name = "StrengthenBtn", .area = MainMenuEntry::strip, .shows = isShowing, .buttons = [] {
       auto press = [] {
         seen->is = true;
         openScreen();
       };
       return List<MainMenuEntry::Button>{
           {.text = ScriptCallHost::phrase("MainMenu_Stronger"), .press = press, .effect = !seen->is}};
     }}};

StrengthHint::Question questionOf(StoredCall question) {  // for features that others may bring along
  return [=] { return question.isThere() && question().truth(); };
}
void openCards(const char* page) {  // the collection of equipment
  const Value kind = callFeature(page);
  callFeature(
      "TujianManager.OpenHelpBattlePanel",
      {3, none, callFeature("EquipCollectionManager.GetFirstRedPointOrder", {kind}), kind});
}
// The hints that no feature declares itself.
// clang-format off
const StrengthHint ownHints[]{
    {{.group = 1, .functionId = 202, .causes = {
        {.id = 1, .isDue = Talents::skillsAreRed},
        {.id = 2, .isDue = Talents::areRed, .needs = 203}}}},
    {{.group = 8, .functionId = 172, .causes = {
        {.id = 60, .isDue = questionOf("EquipCollectionManager.ShowEquipCollectRedPoint"),
         .go = [] { openCards("EquipCollectionManager.AttrPanel"); }},
        {.id = 61, .isDue = questionOf("EquipCollectionManager.ShowRenewRedPoint"),
         .go = [] { openCards("EquipCollectionManager.Renew"); }}}}},
    {{.group = 14, .functionId = 194, .causes = {{.id = 34}}}},
};
// clang-format on

bool isOpen(int64_t functionId) { return !functionId || !GuideManager::isLocked(functionId); }

void followHint(const FastStrongerRow& row) {
  for (const StrengthHint* hint : StrengthHint::all())
    for (const auto& cause : hint->definition.causes)
      if (cause.id == row.ID && cause.go) return cause.go();
  UIJumpManager::jumpTo(row.Jump);
}

void reg() {}  // nothing to do: features call checkGroup

void showButton(bool shows) { state->shows = shows; }

void checkNext() {
  constexpr int64_t toldByCaller[] = {12, 14};
  const int64_t group = std::exchange(state->next, state->next % groups + 1);
  if (!contains(toldByCaller, group)) checkGroup(group);
}
void checkRest() {
  if (state->left <= 0) return;
  if (--state->left) timer::delay(0, checkRest, "StrengthenHints");
  checkNext();
}

}  // namespace

void checkGroup(int64_t number, bool shows) {
  bool changes = false;
  for (const StrengthHint* hint : StrengthHint::all()) {
    const auto& definition = hint->definition;
    if (definition.group != number || !isOpen(definition.functionId) ||
        (definition.isOpen && !definition.isOpen()))
      continue;
    for (const auto& cause : definition.causes) {
      if (!isOpen(cause.knownWith)) continue;
      const bool due = isOpen(cause.needs) && (cause.isDue ? cause.isDue() : shows);
      changes |= std::exchange(state->due[cause.id], due) != due;
    }
  }
  showButton(hasHints());
  if (changes) eventHub::emit(changed);
}
void checkSome() {
  for (int64_t few = 4; few > 0; --few) guarded(checkNext);
}
void checkAll() {  // goes on with the next group if it is called again meanwhile, so each group gets its turn
  state->left = groups;
  timer::cancelDelay("StrengthenHints");
  timer::delay(0, checkRest, "StrengthenHints");
}

bool isShowing() { return state->shows; }
bool hasHints() {
  return std::ranges::any_of(
      state->due, [](const auto& hint) { return hint.second && FastStrongerData.Get(hint.first); });
}

List<Hint> hints() {
  List<Hint> hints;
  for (const auto& row : FastStrongerData.rows())
    if (valueAt(state->due, row.ID))
      hints.push_back({row.ID, ScriptCallHost::GetStringByName(row.String), [row] { followHint(row); }});
  return hints;
}

}  // namespace StrengthenManager

MODULE(
    "manager/StrengthenManager", StrengthenManager, reg, knownAs("CheckShowPushBtn", checkGroup),
    knownAs("NeedShowBtn", hasHints), isShowing, knownAs("OpenMainPanel", openScreen))

}  // namespace layer
