#include "app/PlayerProgress.h"

#include "app/BattleValueParts.h"
#include "app/rules/Rule.h"
#include "config/MapAi.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/assistant/AssistantManager.h"
#include "features/trials/layers/ColdWindForestManager.h"
#include "features/trials/layers/SeaOfDemonsManager.h"
#include "headless/MapTriggers.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "host/Activities.h"
#include "host/Clock.h"
#include "host/GameSceneManager.h"
#include "host/GuildCamp.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "schema/LongTermGoalManager.h"
#include "schema/Schedule.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/NoticeScreens.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

using headless::tasks;

namespace {

// TaskRow::type. The last one shows while the story's next task waits for the player's level.
enum Type { story, bounty = 6, ofGuild, untilALevel };
// TaskRow::target_type
enum Target { monsters, dungeon = 12, duels = 67, guild = 205, talk = 210 };
// The places of maps where players arrive and have something to press: carts wait there, or a gate leads on.
constexpr int64_t cartPlace = 24, seaGate = 32, forestGate = 35;
int64_t gateOf(const LayeredActivity& activity, int64_t gate) {  // 0: there is no further layer
  const auto layer = activity.layer();
  return layer && layer->m_now_layer < layer->m_total_layer ? gate : 0;
}
constexpr double secondsPerHour = 3600;
constexpr int64_t hoursPerDay = 24;

// For further kinds of tasks (target_type) the request that fulfils them, also if it came before the task.
constexpr std::pair<int64_t, std::string_view> deeds[] = {
    {74, "U2GS_TaskTurnInEquipment"},    {201, "U2GS_PetAddStar"}, {202, "U2GS_PetAddLv"},
    {203, "U2GS_takeWelfare(m_kind 3)"}, {204, "U2GS_startHang"},  {207, "U2GS_FeteGod"},
    {208, "FightEnds(m_mapAi 106)"},  // the melee
};

constexpr std::optional<HostTaskManager::Task> headless::Tasks::* slots[] = {
    &headless::Tasks::main, &headless::Tasks::bounty, &headless::Tasks::guild};

const TaskRow& rowOf(int64_t task) { return TaskData.Get(task).orEmpty(); }

// Whether it is a task of a career's trial, for which the player lights a stone or a fire.
bool isLit(int64_t task) {
  auto lights = [=](const auto& gem) { return gem.TaskID == task; };
  return std::ranges::any_of(ChangeRoleDemonSourceData.rows(), lights) ||
         std::ranges::any_of(ChangeRoleMagicFireData.rows(), lights);
}
// Whether a victory on that map counts as a duel: in the arena, one against one, three against three, and on
// the ladder.
bool isDuel(int64_t map) {
  constexpr int64_t kinds[] = {9, 12, 13, 18};
  return contains(kinds, MapsettingData.Get(map).orEmpty().MapAi);
}
// Whether the player's figure hunts monsters for it by itself.
bool isHunt(int64_t task) {
  return task && rowOf(task).target_type == monsters && !rowOf(task).JumpId && !isLit(task);
}

constexpr int64_t bountiesADay = 20;

// The assistant passes over bounties that are fights in a dungeon, and goes on with the others.
bool isPassedOver(const TaskRow& row) {
  return row.type == bounty && row.target_type == dungeon && AssistantManager::assistantIsPlaying();
}

// The task of that type that follows the one with this id, by level. After the last one the first follows
// again, but the story ends. Only the story has tasks above the player's level: they wait for it.
const TaskRow* nextTaskRow(int64_t type, int64_t id) {
  const auto place = [](const TaskRow& row) { return std::pair(row.lv_min, row.ID); };
  const auto latest = id ? place(rowOf(id)) : std::pair<int64_t, int64_t>{};
  const TaskRow *first = nullptr, *next = nullptr;
  for (const TaskRow& row : TaskData.rows()) {
    if (row.type != type || (type != story && row.lv_min > PlayerInfo::me().level) || isPassedOver(row))
      continue;
    if (!first || place(row) < place(*first)) first = &row;
    if (place(row) > latest && (!next || place(row) < place(*next))) next = &row;
  }
  return next || type == story ? next : first;
}

}  // namespace

