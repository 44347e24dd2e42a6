#include "headless/Overlap.h"

#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "host/UIManager.h"
#include "screens/tabs.h"

namespace headless {

bool standsBeside(std::string_view name) {
  constexpr std::string_view names[] = {
      "NewMainMenuPanel",
      "MainMenuPanelDy",
      "PlayerHeadPanel",
      "ExperiencePanel",
      "BattleScenceTeamPanel",
      "BaseTeamMainPanel",
      "TeamsBar",
      "MainMenutaskPanel",
      "Chat_MiniPanel",
      "PushItemPanel",
      "PlayerState",
      "BattleBasePanel",
      "SingleSocialButton",
      "StageAwardPanel",
      "BorderInvasionBattleUI",
      "BorderDuoBaoBattleUI",
      "GuardGuildBattleUI",
      "GuardGuildCountdownPanel",
      "KingOfDragonCityBattleUI",
      "KingOfDragonCityBattleCountdownPanel",
      "FireKingOfDragonCityPanel",
      "HolyWarRelicsBattleUI",
      "HolyWarRelicsBattlePanel",
      "StarrySkyRuinsBattleUI",
      "GuidePanel",
      "SOSPlayerBattlePanel",
      "DemonSquareBattleInfoPanel",
      "GuildContendHegemonyBattleUI",
      "GuildContendHegemonyCountdownPanel",
      "GuildTeamMainPanel",
      "AcquireBattleInfoPanel",
      "StorehouseBattleInfoPanel",
      "DragonBattleInfoPanel",
      "YanmoOmenRankPanel",
      "YanmoBattlePanel",
      "TheomenPersonBattleInfoPanel",
      "NewWorldBossRankPanel",
      "ElementTrialBattleInfoPanel",
      "TheOmenBossStatePanel",
      "TheOmenCursePanel",
      "ProtectTimePanel",
      "XOAnswerPanel",
      "XOBattlePanel",
      "MeleePanel",
      "BattleFieldPanel",
      "BattleLeftPanel",
      "LoversBattleInfoPanel",
      "MainLineInfoAndStarPanel",
      "TheSeaOfDemonsBattleUIPanel",
      "ColdWindForestBattleUIPanel",
      "GhostBattlePanel",
      "BloodyPanel",
      "KOPanel",
      "DivinePowerBattlefieldBattlePanel",
      "BecomeGodBattlePanel",
      "WildEscortBattleInfo",
      "King1V1BattlePanel",
      "King1V1PreparePanel",
      "AiFridayIcon",
  };
  return std::ranges::find(names, name) != std::end(names);
}

bool takesPresses(Node node) {
  const Widget& self = widget(node);
  if (!self.active || self.alpha <= 0) return false;
  if (self.press || self.toggle || self.slider || self.dropdown || self.input) return true;
  return std::ranges::any_of(self.children, [](const Widget* child) { return takesPresses(child->node); });
}

bool pressBack() {
  const auto screens = openScreens();
  for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
    if (!screen->shown || standsBeside(screen->name)) continue;
    SceneScript* script = screen->scene.script();
    if (!script) script = tabs::hostOf(screen->scene);
    if (script) {
      if (script->run(SceneStep::onEscKeyDown, 0)) return true;
    } else if (!screen->modulePath.empty()) {
      UIManager::CloseScene(screen->scene);  // its module isn't there yet: nothing else leads out of it
      return true;
    }
    if (takesPresses(screen->scene)) return false;
  }
  return false;
}

std::string coveredBy(UIScene scene) {
  const auto screens = openScreens();
  auto above = std::ranges::find(screens, scene, &OpenScreen::scene);
  if (above == screens.end()) return {};
  while (++above != screens.end())
    if (above->shown && !widget(above->scene).parent && !standsBeside(above->name) &&
        !tabs::together(scene, above->scene) && takesPresses(above->scene))
      return above->name;
  return {};
}

}  // namespace headless
