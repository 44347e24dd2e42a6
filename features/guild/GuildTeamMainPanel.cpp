#include "screens/PanelScript.h"
#include "shared/guides/GuideManager.h"

namespace layer {
namespace {

// Comes up beside the main menu once guilds can go out in teams. It shows nothing, and covers nothing.
class Panel final : public PanelScript {
  Controls controls() override { return {}; }
};

}  // namespace

SCREEN(GuideManager::GuildTeamMainPanel, Panel)

}  // namespace layer
