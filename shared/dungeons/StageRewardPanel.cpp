/*
 * Reads the map's current stage from DungeonManager at each draw, offers its reward while the
 * stage is above 0, and shows the text of a matching StageNews beside it.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/StageNews.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace {

std::string newsOfMap() {
  // The first entry with the map's AI code decides, even if its text is empty. An empty text hides
  // the News node, just as having no entry does.
  for (const StageNews* news : StageNews::all())
    if (news->mapAi == DungeonManager::map().ai) return news->says();
  return "";
}

// Offers the reward for the stage that the activity on this map has reached.
class RewardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Award", showsWhile([] { return DungeonManager::map().stage > 0; }),
         says([] { return ScriptCallHost::phrase("StageAwardPanel_Award", DungeonManager::map().stage); }),
         press([] { DungeonManager::takeStageReward(DungeonManager::map().stage); })},
        {"News", showsWhile([] { return !newsOfMap().empty(); }), says(newsOfMap)}};
  }
  void enable() override { redrawsOn(DungeonManager::stageChanged); }
};

}  // namespace

SCREEN(CommonUI::StageRewardPanel, RewardPanel)

}  // namespace layer