// The game asks for the new day's news at midnight sharp. So a new hour begins before any answer is given.
PlayerProgress::PlayerProgress(StandInServers& servers) : servers_(servers) {
  servers.beforeAnswer = [this] {
    if (player_ && player_ == PlayerInfo::me().id)
      beginHoursAndDays(math::floor(Clock::Now() / secondsPerHour));
  };
  servers.beforeLogin = [this](int64_t player) {
    const int64_t midnight = math::floor(Clock::Now() / secondsPerHour) / hoursPerDay * hoursPerDay;
    const auto mine = lookUp(progressByPlayer_, player);
    if (!mine || mine->hour >= midnight) return;
    // Before the new days begin, the player leaves their map, and gets what they had bid for. Purse and bags
    // are sent first, as they were when the player left: the goods are added to these.
    servers_.send(
        "note(GS2U_RequestEnterMapResult()) remember(GS2U_currency_list()) remember(GS2U_item_bag_list())");
    servers_.bringDueAnswers(static_cast<double>(midnight) * secondsPerHour);
    beginHours(*mine, midnight);
    servers_.forgetLaterAnswers();
  };
}

// Each character has their own tasks. One who enters for the first time, but not with level 1, begins with
// the story's tasks for that level.
void PlayerProgress::switchToPlayer(int64_t player) {
  if (player == player_) return;
  player_ = player;
  if (progressByPlayer_.contains(player)) {
    tasks() = progressByPlayer_[player].tasks;
    return headless::tellTasksChanged();
  }
  const int64_t hour = math::floor(Clock::Now() / secondsPerHour);
  const bool isNewcomer = !progressByPlayer_.empty();
  if (isNewcomer) servers_.welcomeNewcomer();
  const int64_t level = PlayerInfo::me().level;
  int64_t reached = 1;
  for (const TaskRow& row : TaskData.rows())
    if (row.type == story && row.lv_min <= level) reached = std::max<int64_t>(reached, row.lv_min);
  // The hours of that day begin for a newcomer, too: they find the fair, and what else has opened.
  progressByPlayer_[player].hour = isNewcomer ? hour / hoursPerDay * hoursPerDay : hour;
  progressByPlayer_[player].countedVictories = servers_.victories().size();
  progressByPlayer_[player].otherBattleValue =
      std::max<int64_t>(PlayerInfo::me().battleValue - battleValueOfPlayer(servers_, 0).all, 0);
  int64_t& done = progressByPlayer_[player].done[story];
  for (auto row = nextTaskRow(story, 0); row && row->lv_min < reached; row = nextTaskRow(story, done))
    done = row->ID;
}

bool PlayerProgress::charge(const List<Cost>& costs) {
  return servers_.send(str("pay(", rowsOf(costs), ")"));
}

void PlayerProgress::reward(std::string_view news, const List<ItemCellData>& goods) {
  constexpr int64_t guildExperience = 108;
  std::string rows, text(news);
  for (const ItemCellData& good : goods) {
    if (good.m_itemId == guildExperience) {
      servers_.send(
          str("count(GS2U_GuildFullInfo(m_stBase ()), m_nExp, ", good.m_itemNum,
              ") feed(GS2U_GuildFullInfo(m_stBase ()), m_nLevel, m_nExp, GuildLevel.Exp)"));
      continue;
    }
    const bool teaches = good.m_itemId == Character::experience;
    const std::string count = teaches ? str("{learned ", good.m_itemNum, '}') : str(good.m_itemNum);
    if (teaches) text += str(" Experience +", count);
    rows += str(rows.empty() ? "" : ", ", '[', good.m_itemId, ", ", count, ']');
  }
  servers_.send(str("GS2U_SendTipMsg(m_msg \"", text, "\") gain([", rows, "])"));
}

// The hour is counted since 1970. A new day begins only once the player is in the game: it asks the game
// about them, which knows nothing before their login.
bool PlayerProgress::beginHoursAndDays(int64_t hour) {
  CharacterProgress& mine = progressByPlayer_[player_];
  if (mine.hour == hour && !mine.pendingMidnights) return false;
  beginHours(mine, hour);
  for (; mine.pendingMidnights; --mine.pendingMidnights) beginDay();
  return true;
}

