/*
 * Keeps what the server has told of the player's way through the story and elite dungeons, and
 * answers the screens from it. The request functions at the top send and change nothing here; the
 * replies come in through the handlers in the middle, which write them into one shared state, and
 * the answers at the bottom read that state. After a write most handlers emit `changed`, which
 * carries no details, so a listener reads the answers again. Until the chapters have been asked
 * for and have arrived, the lookups find nothing and the runs and resets left count as 0.
 */
#include "shared/dungeons/story/StoryDungeonManager.h"

#include <map>
#include <set>

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/GameSceneManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/DungeonRequests.h"
#include "schema/TaskManager.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonRequests.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/Stories.h"
#include "shared/guides/StrengthHint.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/TimeManager.h"

namespace layer {
namespace StoryDungeonManager {
namespace {

using Elites = msg::GS2U_GetExcellenceDungeonInfoResult;

struct State {
  // Sorted by chapter id, each id once. `chapter` searches by halves, so whatever inserts here has
  // to keep that order.
  List<msg::Chapter> chapters;
  // Copies of the entries inside `chapters`. countReset changes this copy alone, so read numbers
  // of runs through `progress` and not out of a chapter.
  std::map<int64_t, msg::DungeonProgress> dungeons;  // of the story, by id
  std::map<int64_t, msg::DungeonConquest> conquests;
  std::map<int64_t, decltype(msg::GS2U_MainCopyMapTip::m_info_list)::value_type> redPoints;  // by chapter
  // Both are worked out from `redPoints` and rebuilt whole with each tip from the server.
  List<int64_t> withConquestReward, withBox;                                                 // chapters
  // The last reply as it came. The next one replaces it, together with what countEliteRuns and
  // countReset have changed in it since.
  Elites elites;
  std::set<int64_t> tasksDone;
  List<msg::DungeonProgress> teams;
  bool knowsTeams = false;
  int64_t chosenElite = 0;
};
AccountState<State> state;

void tellChange() { eventHub::emit(changed); }

// Looks through the elite reply first, then through the story's conquests. Finding no record is
// itself an answer: isConquered takes it as not conquered.
LookupResult<msg::DungeonConquest> conquestOf(int64_t dungeonId) {
  const auto& elites = state->elites.m_dungeonConqList;
  auto elite = std::ranges::find(elites, dungeonId, &msg::DungeonConquest::m_dungeonID);
  if (elite != elites.end()) return elite;
  return lookUp(state->conquests, dungeonId);
}

// Points into the stored reply, so that callers can change the numbers in place. Don't keep the
// pointer: the next elite reply replaces the list under it.
msg::DungeonProgress* eliteProgress(int64_t dungeonId) {
  auto& elites = state->elites.m_dungeonInfoList;
  return lookUp(elites, dungeonId, &msg::DungeonProgress::m_dungeonID);
}

// Books a granted reset here, without asking the server for the new numbers. A dungeon with 3 runs
// and 1 reset comes out with 0 runs and 2 resets, which raises runsLeftToday, lowers
// resetsLeftToday and moves resetPrice on. An id that is neither in the story nor among the elites
// changes no number.
void countReset(int64_t dungeonId) {
  const auto story = state->dungeons.find(dungeonId);
  if (auto dungeon = story == state->dungeons.end() ? eliteProgress(dungeonId) : &story->second) {
    dungeon->m_selfFightCount = 0;
    ++dungeon->m_resetSelfFightCount;
  }
  tellChange();
}

}  // namespace

// Requests

void askForStory() { send(msg::U2GS_GetMainCopyMapInfo{}); }
void askForChapters(List<int64_t> chapters) {
  send(msg::U2GS_GetSpecMainCopyMapInfo{std::move(chapters)}, quietly);
}
void enterDungeon(int64_t dungeonId) {
  // The order counts: a player who may not enter is told so before leaveThroughGate gets its turn.
  // Where that one returns true, nothing is sent from here either.
  if (!DungeonManager::canEnterMapOrSays(dungeonId) || DungeonManager::leaveThroughGate()) return;
  send(msg::U2GS_EnterCopyMap{dungeonId});
}
void enterElite(int64_t dungeonId) { send(msg::U2GS_EnterExceCopyMap{dungeonId}); }
void sweepDungeon(int64_t dungeonId) { send(msg::U2GS_MopUpCopyMap{dungeonId}); }
// An id of 0 in the reply counts as not named; then the id comes from the sweep request that
// `asked` finds. With neither, the result is 0.
int64_t sweptDungeon(const msg::GS2U_MopUpCopyMapResult& reply) {
  if (reply.m_dungeonID) return reply.m_dungeonID;
  auto sweep = asked<msg::U2GS_MopUpCopyMap>();
  return sweep ? sweep->m_dungeonID : 0;
}
void resetRuns(int64_t dungeonId) { send(msg::U2GS_ResetMainFightCount{dungeonId}); }
void askForConquests(int64_t chapter) { send(msg::U2GS_GetChapterConqInfo{chapter}); }
void askForChapterRanking(int64_t chapter) { send(msg::U2GS_GetChapterRankInfo{chapter}); }
void refreshElites() { askForElites({}); }
void askForElites(After after) { send(msg::U2GS_GetExcellenceDungeonInfo{}, std::move(after)); }
void refreshRecovery(int64_t kind) { send(msg::U2GS_RefreshRecoverValue{kind}); }
void startTeamDungeonAgain(int64_t teamDungeonId) { send(msg::U2GS_TeamCopyMapStartAgain{teamDungeonId}); }
using DungeonManager::openSecretDungeons;
void askForElitesQuietly() { send(msg::U2GS_GetExcellenceDungeonInfo{}, quietly); }

// What the server tells

namespace {

// With no chapters loaded there is nothing that could be out of date, so the start of a day causes
// no traffic for a player who hasn't needed the story yet.
void askForChaptersAnew() {
  if (!state->chapters.empty()) send(msg::U2GS_GetMainCopyMapInfo{}, quietly);
}
const EventHandler newDay{TimeManager::serverDayBegins, askForChaptersAnew};
// Merges the news into what is known: chapters that it doesn't mention stay as they are, so news
// of a single chapter is enough to refresh that one.
void GS2U_GetMainCopyMapInfo(const msg::GS2U_GetMainCopyMapInfo& news) {
  // A copy on purpose: it gets sorted here and is moved into the list at the end.
  for (msg::Chapter chapter : news.m_chapterInfoList) {
    std::ranges::sort(chapter.m_dungeonInfoList, {}, &msg::DungeonProgress::m_dungeonID);
    // Both loops have to run before the chapter is moved away below, since its lists may be empty
    // after that.
    for (const auto& dungeon : chapter.m_dungeonInfoList) state->dungeons[dungeon.m_dungeonID] = dungeon;
    for (const auto& conquest : chapter.m_dungeonConqList) state->conquests[conquest.m_dungeonID] = conquest;
    constexpr int64_t most = 1000;  // a faulty server can't fill the memory
    auto& all = state->chapters;
    // The first chapter whose id isn't below the new one. With 1, 2 and 4 known, news of 2 lands
    // on 2 and replaces it; news of 3 lands on 4 and goes in before it, which keeps the order.
    auto place = std::ranges::lower_bound(all, chapter.m_chapterID, {}, &msg::Chapter::m_chapterID);
    // At the limit a known chapter is still brought up to date, while a new one is left out of the
    // list.
    if (place != all.end() && place->m_chapterID == chapter.m_chapterID) *place = std::move(chapter);
    else if (all.size() < most) all.insert(place, std::move(chapter));
  }
  TimeManager::atMidnight("CopyMapManager", askForChaptersAnew);  // runs count by the day
  tellChange();
}
// Fetches the dungeon's whole chapter afresh. Until the answer arrives `chapter` finds nothing for
// that number, though `progress` still knows its dungeons from before.
void GS2U_MainDungeonInfo(const msg::GS2U_MainDungeonInfo& news) {
  // The first entry of `Oder` is used as the number of the chapter.
  const int64_t number = DungeonBaseNewData.Get(news.m_dungeonID)->Oder[0];
  if (auto old = chapter(number)) state->chapters.erase(&*old);
  askForChapters({number});
}

void GS2U_GetChapterConqInfoResult(const msg::GS2U_GetChapterConqInfoResult& reply) {
  for (const auto& conquest : reply.m_info_list) state->conquests[conquest.m_dungeonID] = conquest;
  tellChange();
}
// The ranking isn't kept in the state: its reply opens the screen, so askForChapterRanking is all
// that a button needs to call.
void GS2U_GetChapterRankInfoResult(const msg::GS2U_GetChapterRankInfoResult& reply) {
  StoryRankingPanel.Open(reply);
}

// Merges the tips by chapter and then rebuilds both lists from the merged whole. If chapter 2 has
// a box and news comes of chapter 5 alone, `withBox` becomes 2, 5; later news of 2 with m_isRed 0
// leaves just 5. The map is ordered by number, so the lists are ascending and their first entry is
// the lowest chapter.
void GS2U_MainCopyMapTip(const msg::GS2U_MainCopyMapTip& news) {
  for (const auto& chapter : news.m_info_list) state->redPoints[chapter.m_chapterID] = chapter;
  state->withBox.clear();
  state->withConquestReward.clear();
  for (const auto& [number, chapter] : state->redPoints) {
    if (chapter.m_isRed == 1) state->withBox.push_back(number);
    if (chapter.m_isConqRed == 1) state->withConquestReward.push_back(number);
  }
  // The same group as in `hint` at the end, whose causes read the two lists. The check therefore
  // has to follow their rebuilding.
  constexpr int64_t boxes = 11;
  StrengthenManager::checkGroup(boxes);
  tellChange();
}

void GS2U_MopUpCopyMapResult(const msg::GS2U_MopUpCopyMapResult& reply) {
  const int64_t dungeon = sweptDungeon(reply);
  if (!progress(dungeon) || refused(reply.m_result)) return;  // other features' sweeps have the same answer
  // Comes before the test for the open screen, so that sweeps made from there are counted too. For
  // a story dungeon no elite entry is found, and the call merely emits `changed`.
  countEliteRuns(dungeon, 1);
  if (CommonNotice::SweepRunsPanel.isThere()) return;  // that screen lists the rewards itself
  constexpr int64_t aboveAll = 150;
  CommonNotice::openBattleResult({.isWon = true, .gains = gains(reply), .chain = aboveAll});
}
// The dungeon's id is read from the request that the reply answers. Without such a request nothing
// is counted.
void GS2U_ResetMainFightCountResult(const msg::GS2U_ResetMainFightCountResult& reply) {
  if (refused(reply.m_errorCode)) return;
  if (auto reset = asked<msg::U2GS_ResetMainFightCount>()) countReset(reset->m_dungeonID);
}
void GS2U_BuyMainMopUpValueResult(const msg::GS2U_BuyMainMopUpValueResult& reply) {
  if (!refused(reply.m_result)) say("SWEEP_SUCC");
}

void GS2U_GetExcellenceDungeonInfoResult(const Elites& reply) {
  state->elites = reply;
  tellChange();
}
void GS2U_ExceRedPoint(const msg::GS2U_ExceRedPoint& news) {
  DungeonHubManager::setTabRed(DungeonHubManager::elite, news.m_isRed == 1);
}

void GS2U_GetTeamCopyMapInfoResult(const msg::GS2U_GetTeamCopyMapInfoResult& reply) {
  state->teams = reply.m_dungeonInfoList;
  state->knowsTeams = true;
  tellChange();
}

// The ids are added to those known, so news may list just the latest tasks, and an id told twice
// does no harm. whyLocked reads the set.
void GS2U_TaskCompleteList(const msg::GS2U_TaskCompleteList& news) {
  state->tasksDone.insert(news.m_task_id_list.begin(), news.m_task_id_list.end());
  offerStory(Story::task);
}

// A dungeon type whose rule has no `endedForTeam` ends with the fight's screens closed and no
// result shown from here.
void GS2U_TeamCopyMapSettleAccounts(const msg::GS2U_TeamCopyMapSettleAccounts& end) {
  if (!DungeonEnd::concernsDungeon(end.m_dungeonID)) return;
  DungeonEnd::endFight(end.m_isWin, end.m_settleType);  // closes the fight's screens, not the result's
  if (auto show = MapRule::of(end.m_dungeonType).endedForTeam) show(end);
}

// `init` registers exactly what stands in this list, so a new handler has to be added here as
// well.
const Handlers handlers{
    GS2U_GetMainCopyMapInfo,
    GS2U_MainDungeonInfo,
    GS2U_GetChapterConqInfoResult,
    GS2U_GetChapterRankInfoResult,
    GS2U_MainCopyMapTip,
    GS2U_MopUpCopyMapResult,
    GS2U_ResetMainFightCountResult,
    GS2U_BuyMainMopUpValueResult,
    GS2U_GetExcellenceDungeonInfoResult,
    GS2U_ExceRedPoint,
    GS2U_GetTeamCopyMapInfoResult,
    GS2U_TaskCompleteList,
    GS2U_TeamCopyMapSettleAccounts};
void init() { handlers.reg(); }

}  // namespace

// Answers

const DungeonChapterRow& chapterRow(int64_t number) {
  // A number without a row gives an empty row, so callers can read `Star` or `MaxOder` without a
  // check of their own.
  return DungeonChapterData.Get(key(MapAi::storyMap, number)).orEmpty();
}
const List<msg::Chapter>& allChapters() { return state->chapters; }
// A search by halves, which needs `chapters` in order. The result refers to the entry in the list
// itself, so don't hold it over news that may insert or erase chapters.
LookupResult<msg::Chapter> chapter(int64_t number) {
  auto found = std::ranges::lower_bound(state->chapters, number, {}, &msg::Chapter::m_chapterID);
  return found == state->chapters.end() || found->m_chapterID != number ? nullptr : found;
}
// Story first, elite second. The numbers for runs and resets below go through here and so work for
// both kinds.
LookupResult<msg::DungeonProgress> progress(int64_t dungeonId) {
  auto found = lookUp(state->dungeons, dungeonId);
  return found ? found : eliteProgress(dungeonId);
}
bool isConquered(int64_t dungeonId) { return bool(conquestOf(dungeonId)); }
// The list of awards decides first: if it holds something, the reward is taken. Otherwise one
// conquest is enough for `ready`. A dungeon without a record is read as an empty one and stays
// `closed`.
Box conquestReward(int64_t dungeonId) {
  const auto& conquest = conquestOf(dungeonId).orEmpty();
  if (!conquest.m_conqAwardList.empty()) return taken;
  return conquest.m_conqCount >= 1 ? ready : closed;
}
const List<msg::DungeonProgress>& teamDungeons() { return state->teams; }
bool knowsTeamDungeons() { return state->knowsTeams; }

// With `Star` 6, 12, 18 and 13 stars won, box 0 turns into box 3, needs 18 and is closed; box 2
// needs 12 and is ready, or taken if its number is in the chapter's list. A box number must not be
// greater than the number of entries in `Star`.
Box boxState(int64_t number, int64_t box) {
  const auto& stars = chapterRow(number).Star;
  if (box == 0) box = stars.size();
  auto playersChapter = chapter(number);
  // The test for empty stars has to stand before the access: with an empty row box 0 stays 0, and
  // the index would be -1.
  if (!playersChapter || stars.empty() || playersChapter->m_starNum < stars[box - 1]) return closed;
  return contains(playersChapter->m_boxIndexList, box) ? taken : ready;
}

// Looks just at dungeons that came with chapters. One known solely from the elite reply isn't
// reached in this sense, so canChallenge is false and starsOf 0 for it.
bool isReached(int64_t dungeonId) { return state->dungeons.contains(dungeonId); }
bool canChallenge(int64_t dungeonId) { return isReached(dungeonId) && gate.isOpen(); }
int64_t starsOf(int64_t dungeonId) {
  if (!canChallenge(dungeonId)) return 0;
  // canChallenge has made sure that the entry exists; for a missing id the brackets would add an
  // empty one, and isReached would then be true.
  const int64_t met = state->dungeons[dungeonId].m_starsIndexList.size();
  // Once a condition is met there is one star on top: 1 condition makes 2 stars, 2 make 3, and
  // none makes 0.
  return met ? met + 1 : 0;
}

int64_t runsLeftToday(int64_t dungeonId) {
  auto dungeon = progress(dungeonId);
  if (!dungeon) return 0;
  // With `MaxTime` 3 and 1 run fought, 2 are left. The lower bound of 0 holds where more runs are
  // counted than the table allows.
  return std::max<int64_t>(
      0, DungeonBaseNewData.Get(dungeonId).orEmpty().MaxTime - dungeon->m_selfFightCount);
}
int64_t resetsLeftToday(int64_t dungeonId) {
  auto dungeon = progress(dungeonId);
  if (!dungeon) return 0;
  // The limit depends on the player's VIP level, so it is looked up at each call and may grow when
  // that level does.
  const int64_t most =
      VipManager::valueOf(ScriptCallHost::GetGlobalSetupParam("Dun1NumMax"), PlayerInfo::me().vip);
  return std::max<int64_t>(0, most - dungeon->m_resetSelfFightCount);
}
int64_t resetsMade(int64_t dungeonId) { return progress(dungeonId).orEmpty().m_resetSelfFightCount; }
PriceLadder::Costs resetPrice(int64_t dungeonId) {
  constexpr int64_t resets = 1;
  // The ladder is given the resets already made, not the number of the coming one: before the
  // first reset that is 0.
  return PriceLadder::price(resets, resetsMade(dungeonId));
}

std::optional<std::string> whyLocked(int64_t dungeonId) {
  if (canChallenge(dungeonId)) return {};
  const int64_t task = DungeonBaseNewData.Get(dungeonId).orEmpty().UnlockTask;
  // No task is named, or it is done: what remains to tell is that the dungeon before this one has
  // to be cleared.
  if (task == 0 || state->tasksDone.contains(task)) return ScriptCallHost::phrase("通关前置关卡解锁");
  const std::string name = ScriptCallHost::phrase(TaskData.Get(task).orEmpty().task_name);
  return ScriptCallHost::phrase("AutoExport1641", str("[", name, "]"));
}
// Adds one phrase for each required level above the player's own. With 60 and 100 required, a
// player of level 80 reads of 100 alone.
std::string missingLevels(int64_t dungeonId) {
  std::string lacks;
  for (int64_t level : entryValues(DungeonBaseNewData.Get(dungeonId).orEmpty(), EntryKind::level))
    if (level > PlayerInfo::me().level) lacks += ScriptCallHost::phrase("AutoExport1624", level);
  return lacks;
}

void countEliteRuns(int64_t dungeonId, int64_t runs) {
  if (auto dungeon = eliteProgress(dungeonId)) dungeon->m_selfFightCount += runs;
  tellChange();
}

const List<int64_t>& chaptersWithConquestReward() { return state->withConquestReward; }
const List<int64_t>& chaptersWithBox() { return state->withBox; }

// Hands out the stored value itself, so a screen writes its choice through it. No event follows
// such a write.
int64_t& chosenElite() { return state->chosenElite; }

void openDateResult(const DateResult& dating) {
  // The result is captured by value, because the reference may be gone by the time that the
  // screens are shown again.
  showsAgain([=] { openDateResult(dating); });
  DateResultBackdrop.Open();
  DateResultPanel.Open(dating);
}

// The list comes in as a function known at compile time, so the lambdas capture nothing and read
// the current list whenever they are called.
template <const List<int64_t>& (*chapters)()>
StrengthHint::Cause causeOfBoxes(int64_t id) {
  return {
      .id = id,
      .isDue = [] { return !chapters().empty(); },
      .go =
          [] {
            // Tested again, since the list may have been emptied after the hint appeared.
            if (!chapters().empty()) DungeonWays::openMainStory(chapters()[0]);
          }};
}
// Opens above level 100, so level 101 is the first to see it.
const StrengthHint hint{
    {.group = 11,
     .causes = {causeOfBoxes<chaptersWithConquestReward>(30), causeOfBoxes<chaptersWithBox>(31)},
     .isOpen = [] { return PlayerInfo::me().level > 100; }}};

}  // namespace StoryDungeonManager

namespace CopyMapManager = StoryDungeonManager;  // its name outside the layer
// Callers that go by these strings find the functions under the names of the requests. A function
// here can be renamed freely, a string can't. For the elite dungeons it is refreshElites that is
// offered, which takes no argument.
MODULE(
    "manager/CopyMapManager", CopyMapManager, init, knownAs("U2GS_GetMainCopyMapInfo", askForStory),
    knownAs("U2GS_GetSpecMainCopyMapInfo", askForChapters), knownAs("U2GS_EnterCopyMap", enterDungeon),
    knownAs("U2GS_EnterExceCopyMap", enterElite), knownAs("U2GS_MopUpCopyMap", sweepDungeon),
    knownAs("U2GS_ResetMainFightCount", resetRuns), knownAs("U2GS_GetChapterConqInfo", askForConquests),
    knownAs("U2GS_GetChapterRankInfo", askForChapterRanking),
    knownAs("U2GS_GetExcellenceDungeonInfo", refreshElites),
    knownAs("U2GS_RefreshRecoverValue", refreshRecovery),
    knownAs("U2GS_TeamCopyMapStartAgain", startTeamDungeonAgain),
    knownAs("U2GS_GetSecretDungeonInfo", openSecretDungeons),
    knownAs("RequestEliteByAiFriday", askForElitesQuietly))

}  // namespace layer
