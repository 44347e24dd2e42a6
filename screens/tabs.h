#pragma once
#include <string_view>
#include <vector>

#include "core/Function.h"
#include "host/UIScene.h"
#include "screens/Screen.h"

namespace layer {

class PanelScript;

// A tab can be a screen of its own. It opens beside the screen with the tab's button, its host; whoever
// leaves one of them leaves both.
namespace tabs {
void setHost(std::string_view screen, std::string_view host);  // that screen is a tab of the host
// For `turned` of a TabStrip's tab whose page is a screen: opens it with what `given` returns, or hides it.
// The host closes it in gone().
template <class Given>
Callback<bool> opensOrHides(
    const Screen<Given>& page, std::string_view host,
    std::type_identity_t<Function<Given()>> given = [] { return Given(); }) {
  setHost(page.name, host);
  return [page, given = std::move(given)](bool on) {
    if (on) page.Open(given());
    else page.Hide();
  };
}
// Runs `open`. The screens that it opens become tabs of the host, but not those that these open in turn.
void openTab(std::string_view host, const Function<void()>& open);
// Runs `open`, which opens that screen now or in a later frame. If openTab() has led here, it is a tab.
void runOpening(std::string_view screen, const Function<void()>& open);
PanelScript* hostOf(UIScene screen);  // nullptr: it is no tab, or its host doesn't show
std::string_view nameOfHost(UIScene screen);
// Hides a screen that has loaded only after the player left it, or left the host whose tab it is.
void hideIfLeft(UIScene screen);
// The host's tabs that show, or those that are hidden.
std::vector<UIScene> of(UIScene host, bool shown = true);
bool areTogether(UIScene a, UIScene b);  // both belong to the same host, or are it
}  // namespace tabs
}  // namespace layer
