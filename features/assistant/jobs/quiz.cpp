/*
 * Takes the player through one quiz: enter the room, rest, answer once, wait for the result and
 * leave. The steps of its own are handled in play(), and the others go to the shared MapActivity.
 * The result arrives from outside the steps, through leaveAfterRest(), which moves the job out of
 * its waiting.
 */
#include "config/MapAi.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/activities/quiz/QuizManager.h"
#include "features/assistant/jobs/MapActivity.h"

namespace layer {

using namespace JobRunner;

// The quiz: the assistant answers once, yes or no as the player has chosen in the job's options, and leaves
// after the result.
namespace {

constexpr int64_t id = 21;
enum Step : int64_t { answers = 10, waits, leavesSoon };

const Needed<msg::GS2U_RequestXOInfoRet> info{QuizManager::askSchedule};

AssistantJob::Answer able() {
  if (!info.isTold()) return info.ask();
  const int64_t start = QuizManager::startsAt();
  const double now = timer::time();
  // A start of 0 means no quiz. The end is exclusive: at the very second of endsAt() it is over.
  const bool runs = start && double(start) <= now && now < double(QuizManager::endsAt());
  return runs && !QuizManager::isPlayed() ? AssistantJob::yes : AssistantJob::no;
}

void answer() {
  constexpr int64_t answersYes = 30;
  const bool isYes = settingIsOn(answersYes);
  const int64_t chosen = isYes ? QuizManager::yes : QuizManager::no,
                other = isYes ? QuizManager::no : QuizManager::yes;
  // The event carries the option that was not chosen, the server gets the chosen one: with option
  // 30 on, no is emitted and yes is sent.
  eventHub::emit("XO_SelectAnswer", other);
  QuizManager::sendAnswer(chosen);
}

constexpr MapActivity room{MapAi::quiz, QuizManager::enterRoom};
int64_t play(int64_t at) {
  switch (at) {
    case MapActivity::there: rest(3); return answers;
    case answers:
      if (!rested()) return at;
      answer();
      return waits;
    // Has no way forward of its own except when the player is back in the city; otherwise
    // leaveAfterRest() sets the next step.
    case waits: return inCity() ? int64_t{AssistantJob::done} : at;
    case leavesSoon: return rested() ? int64_t{MapActivity::leaves} : at;
    default: return room.step(at);
  }
}
void leaveAfterRest() {
  rest(5);
  setStep(id, leavesSoon);
}

// Resumes in waits, not in answers, so that a resumed quiz isn't answered a second time.
const AssistantJob quiz{
    {.id = id,
     .timeLimited = true,
     .able = able,
     .step = play,
     .resumes = {MapAi::quiz, waits},
     .done = [] { return hoursAreOver(QuizManager::gate.functionId); },
     .asksAnew = info.forget,
     .finished = {AssistantJob::quizIsOver, leaveAfterRest},
     .forget = info.forget}};

}  // namespace
}  // namespace layer
