#pragma once
#include <string_view>
#include <vector>

#include "core/Function.h"
#include "host/UIScene.h"

namespace layer {

class PanelScript;

// What a tab shows is a screen that stands beside the one with the tabs: whoever leaves it leaves both.
namespace tabs {
void setHost(std::string_view screen, std::string_view host);
void openTab(std::string_view host, const Function<void()>& open);  // the first screen that it opens is a tab
void runOpening(
    std::string_view screen, const Function<void()>& open);  // that screen, by now or in the next frame
PanelScript* hostOf(UIScene screen);                         // that shows; nothing: it is no tab
std::string_view nameOfHost(UIScene screen);
void hideWithHost(UIScene tab);                            // that has come once its host was left
std::vector<UIScene> of(UIScene host, bool shown = true);  // that show, or are hidden
bool areTogether(UIScene a, UIScene b);                    // one is a tab of the other
}  // namespace tabs
}  // namespace layer
