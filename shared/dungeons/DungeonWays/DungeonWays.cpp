/*
 * Opens the screens of the story, of team dungeons and of several other fights, and remembers how
 * the player gets back from them. The story's panels share one visit state: openStory and
 * openStoryDungeon store the way back and the chapter before they open a panel, and leadBack and
 * leadBackFromDungeon use up the stored ways. Shortcuts such as the best dungeon or a waiting box
 * choose a target and then go through the same openers. The jump target and the module table at
 * the end make these functions reachable from elsewhere.
 */
#include "shared/dungeons/DungeonWays/DungeonWays.h"

#include "config/columns.h"
#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/message.h"
#include "host/HostTaskManager.h"
#include "host/MapTriggers.h"
#include "host/Setup.h"
#include "schema/DungeonManager.h"
#include "schema/TaskManager.h"
#include "screens/VisitState.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/fightNews.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/dungeons/story/DungeonList.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "shared/ways/JumpTarget.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using DungeonManager::marks, GuideManager::showLocked;

namespace DungeonWays {
namespace {

// Two ways back are needed, because the screen of a single dungeon can lie over the chapters:
// `back` leaves the story, challengeBack only that screen.
struct State {
  PointedDungeons pointed;
  int64_t chapter = 0;
  Callback<> back, challengeBack;
};
VisitState<State> state{StoryPanel.name, StoryChapterPanel.name, StoryDungeonPanel.name};

// The dungeon must have a row in the table.
int64_t chapterOf(int64_t dungeonId) { return DungeonBaseNewData.Get(dungeonId)->Oder[0]; }
// Kept twice: in the state of this visit, and in the marks as the last chapter.
void chooseChapter(int64_t chapter) { state->chapter = marks().lastChapter = chapter; }

// The id can be 0 for the overview, a chapter up to the value of Dun1Diff4, or a dungeon above it.
// Only a dungeon is remembered as asked for.
void openStory(int64_t id, Callback<> back, bool byTrigger) {
  state->back = std::move(back);
  const bool isChapter = id <= ScriptCallHost::GetGlobalSetupParam("Dun1Diff4");
  const int64_t task = TaskData.Get(HostTaskManager::GetCurrentTaskID()).orEmpty().mapid;
  // The dungeon of the current task is pointed out only as far as the story is reached: with a
  // task on 1205 and 1203 reached, it is 1203.
  state->pointed = {isChapter ? 0 : id, std::min(task, ServerValueManager::info().storyReached)};
  // Returns before a chapter is chosen, so the last choice stays.
  if (id == 0) return StoryPanel.Open();
  chooseChapter(isChapter ? id : chapterOf(id));
  StoryChapterPanel.Open({byTrigger});
}

// Where the player goes once they close all chapters, for a screen that opens from there and comes back to
// it. Empty while the chapters aren't open.
Callback<> wayOut() { return StoryPanel.isOpen() ? state->back : Callback<>(); }

}  // namespace

// The story

void openMainStory(int64_t id, Callback<> back) {
  openStory(id, std::move(back), GameSceneManager::m_TriggerMainDungeonID() != 0);
}
void openMainStoryAnywhere(int64_t id, Callback<> back) { openStory(id, std::move(back), false); }

void openStoryDungeon(int64_t dungeonId, Callback<> back) {
  // For a dungeon not reached yet nothing happens, and `back` is neither stored nor called.
  if (!StoryDungeonManager::isReached(dungeonId)) return;
  state->challengeBack = std::move(back);
  chooseChapter(chapterOf(dungeonId));
  StoryDungeonPanel.Open(dungeonId);
}

const PointedDungeons& pointedDungeons() { return state->pointed; }
int64_t chosenChapter() { return state->chapter; }
// Changes the chapter within the visit; the way back and the pointed dungeons stay as openStory
// set them.
void showChapter(int64_t number) {
  chooseChapter(number);
  StoryChapterPanel.Open({});
}

// Searches three times, the latest dungeons first, among those with a best time: first for one
// with a Model and fewer than 3 runs, then for any with runs below its MaxTime, and at last falls
// back to the furthest one reached. An old dungeon with a Model and 2 runs thus wins over a newer
// one without a Model.
int64_t bestDungeon() {
  auto find = [](auto isGood) {
    const auto& chapters = StoryDungeonManager::allChapters();
    // The signed index lets the loop run down past 0 and end at -1; an unsigned one would wrap
    // around.
    for (int64_t i = chapters.size() - 1; i >= 0; --i) {
      const auto& dungeons = chapters[i].m_dungeonInfoList;
      for (int64_t k = dungeons.size() - 1; k >= 0; --k)
        if (dungeons[k].m_bestTime > 0 &&
            isGood(dungeons[k].m_selfFightCount, DungeonBaseNewData.Get(dungeons[k].m_dungeonID).orEmpty()))
          return dungeons[k].m_dungeonID;
    }
    return int64_t{0};
  };
  using Row = DungeonBaseNewRow;
  if (auto id = find([](int64_t runs, const Row& row) { return !row.Model.empty() && runs < 3; })) return id;
  if (auto id = find([](int64_t runs, const Row& row) { return runs < row.MaxTime; })) return id;
  return ServerValueManager::info().storyReached;
}
void openBestDungeon() {
  const int64_t best = bestDungeon();
  // Has to be read first, as openMainStory overwrites the stored way back.
  const Callback<> back = wayOut();
  openMainStory(0, back);
  // Without a row for the best dungeon the player stays on the overview. Otherwise chapter and
  // dungeon open on top of it, and closing the dungeon opens the chapters again.
  if (!DungeonBaseNewData.Get(best)) return;
  openMainStory(chapterOf(best), back);
  openStoryDungeon(best, [] { StoryChapterPanel.Open({}); });
}

// Takes the first chapter in the list's order whose box is ready. Chapters beyond the MaxOder in
// the row of chapter 1 are passed over, and 0 means that no box waits.
int64_t chapterWithBox() {
  const int64_t chapters = StoryDungeonManager::chapterRow(1).MaxOder;
  for (const auto& chapter : StoryDungeonManager::allChapters())
    if (const int64_t number = chapter.m_chapterID;
        number <= chapters && StoryDungeonManager::boxState(number) == StoryDungeonManager::ready)
      return number;
  return 0;
}
void openStoryBox() {
  int64_t chapter = chapterWithBox();
  // Without a waiting box, the chapter of the furthest dungeon reached is shown.
  if (chapter == 0) chapter = chapterOf(ServerValueManager::info().storyReached);
  openMainStory(chapter, wayOut());
  StoryBoxPanel.Open({chapter, StoryDungeonManager::chapterRow(chapter).Star.size()});
}

// Outside the main city this enters or leaves the map instead. In the city, a main task whose
// target is met is handed in: with a target of 5, progress 5 completes it, while with 4 the host
// carries on with the task.
void continueStory() {
  if (!DungeonManager::isMainCity()) return DungeonManager::enterOrLeaveMap();
  auto task = HostTaskManager::GetMainTask();
  auto row = task ? TaskData.Get(task->id) : nullptr;
  if (!row) return;
  if (task->m_progress >= row->target_num) send(msg::U2GS_TaskComplete{.m_taskID = task->id});
  else HostTaskManager::DealMainTask();
}

// Other dungeons and fights

void openTeamDungeons(int64_t dungeonId, Callback<> back) {
  // Stored before the lock is checked, so the choice is remembered even if the feature is still
  // locked.
  state->pointed.askedDungeon = marks().lastTeamDungeon = dungeonId;
  constexpr int64_t team = 9;
  if (showLocked(team)) return;
  // Opens at once only for a given dungeon with the data already there. An id of 0 asks the server
  // again each time, and the screen waits for the answer.
  if (dungeonId && StoryDungeonManager::knowsTeamDungeons()) return TeamDungeonsPanel.Open(std::move(back));
  send(msg::U2GS_GetTeamCopyMapInfo{}, TeamDungeonsPanel.onceAnswered(std::move(back)));
}

// Leads from a chat to the team dungeons and calls for mates. The checks that can refuse come
// before way.leave(), so a refused player keeps the current screen.
void callTeamByChat(int64_t dungeonId, const WayBack& way) {
  constexpr int64_t team = 9;
  if (showLocked(team)) return;
  const auto& row = DungeonBaseNewData.Get(dungeonId).orEmpty();
  const bool isReached = std::ranges::all_of(entryValues(row, EntryKind::dungeon), countsAsDone);
  int64_t entries = 0;
  // Finds how many entries a run costs: a row {1, 3, id, 2} means 2. Rows with another flag or
  // kind are skipped, and without a match the cost stays 0, which doesn't stop anybody.
  for (const auto& [flag, kind, id, count] : rowsOf<4>(row.Consume)) {
    constexpr int64_t ofRuns = 3;
    if (flag == 1 && kind == ofRuns) entries = count;
  }
  if (isReached && entries > ServerValueManager::info().teamDungeonEntriesLeft)
    return say("副本进入次数不足");
  way.leave();
  if (!isReached) say("目标副本未解锁");
  // A dungeon that isn't unlocked still leads to the list, but with no dungeon chosen, and
  // `invite` then sends nothing.
  openTeamDungeons(isReached ? dungeonId : 0, way.back);
  const auto invite = [=] {
    constexpr int64_t whoeverReads = 3;
    if (isReached)
      send(msg::U2GS_TeamCopyMapInvite{.m_teamDungeonID = dungeonId, .m_inviteType = whoeverReads});
  };
  // The panel is open already if the data were known. Otherwise the invitation waits for the
  // answer to the request that openTeamDungeons has just sent; if there is none to follow, the
  // player is led back.
  if (TeamDungeonsPanel.isOpen()) return invite();
  if (!message::follow(msg::GS2U_GetTeamCopyMapInfoResult::id, {invite})) way.back();
}

void openWorldBosses(int64_t id, Callback<> back) {
  constexpr int64_t worldBoss = 23;
  // The lock is checked first, so its notice appears even for an id other than 0, which otherwise
  // does nothing.
  if (showLocked(worldBoss) || id) return;
  callFeature("WolrdBossManager.U2GS_RequestWolrdBossInfo", {asValue(back)});
}
void openArena(int64_t id, Callback<> back) {
  constexpr int64_t arena = 6;
  if (!showLocked(arena) && id == 0) UIJumpManager::jumpToFunction(arena, {.back = std::move(back)});
}

void openElite() { DungeonHubManager::openHubTab(DungeonHubManager::elite); }

// The ids of these dungeons are taken as consecutive: with 7 reached, 6 counts as the last one
// passed.
void openArtifacts(Callback<> back) {
  const int64_t reached = ServerValueManager::info().artifactDungeonReached;
  ArtifactDungeonsPanel.Open(
      {.type = artifactDungeons,
       .titleKey = "FB_Artifacts",
       .furthest = reached,
       .passed = reached - 1,
       .back = back});
}
void openHavoc(Callback<> back) {
  HavocDungeonsPanel.Open({.type = havocDungeons, .titleKey = "FB_Havoc", .back = back});
}

void openPotions(PotionKind, Callback<> leave) {  // the same potions restore energy and stamina
  CommonNotice::QuickUseStaminaPanel.Open({.leave = std::move(leave)});
}

// Ways back

void leadBack() { std::exchange(state->back, {})(); }
// The stored callback is taken out before it runs, so it can open the story again and store a new
// way back without that being wiped afterwards. leadBack works the same way.
void leadBackFromDungeon() { std::exchange(state->challengeBack, {})(); }

void openExperience() { ExperiencePanel.Open(); }

const JumpTarget jump{{StoryDungeonManager::gate.functionId}, [](const JumpRequest& to) {
                        constexpr int64_t allDungeons = 1;
                        // Requests other than for all dungeons open the story at the last dungeon
                        // passed, without marking it as opened by a trigger.
                        if (to.p1 != allDungeons)
                          return openMainStoryAnywhere(ServerValueManager::info().storyPassed);
                        // If the main menu's panel can't take the call, the player is led back at
                        // once instead of being left without a screen.
                        if (!MainMenuManager::panel.tell(&MainMenuManager::Panel::unfoldDungeons, to.back))
                          to.back();
                      }};

namespace byName {
static void MainLineChallageMode(int64_t dungeonId, const Value& /*mode*/, Callback<> back) {
  DungeonWays::openStoryDungeon(dungeonId, std::move(back));
}
}  // namespace byName
}  // namespace DungeonWays

namespace FBProg = DungeonWays;  // its name outside the layer
// Each knownAs ties an outside name to a function here. Callers elsewhere use these strings, so a
// function can be renamed as long as its string stays.
MODULE(
    "manager/FBProg", FBProg, byName::MainLineChallageMode, knownAs("SkillPanel", openSkills),
    knownAs("BianShenPanel", openCareers), knownAs("FashionPanel", openFashions),
    knownAs("PiFengPanel", openCloaks), knownAs("OnInspireBack", tellInspired),
    knownAs("OnInspireBuyBack", tellInspireBought), knownAs("OneKeyInspireBack", tellAllInspired),
    knownAs("RecvUseExpWater", tellExpPotionUsed), knownAs("KillMonsterBack", tellKills),
    knownAs("KillMonsterExpAddBack", tellExpOfKills), knownAs("OnTotalExpChange", tellTotalExp),
    knownAs("OpenInspirePanel", openInspire), knownAs("OpenInspirePanel_LocalMode", openGuidedInspire),
    knownAs("OpenAssistInspirePanel", openAssistInspire), knownAs("getVIPFBExpAddText", vipExpText))

}  // namespace layer
