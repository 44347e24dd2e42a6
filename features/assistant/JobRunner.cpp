#include <map>
#include <optional>
#include <set>

#include "config/MapAi.h"
#include "config/ServerValueKind.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/elsewhere.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/JobRunner.h"
#include "features/assistant/Retry.h"
#include "features/assistant/jobs/Reviving.h"
#include "features/assistant/mainTask.h"
#include "features/idle/IdleManager.h"
#include "host/GameSceneManager.h"
#include "host/HostTaskManager.h"
#include "host/Screens.h"
#include "host/Walking.h"
#include "schema/FunctionFore.h"
#include "shared/activities/Schedule.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using namespace AssistantManager;

// Plays one job after the other: it looks through the list for the next one that can be played, takes its
// steps once a second until it ends, and goes on with the player's main task in between. At the end of the
// list it rests, and begins anew.
namespace JobRunner {
namespace {

// Seconds. The first three are compared with State::seconds, which only counts while the assistant plays:
// while a phone sleeps, no answer comes and no map loads.
constexpr int64_t patience = 30, longestWay = 60, longestStay = 300;
constexpr double pause = 30, askingPause = 10;

enum class Mode {
  chooses,   // looks at the player's map to see what comes next
  stays,     // waits for a while: the player may leave the map by themselves
  searches,  // for the next job
  works,     // on a job
  mainTask,  // plays the player's main task
  ends,      // has been through the whole list
  rests,     // before it looks through the whole list again
};

struct Reply {
  Subscription heard = {};
  bool came = false;
  int64_t until = 0;
};

// A request for what a job has to know first. One of the two functions is set.
struct Question {
  void (*request)() = nullptr;
  void (*requestAbout)(int64_t) = nullptr;
  int64_t about = 0;
  bool operator==(const Question&) const = default;
};
struct Asked {
  Question question = {};
  Retry retry{askingPause};
};

// What begins anew with each job.
struct Work {
  int64_t step = 0;
  int64_t tab = 0;                      // of the resource dungeons, whose options count
  int64_t boss = 0;                     // against which deaths count
  int64_t arrivesBy = 0, leavesBy = 0;  // if the player hasn't by then, the job ends; 0: nobody waits for it
  double restsUntil = 0;
  Retry retry{askingPause};           // of what this step waits for
  std::unique_ptr<Reply> reply = {};  // that the next step waits for
  bool isWorthIt = false;             // the job has come to its step `fightsAt`
  Subscription end = {};
};

// What begins anew at each start, and after each rest.
struct Round {
  Mode mode = Mode::chooses;
  int64_t at = 0;               // place of the present job in the list
  std::optional<int64_t> back;  // where the search goes on after a job taken out of turn
  int64_t outOfTurn = -1;       // the place of the last job that was taken out of turn
  bool fromStart = false;       // the next search begins at the start of the list

  Work work;
  int64_t turn = 0;          // if setStep() changes it during a step, the step's result doesn't count
  int64_t tested = 0;        // the job that is asked whether it can be played
  bool asksToLeave = false;  // this step of the job wants the player out of the map
  int64_t answersBy = 0, leavesBy = 0;

