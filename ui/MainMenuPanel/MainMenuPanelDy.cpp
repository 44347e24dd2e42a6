/*
 * Draws the buttons that entries::of gives for MainMenuEntry::push as copies of one hidden button,
 * and again whenever the entries change or ioc_lbrp comes.
 */
#include "CommonClass/PanelScript.h"
#include "ui/MainMenuPanel/Entries.h"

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
    on(MainMenuEntry::changed, &Panel::redraw);
    on("ioc_lbrp", &Panel::redraw);
  }
};

}  // namespace

SCREEN(MainMenuManager::MainMenuPanelDy, Panel)
