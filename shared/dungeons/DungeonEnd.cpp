/*
 * Takes the server's result of a dungeon and decides which screen shows it, and when. The main
 * handler either shows the result at once or keeps it in state->kept while the host plays the end
 * of the fight; continueAfterEnd then takes it out and shows it. If the host is done first on a
 * story map, a timer waits for the result and reports a lost connection when none comes.
 * showsAgain is given what to show should the screen have to appear once more.
 */
#include "shared/dungeons/DungeonEnd.h"

#include <optional>

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "host/LocalPlayer.h"
#include "host/Networker.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/dungeons/story/DungeonList.h"
#include "shared/notices/OneButtonNotice.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace DungeonEnd {
namespace {

using End = msg::GS2U_CopyMapSettleAccounts;
enum Kind : int64_t {
  mainLine = 1,
  home = 2,
  secret = 3,
  lovers = 19,
  demonicHunting = 27,
};

// Each delay has its own tag, so that an arriving result can stop the wait for it without touching
// the pause after a defeat.
constexpr std::string_view safeTag = "settleSafe", defeatTag = "settleLost";

void cancelDelays() {
  timer::cancelDelay(safeTag);
  timer::cancelDelay(defeatTag);
}

// `kept` has three states: no value means that no result has come, an empty Callback that nothing
// is left to show, and a filled one that a result waits for the host.
struct State {
  // Shows the result once the host has played the end of the fight. An empty Callback: it shows already.
  std::optional<Callback<>> kept;
  bool reasonTold = false;  // the player has read why a secret dungeon ended, and sees no result of it
  Subscription delays{cancelDelays};
};
AccountState<State> state;

// In the main city there is no dungeon to leave, so no request goes out.
void leaveMap() {
  if (ScriptCallHost::GetCurrentSceneMapAI() != MapAi::mainCity) DungeonManager::enterOrLeaveMap();
}
CommonNotice::BattleResult battleResultOf(const End& end) {
  return {
      .isWon = end.m_isWin == 1,
      .gains = end.m_isWin ? gains(end) : Gains(),
      .dungeonId = end.m_dungeonID,
      .leave = leaveMap};
}

void leaveFight(const End& end) { endFight(end.m_isWin, end.m_settleType); }

// Registers itself with copies of its arguments before it opens anything, so both outcomes can be
// shown again. The outcome screen opens first, because the victory screen belongs in front of it.
void showStarredEnd(const End& end, int64_t stars) {
  showsAgain([=] { showStarredEnd(end, stars); });
  if (!end.m_isWin) return CommonUI::showFailure({end.m_settleType, end.m_dungeonID});
  DungeonOutcomePanel.Open({stars});
  DungeonVictoryPanel.Open({end.m_dungeonID, gains(end)});
}

// Looks at the third entry of Oder: {1, 1, 4} has stars, while {1, 1, 0} and the shorter {1, 1}
// have none.
bool hasStars(int64_t dungeonId) {
  constexpr int64_t difficulty = 2;
  auto row = DungeonBaseNewData.Get(dungeonId);
  return row && std::ssize(row->Oder) > difficulty && row->Oder[difficulty] != 0;
}
void showStoryEnd(const End& end) {
  // One star is for the victory itself and one for each condition listed: two conditions give 3
  // stars, an empty list gives 1.
  if (hasStars(end.m_dungeonID)) return showStarredEnd(end, std::ssize(end.m_conditionIDList) + 1);
  if (end.m_isWin) return CommonNotice::openBattleResult(battleResultOf(end));
  constexpr double afterDefeat = 2;
  timer::cancelDelay(defeatTag);
  // The delay holds its own copy of `end`, as the message is gone when it fires.
  timer::delay(afterDefeat, [end] { CommonNotice::openBattleResult(battleResultOf(end)); }, defeatTag);
}

void show(const End& end) {
  LocalPlayer::SetAIControl(false);
  switch (end.m_dungeonType) {
    case mainLine: return showStoryEnd(end);
    case home:
    case artifactDungeons:
    case havocDungeons:
    case treasureDungeons:
    case lovers: return showStarredEnd(end, end.m_stars);
    case demonicHunting:
      if (!end.m_isWin) leaveFight(end);
      return CommonNotice::openBattleResult(battleResultOf(end));
    case secret:
      // The exchange resets the flag, so a told reason suppresses one result and not that of the
      // next run.
      if (!std::exchange(state->reasonTold, false)) showStarredEnd(end, end.m_stars);
      return;
    default:
      if (auto show = MapRule::of(end.m_dungeonType).ended) show(end);
  }
}

int64_t kindOfMap() { return MapsettingData.Get(DungeonManager::map().id).orEmpty().MapAi1_Type; }

// A fight in the story that teaches an activity ends with that activity's own
// result. False: this is no such fight.
bool showLessonResult(const End& end) {
  if (GameSceneManager::IsDemonSquareGuid())
    callFeature("DemonSquareManager.OpenSettlePanel", {Value::object(end)});
  else if (GameSceneManager::IsBattleFieldGuide())
    callFeature("BattleFieldManager.BattlefieldGuideResult", {Value::object(end)});
  else if (auto show = MapRule::of(MapAi::storyMap, kindOfMap()).ended) show(end);
  else return false;
  return true;
}

void GS2U_CopyMapSettleAccounts(const End& end) {
  if (DungeonManager::map().type == 0 || !concernsDungeon(end.m_dungeonID)) return;
  timer::cancelDelay(safeTag);
  // Marks that the result has come. A host that finishes after this finds a value in `kept` and
  // starts no wait for the server.
  state->kept = Callback<>();
  switch (end.m_dungeonType) {
    case mainLine:
      Networker::CloseWaitMsgPanel();
      if (showLessonResult(end)) return;
      // A lost story fight doesn't wait for the host: its screens close and the result follows
      // directly.
      if (!end.m_isWin) {
        leaveFight(end);
        return show(end);
      }
      break;
    case home:
    case artifactDungeons:
    case havocDungeons:
    case treasureDungeons: Networker::CloseWaitMsgPanel(); break;
    default: return show(end);
  }
  // The result must be kept before the end is played, so that it is in place when the host reports
  // back.
  showOncePlayed([end] { show(end); });
  if (end.m_isWin) playEnd(true, end.m_settleType);
  else leaveFight(end);
}
// The fields are passed by position, so their order must match that of GS2U_CopyMapSettleAccounts.
void GS2U_MainCopyMapSettleAccounts(const msg::GS2U_MainCopyMapSettleAccounts& end) {
  GS2U_CopyMapSettleAccounts(
      {end.m_dungeonType, end.m_dungeonID, end.m_isWin, end.m_settleType, end.m_stars, end.m_exp,
       end.m_coinList, end.m_itemList, end.m_eq_list, end.m_conditionIDList, end.m_isConqAward,
       end.m_artiIDList});
}
void GS2U_SecretSettleReason(const msg::GS2U_SecretSettleReason& news) {
  if (DungeonManager::map().type == 0) return;
  state->reasonTold = true;
  auto show = [text = ScriptCallHost::phrase("DemonFBLeaveDesc", news.m_name)] {
    OneButtonNotice::showWithExit(text);
  };
  showsAgain(show);
  show();
}

// The host calls this, maybe more than once, when it has played the end of the fight.
void continueAfterEnd(int64_t mapAI) {
  if (state->kept) {
    // Takes the callback out before calling it, so a repeated call by the host can't show the
    // result twice.
    const auto show = std::exchange(*state->kept, {});
    if (mapAI == MapAi::storyMap || mapAI == MapAi::flameDemon) show();
    return;
  }
  if (mapAI != MapAi::storyMap) return;
  constexpr double longest = 8;  // seconds; without a result by then, the connection counts as lost
  // Stops an earlier wait first: a repeated call starts the eight seconds anew instead of adding a
  // second timer.
  timer::cancelDelay(safeTag);
  timer::delay(longest, &GameSceneManager::SetHeartBeatOutTime, safeTag);
}

const Handlers handlers{GS2U_CopyMapSettleAccounts, GS2U_MainCopyMapSettleAccounts, GS2U_SecretSettleReason};
void init() { handlers.reg(); }

}  // namespace

