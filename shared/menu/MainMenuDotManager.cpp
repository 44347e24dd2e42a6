/*
 * Answers which parts of the main menu have a red dot. The dots for skills and bottom buttons are
 * set from outside and remembered in state; those for activities and dungeons are worked out anew
 * from the declared entries at each call, so nothing has to keep them up to date. The names given
 * to MODULE reach the same functions.
 */
#include "shared/menu/MainMenuDotManager.h"

#include <algorithm>
#include <set>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "shared/menu/Entries.h"

namespace layer {
namespace MainMenuDotManager {
namespace {

struct State {
  bool skillDotShows = false;
  bool handlingTask = false;
  std::set<std::string_view> bottom;  // buttons on which the engine has set a red dot
};
AccountState<State> state;

constexpr std::string_view bottomButtons[] = {
    "PlayerAttriBtn", "GuildBtn",        "KeepSakeBtn", "GodBtn",       "TujianBtn",  "XZBtn",
    "SkillBtn",       "mountBtn",        "WingsBtn",    "SyntheticBtn", "PetBtn",     "RuneBtn",
    "HolyBtn",        "EquipAlchemyBtn", "WeaponBtn",   "HolyVeinsBtn", "HolyAreaBtn"};

bool anyRed(MainMenuEntry::Area area) { return entries::red(entries::of(area)); }

void setHandlingTask(bool handling) { state->handlingTask = handling; }
bool isHandlingTask() { return state->handlingTask; }

}  // namespace

void setSkillDot(bool shows) {
  // The event goes out only when the value really changes; setting true twice emits it once.
  if (std::exchange(state->skillDotShows, shows) != shows) eventHub::emit(skillsChanged);
}
bool skillDot() { return state->skillDotShows; }

void setBottomRed(std::string_view name, bool shows) {
  auto button = std::ranges::find(bottomButtons, name);
  // A name outside bottomButtons is ignored, so a new button needs its name there first.
  if (button == std::end(bottomButtons)) return;
  // Stores the view from bottomButtons and not name: the set keeps no text of its own, and the
  // caller's text may be gone later.
  if (shows) state->bottom.insert(*button);
  else state->bottom.erase(*button);
}
bool bottomIsRed() { return !state->bottom.empty(); }

bool activitiesAreRed() { return anyRed(MainMenuEntry::activities); }
bool dungeonsAreRed() { return anyRed(MainMenuEntry::dungeons); }

}  // namespace MainMenuDotManager

namespace MainMenuTipManager = MainMenuDotManager;  // its name outside the layer
MODULE(
    "manager/MainMenuTipManager", MainMenuTipManager, knownAs("setSkillTag", setSkillDot),
    knownAs("skillTag", skillDot), knownAs("SetWillGotoTaskState", setHandlingTask),
    knownAs("GetWillGotoTaskState", isHandlingTask), knownAs("SetBottomRedPoint", setBottomRed),
    knownAs("BottonIsHaveRed", bottomIsRed), knownAs("CheakActiveBtnRed", activitiesAreRed),
    knownAs("CheakFBRed", dungeonsAreRed))

}  // namespace layer
