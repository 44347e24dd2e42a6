#include "screens/PanelScript.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/dungeons/FBProg/battle.h"
#include "shared/dungeons/story/Dungeons.h"

namespace {

// What the player should know in a dungeon of the main story, or in an elite one.
class InfoPanel final : public PanelScript {
  Controls controls() override {
    const std::string vip = "panel/DetailPanel/Panel/VIP";
    return {
        {"panel/DetailPanel/Panel/Stars",
         Trait{.draw = [](Node node) { showStarConditions(node, FBManager::map().id); }}},
        {vip, showsWhile([this] { return line_.has_value(); })},
        {vip + "/VIPExp", says([this] { return line_->text; })},
        {vip + "/VIPExp/btn", press([this] { line_->press(); }),
         showsWhile([this] { return bool(line_->press); })},
    };
  }
  void enable() override { line_ = FBProg::vipLine(); }

  std::optional<FBProg::VipLine> line_;
};

}  // namespace

SCREEN(FBProg::MainLineInfoAndStarPanel, InfoPanel)
