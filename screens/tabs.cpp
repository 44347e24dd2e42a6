/*
 * Remembers by name which screen hosts which tab, and finds either from the other. openTab() notes
 * the host while it opens something, and a runOpening() within that call records its screen as a
 * tab of it. The lookups then search for the screens by these names.
 */
#include "screens/tabs.h"

#include <map>
#include <string>
#include <utility>

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "host/Screens.h"
#include "screens/PanelScript.h"

namespace layer {
namespace {
struct State {
  std::string_view turning;                               // the host of the tab that openTab() is opening
  std::map<std::string, std::string, std::less<>> hosts;  // the name of the host, by that of the tab
};
ModuleState<State> state;
}  // namespace

namespace tabs {

void setHost(std::string_view screen, std::string_view host) {
  state->hosts.insert_or_assign(std::string(screen), std::string(host));
}
void openTab(std::string_view host, const Function<void()>& open) {
  // Only a view is kept, so the name must outlive the call of open().
  state->turning = host;
  guarded(open);
  state->turning = {};
}
void runOpening(std::string_view screen, const Function<void()>& open) {
  // What the tab itself opens is no tab of that host.
  const std::string_view host = std::exchange(state->turning, {});
  if (!host.empty()) setHost(screen, host);
  open();
  // Put back, so that another screen which the same openTab() opens afterwards becomes a tab of
  // this host, too.
  state->turning = host;
}

std::string_view nameOfHost(UIScene screen) {
  auto found = lookUp(state->hosts, screen.name());
  return found ? std::string_view(*found) : std::string_view();
}
PanelScript* hostOf(UIScene screen) {
  const std::string_view name = nameOfHost(screen);
  if (name.empty()) return nullptr;
  UIScene host = ScriptCallHost::OnlyFindActiveUIScene(name);
  return host ? dynamic_cast<PanelScript*>(host.script()) : nullptr;
}

std::vector<UIScene> of(UIScene host, bool shown) {
  std::vector<UIScene> screens;
  const std::string name = host.name();
  for (const auto& [tab, itsHost] : state->hosts)
    if (itsHost == name)
      if (UIScene scene = ScriptCallHost::FindUISceneByName(tab); scene && scene.isActive() == shown)
        screens.push_back(scene);
  return screens;
}

// A tab counts under its host's name, other screens under their own: tabs A and B of H both give
// H, as does H itself unless it is a tab elsewhere.
bool areTogether(UIScene a, UIScene b) {
  auto group = [](UIScene screen) {
    auto found = lookUp(state->hosts, screen.name());
    return found ? *found : screen.name();
  };
  return group(a) == group(b);
}

}  // namespace tabs
}  // namespace layer
