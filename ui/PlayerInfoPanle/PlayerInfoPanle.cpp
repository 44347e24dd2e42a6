/*
 * Shows the player's own details and leads on to the talismans and the artifacts. The figures are
 * read when they are drawn and none are kept, so a redraw is enough to bring them up to date. The
 * vip text shows only for a vip above 0, and the guild's name only for a player who has a guild.
 */
#include "CommonClass/PanelScript.h"
#include "core/Module.h"
#include "manager/ArtiBagBaseScript.h"
#include "manager/MaxLevelManager.h"
#include "manager/PlayerInfo.h"
#include "manager/PlayerPanleManager.h"
#include "manager/RedPoint.h"
#include "manager/TreasureManager.h"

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
        {"Btn_Talismans", press([] { TreasureManager::OpenMainPanel(); }), redPoint(RedPoint::TreasurePoint)},
        {"Btn_Talismans/Text", label("Talisman_Title")},
        {"Btn_Artifacts", press([] { ArtiBagBaseScript::WornPanel(); })},
        {"Btn_Artifacts/Text", label("ArtifactPanel_Title")},
        {"Btn_Quit", press(&Panel::Close)},
    };
  }
  void enable() override {
    // The literal is wrapped because a braced list in a for loop needs elements of one type, and
    // TreasureManager::changed is a string_view.
    for (std::string_view event : {std::string_view("ioc_lbrp"), TreasureManager::changed})
      on(event, &Panel::redraw);
  }
};

}  // namespace

SCREEN(PlayerPanleManager::PlayerInfoPanle, Panel)
MODULE("manager/PlayerPanleManager", PlayerPanleManager, OpenPanel)
