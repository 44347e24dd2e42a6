/*
 * Shows the result of a date on a backdrop with an effect and a sound, and on a panel with points
 * and rewards. Drawing the rewards hides their cells and schedules one delayed call for each,
 * which brings the cell back with a sound and a shine. The exit button closes both screens before
 * the player moves on from the map.
 */
#include "features/couples/CPDateManager.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "host/VFXManager.h"
#include "schema/FBManager.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/dungeons/story/CopyMapManager.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

using namespace CPDateManager;
using ScriptCallHost::phrase;

// Two friends on their date. What they do there brings them closer, until their time is over.
namespace {

class Backdrop final : public PanelScript {
  void enable() override {
    // enable() can run again without disable() in between. A second effect would then lie over the
    // first, and the sound would play twice.
    if (effect_) return;  // midnight
    effect_ = VFXManager::Load("Prefabs/VFX/UI/HD/UI_baitang_yuehuejieshu", child("Icon"));
    SFXManager::Play2DSound("Sounds/UI/shegnli");
  }
  void disable() override {
    // Empties effect_ as well, so that the next enable() loads the effect again.
    if (Node effect = std::exchange(effect_, {})) effect.destroy();
  }

  Node effect_;
};

class ResultPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text1", says([this] { return phrase("Yuehui_text20", dating_.points); })},
        {"name", says([] { return MapsettingData.Get(FBManager::map().id).orEmpty().NameString; })},
        {"Rewards", itemCells([this] { return dating_.items; }), Trait{.draw = [this](Node) { reveal(); }}},
        {"exitBtn", label("Date_Leave"), press([this] {
           // Copies the result, since the panel closes before this can be used.
           auto again = [dating = dating_] { CopyMapManager::DatingFBSuccess(dating); };
           CopyMapManager::DatingResultBG.Close();
           Close();
           FBManager::goOn([] { FBManager::U2GS_RequestEnterMap(); }, again);
         })},
    };
  }
  // The rewards come up one after the other.
  void reveal() {
    constexpr int64_t first = 20, pause = 3;
    int64_t frame = first;
    for (Node cell : child("Rewards").children()) {
      cell.setActive(false);
      // All calls are scheduled in one go, with a growing delay: 23 frames for the first cell,
      // then 26, 29 and so on.
      scene().postCall(frame += pause, whileHere([cell] {
                         // The cell may have been removed during the delay, even though the panel
                         // is still open.
                         if (!cell) return;
                         cell.setActive(true);
                         SFXManager::Play2DSound("Sounds/UI/wupinjiazai");
                         VFXManager::Load("Prefabs/VFX/UI/UI_shanguang", cell);
                       }));
    }
  }

  CopyMapManager::Dating dating_;

 public:
  void Show(const CopyMapManager::Dating& dating) { dating_ = dating; }
};

}  // namespace

SCREEN(CopyMapManager::DatingResultBG, Backdrop)
SCREEN(CopyMapManager::DatingResult, ResultPanel)
