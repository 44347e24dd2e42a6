/*
 * Names the floor whose passing has unlocked something, then goes on to the next step. That step
 * is handed to comesBackTo, so a press on the background and the automatic close both reach it
 * through Back.
 */
#include "features/trials/tower/DragonTowerManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace DragonTowerManager;

namespace {

class UnlockedPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Background", press(&UnlockedPanel::Back)},
        {"Text_Title", label("RuneUnlockAnim_Title")},
        {"Text_Floor", says([this] {
           return ScriptCallHost::phrase(
               "RuneUnlockAnim_Floor", DungeonBaseNewData.Get(dungeonId_).orEmpty().DungeonName);
         })},
    };
  }

  int64_t dungeonId_ = 0;

 public:
  void Show(const UnlockedRune& unlocked) {
    constexpr double shown = 3;
    dungeonId_ = unlocked.dungeonId;
    comesBackTo(unlocked.then);
    // Without autoClose the panel stays until the player presses the background.
    if (unlocked.autoClose) after(shown, &UnlockedPanel::Back);
  }
};

}  // namespace

SCREEN(DragonTowerManager::RuneUnlockedPanel, UnlockedPanel)

}  // namespace layer
