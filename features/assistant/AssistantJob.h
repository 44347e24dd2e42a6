#pragma once
#include <cstdint>
#include <source_location>
#include <string>
#include <string_view>

#include "core/List.h"
#include "core/ModuleState.h"
#include "core/Registered.h"
#include "core/message.h"
#include "shared/growth/Growth/Cost.h"

namespace layer {

// A job that the assistant plays, told in its own source:
//
//   const AssistantJob quiz{{.id = 21, .timeLimited = true, .able = able, .step = step, .resumes = {34, 5}}};
class AssistantJob : public Registered<AssistantJob> {
 public:
  enum Answer { no, yes, later };  // later: the server was asked first; ask the job again
  // What a job's step returns when the job ends, in place of the next step.
  enum End : int64_t {
    nothingNow = 0,  // other jobs have their turn; it is tried again after a pause, which grows each time
    done = -1,       // it may be played again at once
    gaveWay = -2     // it made way for a job whose hours have begun
  };
  enum News { none, escortIsOver, worldBossIsOver, quizIsOver };
  struct Target {
    int64_t id = 0;  // under which the player's choice is saved
    int64_t mapId = 0, level = 0;
    bool isLocalServer = false;
    std::string text = {};
  };
  struct Definition {
    int64_t id = 0;                         // of its row in HelperTrusteeshipNew
    bool timeLimited = false;               // it runs only at some hours
    bool (*offered)() = nullptr;            // a condition besides its function and switch
    Answer (*able)() = nullptr;             // whether it can be played now
    int64_t (*step)(int64_t at) = nullptr;  // each second, first with 1; returns the next step, or an End
    void (*eachMinute)() = nullptr;
    // The assistant may find the player in the middle of a job, on a map with this MapAi: the job goes
    // on at this step.
    struct {
      int64_t mapAi = 0, step = 0;
      // While it is true the job also goes on elsewhere, unless the map belongs to another job.
      bool (*isUnderWay)() = nullptr;
      bool onlyChosen = false;  // it goes on only if the player has chosen the job
      bool waits = false;       // it goes on after 5 minutes, unless the player has left by then
    } resumes = {};
    Answer (*done)() = nullptr;           // nothing of it is left today
    void (*asksAnew)() = nullptr;         // asks again, or forgets, what the server told of today
    List<Target> (*targets)() = nullptr;  // among which the player chooses
    bool playsAll = false;                // the player can't choose: the targets are only listed
    bool setsEach = false;                // each target has settings of its own
    int64_t doubled = 0;                  // the kind of dungeon whose rewards a promotion may double; 0: none
    Cost (*restCosts)() = nullptr;        // the price of finishing all that is left today at once
    void (*finishRest)() = nullptr;
    struct {  // what it does when the server tells that its activity is over
      News at = none;
      void (*call)() = nullptr;
    } finished = {};
    void (*died)() = nullptr;  // the player has died in this job, and is alive again
    // The step at which the job does what it came for. Once it gets there it hasn't come in vain, and its
    // next pause is short again. As long as the player hasn't paid for a revival today, deaths count only at
    // this step.
    int64_t fightsAt = 0;
    int64_t mostDeaths = 10;      // then it is given up, if the player has set that
    bool (*revives)() = nullptr;  // whether the player may be revived on the spot now
    // Forgets what the server told: called as the assistant starts, stops, or has rested.
    void (*forget)() = nullptr;
  };
  explicit AssistantJob(
      const Definition& definition, std::source_location at = std::source_location::current())
      : Registered(at, definition.id), definition(definition) {}
  static const AssistantJob* find(int64_t id);
  bool isOffered() const;  // to this player

  const Definition definition;
};
// In the list, all jobs that run only at some hours stand together as this one. timeLimited() tells
// which are offered.
inline constexpr int64_t timeLimitedJobs = 23;
List<const AssistantJob*> timeLimited();
std::string nameOf(int64_t job);  // without line breaks

// What jobs call while the assistant plays them.
namespace JobRunner {

using Target = AssistantJob::Target;

// Other features tell here that an activity is over. The job that plays it hears of it: `finished` in
// its definition.
void escortEnded();
void worldBossEnded();
void quizEnded();

int64_t job();  // the one that runs, or is asked whether it can be played; 0: none
int64_t step();
void setStep(int64_t job, int64_t step);  // for handlers of news: does nothing while another job runs
bool isChosen();                          // by the player; other jobs are only brought to their end
// The assistant has taken this job up where the player stood, as it started or after a lost connection: the
// job is played to its end, then the list anew.
bool wasUnderWay();
void callAtEnd(Callback<> call);  // once this job has ended in any way; only its first such call counts
void startOver();                 // the list begins anew once the job has ended
void await(uint16_t reply);       // the next step waits for this message; after 30 s the job ends
// For a job that can't answer before the server has told something. Both return `later`, and may be called
// each second: they send the request only now and then.
AssistantJob::Answer ask(void (*request)());
AssistantJob::Answer ask(void (*request)(int64_t), int64_t about);
void rest(double seconds);  // a wait of the job's own...
bool rested();              // ...and whether it is over

bool inCity();
bool isOnMap(int64_t mapId);  // and the map has loaded
bool leave();  // true in the city; elsewhere it leaves the map, and after a minute in vain the job ends
// Returns `next` once `isThere` is true, and the current step until then. After a minute the job ends.
//   case 3: return onceThere(isOn(camp), 4);
int64_t onceThere(bool isThere, int64_t next);
bool beginTry();  // for steps that repeat a request until it works: true at first, then after growing pauses

// The options of this job, as the player has set them. The resource dungeons have their own for each tab.
enum Options : int64_t { usesPotion = 1, buysPotion, furtherRuns, cards = 8, revivesOnTheSpot };
void setTab(int64_t tab);
bool settingIsOn(int64_t option);
int64_t cardItem();                             // the item that gives this job a further run; 0: none
bool hasCard();                                 // the player has such a card, and lets it be used
List<Target> wantedTargets(int64_t ofJob = 0);  // the targets that the player chose
void drinkPotion();                             // if the player has set that, and no potion works

void setHuntedBoss(int64_t bossId);            // from now on deaths count against that boss; 0: against none
bool gaveUp(int64_t job, int64_t bossId = 0);  // after too many deaths in the job, or against that boss
void rememberLostDungeon(int64_t dungeon);     // it isn't played again today, unless the player starts anew
bool hasLost(int64_t dungeon);
bool mustGiveWay();  // the hours of another job have begun: this one should end as `gaveWay`
AssistantJob::Answer hoursAreOver(int64_t functionId);  // its first ones of today; also yes without any

}  // namespace JobRunner

// A record that the server has to send before a job can tell whether it can be played:
//
//   const Needed<msg::GS2U_MeleeState> state{MeleeManager::askState};
//   if (!state.isTold()) return state.ask();
template <class Record>
class Needed {
 public:
  explicit Needed(void (*request)()) : request_(request) {}
  bool isTold() const { return *told_; }
  AssistantJob::Answer ask() const { return JobRunner::ask(request_); }
  static void forget() { *told_ = false; }

 private:
  static void hear(const Record&) { *told_ = true; }
  static inline AccountState<bool> told_;

  void (*const request_)();
  const Handlers handlers_{hear};
};

}  // namespace layer
