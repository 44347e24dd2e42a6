#include "screens/PanelScript.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/dungeons/FBProg/battle.h"
#include "shared/dungeons/story/Dungeons.h"

namespace layer {
namespace {

// What the player should know in a dungeon of the main story, or in an elite one.
class InfoPanel final : public PanelScript {
  Controls controls() override {
    const std::string vip = "panel/DetailPanel/Panel/VIP";
    return {
        {"panel/DetailPanel/Panel/Stars",
         Trait{.draw = [](Node node) { showStarConditions(node, FBManager::map().id); }}},
        {vip, showsWhile([] { return FBProg::vipLine().has_value(); })},
        {vip + "/VIPExp", says([] { return line().text; })},
        {vip + "/VIPExp/btn", press([] { line().press(); }), showsWhile([] { return bool(line().press); })},
    };
  }
  static FBProg::VipLine line() { return FBProg::vipLine().value_or(FBProg::VipLine()); }
};

}  // namespace

SCREEN(FBProg::MainLineInfoAndStarPanel, InfoPanel)

}  // namespace layer