// Begins all hours up to the latest one. After a long absence these are the last seven days from midnight on,
// so that each weekday begins once: some things start anew on one of them. Ahead of these comes the first
// midnight of the absence: what lasts for a month counts from there.
void PlayerProgress::beginHours(CharacterProgress& mine, int64_t latest) {
  const int64_t lastDays = (latest / hoursPerDay - 6) * hoursPerDay;
  const int64_t firstMidnight = (mine.hour / hoursPerDay + 1) * hoursPerDay;
  if (firstMidnight < lastDays) servers_.beginHour(firstMidnight, false);
  for (mine.hour = std::max(mine.hour, lastDays - 1); mine.hour < latest;) {
    ++mine.hour;
    servers_.beginHour(mine.hour, mine.hour / hoursPerDay == latest / hoursPerDay);
    mine.pendingMidnights += mine.hour % hoursPerDay == 0;
  }
}

// Resets what counts for a day, also the guild's tasks.
void PlayerProgress::beginDay() {
  CharacterProgress& mine = progressByPlayer_[player_];
  for (const auto& part : GuildTaskPartData.rows())
    if (TaskManager::isPartDone(part.ID)) rewardPart(part);  // the player hadn't taken it
  countMissed();
  mine.bounties = 0;
  tasks().guild.reset();
  tasks().guildSchedule = 0;
  tasks().partRewards.clear();
  headless::tellTasksChanged();
}

// Answers what the game asks about the guild's tasks. Those of a day are a chain, in parts that have rewards.
bool PlayerProgress::serveGuild() {
  auto& mine = tasks();
  bool any = false;
  if (servers_.takeIfSent("U2GS_AcceptGuildTask")) {
    any = true;
    if (PlayerInfo::me().guildID) mine.guildSchedule = std::max<int64_t>(mine.guildSchedule, 1);
    else servers_.send("GS2U_SendTipMsg(m_msg \"Join a guild first.\")");
  }
  if (const auto quick = servers_.takeRequest("U2GS_QuickCompleteGuildTask")) {
    const auto part = TaskManager::guildTaskStage();
    const bool wholePart = EditableRecord(*quick).number("m_type") == 2;
    const int64_t price = wholePart ? part.price : GuildTaskNewData.rows()[part.row - 1].NeedYB;
    if (charge({{CurrencyType::boundDiamonds, price}}))
      for (int64_t left = wholePart ? part.left : 1; left > 0; --left) {
        giveTask(mine.guild, ofGuild);
        if (mine.guild) finishTask(HostTaskManager::Task(*mine.guild));
      }
    any = true;
  }
  for (const auto& part : GuildTaskPartData.rows())
    if (servers_.takeIfSent(str("U2GS_GetGuildTaskPartReward(m_part_id ", part.ID, ')')))
      any |= rewardPart(part);
  return any;
}

bool PlayerProgress::rewardPart(const PartAwardRow& part) {
  auto& taken = tasks().partRewards;
  if (contains(taken, part.ID)) return false;
  taken.push_back(part.ID);
  reward("The guild thanks you.", TaskManager::rewards(part));
  headless::tellTasksChanged();
  return true;
}

// The tasks of the player's career stand beside the others, for as long as the server lists them.
bool PlayerProgress::serveCareer() {
  auto& mine = tasks().branches;
  const auto left = CareerStageManager::tasksLeft();
  if (const auto lit = servers_.takeRequest("U2GS_UpCareerRaise")) {
    const int64_t gem = EditableRecord(*lit).number("m_id"), level = EditableRecord(*lit).number("m_level");
    const bool isStone = CareerStageManager::nextStage() == CareerStageManager::stones;
    auto& rows = isStone ? ChangeRoleDemonSourceData : ChangeRoleMagicFireData;
    if (const auto task = lookUp(mine, rows.Get(key(gem, level)).orEmpty().TaskID, &Task::id))
      ++task->m_progress;
    headless::tellTasksChanged();
  }
  bool any = false;
  for (const Task& task : std::vector(mine))
    if (contains(left, task.id) && takeCompletion(task)) {
      any = true;
      servers_.send(str("strike(GS2U_UpCareerTaskInfoSync(), m_left_task, [", task.id, "])"));
    }
  const size_t before = mine.size();
  std::erase_if(mine, [&](const Task& task) { return !contains(left, task.id); });
  bool isNew = mine.size() != before;
  for (int64_t task : left)
    if (!lookUp(mine, task, &Task::id)) isNew = true, mine.push_back({.id = task});
  if (isNew) headless::tellTasksChanged();
  return any || isNew;
}

