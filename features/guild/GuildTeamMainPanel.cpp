#include "screens/PanelScript.h"
#include "shared/guides/GuideManager.h"

namespace layer {
namespace {

// It comes up beside the main menu when guilds can go out in teams, and covers nothing.
class Panel final : public PanelScript {
  Controls controls() override { return {}; }
};

}  // namespace

SCREEN(GuideManager::GuildTeamMainPanel, Panel)

}  // namespace layer
