#include "shared/careers/CareerStageManager/trials.h"

#include <array>
#include <set>

#include "config/columns.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/MonsterInfo.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

using PlayerInfo::me;
using ScriptCallHost::phrase;

namespace CareerStageManager {
namespace {

constexpr int64_t towardElements = 3620604, testOfElements = 3620605;  // ids of tasks
constexpr int64_t highestElement = 10, allLevels = 12;  // an element's last level, and the highest of any gem

// The trial of a stage: which gems are raised in it, and how.
struct Trial {
  int64_t stage;
  LookupResult<CareerGemRow> (*row)(int64_t gem, int64_t level);
  List<int64_t> (*gems)();
  int64_t (*levelOf)(int64_t gem);
  void (*raise)(int64_t gem, int64_t level);
  bool (*isReady)(const CareerGemRow& next);   // whether the gem may reach this level by now
  int64_t (*highest)() = nullptr;              // the last level; without it, Num in the gem's first row
  bool (*isPartDone)(int64_t part) = nullptr;  // without it, a part is done when all its tasks are
  bool (*waits)(int64_t task) = nullptr;       // see CareerStageManager::waits
  // The tasks of the last two trials. The second part is a chain: for each gem a task that raises it,
  // then one that fights its boss.
  Table<CareerTasksRow, std::string>* tasks = nullptr;
  std::string MonsterBaseRow::* boss = nullptr;  // the column with the bosses' names
  int64_t taskType = 0;                          // the target_type of the task that ends each group of gems
  // The device keeps under these names that the player has visited the second and the third part.
  std::string_view visits[2] = {};
  std::string_view effects = {};
  std::array<std::string_view, 6> colours = {};
};
const Trial* trial();  // that of the next stage, if it has one
bool isChain() { return trial() && trial()->tasks; }

LookupResult<CareerGemRow> gemRow(int64_t gem, int64_t level) {
  return trial() ? trial()->row(gem, level) : nullptr;
}
int64_t levelOf(int64_t gem) { return trial() && tasksOfStage() ? trial()->levelOf(gem) : 0; }

// Any one of the row's costs is enough: the first that the player can pay, or else the first of all.
List<Cost> costToPay(const CareerGemRow& row) {
  List<Cost> costs;
  constexpr int64_t item = 1;
  for (const auto& [group, kind, id, count] : rowsOf<4>(row.ActivationCond))
    if (kind == item) costs.push_back({id, count});
  const auto covered = lookUpIf(costs, &Cost::enough);
  if (covered) return {*covered};
  return costs.empty() ? costs : List<Cost>{costs[0]};
}

// Spirits and crystals come in three groups, which the server calls parts. One of them is open at a time; it
// ends with a task, which is the first of its type that isn't done. 0: all groups are done.
int64_t taskOfPart() {
  for (int64_t task : tasksLeft())
    if (TaskData.Get(task).orEmpty().target_type == trial()->taskType) return task;
  return 0;
}
int64_t openPart() {
  constexpr int64_t last = 3;
  if (!tasksOfStage()) return 1;
  return taskOfPart() ? std::max<int64_t>(tasksOfStage()->m_part, 1) : last;
}

bool isAccepted(int64_t task) {
  return std::ranges::any_of(TaskManager::heldTasks(), [=](const auto& held) { return held.id == task; });
}

int64_t highestOf(int64_t gem) {
  return trial() && trial()->highest ? trial()->highest() : gemRow(gem, 1).orEmpty().Num;
}

bool isPartDone(int64_t part) {
  if (trial()->isPartDone) return trial()->isPartDone(part);
  return std::ranges::all_of(parts()[part - 1], isDone);
}
std::string visitKey(int64_t part) { return str(me().id, trial()->visits[static_cast<size_t>(part - 2)]); }

// In the chain of a trial, only one task can be done at a time. This is that task, its gem, and whether it is
// the fight against the gem's boss.
struct Turn {
  int64_t task = 0, gem = 0;
  bool ofBoss = false;
};
Turn currentTurn() {
  if (!isChain() || !isOpen(2)) return {};
  const auto chain = parts()[1];
  const auto open = std::ranges::find_if_not(chain, isDone);
  if (open == chain.end()) return {};
  const int64_t place = open - chain.begin();
  return {*open, place / 2 + 1, place % 2 == 1};
}

struct Seen {
  std::set<int64_t> bosses;  // tasks whose boss the player has gone to
};
ModuleState<Seen> seen;

LookupResult<MonsterBaseRow> monsterOf(int64_t task) {
  const int64_t map = TaskData.Get(task).orEmpty().mapid;
  if (!map) return nullptr;
  const auto& dungeons = DungeonBaseNewData.rows();
  const auto dungeon = lookUp(dungeons, map, &DungeonBaseNewRow::MapID);
  if (!dungeon || dungeon->Model.empty() || dungeon->Model[0].empty()) return nullptr;
  return MonsterBaseData.Get(dungeon->Model[0][0]);
}

// ---- the trials ----

template <auto& table>
LookupResult<CareerGemRow> rowIn(int64_t gem, int64_t level) {
  return table.Get(key(gem, level));
}
template <class Request>
void raisePart(int64_t part, int64_t level) {
  send(Request{part, level});
}
void raiseOne(int64_t gem, int64_t level) { send(msg::U2GS_UpCareerRaise{gem, level}); }
bool isRaised(const msg::GS2U_UpCareerTaskInfoSync& news) {  // the server also tells other progress this way
  const auto request = underWay<msg::U2GS_UpCareerRaise>();
  return request &&
         (news.m_ele_list.empty() || std::ranges::any_of(news.m_ele_list, [&](const auto& element) {
            return element.m_key == request->m_id && element.m_value >= request->m_level;
          }));
}
void raiseElement(int64_t gem, int64_t level) { send(msg::U2GS_UpCareerRaise{gem, level}, when<isRaised>()); }
bool isAfterTasksAhead(const CareerGemRow&) { return tasksAheadAreDone(); }

// Stars are a single gem. Of spirits and crystals only the open group counts, as one gem.
int64_t levelByProgress(int64_t) {
  return tasksOfStage()->m_left_task.empty() ? allLevels : tasksOfStage()->m_progress;
}
List<int64_t> onlyOpenPart() { return {openPart()}; }
bool endsPart(int64_t task) { return task == taskOfPart() && nextGem(openPart()).isFull(); }

int64_t levelOfElement(int64_t number) {
  const auto& all = tasksOfStage()->m_ele_list;
  const auto element = lookUpIf(all, [=](const auto& entry) { return entry.m_key == number; });
  return element ? element->m_value : 0;
}
bool isPartOfElementsDone(int64_t part) {
  if (part == 1) return isDone(towardElements);
  return isDone(testOfElements) ||
         std::ranges::all_of(gems(), [](int64_t gem) { return levelOf(gem) >= highestElement; });
}

// Stones and fires, which come in a chain with their bosses
int64_t levelInChain(int64_t gem) {
  const auto chain = parts()[1];
  const int64_t place = 2 * (gem - 1);
  if (place < 0 || place >= chain.size()) return 0;
  return isDone(chain[place]) ? gemRow(gem, 1).orEmpty().Num : progress(chain[place]);
}
List<int64_t> gemsOfChain() {
  List<int64_t> all;
  for (int64_t gem = 1; gem <= (parts()[1].size() + 1) / 2; ++gem) all.push_back(gem);
  return all;
}
bool isTaskHeld(const CareerGemRow& next) { return !next.TaskID || isAccepted(next.TaskID); }
bool bossWaits(int64_t task) {
  const Turn now = currentTurn();
  return now.ofBoss && now.task == task && !seen->bosses.contains(task);
}

const Trial trials[] = {
    {.stage = stars,
     .row = [](int64_t gem, int64_t level) -> LookupResult<CareerGemRow> {
       return gem == 1 ? ChangeRoleFateData.Get(level) : nullptr;
     },
     .gems = [] { return List<int64_t>{1}; },
     .levelOf = levelByProgress,
     .raise = [](int64_t, int64_t level) { send(msg::U2GS_ActiveFateStar{level}); },
     .isReady = isAfterTasksAhead,
     .highest = [] { return static_cast<int64_t>(ChangeRoleFateData.keys().size()); }},
    {.stage = spirits,
     .row = rowIn<ChangeRoleDragonSoulData>,
     .gems = onlyOpenPart,
     .levelOf = levelByProgress,
     .raise = raisePart<msg::U2GS_ActiveDragonSpirit>,
     .isReady = isAfterTasksAhead,
     .waits = endsPart,
     .taskType = 76},
    {.stage = crystals,
     .row = rowIn<ChangeRoleDragonCristalData>,
     .gems = onlyOpenPart,
     .levelOf = levelByProgress,
     .raise = raisePart<msg::U2GS_ActiveDragonCristal>,
     .isReady = isAfterTasksAhead,
     .waits = endsPart,
     .taskType = 78},
    {.stage = elements,
     .row = rowIn<ChangeRoleElementData>,
     .gems = [] { return List<int64_t>{1, 2, 3, 4}; },
     .levelOf = levelOfElement,
     .raise = raiseElement,
     .isReady =
         [](const CareerGemRow& next) {
           return isAfterTasksAhead(next) && isDone(towardElements) && !isDone(testOfElements);
         },
     .highest = [] { return highestElement; },
     .isPartDone = isPartOfElementsDone,
     .visits = {"AlreadyClickGoElement", "AlreadyClickGoElementTesting"}},
    {.stage = stones,
     .row = rowIn<ChangeRoleDemonSourceData>,
     .gems = gemsOfChain,
     .levelOf = levelInChain,
     .raise = raiseOne,
     .isReady = isTaskHeld,
     .waits = bossWaits,
     .tasks = &ChangeRole9ShowData,
     .boss = &MonsterBaseRow::Title,
     .visits = {"UpCareer9AlreadyClickBeginChallengeBoss", "UpCareer9AlreadyClickGoChallengeBoss"},
     .effects = "Prefabs/VFX/UI/Fx_ui_9zhuan_",
     .colours = {"green", "red", "purple", "blue", "pink", "yellow"}},
    {.stage = fires,
     .row = rowIn<ChangeRoleMagicFireData>,
     .gems = gemsOfChain,
     .levelOf = levelInChain,
     .raise = raiseOne,
     .isReady = isTaskHeld,
     .waits = bossWaits,
     .tasks = &ChangeRole10ShowData,
     .boss = &MonsterBaseRow::Name,
     .visits = {"UpCareer10AlreadyClickBeginChallengeBoss", "UpCareer10AlreadyClickGoChallengeBoss"},
     .effects = "Prefabs/VFX/UI/Fx_ui_10zhuan_",
     .colours = {"blue", "green", "orange", "red", "pink", "purple"}},
};
const Trial* trial() {
  const auto found = std::ranges::find(trials, nextStage(), &Trial::stage);
  return found == std::end(trials) ? nullptr : found;
}

template <class Reply>
void gemRaised(const Reply& reply) {
  if (succeeded(reply.m_err_code)) eventHub::emit(changed);
}

}  // namespace

const Handlers gemHandlers{
    gemRaised<msg::GS2U_ActiveFateStarRet>, gemRaised<msg::GS2U_ActiveDragonSpiritRet>,
    gemRaised<msg::GS2U_ActiveDragonCristalRet>};

List<List<int64_t>> parts() {
  List<List<int64_t>> parts(trial() && !trial()->visits[0].empty() ? 3 : 1);
  if (isChain()) {
    for (const CareerTasksRow& row : trial()->tasks->rows())
      if (row.ID >= 1 && row.ID <= parts.size())
        for (int64_t task : row.TaskID) parts[row.ID - 1].push_back(task);
  } else {
    for (int64_t task : rowOf(currentStage()).orEmpty().Conditions)
      (task == testOfElements ? parts.back() : parts[0]).push_back(task);
  }
  return parts;
}
bool isOpen(int64_t part) {
  if (part < 1 || part > parts().size()) return false;
  for (int64_t before = 1; before < part; ++before)
    if (!isPartDone(before)) return false;
  return true;
}
bool isNew(int64_t part) {
  if (part < 2 || !isOpen(part) || PlayerPrefs::GetInt(visitKey(part))) return false;
  return part == 2 || !isChain() || !isPartDone(part);
}
void visit(int64_t part) {
  if (!isNew(part)) return;
  PlayerPrefs::SetInt(visitKey(part), 1);
  eventHub::emit(redPoints);
}

int64_t partOfGems() { return parts().size() > 1 ? 2 : 1; }
List<int64_t> gems() { return trial() ? trial()->gems() : List<int64_t>(); }

Raise nextGem(int64_t gem) {
  const int64_t most = highestOf(gem);
  Raise next{.level = std::min(std::max<int64_t>(levelOf(gem), 0), most), .most = most};
  const auto row = gemRow(gem, next.level + 1);
  if (next.isFull() || !row) return next;
  next.costs = costToPay(*row);
  next.allowed = trial()->isReady(*row) && me().level >= row->LvLimit && !next.costs.empty();
  if (me().level < row->LvLimit) next.why = phrase("UpCareerPanel_NeedsLevel", row->LvLimit);
  else if (!next.allowed) next.why = phrase("UpCareerPanel_NeedsTask");
  return next;
}
PropertyList attributes(int64_t gem, int64_t level) {
  PropertyList sum;
  if (level < 1 || level > highestOf(gem)) return sum;
  sum.addRows(gemRow(gem, level).orEmpty().AttrAdd);
  return sum;
}
PropertyList attributesOfTrials() {
  auto levelIn = [open = gems()](int64_t stage, int64_t gem) {  // gems before the open ones are fully raised
    if (stage > currentStage() && contains(open, gem)) return levelOf(gem);
    return stage <= currentStage() || (!open.empty() && gem < open[0]) ? allLevels : 0;
  };
  PropertyList sum;
  for (const Trial& each : trials)
    for (int64_t gem = 1; each.stage <= nextStage() && each.row(gem, 1); ++gem) {
      int64_t level = levelIn(each.stage, gem);
      while (level > 0 && !each.row(gem, level)) --level;
      sum.addRows(each.row(gem, level).orEmpty().AttrAdd);
    }
  return sum;
}
void raiseGem(int64_t gem) {
  if (trial()) trial()->raise(gem, nextGem(gem).level + 1);
}

std::string effectPath(int64_t gem, Effect effect) {
  if (!trial()) return {};
  if (trial()->effects.empty())
    return effect == Effect::burst ? "Prefabs/VFX/UI/Fx_UI_shengjie_success" : std::string();
  const auto& colours = trial()->colours;
  const bool isKnown = gem >= 1 && gem <= static_cast<int64_t>(colours.size());
  return str(
      trial()->effects, isKnown ? colours[static_cast<size_t>(gem - 1)] : colours.back(),
      effect == Effect::plain ? ""
      : effect == Effect::lit ? "_changliang"
                              : "_jihuo");
}

Boss bossOf(int64_t task) {
  const auto monster = isChain() ? monsterOf(task) : nullptr;
  if (!monster) return {};
  return {monster->Model, phrase((*monster).*trial()->boss)};
}
bool waits(int64_t task) { return trial() && trial()->waits && trial()->waits(task); }
void markBossSeen(int64_t task) {
  if (seen->bosses.insert(task).second) eventHub::emit(redPoints);
}

bool trialWaits() {
  if (!trial() || !hasNext()) return false;
  if (!isChain() && !tasksAheadAreDone()) return false;
  if (isNew(2) || isNew(3)) return true;
  if (isChain()) {
    const Turn now = currentTurn();
    return waits(now.task) || nextGem(now.gem).can();
  }
  return std::ranges::any_of(tasksLeft(), waits) ||
         std::ranges::any_of(gems(), [](int64_t gem) { return nextGem(gem).can(); });
}

}  // namespace CareerStageManager
}  // namespace layer
