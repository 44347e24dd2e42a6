/*
 * Puts a DungeonPage on a screen of its own: Show hands the page its dungeon, while enable notes
 * the current chapter and sets runChallengeBack as the way back.
 */
#include "screens/PanelScript.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/dungeons/FBProg/FBProg.h"
#include "shared/dungeons/story/Dungeons.h"

namespace layer {
namespace {

class ChallengePanel final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&ChallengePanel::Back)}}; }
  void enable() override {
    FBManager::marks().FB_CHAPTER = FBProg::chapter();  // the fight leads back to it
    comesBackTo(FBProg::runChallengeBack);
  }

  DungeonPage dungeon_{*this, "Dungeon"};

 public:
  void Show(int64_t dungeonId) { dungeon_.show(dungeonId); }
};

}  // namespace

SCREEN(FBProg::MainLineChallagePanel, ChallengePanel)

}  // namespace layer
