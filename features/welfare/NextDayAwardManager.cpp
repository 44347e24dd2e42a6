/*
 * Follows the current award of a series and the time at which it falls due. The server is asked at
 * login, when the function opens, when the countdown ends, after a claim and when the screen is
 * opened. Each answer replaces the whole state, sets the countdown anew and emits changed, so
 * nothing here advances to the next award by itself.
 */
#include "features/welfare/NextDayAwardManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timeText.h"
#include "schema/NextDayAwardManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace NextDayAwardManager {
namespace {

constexpr Gate gate{.functionId = 73};
constexpr int64_t lastAward = 4;
constexpr std::string_view countdown = "NextDayAward";

struct State {
  int64_t award = 0;
  bool isTaken = false;
  // An absolute time, so the rest can be computed at any moment: 3600 seconds told at time 1000
  // give 4600, and at time 4000 secondsLeft is 600.
  double due = 0;  // the time
};
AccountState<State> state;

void askForAward() { send(msg::U2GS_getCurNextDayAwardPro{}); }

void GS2U_sendCurNexDayAwardPro(const msg::GS2U_sendCurNexDayAwardPro& news) {
  state->award = news.m_id;
  state->isTaken = news.m_isGet == 1;
  state->due = timer::time() + double(news.m_countDownTime);
  // Answers can come while an earlier countdown still runs. Cancelling it by name keeps a single
  // one alive.
  timer::cancelDelay(countdown);
  if (news.m_countDownTime > 0) timer::delay(double(news.m_countDownTime), askForAward, countdown);
  eventHub::emit(changed);
}
void GS2U_takeNextDayAwardRet(const msg::GS2U_takeNextDayAwardRet& reply) {
  // The reply to a claim says only whether it worked; the next award and its wait come with a new
  // answer.
  if (!refused(reply.m_err_code)) askForAward();
}
const Handlers handlers{GS2U_sendCurNexDayAwardPro, GS2U_takeNextDayAwardRet};

const EventHandler login{ServerValueManager::settled, [] {
                           // At login the function may still be closed. In that case the handler
                           // below asks once it opens.
                           if (gate.isOpen()) askForAward();
                         }};
const EventHandler opened{GuideManager::opened, [](const Value& function) {
                            if (function.whole() == gate.functionId) askForAward();
                          }};

const MainMenuEntry entry{
    {.name = "NextDayAwardBtn",
     .gate = gate,
     .shows = hasAwardsLeft,
     .red = [] { return state->award && !state->isTaken; },  // also while it is to come
     .press = [] { openAward(); },
     .says = [] { return secondsLeft() > 0 ? timer::hoursMinutesSeconds(secondsLeft()) : std::string(); }}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openAward(to.back); }};

}  // namespace

int64_t awardId() { return state->award; }
double secondsLeft() { return std::max(state->due - timer::time(), 0.); }
bool isTaken() { return state->isTaken; }
// An award of 0 means that the server hasn't answered yet, so nothing can be taken.
bool awardWaits() { return state->award && !state->isTaken && secondsLeft() <= 0; }
// True before the first answer as well, since 0 isn't the last award. Award 4 counts as left until
// it is taken.
bool hasAwardsLeft() { return state->award != lastAward || !state->isTaken; }

void takeAward() { send(msg::U2GS_takeNextDayAward{state->award}); }

void openAward(Callback<> back) {
  // The screen opens at once with what is known, and the answer to the request then emits changed.
  NextDayAwardPanel.Open(std::move(back));
  askForAward();
}

}  // namespace NextDayAwardManager

MODULE("manager/NextDayAwardManager", NextDayAwardManager, knownAs("OpenNextDayAwardPanel", openAward))

}  // namespace layer