bool PlayerProgress::takeCompletion(const Task& task) {
  const TaskRow& row = rowOf(task.id);
  if (isHunt(task.id) || isLit(task.id) || row.target_type == duels || row.target_type == dungeon)
    return task.m_progress >= row.target_num;
  if (row.target_type == guild) return PlayerInfo::me().guildID;
  return servers_.takeIfSent(str("U2GS_TaskProgressUpdate(m_taskID ", task.id, ')')) ||
         progressByPlayer_[player_].deeds.erase(row.target_type);
}

// For a task that leads to somebody: they speak, and the player answers. Some are there at certain hours
// only.
bool PlayerProgress::talkForTask() {
  const int64_t id = tasks().working;
  const TaskRow& row = rowOf(id);
  if (row.target_type != talk) return false;
  tasks().working = 0;
  auto said = [id](std::string_view which = "") { return ScriptCallHost::phrase(str("Talk_", id, which)); };
  auto answers = [id](int64_t which) {
    return [=] { send(msg::U2GS_TaskProgressUpdate{.m_taskID = id, .m_progress = which}); };
  };
  constexpr int64_t day = 24;
  const int64_t from = row.target_num2, hours = row.target_num3;
  if (hours && (progressByPlayer_[player_].hour + day - from) % day >= hours)
    CommonNotice::floatText(said("_0"));
  else if (AssistantManager::assistantIsPlaying()) answers(1)();
  else
    CommonUI::openNpcDialogue(
        row.target_num1, said(), {{said("_1"), answers(1)}, {said("_2"), answers(2), "yellow"}});
  return true;
}

// While the assistant plays, nobody is there to agree to a task's dungeon, or to lead out of it.
bool PlayerProgress::playStoryForAssistant() {
  if (!AssistantManager::assistantIsPlaying()) return false;
  if (DungeonManager::map().ai == MapAi::storyMap && !servers_.isPlayerFighting()) {
    DungeonManager::enterOrLeaveMap();
    return true;
  }
  if (!headless::openQuestions().contains(ScriptCallHost::phrase("AutoExport1927"))) return false;
  headless::press(CommonNotice::ConfirmPanel.name, ScriptCallHost::phrase("SURE"));
  return true;
}

void PlayerProgress::finishTask(const Task& task) {
  const TaskRow& row = rowOf(task.id);
  reward(str(ScriptCallHost::phrase(row.task_name), ": done!"), TaskManager::rewards(row));
  progressByPlayer_[player_].done[row.type] = task.id;
  if (row.type == ofGuild)
    servers_.send("gain([[1007, 20]])");  // contribution, for the guild's shop and sciences
  if (row.type == bounty) countBounty();
  headless::completeTask(task.id);
  if (row.type == bounty && progressByPlayer_[player_].bounties == bountiesADay)
    servers_.send(str(
        "GS2U_VariantDataSet(m_variant_type 2, m_info_list [(m_index 78, m_value ", bountiesADay + 1,
        ")]) GS2U_SendTipMsg(m_msg \"Berta of the market: That was all for today. Sit down, and eat!\")"));
  if (row.type == ofGuild) ++tasks().guildSchedule;  // the game hears first which one is done
}

// Completes the rest of the day's bounties, for diamonds.
bool PlayerProgress::serveBounties() {
  if (!servers_.takeIfSent("U2GS_BountyTaskFastFinish")) return false;
  constexpr int64_t price = 10;
  const int64_t& done = progressByPlayer_[player_].bounties;
  if (charge({{CurrencyType::boundDiamonds, (bountiesADay - done) * price}}))
    for (auto& slot = tasks().bounty; done < bountiesADay && (slot || giveTask(slot, bounty));)
      finishTask(Task(*slot));
  return true;
}

