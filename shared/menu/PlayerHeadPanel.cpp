#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/looks/HeadManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/PlayerPanleManager.h"

using PlayerInfo::me;

namespace {

class Panel final : public PanelScript, public MainMenuManager::HeadPanel {
  Controls controls() override {
    return {
        {"Player/Head", Trait{.draw = [](Node node) { HeadManager::CreateSelfHead(node); }},
         press(&PlayerPanleManager::OpenPanel)},
        {"Player/Name", says([] { return me().name; }), press(&PlayerPanleManager::OpenPanel)},
        {"Player/Level", saysInLine([] { return MaxLevelManager::GetSelfLevelText(); })},
        {"Player/BattleValue", says([] { return me().battleValue; })},
        {"PkMode", showsWhile([this] { return mode_.has_value(); }),
         says([this] { return ScriptCallHost::phrase("PlayerHeadPanel_PkMode", *mode_); })},
    };
  }
  void enable() override {
    keep(MainMenuManager::headPanel.take(*this));
    keep(PlayerInfo::setUpdateMainMenuBaseProp(whileHere(&Panel::redraw)));
    redrawsOn(PlayerInfo::recordChanged, DressCollection::event);
  }
  void ChangePkModeResponse(int64_t mode) override {
    mode_ = mode;
    redraw();
  }

  std::optional<int64_t> mode_;
};

}  // namespace

SCREEN(MainMenuManager::PlayerHeadPanel, Panel)
