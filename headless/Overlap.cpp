/*
 * Decides which screen a press or the back key reaches, going by the order of openScreens(), in
 * which later screens lie in front. screenAbove() walks forward from a screen until it meets one
 * that covers it; goBack() walks from the front backwards until a screen uses the key or blocks
 * it. Both pass over screens that standsBesideMap() names and ask takesPresses() about others.
 * waitUntilRead() lets time pass before a press and compares openQuestions() before and after.
 */
#include "headless/Overlap.h"

#include "headless/Captions.h"
#include "headless/Frame.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "host/UIManager.h"
#include "screens/QuickTapGuard.h"
#include "screens/restingButtons.h"
#include "screens/tabs.h"

namespace layer::headless {

bool standsBesideMap(std::string_view name) {
  // Names must match in full. Listing one here makes the back key skip that screen and lets
  // presses through to what lies behind it, so a window that the player has to close doesn't
  // belong here.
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
      "ExpCountDown",
      "BanquetRewardInfo",
  };
  return std::ranges::find(names, name) != std::end(names);
}

bool takesPresses(Node node) {
  const Widget& self = widget(node);
  // An inactive or fully transparent node rules out all that stands on it. Whether a button is
  // greyed out at the moment isn't asked, so a screen of disabled buttons still takes presses.
  if (!self.active || self.alpha <= 0) return false;
  if (self.press || self.toggle || self.slider || self.dropdown || self.input) return true;
  return std::ranges::any_of(self.children, [](const Widget* child) { return takesPresses(child->node); });
}

// Texts in lists don't count: players may have written them.
static void findQuestion(const Widget& part, std::string& question, int& answers) {
  if (!isVisible(part)) return;
  // A control is counted as an answer only while it can be pressed, and the search doesn't go into
  // it, so a caption such as "Why?" isn't taken for the question.
  if (isControl(part)) {
    answers += part.pressable && !part.grey;
    return;
  }
  // If several texts end with a question mark, the last one found wins.
  if (part.text.ends_with('?')) question = part.text;
  if (part.rows) return;
  for (const Widget* child : part.children) findQuestion(*child, question, answers);
}
std::string questionOn(UIScene scene) {
  std::string question;
  int answers = 0;
  findQuestion(widget(scene), question, answers);
  // It takes at least two answers to choose from: a text with a single button to confirm it is no
  // question.
  return answers > 1 ? question : "";
}
std::set<std::string> openQuestions() {
  std::set<std::string> all;
  for (const auto& screen : openScreens())
    if (screen.shown) all.insert(questionOn(screen.scene));
  // Screens that ask nothing have added "", which would otherwise pass for an open question.
  all.erase("");
  return all;
}

bool waitUntilRead(UIScene screen, Node button) {
  const auto isUnread = [=] {
    // The cast gives null for a screen without a script or with one of another kind; then only the
    // button's own rest counts.
    const auto question = dynamic_cast<const QuickTapGuard*>(screen.script());
    return (question && !question->takesPress()) || rests(button);
  };
  if (!isUnread()) return true;
  // Remembered before time passes, since timers may close the screen or open another question
  // meanwhile.
  const auto before = openQuestions();
  while (isUnread()) passSeconds(1.0 / 16);
  // The handle is tested first, as the screen may be gone by now. Any question that has come or
  // gone, on whichever screen, also makes the press void.
  return screen && screen.isActive() && openQuestions() == before;
}

static bool goBack(bool reads) {
  const auto screens = openScreens();
  for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
    if (!screen->shown || standsBesideMap(screen->name)) continue;
    if (reads && !waitUntilRead(screen->scene, buttonOutOf(screen->scene))) return false;
    SceneScript* script = screen->scene.script();
    // A screen without a script may be the content of a tab; then the screen that holds the tabs
    // gets the key.
    if (!script) script = tabs::hostOf(screen->scene);
    if (script) {
      if (script->run(SceneStep::onEscKeyDown, 0)) return true;
    } else if (!screen->modulePath.empty()) {
      UIManager::CloseScene(screen->scene);  // it has no module, so nothing else leads out of it
      return true;
    }
    // A screen that had no use for the key but can be pressed stops it here, so that nothing
    // closes behind it. One that can't be pressed lets the key pass to the next.
    if (takesPresses(screen->scene)) return false;
  }
  return false;
}

bool pressBack() { return goBack(true); }
bool pressBackAgain() { return goBack(false); }

// Whether it is a picture that fills the view. It hides all that lies behind it, also tabs and the way out.
static bool isBackdrop(const OpenScreen& screen) {
  if (screen.name.starts_with("Common3DModelPanel")) {  // for some purposes it shows only the model
    constexpr std::string_view ofModel[] = {"modelRoot", "turnRoot", "ground"};
    // It is a backdrop as soon as anything visible besides these three parts stands directly on
    // it.
    return std::ranges::any_of(widget(screen.scene).children, [&](const Widget* part) {
      return isVisible(*part) && std::ranges::find(ofModel, part->name) == std::end(ofModel);
    });
  }
  return screen.name.find("BG") != screen.name.npos || screen.name.find("Bg") != screen.name.npos;
}

std::string screenAbove(UIScene scene) {
  const auto screens = openScreens();
  auto above = std::ranges::find(screens, scene, &OpenScreen::scene);
  if (above == screens.end()) return {};
  // Finds the nearest screen that covers this one, not the foremost. Hidden screens, those that
  // are part of another and those beside the map don't count. A backdrop covers even without a
  // button; any other has to take presses and mustn't belong to the same set of tabs.
  while (++above != screens.end())
    if (above->shown && !widget(above->scene).parent && !standsBesideMap(above->name) &&
        (isBackdrop(*above) || (!tabs::areTogether(scene, above->scene) && takesPresses(above->scene))))
      return above->name;
  return {};
}

}  // namespace layer::headless
