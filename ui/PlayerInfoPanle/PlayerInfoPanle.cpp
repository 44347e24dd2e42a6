#include "CommonClass/PanelScript.h"
#include "core/Module.h"
#include "manager/MaxLevelManager.h"
#include "manager/PlayerInfo.h"
#include "manager/PlayerPanleManager.h"

using PlayerInfo::me;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Name", says([] { return me().name; })},
        {"Level", saysInLine([] { return MaxLevelManager::GetSelfLevelText(); })},
        {"BattleValue", says([] { return me().battleValue; })},
        {"Vip", says(&PlayerInfo::get_vip_str), showsWhile([] { return me().vip > 0; })},
        {"Guild", says([] { return me().guildName; }), showsWhile(&PlayerInfo::haveGuild)},
        {"Btn_Quit", press(&Panel::Close)},
    };
  }
  void enable() override { on("ioc_lbrp", &Panel::redraw); }
};

}  // namespace

SCREEN(PlayerPanleManager::PlayerInfoPanle, Panel)
MODULE("manager/PlayerPanleManager", PlayerPanleManager, OpenPanel)
