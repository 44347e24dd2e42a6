/*
 * Shows the level that was reached, with one effect on the panel and one through VFXManager.
 * Show() picks between two looks by the level's band, while awake() sets up the waiting popups and
 * the closing.
 */
#include "host/SFXManager.h"
#include "host/VFXManager.h"
#include "screens/PanelScript.h"
#include "shared/notices/PopupManager.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/Effect.h"

namespace layer {
namespace {

// Celebrates the player's new level. Popups wait behind it; it closes by itself.
class LevelPanel final : public PanelScript {
  Controls controls() override {
    return {{"LevelText", says([this] { return level_; })}};
  }
  void awake() override {
    constexpr int64_t frames = 53;
    PopupManager::makeOthersWaitBehind(scene());
    // The call is bound to the panel, so it does nothing if the panel has gone before the 53
    // frames are over.
    scene().postCall(frames, whileHere(&LevelPanel::Close));
  }

  int64_t level_ = 0;

 public:
  void Show(int64_t level) {
    level_ = level;
    // Band 1 keeps the layout and plays the sound here; from band 2 on, frame and text move and no
    // sound is played here.
    const bool isPeak = MaxLevelManager::bandLevel(level).band > 1;  // above the first level cap
    if (isPeak) {
      child("vfx_Frame").setPosition({0, 218, 0});
      child("LevelText").setPosition({0, 211, 0});
    } else {
      SFXManager::Play2DSound("*jueseshengji");
    }
    playOn(
        child("vfx_Frame"),
        isPeak ? "Prefabs/VFX/UI/Fx_UI_dianfengshengji" : "Prefabs/VFX/UI/Fx_UI_gongxishengji");
    VFXManager::LevelUp(
        isPeak ? "Prefabs/VFX/common/Fx_Common_LevelUp_dianfeng" : "Prefabs/VFX/common/Fx_Common_LevelUp");
  }
};

}  // namespace

SCREEN(CommonUI::LevelUpShowPanel, LevelPanel)

}  // namespace layer
