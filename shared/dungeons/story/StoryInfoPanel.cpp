#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/fightNews.h"
#include "shared/dungeons/story/DungeonPage.h"

namespace layer {
namespace {

// Shows during a fight in a dungeon of the story or an elite one: the conditions for stars, and how to gain
// more experience.
class InfoPanel final : public PanelScript {
  Controls controls() override {
    const std::string vip = "panel/DetailPanel/Panel/VIP";
    return {
        {"panel/DetailPanel/Panel/Stars",
         Trait{.draw = [](Node node) { showStarConditions(node, DungeonManager::map().id); }}},
        {vip, showsWhile([] { return DungeonWays::vipLine().has_value(); })},
        {vip + "/VIPExp", says([] { return line().text; })},
        {vip + "/VIPExp/btn", press([] { line().press(); }), showsWhile([] { return bool(line().press); })},
    };
  }
  static DungeonWays::VipLine line() { return DungeonWays::vipLine().value_or(DungeonWays::VipLine()); }
};

}  // namespace

SCREEN(DungeonWays::StoryInfoPanel, InfoPanel)

}  // namespace layer
