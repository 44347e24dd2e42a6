/*
 * Keeps the player's career stage and the tasks towards the next one, as the server tells them,
 * and answers from that what is done, what may be asked for and which screen to open. Messages
 * update the state first and then emit events, on which open screens and red dots refresh. A
 * promotion starts in promote and ends in GS2U_UpCareerCompleteRet, though the new stage may
 * arrive earlier through GS2U_CareerSync. The trials of the later stages live in trials.cpp and
 * build on these queries.
 */
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "config/columns.h"
#include "screens/leaveForGood.h"

#include "core/Module.h"
#include "core/elsewhere.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Items.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/numberWords.h"
#include "shared/careers/CareerStageManager/trials.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/NextFunctionManager.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/Talents.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

using PlayerInfo::me;
using ScriptCallHost::phrase;

namespace CareerStageManager {
namespace {

struct State {
  int64_t stage = 0;
  bool isTold = false;         // the server has told the stage
  int64_t asked = 0;           // the stage for which the player has asked
  List<int64_t> tasksAhead;    // tasks ahead of the next stage that aren't done
  std::optional<Tasks> tasks;  // tasks of the next stage itself, once the server has told them
  bool offersButton = false;
};
AccountState<State> state;

void refreshRedPoints() { eventHub::emit(redPoints); }

// Needs both the flag and a stage still to come, so at stage 10 the button stays away whatever
// refreshMainButton sets.
const MainMenuEntry entry{
    {.name = "UpCareerBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return state->offersButton && hasNext(); },
     .buttons =
         [] {
           return List<MainMenuEntry::Button>{
               {.text = phrase("ChengJiuMenu2_2"),
                .icon = "Atlas03/03_btn_YYHD_zhz",
                .red = redShouldShow(),
                .press = [] { openPromotion(); }}};
         }}};
void offerButton(bool offers) { state->offersButton = offers; }

// ---- what the server tells ----

// Drops the tasks of the last stage. If some are left, they are already those of the new one, and stay.
void reach(int64_t stage) {
  if (std::exchange(state->stage, stage) != stage && tasksLeft().empty()) state->tasks = {};
}

void GS2U_CareerSync(const msg::GS2U_CareerSync& news) {
  const int64_t stage = std::clamp<int64_t>(news.m_career_lv, 0, maxCareerStage);
  // The first message only tells where the player stands. Going from the default 0 to, say, 4 is
  // no promotion, and reach could then drop a finished task list that arrived before it.
  if (std::exchange(state->isTold, true)) reach(stage);
  else state->stage = stage;
  eventHub::emit("Player_JobChange");
  NextFunctionManager::updateNotices(true);
}
void GS2U_UpCareerConditionSync(const msg::GS2U_UpCareerConditionSync& news) {
  state->tasksAhead = news.m_left_pre;
  refreshMainButton();
  refreshRedPoints();
}
void GS2U_UpCareerTaskInfoSync(const msg::GS2U_UpCareerTaskInfoSync& news) {
  const int64_t before = tasksLeft().size();
  state->tasks = news;
  // openNextStage hides the menu button. Mere progress on a task leaves it hidden; only a change
  // in the number of tasks left sets it anew.
  if (before != news.m_left_task.size()) refreshMainButton();
  refreshRedPoints();
  eventHub::emit(changed);
}

// Reads state->stage for the name, the text and the row, so the new stage has to be stored before
// this is called.
void celebrate() {
  const auto row = rowOf(state->stage);
  const message::Anywhere isTheirs;
  CareerStageReachedPanel.Open(
      {.title = phrase("UpCareerArrivedPanel_Title"),
       .name = nameOfCareer(me().career, state->stage),
       .text = phrase("UpCareerArrivedPanel_Text", state->stage),
       .model = {me().career},
       .showType = ModelPurpose::Player_Main,
       .shower = &CommonUI::showLocalPlayerModel});
  if (!row) return;
  constexpr int64_t equipment = 3, newSkill = 2, skill = 4;
  if (std::ranges::any_of(
          row->OpenFunction, [](const auto& opens) { return !opens.empty() && opens[0] == equipment; }))
    EquipManager::offerBest();
  if (std::ranges::any_of(row->SkillChange, [](const auto& change) {
        return change.size() > skill && change[0] == newSkill;
      }))
    Talents::setNewSkillDot(1, true);
}
void GS2U_UpCareerCompleteRet(const msg::GS2U_UpCareerCompleteRet& reply) {
  // Cleared on failure too, so that a later answer isn't measured against an old request.
  const int64_t asked = std::exchange(state->asked, 0);
  if (succeeded(reply.m_err_code, "AutoExport819", "Sounds/UI/zhuanzhichenggong")) {
    // At stage 4 promote stores 5. If the sync has already set the stage to 5, reached is still 5
    // and nothing is applied twice; counting from the stage alone would give 6.
    const int64_t reached = std::min(asked ? asked : state->stage + 1, maxCareerStage);
    if (reached > state->stage) {  // GS2U_CareerSync may have told the new stage before this answer
      reach(reached);
      state->tasksAhead = {};
    }
    eventHub::emit(promoted);
    celebrate();
  }
  refreshRedPoints();
}
const Handlers handlers{
    GS2U_CareerSync, GS2U_UpCareerConditionSync, GS2U_UpCareerTaskInfoSync, GS2U_UpCareerCompleteRet};
// The gem handlers belong to trials.cpp but are registered and removed together with these, so
// both functions must name the same sets.
void reg() {
  handlers.reg();
  gemHandlers.reg();
}
void unreg() {
  handlers.unreg();
  gemHandlers.unreg();
}

int64_t levelOfTasksAhead(int64_t stage) {
  constexpr int64_t unknown = 9999;
  const auto row = rowOf(stage);
  if (!row) {
    printError(str("data error index:", stage));
    return unknown;
  }
  const auto task = TaskData.Get(row->Precondition);
  if (!task) {
    printError(str("taskData error taskId:", row->Precondition));
    return unknown;
  }
  return task->lv_min;
}
// The row before the stage holds the tasks that lead to it: for stage 5 the level comes from row
// 4.
void tellNotArrived(int64_t stage) {
  say("AutoExport818", levelOfTasksAhead(stage - 1), numberWords::chineseNumeral(stage));
}

}  // namespace

const std::optional<Tasks>& tasksOfStage() { return state->tasks; }

int64_t currentStage() { return state->stage; }
bool hasNext() { return state->stage < maxCareerStage; }
int64_t nextStage() { return std::min(state->stage + 1, maxCareerStage); }
// Name, Model and Skill of a row belong to the stage itself, but Precondition and Conditions to
// the step after it: with stage 4 reached, row 4 holds the tasks for stage 5.
LookupResult<ChangeRoleRow> rowOf(int64_t stage) { return ChangeRoleData.Get(key(me().career, stage)); }
std::string nameOfCareer(int64_t career, int64_t stage) {
  const auto row = ChangeRoleData.Get(key(career, stage));
  return phrase(row ? row->Name : "AutoExport817");
}
Pattern figureAt(int64_t stage) {
  Pattern figure{.configId = me().career};
  const auto row = rowOf(stage);
  if (!row) return figure;
  if (stage >= fires) {  // from this stage on the figure wears the equipment of the elder gods
    figure.elderGods = {.itemId = row->Model};
    return figure;
  }
  // Below stage 10, Model isn't an item but half of the key to a list of equipment; without such a
  // list the figure wears nothing extra.
  for (int64_t item : EquipStreamShowData.Get(key(row->Model, me().career)).orEmpty().EquipItem)
    figure.equipment.push_back({.itemId = item, .level = 1});
  return figure;
}
List<StageSkill> nextSkills() {
  constexpr std::array<int64_t, 2> places{8, 107};
  List<StageSkill> found;
  // Walks upwards from the current stage, so the first skill found for a place is the nearest. At
  // stage 3, with skills for place 8 in row 3 and for 107 in row 6, the result is an owned one of
  // stage 3 and one to come of stage 6. A place without any skill from here on is left out.
  for (int64_t stage = state->stage; stage <= maxCareerStage; ++stage)
    for (const auto& [type, skill, place] : rowsOf<3>(rowOf(stage).orEmpty().Skill)) {
      const bool isTaken = std::ranges::any_of(
          found, [index = place](const StageSkill& earlier) { return earlier.skill.index == index; });
      if (contains(places, place) && !isTaken)
        found.push_back(
            {{.index = place, .type = type, .skill = skill, .level = 1, .isOwned = stage <= state->stage},
             stage});
    }
  return found;
}

bool tasksAheadAreDone() { return state->tasksAhead.empty(); }
bool mayPreview() {
  const auto row = rowOf(state->stage);
  return row && me().level >= row->ViewLv;
}
bool canPromote() {
  // Unless the server has told the tasks, an empty list from tasksLeft means unknown, not done;
  // hence the test of state->tasks.
  return hasNext() && tasksAheadAreDone() && state->tasks && state->tasks->m_left_task.empty();
}
bool redShouldShow() { return canPromote() || trialWaits(); }

List<int64_t> tasksLeft() { return state->tasks ? state->tasks->m_left_task : List<int64_t>(); }
// True for any id that isn't in the list of tasks left, even one that was never part of the stage.
bool isDone(int64_t task) { return state->tasks && !contains(state->tasks->m_left_task, task); }
int64_t progress(int64_t task) {
  const auto held = TaskManager::heldTasks();
  const auto found = lookUp(held, task, &HostTaskManager::Task::id);
  // A finished task gives 0 as well, so callers that need its full amount must ask isDone first.
  return !found || isDone(task) ? 0 : found->m_progress;
}

void promote() {
  // Remembered only if the request went out; the answer is measured against it.
  if (send(msg::U2GS_UpCareerComplete{})) state->asked = state->stage + 1;
}

void hearItemChange(int64_t itemId) {
  constexpr int64_t useItems = 21;
  if (itemId != CurrencyItem::experience && ScriptCallHost::GetItemBagType(itemId) != useItems) return;
  const auto& tasks = rowOf(state->stage).orEmpty().Conditions;
  // Only the first unfinished task reacts, even if a later one collects the same item.
  const auto open = std::ranges::find_if_not(tasks, isDone);
  if (open == tasks.end() || TaskData.Get(*open).orEmpty().target_num1 != itemId) return;
  constexpr std::string_view tag = "UpCareerRefreshTaskNode1Panel";
  // Each change restarts the wait, so a burst of them leads to one event, 0.5 s after the last. If
  // the third task is open, the distance is 2 and the event carries 3.
  timer::cancelDelay(tag);
  timer::delay(0.5, [number = open - tasks.begin() + 1] { eventHub::emit(itemChanged, number); }, tag);
}

void refreshMainButton() { offerButton(tasksAheadAreDone()); }

static bool mayEnterOrSays() {
  if (tasksAheadAreDone() || mayPreview()) return true;
  tellNotArrived(state->stage + 1);
  return false;
}
void openPromotion(Callback<> back, Callback<> leave) {
  if (!mayEnterOrSays()) return;
  leave();
  const std::string greeted = str(me().id, "UpCareerTAG");
  const bool liesAhead = tasksAheadAreDone() && hasNext();
  // The device keeps the last stage that was announced. At stage 4 the news for 5 shows once;
  // after the promotion 5 no longer matches 6, and the next news is due. A mere preview skips it.
  if (liesAhead && PlayerPrefs::GetInt(greeted) != state->stage + 1) {
    CareerStageNewsPanel.Open(std::move(back));
    // Stored only if the screen did open, so that otherwise the news comes up again next time.
    if (CareerStageNewsPanel.isOpen()) PlayerPrefs::SetInt(greeted, state->stage + 1);
    offerButton(false);
  } else {
    openNextStage(std::move(back));
  }
}
void openStage(int64_t stage, Callback<> leave) {
  if (stage <= state->stage) return;
  const bool isReady = tasksAheadAreDone();
  // At stage 4, a request for 6 explains what is missing. If the tasks ahead of 5 are done, the
  // screens for 5 open all the same; if not, nothing opens and leave isn't called.
  if (stage > state->stage + 1 || !isReady) tellNotArrived(stage);
  if (!isReady) return;
  leaveForGood(leave);
  openPromotion();
}

namespace {
const Screen<> background{
    .path = "ui/UpCareerPanel/UpCareerPanelBg", .chain = Chains::careerScreens, .layer = 1};
// True for stages 9 and 10, and still true once all are reached, as nextStage stays at 10.
bool hasBackground() { return nextStage() >= stones; }
}  // namespace
void openNextStage(Callback<> back) {
  openBackground();  // the background lies behind that screen
  // Each stage has a screen name of its own: UpCareerPanel6 lies on layer 1, while UpCareerPanel9
  // goes to layer 2, above its background on layer 1.
  CareerStagePanel.named(str("UpCareerPanel", nextStage()))
      .onLayer(hasBackground() ? 2 : 1)
      .Open(std::move(back));
  offerButton(false);
}
bool openBackground() {
  const std::string name = str("UpCareerPanelBg", nextStage());
  const auto screen = background.named(name);
  if (hasBackground() && !screen.isOpen()) screen.Open();
  // Tells whether the next stage has a background, not whether this call opened it.
  return hasBackground();
}
void closeBackground() {
  // Closes both by name, since after a promotion to 9 nextStage() is already 10 and would miss the
  // background opened for 9.
  for (int64_t stage : {stones, fires}) background.named(str("UpCareerPanelBg", stage)).Close();
}

// Asks for the tasks ahead once more, because trialWaits doesn't require them for the trials of
// stages 9 and 10.
const StrengthHint hint{
    {.group = 20, .causes = {{47, [] { return redShouldShow() && tasksAheadAreDone(); }}}}};

namespace byName {
static Value::Values GetUpCareerSkillStatus() {
  Value::Values skills;
  for (const auto& [skill, stage] : CareerStageManager::nextSkills())
    skills.push_back(skillStatus(skill, str(me().career, '_', stage)));
  return skills;
}
static std::string GetCareerName(std::optional<int64_t> career, std::optional<int64_t> stage) {
  return nameOfCareer(career.value_or(me().career), stage.value_or(currentStage()));
}
static void CanOpenUpCareerDirectLv(std::optional<int64_t> stage, Callback<> leave) {
  // A call without a stage means 1, which opens something only for a player still at stage 0.
  openStage(stage.value_or(1), std::move(leave));
}
}  // namespace byName
}  // namespace CareerStageManager

namespace UpCareerManager = CareerStageManager;  // its name outside the layer
// The quoted names are the ones used from outside, so they must stay when a function here is
// renamed.
MODULE(
    "manager/UpCareerManager", UpCareerManager, byName::GetUpCareerSkillStatus, knownAs("InitMessage", reg),
    knownAs("UnInitMessage", unreg), knownAs("UpCareerLv", currentStage), redShouldShow,
    knownAs("GetIsArrivedUpCareerBtnShow", tasksAheadAreDone), byName::CanOpenUpCareerDirectLv,
    byName::GetCareerName, knownAs("CheckUpCareerItemChange", hearItemChange),
    knownAs("OpenUpCareerMainEnterPanel", openPromotion))

}  // namespace layer