  List<Asked> asked;
  std::set<int64_t> lostDungeons;                         // resource dungeons that ended without a star
  std::map<std::pair<int64_t, int64_t>, int64_t> deaths;  // by job and boss
};
struct State {
  List<JobSwitch> jobs;
  Round round;
  int64_t seconds = 0;             // that it has played
  int64_t deadFor = 0;             // seconds that the player has been dead
  int64_t due = 0;                 // the job whose hours have begun
  std::set<int64_t> lostDungeons;  // lost today, and not played again: see hasLost()
  double minute = 0;               // when eachMinute() last ran
  int64_t doing = nothing;
  std::map<int64_t, Retry> retries;              // of jobs that had nothing to do
  Retry idleStart{pause}, leaving{askingPause};  // starting the idle mode; leaving a map
};
AccountState<State> state;
Round& currentRound() { return state->round; }

void show(int64_t doing) {
  if (std::exchange(state->doing, doing) != doing) eventHub::emit(stateChanged, doing);
}

int64_t jobAt(int64_t place) { return place >= 0 && place < state->jobs.size() ? state->jobs[place].job : 0; }
std::optional<int64_t> placeOf(int64_t job) {
  for (int64_t i = 0; i < state->jobs.size(); ++i)
    if (state->jobs[i].job == job) return i;
  return {};
}

void resetRound() {
  state->round = {};
  for (const AssistantJob* job : AssistantJob::all())
    if (job->definition.forget) guarded([&] { job->definition.forget(); });
}

int64_t deaths(int64_t job, int64_t boss) {
  int64_t count = 0;
  for (const auto& [where, times] : currentRound().deaths)
    if (where.first == job && (!boss || where.second == boss)) count += times;
  return count;
}

Retry& retryOf(int64_t job) { return state->retries.try_emplace(job, pause).first->second; }
bool gaveUpAny(int64_t job) {
  return std::ranges::any_of(currentRound().deaths, [job](const auto& count) {
    return count.first.first == job && gaveUp(job, count.first.second);
  });
}

// A job

void begin(int64_t place, int64_t step) {
  Round& round = currentRound();
  round.mode = Mode::works;
  round.at = place;
  round.work = {.step = step};
}

// The next rest forgets all deaths, so a boss that was given up would soon be fought again. That job
// waits for an hour.
void countEnd(int64_t how) {
  constexpr double afterDeaths = 3600;
  const int64_t ended = jobAt(currentRound().at);
  currentRound().work.reply = {};
  currentRound().work.end.end();
  if (how == AssistantJob::gaveWay) return;
  if (how == AssistantJob::done || currentRound().work.isWorthIt) state->retries.erase(ended);
  if (how != AssistantJob::done) retryOf(ended).failed();
  if (gaveUpAny(ended)) retryOf(ended).waitFor(afterDeaths);
}
void endJob(int64_t how) {
  countEnd(how);
  const int64_t ended = jobAt(currentRound().at);
  if (ended) say("AssistantPlay_Text120", nameOf(ended));
  const AssistantJob* job = AssistantJob::find(ended);
  if (job && job->definition.timeLimited && job->definition.asksAnew)
    guarded(job->definition.asksAnew);  // its hours may be over
  currentRound().mode = Mode::mainTask;
}

void forgetWait() {
  currentRound().work.arrivesBy = 0;
  currentRound().work.retry.succeeded();
}
void work() {
  Round& round = currentRound();
  if (round.work.reply && !round.work.reply->came) {
    if (state->seconds >= round.work.reply->until) endJob(AssistantJob::nothingNow);
    return;
  }
  round.work.reply = {};
  const int64_t id = jobAt(round.at), turn = ++round.turn;
  const AssistantJob* job = AssistantJob::find(id);
  int64_t next = AssistantJob::nothingNow;
  round.asksToLeave = false;
  round.work.isWorthIt |= job && job->definition.fightsAt == round.work.step;
  guarded([&] {
    if (job && job->definition.step) next = job->definition.step(round.work.step);
  });
  if (round.turn != turn || round.mode != Mode::works) return;
  if (!round.asksToLeave) round.work.leavesBy = 0;
  if (next <= 0) return endJob(next);
  if (round.work.leavesBy && state->seconds >= round.work.leavesBy) return endJob(AssistantJob::nothingNow);
  if (std::exchange(round.work.step, next) != next) forgetWait();
  show(id);
}

AssistantJob::Answer isAble(int64_t place) {
  Round& round = currentRound();
  const int64_t id = jobAt(place);
  const AssistantJob* job = AssistantJob::find(id);
  const auto retry = lookUp(state->retries, id);
  if (!job || !state->jobs[place].isOn || !job->definition.able || (retry && !retry->isDue()) ||
      !job->isOffered())
    return AssistantJob::no;
  const int64_t before = std::exchange(round.tested, id), tab = std::exchange(round.work.tab, 0);
  auto answer = AssistantJob::no;
  guarded([&] { answer = job->definition.able(); });
  round.tested = before;
  round.work.tab = tab;
  return answer;
}

// The search

// The place of the first job whose hours run now. It is looked for only while the main menu shows, which
// tells the player of these hours at the same time.
std::optional<int64_t> findDueJob() {
  if (!ScriptCallHost::UIIsOpenByName("NewMainMenuPanel")) return {};
  for (int64_t place = 0; place < state->jobs.size(); ++place) {
    const AssistantJob* job = AssistantJob::find(jobAt(place));
    if (!job || !job->definition.timeLimited || !state->jobs[place].isOn) continue;
    const int64_t activity = HelperTrusteeshipNewData.Get(job->definition.id).orEmpty().OpenactionId;
    if (!activity || !FunctionForeData.Get(key(activity, 1)) || !CommonUI::isOpenNow(activity)) continue;
    // What the server told before these hours is old.
    if (std::exchange(state->due, job->definition.id) != job->definition.id) {
      currentRound().outOfTurn = -1;
      state->retries.erase(job->definition.id);
      if (job->definition.asksAnew) guarded(job->definition.asksAnew);
    }
    return place;
  }
  state->due = 0;
  return {};
}

// The main task, if it is to be played ahead of the jobs.
std::optional<HostTaskManager::Task> taskInBetween() {
  return generalSetting(mainTaskFirst).isOn() ? mainTask(currentRound().lostDungeons) : std::nullopt;
}
void playMainTask(const HostTaskManager::Task& task) {
  show(playsMainTask);
  if (HostTaskManager::GetTaskAutoMark(task.id) == 1 || DungeonManager::map().ai == MapAi::storyMap) return;
  HostTaskManager::SetAutoTaskFlag(true);
  HostTaskManager::DealTask(task.id);
}

// Whether a job can be played. One that still has to ask the server after 30 seconds can't.
AssistantJob::Answer isAbleOrGivesUp(int64_t place) {
  Round& round = currentRound();
  const AssistantJob::Answer answer = isAble(place);
  if (answer != AssistantJob::later) {
    round.answersBy = 0;
    return answer;
  }
  if (!round.answersBy) round.answersBy = state->seconds + patience;
  if (state->seconds < round.answersBy) return AssistantJob::later;
  round.answersBy = 0;
  retryOf(jobAt(place)).failed();
  return AssistantJob::no;
}

void searchNextJob() {
  Round& round = currentRound();
  round.mode = Mode::searches;
  if (std::exchange(round.fromStart, false)) round.at = 0;
  show(searches);
  for (;;) {
    if (!round.answersBy) {
      const auto due = generalSetting(timeLimitedFirst).isOn() ? findDueJob() : std::nullopt;
      if (due && *due != round.outOfTurn) {
        round.back = round.at;
        round.at = round.outOfTurn = *due;
      } else if (taskInBetween()) {
        round.mode = Mode::mainTask;
        return;
      }
    }
    if (round.at >= state->jobs.size()) {
      round.mode = Mode::ends;
      return;
    }
    switch (isAbleOrGivesUp(round.at)) {
      case AssistantJob::later: return;
      case AssistantJob::yes:
        say("AssistantPlay_Text119", nameOf(jobAt(round.at)));
        return begin(round.at, 1);
      case AssistantJob::no:
        if (auto back = std::exchange(round.back, {})) round.at = *back;
        else ++round.at;
    }
  }
}

void goOnWithMainTask() {
  const auto task = taskInBetween();
  if (!task || giveUpIfStuck(*task)) return searchNextJob();
  if (!mustGiveWay()) return playMainTask(*task);
  HostTaskManager::SetAutoTaskFlag(false);
  searchNextJob();
}

bool resumeWhere(const auto& isTheOne) {
  for (const AssistantJob* job : AssistantJob::all()) {
    const auto& resumes = job->definition.resumes;
    const auto place = placeOf(job->definition.id);
    if (!place || (resumes.onlyChosen && !state->jobs[*place].isOn) || !isTheOne(resumes)) continue;
    begin(*place, resumes.step);
    currentRound().fromStart = true;
    if (resumes.waits) {
      currentRound().mode = Mode::stays;
      currentRound().leavesBy = state->seconds + longestStay;
    }
    return true;
  }
  return false;
}

// At the start, and after a lost connection or a refused way, the player's map tells what comes next.
void chooseMode() {
  if (DungeonManager::map().id != GameSceneManager::mapId()) return;  // it still loads
  auto isHere = [](const auto& resumes) {
    return resumes.mapAi && resumes.mapAi == DungeonManager::map().ai;
  };
  auto isUnderWay = [](const auto& resumes) { return resumes.isUnderWay && resumes.isUnderWay(); };
  if (resumeWhere(isHere) || resumeWhere(isUnderWay)) return;
  if (!inCity()) {
    if (DungeonManager::map().ai == MapAi::borderInvasion) GameSceneManager::SetControllerAIControl(1);
    leave();
  }
  searchNextJob();
}

void finish() {
  if (const auto task = mainTask(currentRound().lostDungeons); task && !giveUpIfStuck(*task)) {
    playMainTask(*task);
  } else {
    show(idles);
    if (IdleManager::isRunning()) {
      state->idleStart.succeeded();
    } else if (generalSetting(startsIdleMode).isOn() && state->idleStart.isDue()) {
      state->idleStart.failed();  // counts as failed until the server says that it runs
      leave();
      IdleManager::startAtOnce(true);
    }
  }
  rest(pause);
  currentRound().mode = Mode::rests;
}

void smelt() {
  if (!generalSetting(smelts).isOn()) return;
  if (auto uids = EquipManager::piecesToSmelt(); !uids.empty()) EquipManager::smelt(uids);
}
void eachMinute() {
  constexpr double minute = 60;
  if (timer::time() - state->minute <= minute) return;
  state->minute = timer::time();
  const AssistantJob* playing = AssistantJob::find(job());
  if (playing && playing->definition.eachMinute) guarded([&] { playing->definition.eachMinute(); });
  smelt();
}

// Deaths

// The server tells after each revival how often the player has paid for one today. A death without any
// payment today counts only if it comes while the job fights.
void countDeath(int64_t paidToday) {
  const AssistantJob* playing = AssistantJob::find(job());
  if (!assistantIsPlaying() || !playing) return;
  if (const int64_t boss = currentRound().work.boss) {
    if (!paidToday && currentRound().work.step != playing->definition.fightsAt) return;
    ++currentRound().deaths[{playing->definition.id, boss}];
  }
  if (playing->definition.died) playing->definition.died();
}
// Revives a player whom neither the job nor the host has revived for 30 seconds: they would lie
// there all night.
void getUp() {
  state->deadFor = liesDead() ? state->deadFor + 1 : 0;
  if (state->deadFor > patience) revive(false);
}
const HearsServerValue revivals{paidRevivals, countDeath, HearsServerValue::updates};

// What the host and other features call

int64_t mayReviveInt() { return mayRevive(); }  // for the host: 1 or 0

// What was left of yesterday's runs says nothing about today's.
const EventHandler newDay{ServerValueManager::settled, [] {
                            if (!assistantIsPlaying()) return;
                            tryAllAnew();
                            state->retries.clear();
                            state->lostDungeons.clear();
                            for (const JobSwitch& entry : state->jobs)
                              if (const AssistantJob* job = AssistantJob::find(entry.job);
                                  entry.isOn && job && job->definition.asksAnew)
                                guarded(job->definition.asksAnew);
                          }};

// A lost connection doesn't end a job: where the player stands decides how it goes on.
const EventHandler connectionRestored{message::reconnected, [] {
                                        if (currentRound().mode != Mode::works) return;
                                        currentRound().mode = Mode::chooses;
                                        currentRound().work.reply = {};
                                      }};
void chooseAnew() {
  if (!assistantIsPlaying()) return;
  if (currentRound().mode == Mode::works) countEnd(AssistantJob::nothingNow);
  currentRound().mode = Mode::chooses;
}
void passNewsOn(AssistantJob::News news) {
  const AssistantJob* playing = AssistantJob::find(job());
  if (playing && playing->definition.finished.at == news) playing->definition.finished.call();
}
void markLost(int64_t dungeonId) {
  if (assistantIsPlaying()) currentRound().lostDungeons.insert(dungeonId);
}

}  // namespace

void escortEnded() { passNewsOn(AssistantJob::escortIsOver); }
void worldBossEnded() { passNewsOn(AssistantJob::worldBossIsOver); }
void quizEnded() { passNewsOn(AssistantJob::quizIsOver); }

// What the assistant's icon and manager call

void start(const List<JobSwitch>& jobs) {
  state->jobs.clear();
  for (const JobSwitch& entry : jobs) {
    if (entry.job != timeLimitedJobs || !entry.isOn) {
      state->jobs.push_back(entry);
      continue;
    }
    const auto chosen = chosenTargets(timeLimitedJobs);
    for (const AssistantJob* job : timeLimited())
      state->jobs.push_back({job->definition.id, !chosen || contains(*chosen, job->definition.id)});
  }
  resetRound();
  tryAllAnew();
  state->retries.clear();
  state->lostDungeons.clear();
  state->due = 0;
  state->idleStart.succeeded();
  show(nothing);
  smelt();
}
void stop() {
  resetRound();
  show(nothing);
}

void eachSecond() {
  struct Acting {  // while it lives, what opens or starts is the assistant's doing, not the player's
    Acting() { assistantActivity().acts = true; }
    ~Acting() { assistantActivity().acts = false; }
  } acting;
  ++state->seconds;
  getUp();
  if (inCity()) state->leaving.succeeded();
  if (currentRound().mode == Mode::chooses) return chooseMode();
  if (currentRound().mode == Mode::mainTask) return goOnWithMainTask();
  eachMinute();
  switch (currentRound().mode) {
    case Mode::stays:
      if (inCity()) searchNextJob();
      else if (state->seconds >= currentRound().leavesBy) currentRound().mode = Mode::works;
      break;
    case Mode::searches: searchNextJob(); break;
    case Mode::works: work(); break;
    case Mode::ends: finish(); break;
    case Mode::rests:
      if (!rested()) break;
      resetRound();
      searchNextJob();
      break;
    case Mode::chooses:
    case Mode::mainTask: break;
  }
}

int64_t doing() { return state->doing; }

bool mayRevive() {
  const AssistantJob* playing = AssistantJob::find(job());
  return assistantIsPlaying() && playing && playing->definition.revives && playing->definition.revives() &&
         !gaveUp(job(), currentRound().work.boss) && !gaveUp(job()) && settingIsOn(revivesOnTheSpot);
}

// For jobs

int64_t job() {
  return currentRound().tested                ? currentRound().tested
         : currentRound().mode == Mode::works ? jobAt(currentRound().at)
                                              : 0;
}
int64_t step() { return currentRound().work.step; }
void setStep(int64_t job, int64_t step) {
  Round& round = currentRound();
  if (round.mode != Mode::works || jobAt(round.at) != job) return;
  ++round.turn;
  round.work.step = step;
  forgetWait();
  round.work.reply = {};
}

bool isChosen() { return currentRound().at < state->jobs.size() && state->jobs[currentRound().at].isOn; }
bool wasUnderWay() { return currentRound().fromStart; }
void startOver() { currentRound().fromStart = true; }
void callAtEnd(Callback<> call) {
  if (!currentRound().work.end) currentRound().work.end = Subscription([call] { call(); });
}

void await(uint16_t reply) {
  auto waits = std::make_unique<Reply>();
  waits->until = state->seconds + patience;
  waits->heard = message::subscribe(reply, [reply = waits.get()](const void*) { reply->came = true; });
  currentRound().work.reply = std::move(waits);
}
static bool beginAsking(const Question& question) {
  const auto known = lookUp(currentRound().asked, question, &Asked::question);
  return (known ? *known : currentRound().asked.emplace_back(question)).retry.beginTry();
}
static AssistantJob::Answer ask(const Question& question) {
  if (!beginAsking(question)) return AssistantJob::later;
  const message::Unasked unasked;
  if (question.request) question.request();
  else question.requestAbout(question.about);
  return AssistantJob::later;
}
AssistantJob::Answer ask(void (*request)()) { return ask({.request = request}); }
AssistantJob::Answer ask(void (*request)(int64_t), int64_t about) {
  return ask({.requestAbout = request, .about = about});
}
void rest(double seconds) { currentRound().work.restsUntil = timer::time() + seconds; }
bool rested() { return timer::time() > currentRound().work.restsUntil; }

int64_t onceThere(bool isThere, int64_t next) {
  Round& round = currentRound();
  if (isThere) return next;
  if (!round.work.arrivesBy) round.work.arrivesBy = state->seconds + longestWay;
  return state->seconds < round.work.arrivesBy ? round.work.step : 0;
}
bool beginTry() { return currentRound().work.retry.beginTry(); }
bool leave() {
  Round& round = currentRound();
  if (inCity()) {
    round.work.leavesBy = 0;
    return true;
  }
  round.asksToLeave = true;
  if (!round.work.leavesBy) round.work.leavesBy = state->seconds + longestWay;
  if (state->leaving.isDue()) {
    state->leaving.failed();  // asks less and less often, until the player is in the city
    DungeonManager::enterOrLeaveMap();
  }
  return false;
}

void setTab(int64_t tab) { currentRound().work.tab = tab; }
bool settingIsOn(int64_t option) {
  for (const Option& each : options(job(), currentRound().work.tab))
    if (each.id == option) return each.setting.isOn();
  return false;
}
void setHuntedBoss(int64_t bossId) { currentRound().work.boss = bossId; }
bool gaveUp(int64_t job, int64_t bossId) {
  constexpr int64_t mostOfBoss = 5;
  const AssistantJob* asked = AssistantJob::find(job);
  const int64_t count = deaths(job, bossId);
  return (bossId && generalSetting(bossLimit).isOn() && count >= mostOfBoss) ||
         (asked && generalSetting(jobLimit).isOn() && count >= asked->definition.mostDeaths);
}

void rememberLostDungeon(int64_t dungeon) { state->lostDungeons.insert(dungeon); }
bool hasLost(int64_t dungeon) { return state->lostDungeons.contains(dungeon); }

bool mustGiveWay() {
  if (!generalSetting(timeLimitedFirst).isOn()) return false;
  const auto due = findDueJob();
  return due && *due != currentRound().at && *due != currentRound().outOfTurn &&
         isAble(*due) == AssistantJob::yes;
}

}  // namespace JobRunner

namespace AiFridayHost = JobRunner;  // its name outside the layer
MODULE(
    "ui/AiFriday/AiFridayHost", AiFridayHost, knownAs("CheckPlayerState", chooseAnew), settingIsOn,
    knownAs("DungeonFail", markLost), knownAs("AutoRebornHost", mayReviveInt),
    knownAs("ConvoyFinish", escortEnded), knownAs("OmenBossFinish", worldBossEnded),
    knownAs("XOFinish", quizEnded))

}  // namespace layer