// Every fifth bounty of a day brings a further reward, and a draw. Bounties also count for the daily
// activities that lead to them.
void PlayerProgress::countBounty() {
  servers_.send("each([13], {season deed})");
  const int64_t done = ++progressByPlayer_[player_].bounties, each = 5;
  if (const auto part = BountyTaskPartData.Get(done / each); part && done % each == 0) {
    reward(str(done, " bounties today!"), TaskManager::rewards(*part, true));
    servers_.send("count(GS2U_VariantDataSet(m_variant_type 2, m_info_list [(m_index 79)]), m_value)");
  }
  constexpr int64_t toBounties = 100;
  for (const auto& activity : DailyActivityNewData.rows())
    if (activity.JumpId == toBounties && done <= activity.ActiveMAX)
      servers_.send(
          str("GS2U_DailyTaskUpdate(m_progress_list [(m_task_id ", activity.ID, ", m_progress ", done,
              ")]) count(GS2U_ActivityTaskSync(), m_activity_val, ", activity.ActiveVal, ")"));
}

bool PlayerProgress::giveTask(std::optional<Task>& slot, int64_t type) {
  const int64_t level = PlayerInfo::me().level;
  const bool waits = slot && rowOf(slot->id).type == untilALevel;
  const bool passes = slot && isPassedOver(rowOf(slot->id));
  if (slot && !passes && (!waits || slot->m_progress == level)) return false;
  if (passes) progressByPlayer_[player_].done[type] = slot->id;
  const TaskRow* row = nextTaskRow(type, progressByPlayer_[player_].done[type]);
  if (row && row->lv_min > level)
    row = lookUpIf(TaskData.rows(), [awaited = row->lv_min](const TaskRow& other) {
      return other.type == untilALevel && other.target_num == awaited;
    });
  if (!row) return false;
  slot = Task{.id = row->ID, .m_progress = row->type == untilALevel ? level : 0};
  if (type == story && row->target_type == dungeon)
    slot->m_progress = contains(servers_.victories(), row->mapid);
  return true;
}

// The battle value is the sum of all parts. The game also asks for some parts by their number; 99 is the sum
// of all others.
bool PlayerProgress::updateBattleValue() {
  BattleValueParts now = battleValueOfPlayer(servers_, std::ssize(progressByPlayer_[player_].feats));
  now.all += progressByPlayer_[player_].otherBattleValue;
  int64_t others = now.all;
  for (const auto& [number, value] : now.parts) others -= value;
  constexpr int64_t everythingElse = 99;
  now.parts.push_back({everythingElse, others});
  std::string parts;
  for (const auto& [number, value] : now.parts)
    if (value != PlayerInfo::battleValueFrom(number))
      parts += str(parts.empty() ? "" : ", ", "(m_index ", number, ", m_value ", value, ')');
  if (!parts.empty()) servers_.send(str("GS2U_BattleValuePartSync(m_list [", parts, "])"));
  return servers_.setBattleValue(now.all) || !parts.empty();
}

