/*
 * Holds the new player's current reward, whether it is claimed and when it can be. Requests for
 * news and the server's answers form a loop: an answer starts a countdown, its end sends the next
 * request, and so does a successful claim. The menu entry and the jump both go through openReward,
 * while the functions at the end read the shared state for the panel.
 */
#include "features/welfare/NextDayRewardManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timeText.h"
#include "schema/NextDayRewardManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace NextDayRewardManager {
namespace {

constexpr Gate gate{.functionId = 73};
constexpr int64_t lastReward = 4;
constexpr std::string_view countdown = "NextDayAward";

struct State {
  int64_t rewardId = 0;
  bool isTaken = false;
  double due = 0;  // the time at which the player can claim it
};
// Until the server answers, the id is 0 and the due time lies in the past, so secondsLeft is 0
// although nothing can be claimed.
AccountState<State> state;

void askForReward() { send(msg::U2GS_getCurNextDayAwardPro{}); }

void GS2U_sendCurNexDayAwardPro(const msg::GS2U_sendCurNexDayAwardPro& news) {
  state->rewardId = news.m_id;
  state->isTaken = news.m_isGet == 1;
  // The server tells a duration, which is turned into a point in time on arrival. A wait of 0
  // makes the reward due at once and starts no countdown.
  state->due = timer::time() + double(news.m_countDownTime);
  timer::cancelDelay(countdown);
  // When the time is up the server is asked again rather than the state changed here. Its answer
  // emits changed, which makes the button appear in an open panel.
  if (news.m_countDownTime > 0) timer::delay(double(news.m_countDownTime), askForReward, countdown);
  eventHub::emit(changed);
}
void GS2U_takeNextDayAwardRet(const msg::GS2U_takeNextDayAwardRet& reply) {
  // A refused claim leaves the state as it was.
  if (!refused(reply.m_err_code)) askForReward();
}
const Handlers handlers{GS2U_sendCurNexDayAwardPro, GS2U_takeNextDayAwardRet};

const EventHandler login{ServerValueManager::settled, [] {
                           if (gate.isOpen()) askForReward();
                         }};
const EventHandler opened{GuideManager::opened, [](const Value& function) {
                            // Other functions open through the same event, so the id has to be
                            // compared.
                            if (function.whole() == gate.functionId) askForReward();
                          }};

const MainMenuEntry entry{
    {.name = "NextDayAwardBtn",
     .gate = gate,
     .shows = hasRewardsLeft,
     .red = [] { return state->rewardId && !state->isTaken; },  // also during the wait
     .press = [] { openReward(); },
     .says = [] { return secondsLeft() > 0 ? timer::hoursMinutesSeconds(secondsLeft()) : std::string(); }}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openReward(to.back); }};

}  // namespace

int64_t rewardId() { return state->rewardId; }
double secondsLeft() { return std::max(state->due - timer::time(), 0.); }
bool isTaken() { return state->isTaken; }
// Needs all three: a known reward, not yet claimed, with its wait over. The red point of the menu
// entry leaves out the last one.
bool rewardWaits() { return state->rewardId && !state->isTaken && secondsLeft() <= 0; }
// Reward 3 claimed still gives true, reward 4 claimed gives false, and the menu entry goes away.
bool hasRewardsLeft() { return state->rewardId != lastReward || !state->isTaken; }

void takeReward() { send(msg::U2GS_takeNextDayAward{state->rewardId}); }

void openReward(Callback<> back) {
  NextDayRewardPanel.Open(std::move(back));
  // Asked on each opening, so that a state that has grown old is replaced while the panel is
  // shown.
  askForReward();
}

}  // namespace NextDayRewardManager

namespace NextDayAwardManager = NextDayRewardManager;  // its name outside the layer
MODULE("manager/NextDayAwardManager", NextDayAwardManager, knownAs("OpenNextDayAwardPanel", openReward))

}  // namespace layer
