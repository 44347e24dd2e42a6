#include "shared/guides/GuideTask.h"

#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/elsewhere.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/timer.h"
#include "host/GameResourceVersion.h"
#include "host/HostGuideManager.h"
#include "host/HostTaskManager.h"
#include "host/Items.h"
#include "host/PlayerPrefs.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "schema/DungeonManager.h"
#include "schema/GuideManager.h"
#include "schema/TaskManager.h"
#include "screens/detours.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/Sex.h"
#include "shared/player/SkillManager.h"

namespace layer {
namespace GuideTask {
namespace {

constexpr ServerValue openedHomeBox{valueOfPlayer, 57};

struct State {
  std::set<int64_t> reported;          // tasks that were reported to the server as done
  std::map<int64_t, int64_t> waiting;  // last step of a guide -> the task that waits for it
  bool onceShown = false;              // guide 1370 has been shown, and won't be again
  int64_t ofTask = 0;                  // the guide of a task, while the server is asked about it
  Subscription reply;                  // lasts until the server has said which guide to show
};
AccountState<State> state;

// What the player has already learned

using PlayerInfo::me;
using ServerValueManager::info;

constexpr int64_t firstGod = 1230700;
bool hasGodPiece(int64_t position) {
  return callFeature("DragonGodPanelManager.HasPiece", {firstGod, position}).truth();
}

bool wears(int64_t level) {
  return std::ranges::any_of(OlderPieces::wornPieces(), [=](const EquipmentRecord& piece) {
    return piece.m_equipmentID && piece.m_level >= level;
  });
}
LookupResult<EquipmentRecord> weapon() { return OlderPieces::pieceWornAt(1); }
bool wearsInARow(int64_t level) {  // looks from the weapon on, up to the first empty place
  for (int64_t place = 1; auto piece = OlderPieces::pieceWornAt(place); ++place)
    if (piece->m_level >= level) return true;
  return !weapon();
}

bool hasSkill(int64_t level) {
  return std::ranges::any_of(
      SkillManager::learnedSkills(), [=](const auto& skill) { return skill.second.m_skillLevel >= level; });
}
bool holds(int64_t itemId) { return ItemBags::countInOwnBag(itemId) > 0; }

bool hasOutgrown(int64_t guideId) {
  std::optional<int64_t> most;
  for (int64_t part = 1; part <= 5; ++part)
    for (const auto& [guide, level] :
         rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2(str("Guide_Fate_level", part))))
      if (guide == guideId) most = level;
  return !most || PlayerInfo::record().fateLevel >= *most;
}

// Guides that needn't start if `learned` is true.
// clang-format off
const struct {
  List<int64_t> guides;
  bool (*learned)(int64_t guide);
} lessons[] = {
    {{1020}, [](int64_t) { return hasGodPiece(1); }},
    {{1022}, [](int64_t) { return hasGodPiece(2); }},
    {{1552}, [](int64_t) { return hasGodPiece(4); }},
    {{1053}, [](int64_t) { return !DungeonManager::hasChapterBox(); }},
    {{1090}, [](int64_t) {
       return std::ranges::any_of(EquipManager::onBody(),
                                  [](const auto& place) { return place.m_equid && place.m_intensity_lv > 0; });
     }},
    {{1110}, [](int64_t) { return callFeature("DragonGodPanelManager.bGodActivedByCfgId", {firstGod}).truth(); }},
    {{1170}, [](int64_t) { return growthOf(WhatGrows::Mount).isOwned(1210400); }},
    {{1220}, [](int64_t) { return growthOf(WhatGrows::Pet).isOwned(1290400); }},
    {{1350}, [](int64_t) { return !DungeonManager::hasConquestBox(); }},
    {{1370}, [](int64_t) { return state->onceShown; }},
    {{1400}, [](int64_t) { return !ItemBags::countOf(102001010); }},
    {{1480}, [](int64_t) { return !HostTaskManager::CanGetActiveReward(3000025); }},
    {{1490}, [](int64_t) { return info().teamDungeonEntriesLeft <= 0; }},
    {{1530}, [](int64_t) { return holds(105003006); }},
    {{1550}, [](int64_t) { return wears(8) || hasGodPiece(3); }},
    {{1570}, [](int64_t) { return PlayerInfo::record().recharge > 0; }},
    {{1620, 2090}, [](int64_t) { return hasSkill(2); }},
    {{1670}, [](int64_t) { return wearsInARow(2); }},
    {{1720}, [](int64_t) { return info().activityEntriesLeft <= 0; }},
    {{1740}, [](int64_t) { return info().eliteReached > DungeonChapterData.Get("15_1")->DunInitID[0]; }},
    {{1800}, [](int64_t) { return !weapon() || wears(12); }},
    {{1820}, [](int64_t) { return hasSkill(3); }},
    {{1830, 1840, 1850, 1860, 1910}, hasOutgrown},
    {{1870}, [](int64_t) { return callFeature("AchievementManager.mTitleHaved").whole() != 0; }},
    {{2020, 2030, 2040}, [](int64_t) { return !weapon() || ScriptCallHost::GetItemPinzhi(weapon()->m_cfgID) < 3; }},
    {{2060}, [](int64_t) { return !DungeonWays::storyRunsLeft(103103); }},
    {{2070}, [](int64_t) {
       return ItemBags::countOf(106004003) < 3 || !ScriptCallHost::UIIsOpenByName("PushItemPanel");
     }},
    {{2120}, [](int64_t) { return wears(20); }},
    {{2170}, [](int64_t) { return holds(105005003); }},
    {{2190}, [](int64_t) { return ServerSwitchManager::isLoginRewardTaken(1); }},
    {{2200}, [](int64_t) { return openedHomeBox() == 1; }},
    {{2400}, [](int64_t) { return me().sex != Sex::untold; }},
    {{2410}, [](int64_t) { return ServerSwitchManager::isLevelRewardTaken(10); }},
    {{2420}, [](int64_t) { return ServerSwitchManager::isLevelRewardTaken(15); }},
    {{2430}, [](int64_t) { return ServerSwitchManager::isLevelRewardTaken(20); }},
    {{2470}, [](int64_t) { return ServerSwitchManager::isFirstRechargeRewardTaken(); }},
};
// clang-format on

void showAllButtons() {  // a guide may point at any of them
  MainMenuManager::panel.tell(&MainMenuManager::Panel::unfoldAll);
}

// The server decides about some guides

constexpr int64_t gameStartGuide = 1010;
constexpr int64_t guidesOfServer[] = {1160, gameStartGuide, 1600, 1591, 1581, 1100, 1610,
                                      1660, 1700,           1751, 1022, 1550, 1552, 1554};

void showStart() {
  if (!GameResourceVersion::inReviewTag()) return StartGamePanel.Open();
  beginStory();
  PlayerPrefs::SetInt(str("GameFirstStar", me().id), timer::daysSinceOpening());
  PlayerPrefs::Save();
}

// Starts the guide that the server names, and then that of the task, as the story waits for it. If both are
// the same guide, it plays once.
void showInTurn(int64_t named, int64_t ofTask) {
  auto endOf = [](int64_t guide) { return GuideData.Get(guide).orEmpty().last_ID; };
  if (named) GuideManager::execInTurn(named);
  if (ofTask && (!named || endOf(named) != endOf(ofTask))) GuideManager::execInTurn(ofTask);
}

void followAnswer(const msg::GS2U_GuideRet& reply) {
  const message::Anywhere begins;  // the guide starts wherever the player is by now
  auto ended = std::move(state->reply);
  const int64_t ofTask = std::exchange(state->ofTask, 0);
  if (ofTask) showAllButtons();
  if (reply.m_guide_id == gameStartGuide) showStart();
  else if (reply.m_guide_id || ofTask) showInTurn(reply.m_guide_id, ofTask);
  // No guide starts: screens that were hidden for it come back.
  else if (!GuideManager::isGuiding()) detours::uncover();
}

bool askServer(int64_t guideId) {
  if (!contains(guidesOfServer, guideId) || state->reply) return false;
  state->reply = message::subscribe<msg::GS2U_GuideRet>(followAnswer);
  // Without an answer the task's own guide starts.
  const After started{.otherwise = [] { followAnswer({}); }};
  send(msg::U2GS_GuideReq{.m_guide_id = guideId}, started);
  return true;
}

// What the engine calls while it plays a guide

bool mayContinue(int64_t) { return true; }

bool prepareGuide(int64_t guideId) {
  constexpr int64_t story = 6, showsOnce = 1370;
  if (guideId == showsOnce) state->onceShown = true;
  int64_t change = ScriptCallHost::GetGuideChangeUI(guideId);
  if (change == story) eventHub::emit(storyShown);
  else if (change) showAllButtons();
  return true;
}

constexpr int64_t guidesWithoutTasks[] = {1843, 1853, 1863, 1913, 1742, 2063};

bool endsHereOrGoesOn(int64_t guideId) {  // false: another guide follows
  constexpr int64_t leadOn[] = {1832, 1842, 1852, 1862}, next = 1900;
  if (!contains(leadOn, guideId)) return true;
  GuideManager::execGuide(next);
  return false;
}

void showPanel() { eventHub::emit("showGuide"); }
void hidePanel() {
  detours::uncover();
  eventHub::emit("finishGuide");
}

void setGuideDone(int64_t taskId) {
  HostTaskManager::SetGuideTaskAsAutoComplete();
  HostTaskManager::SendGuideTaskUpdate(taskId);
  state->reported.insert(taskId);
}

}  // namespace

bool isLearned(int64_t guideId) {
  if (GuideManager::areHidden()) return true;
  auto lesson =
      std::ranges::find_if(lessons, [=](const auto& lesson) { return contains(lesson.guides, guideId); });
  return lesson != std::end(lessons) && guarded([&] { return lesson->learned(guideId); });
}

bool skipIfLearned(int64_t guideId) {
  if (!isLearned(guideId)) return false;
  const auto task = lookUp(state->waiting, GuideData.Get(guideId).orEmpty().last_ID);
  if (task && !state->reported.contains(*task)) setGuideDone(*task);
  return true;
}

// The server may ask for the start of the game several times. If the story's task waits for a guide by then,
// that one has to play.
void beginStory() {
  const auto task = HostTaskManager::GetMainTask();
  const bool waits = task && std::ranges::any_of(state->waiting, [&](const auto& waiting) {
                       return waiting.second == task->id;
                     });
  if (waits) GuideManager::execInTurn(TaskData.Get(task->id).orEmpty().target_num1);
  else HostTaskManager::DealMainTask();
}

void startGuide(int64_t taskId) {
  auto task = TaskData.Get(taskId);
  if (!task) return;
  state->reported.erase(taskId);  // the task is still open: an earlier report was refused or never arrived
  const int64_t guideId = task->target_num1;
  auto guide = GuideData.Get(guideId);
  if (!guide || !guide->last_ID) {
    finish(taskId);  // nothing else could finish it, and the story would stop here
    return printError(str(guide ? "Guide配置错误 last_ID_为空：" : "Guide配置错误 ：", guideId));
  }
  state->waiting[guide->last_ID] = taskId;
  if (isLearned(guideId)) return setGuideDone(taskId);
  if (askServer(guideId)) {  // the answer starts this guide, after another one if it names that
    state->ofTask = guideId;
    return;
  }
  showAllButtons();
  ScriptCallHost::PostCallScriptFunction([guideId] { GuideManager::execInTurn(guideId); }, 3);
}

void finish(int64_t taskId) {
  if (!taskId || !state->reported.insert(taskId).second) return;
  constexpr int64_t endsByItself = 4000020;
  if (taskId == endsByItself) HostTaskManager::SetGuideTaskAsAutoComplete();
  HostTaskManager::SendGuideTaskUpdate(taskId);
}

void finishByGuide(int64_t guideId) {
  if (contains(guidesWithoutTasks, guideId)) return;
  if (auto task = lookUp(state->waiting, guideId)) finish(*task);
}

void askForGuide(int64_t guideId) {
  constexpr int64_t howToGrowStronger = 1600;  // points at a button that comes and goes
  if (guideId != howToGrowStronger ||
      (StrengthenManager::isShowing() && !ScriptCallHost::UIIsOpenByName("GuardExpirePanel")))
    askServer(guideId);
}

}  // namespace GuideTask

MODULE(
    "manager/GuideTask", GuideTask, knownAs("CheckGuide", startGuide), isLearned, finish, finishByGuide,
    knownAs("GuideFromServer", askForGuide), knownAs("OnGuideContinue", mayContinue),
    knownAs("OnShowGuide", prepareGuide), knownAs("OnFinishGuide", endsHereOrGoesOn), showPanel, hidePanel)

}  // namespace layer