bool PlayerProgress::goOn() {
  const int64_t player = PlayerInfo::me().id;
  if (!player) {
    player_ = 0;
    return false;
  }
  switchToPlayer(player);
  bool any = beginHoursAndDays(math::floor(Clock::Now() / secondsPerHour));
  countDeeds();
  any |= serveGuild();
  any |= serveBounties();
  any |= serveFeats();
  any |= countVictories();
  any |= serveCareer();
  any |= serveFirstDays();
  any |= serveMissed();
  any |= serveInspiration();
  for (auto slot : slots)
    if (const auto task = tasks().*slot; task && takeCompletion(*task)) {
      any = true;
      servers_.endTask(task->id);
      finishTask(*task);
    }
  any |= talkForTask();
  any |= playStoryForAssistant();
  any |= servers_.raiseLevel();
  any |= updateBattleValue();

  const int64_t ai = MapsettingData.Get(GameSceneManager::mapId()).orEmpty().MapAi;
  const int64_t place = GameSceneManager::IsInConvoyMap() ? cartPlace
                        : ai == MapAi::seaOfDemons        ? gateOf(SeaOfDemonsManager::sea, seaGate)
                        : ai == MapAi::coldWindForest     ? gateOf(ColdWindForestManager::forest, forestGate)
                                                          : 0;
  if (headless::placeKind() != place) {  // also once the same map has loaded anew
    any = true;
    if (place) headless::standAt(place);
    else headless::walkOn();
  }
  constexpr int64_t fire = 1000;
  const bool isAtFire = MapAi::isGuildCamp(ai) && GameSceneManager::CheckPlayerIsInCampTrigger(fire);
  if (!std::exchange(isAtFire_, isAtFire) && isAtFire) callFeature("GuildStationManager.DoTriggerIn");

  auto& mine = tasks();
  constexpr int64_t bounties = 178;
  const auto begins = [&](std::optional<Task>& slot, int64_t type) {
    const bool begun = giveTask(slot, type);
    if (begun) servers_.beginTask(slot->id);
    return begun;
  };
  bool isNew = begins(mine.main, story);
  if (!GuideManager::isLocked(bounties) && progressByPlayer_[player].bounties < bountiesADay &&
      begins(mine.bounty, bounty)) {
    isNew = true;
    servers_.send(
        str("GS2U_VariantDataSet(m_variant_type 2, m_info_list [(m_index 78, m_value ",
            progressByPlayer_[player].bounties + 1, ")])"));  // the number of the next one today
  }
  const bool isMember = PlayerInfo::me().guildID;
  if (!isMember && mine.guild) {
    mine.guild.reset();  // it waits until they have a guild again
    isNew = true;
  }
  if (isMember && mine.guildSchedule && mine.guildSchedule <= GuildTaskNewData.rows().size())
    isNew |= begins(mine.guild, ofGuild);
  progressByPlayer_[player].tasks = mine;
  if (isNew) headless::tellTasksChanged();
  return any || isNew;
}

bool PlayerProgress::isHunting() const { return isHunt(tasks().working); }

std::vector<PlayerProgress::Task*> PlayerProgress::allTasks() {
  std::vector<Task*> all;
  for (auto slot : slots)
    if (auto& task = tasks().*slot) all.push_back(&*task);
  for (Task& task : tasks().branches) all.push_back(&task);
  return all;
}

static void advance(HostTaskManager::Task& task) {
  ++task.m_progress;
  callFeature("TaskManager.TaskProgressUpdateMsgCall", {task.id, task.m_progress});
}

void PlayerProgress::countDeeds() {
  for (const auto& [type, request] : deeds)
    while (servers_.takeIfSent(request)) progressByPlayer_[player_].deeds.insert(type);
  constexpr int64_t arena = 120001;  // where rivals are also beaten without a fight
  while (servers_.takeIfSent("U2GS_ArenaDirectWin") || servers_.takeIfSent("U2GS_MopUpArena"))
    servers_.countVictory(arena);
  for (const auto sweeps : {"U2GS_OneKeyMopUp(m_type 2)", "U2GS_HelperMopUp(m_type 2)"})
    while (const auto sweep = servers_.takeRequest(sweeps))
      for (int64_t times = EditableRecord(*sweep).number("m_times"); times > 0; --times)
        servers_.countVictory(arena);
}

// A victory in a duel counts for every task that asks for duels, one in a dungeon for one task of each type
// that asks for that dungeon.
bool PlayerProgress::countVictories() {
  CharacterProgress& mine = progressByPlayer_[player_];
  const auto& won = servers_.victories();
  const int64_t before = std::exchange(mine.countedVictories, won.size());
  bool any = false;
  for (const int64_t map : std::span(won.begin(), won.end()).subspan(static_cast<size_t>(before))) {
    std::set<int64_t> types;
    auto countsFor = [&](const Task& task) {
      const TaskRow& row = rowOf(task.id);
      if (row.target_type == duels) return isDuel(map);
      return row.target_type == dungeon && row.mapid == map && !task.m_progress &&
             types.insert(row.type).second;
    };
    for (Task* task : allTasks())
      if (countsFor(*task)) any = true, advance(*task);
    servers_.send("{weapon of victories}");
  }
  if (any) headless::tellTasksChanged();
  return any;
}

void PlayerProgress::beatMonster() {
  for (Task* task : allTasks())
    if (task->id == tasks().working) {
      advance(*task);
      if (!takeCompletion(*task)) return;
    }
  tasks().working = 0;
}

}  // namespace layer
