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
  enum Answer { no, yes, later };  // later: the server was asked, ask again
  // How a job ended, in place of its next step.
  enum End : int64_t {
    nothingNow = 0,  // the others have their turn; it waits for half a minute, and longer each time in a row
    done = -1,       // it may be played again at once
    gaveWay = -2     // to a job whose hours have begun
  };
  enum News { none, escortIsOver, worldBossIsOver, quizIsOver };
  struct Target {
    int64_t id = 0;  // what is saved
    int64_t mapId = 0, level = 0;
    bool isLocalServer = false;
    std::string text = {};
  };
  struct Definition {
    int64_t id = 0;                         // of its row in HelperTrusteeshipNew
    bool timeLimited = false;               // it runs at some hours, and stands among those that do
    bool (*offered)() = nullptr;            // besides its function and switch
    Answer (*able)() = nullptr;             // whether it can be played now
    int64_t (*step)(int64_t at) = nullptr;  // once a second, from 1 on; gives the next step, or an End
    void (*eachMinute)() = nullptr;
    struct {
      int64_t mapAi = 0, step = 0;
      // While it is true the job also goes on elsewhere, unless the map belongs to another job.
      bool (*isUnderWay)() = nullptr;
      bool onlyChosen = false;            // it goes on only if the player has chosen the job
      bool waits = false;                 // the player may leave first: it goes on if they don't
    } resumes = {};                       // where it goes on when the player stands there
    Answer (*done)() = nullptr;           // for today
    void (*asksAnew)() = nullptr;         // what is known of today may be old, or over
    List<Target> (*targets)() = nullptr;  // among which the player chooses
    bool playsAll = false;                // the player can't choose: the targets are only listed
    bool setsEach = false;                // each target has settings of its own
    int64_t doubled = 0;                  // the kind of dungeon that a promotion may double
    Cost (*restCosts)() = nullptr;        // finishing today's at once
    void (*finishRest)() = nullptr;
    struct {  // what to do at which news
      News at = none;
      void (*call)() = nullptr;
    } finished = {};
    void (*died)() = nullptr;  // the player did and is back, in this job; deaths are counted by then
    // The step at which it does what it came for: a death counts there that cost nothing, and it didn't come in
    // vain.
    int64_t fightsAt = 0;
    int64_t mostDeaths = 10;      // then it is given up
    bool (*revives)() = nullptr;  // whether the player may be revived on the spot now
    // What it knows may be old: at the start and the end, after a rest, as its hours begin.
    void (*forget)() = nullptr;
  };
  explicit AssistantJob(
      const Definition& definition, std::source_location at = std::source_location::current())
      : Registered(at, definition.id), definition(definition) {}
  static const AssistantJob* find(int64_t id);
  bool isOffered() const;  // to this player

  const Definition definition;
};
// Jobs that run only at some hours stand in the list as this one job. The function gives those that are offered.
inline constexpr int64_t timeLimitedJobs = 23;
List<const AssistantJob*> timeLimited();
std::string nameOf(int64_t job);  // in one line

// What jobs ask and tell the machine that plays them.
namespace JobRunner {

using Target = AssistantJob::Target;

// What goes on has ended, for the job that plays it.
void escortEnded();
void worldBossEnded();
void quizEnded();

int64_t job();  // the one that runs, or is asked whether it can be played; 0: none
int64_t step();
void setStep(int64_t job, int64_t step);  // when news have come; does nothing while another job runs
bool isChosen();                          // by the player
bool wasUnderWay();                       // under way: it is brought to its end, then the list begins anew
void callAtEnd(Callback<> call);  // once this job has ended, however it does; the first one in it counts
void startOver();                 // the list begins anew once the job has ended
void await(uint16_t reply);       // the next step waits for it; after 30 s the job ends
// What a job has to know first is asked for once in a while: the answer is `later`.
AssistantJob::Answer ask(void (*request)());
AssistantJob::Answer ask(void (*request)(int64_t), int64_t about);
void rest(double seconds);  // a wait of the job's own...
bool rested();              // ...and whether it is over

bool inCity();
bool isOnMap(int64_t mapId);  // and the map has loaded
bool leave();  // true in the city; elsewhere it asks to leave the map. After a minute the job ends
// The next step once the player is there, this one until then; after a minute the job ends:
//   case 3: return onceThere(isOn(camp), 4);
int64_t onceThere(bool isThere, int64_t next);
bool mayAsk();  // in a step that waits for what it asks for: at once, and again a little later each time

// The player's settings for this job, also while its map loads. Of the resource dungeons each tab has its own.
enum Options : int64_t { usesPotion = 1, buysPotion, furtherRuns, cards = 8, revivesOnTheSpot };
void setTab(int64_t tab);
bool settingIsOn(int64_t option);
int64_t cardItem();                             // which gives this job a further run; 0: none
bool hasCard();                                 // and may use it
List<Target> wantedTargets(int64_t ofJob = 0);  // the targets that the player chose
void drinkPotion();                             // when none works, if the player wants that

void setHuntedBoss(int64_t bossId);            // deaths from now on count against that boss; 0: none
bool gaveUp(int64_t job, int64_t bossId = 0);  // after too many deaths
void rememberLostDungeon(int64_t dungeon);     // it isn't paid for again today, until the player starts anew
bool hasLost(int64_t dungeon);
bool mustGiveWay();  // to a job whose hours have begun: this one ends as `gaveWay`
AssistantJob::Answer hoursAreOver(int64_t functionId);  // whether its first hours of today have ended

}  // namespace JobRunner

// What the server has to tell before a job can be judged, and whether it has since the job last forgot:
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
