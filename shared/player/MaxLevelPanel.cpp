/*
 * Tells a player their own level and the career tier that they need before they can pass the next
 * cap, and leads on to the promotion screen.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/player/MaxLevelManager.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Level", saysInLine([] { return MaxLevelManager::ownLevelText(); })},
        {"Need", says([] {
           return ScriptCallHost::phrase(
               "MaxLevelPanel_Need", MaxLevelManager::nextCapTier(), MaxLevelManager::nextCap());
         })},
        {"Btn_Go", press([this] {
           // Both calls are handed on, so leaving is up to openPromotion(); the press itself
           // doesn't close this panel.
           const WayBack way = wayBack();
           CareerStageManager::openPromotion(way.back, way.leave);
         })},
        {"Btn_Go/Text", label("UpCareerMainEnterPanel_On")},
        {"Btn_Quit", press(&Panel::Back)},
    };
  }
};

}  // namespace

SCREEN(MaxLevelManager::MaxLevelPanel, Panel)

}  // namespace layer
