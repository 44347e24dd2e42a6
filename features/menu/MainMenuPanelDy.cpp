#include "features/menu/Entries.h"
#include "screens/PanelScript.h"

namespace {

// The strip of buttons that come and go.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Entries/Button", hidden()},
        {"Entries", copies(
                        "Entries/Button", [] { return entries::of(MainMenuEntry::push); }, entries::draw)},
    };
  }
  void enable() override {
    for (auto event : {MainMenuEntry::changed, std::string_view("ioc_lbrp")}) on(event, &Panel::Changed);
  }
  void Changed() {  // once for all that changes in a frame
    cancel("Changed");
    nextFrame(&Panel::redraw, "Changed");
  }
};

}  // namespace

SCREEN(MainMenuManager::MainMenuPanelDy, Panel)