// Both the host's report and showsAgain empty `kept` as they use it, so whichever comes first
// shows the result. After forget() it has no value, hence the check.
void showOncePlayed(Callback<> show) {
  state->kept = std::move(show);
  showsAgain([] {  // if the connection is lost while the host plays the end, nothing more is played
    if (state->kept) std::exchange(*state->kept, {})();
  });
}
// A fresh State has no kept result and no told reason.
void forget() { *state = {}; }

bool concerns(int64_t mapAi) { return DungeonManager::isMainCity() || DungeonManager::map().ai == mapAi; }
// A dungeon whose map has no row counts as concerning the player, so its result isn't held back.
bool concernsDungeon(int64_t dungeonId) {
  auto map = MapsettingData.Get(DungeonBaseNewData.Get(dungeonId).orEmpty().MapID);
  return !map || concerns(map->MapAi);
}

// In the main city no fight is on show whose end could be played.
void playEnd(bool won, int64_t settleType) {
  if (DungeonManager::isMainCity()) return;
  GameSceneManager::OpenTheChest(won);
  GameSceneManager::CopyMapIsWin(won, settleType);
}
void closeBattle() {
  if (DungeonManager::isMainCity()) return;
  GameSceneManager::CloseBattleUI();
  GameSceneManager::SceneGamePlayEnd();
}
void endFight(bool won, int64_t settleType) {
  closeBattle();
  playEnd(won, settleType);
}

}  // namespace DungeonEnd

namespace FBInfo = DungeonEnd;  // its name outside the layer
// The host reaches continueAfterEnd under the name Settlement.
MODULE("manager/FBInfo", FBInfo, init, knownAs("Settlement", continueAfterEnd))

}  // namespace layer
