/*
 * Shows a fixed text that explains dates; both buttons run the same Close, and the panel keeps no
 * state and sends nothing.
 */
#include "features/couples/DateManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace DateManager;

// How a date goes.
namespace {

class HelpPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", label("Yuehui_text19")},
        {"Close", label("VipMain_Desc33"), press(&HelpPanel::Close)},
        {"QuitBtn", press(&HelpPanel::Close)},
    };
  }
};

}  // namespace

SCREEN(DateManager::DateHelpPanel, HelpPanel)

}  // namespace layer
