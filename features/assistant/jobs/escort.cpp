#include "config/indices.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/activities/escort/EscortManager.h"
#include "features/assistant/AssistantJob.h"
#include "host/Activities.h"
#include "host/BattleManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/VipManager.h"

namespace layer {

using namespace JobRunner;
using namespace EscortManager;

// One cart after the other, as long as there are escorts today.
namespace {

constexpr int64_t id = 10;
enum Step : int64_t { travels = 1, looks, improves, insures, starts, awaitsStart, escorts, goesOn };
enum Options : int64_t { onlyInHours = 14, refreshes, buysBest, insuresBest };

// True in the hours that give twice as much, and once the last of them are over for today.
bool isGoodTime() {
  int64_t last = 0;
  const int64_t now = timer::timeOfDay();
  for (const auto& window : ConfigIndex::escortWindows()) {
    if (window.startTime <= now && now <= window.endTime) return true;
    last = std::max(last, window.endTime);
  }
  return last <= now;
}
AssistantJob::Answer able() {
  const bool isTime = !settingIsOn(onlyInHours) || isGoodTime();
  return EscortManager::gate.isOpen() && escortsLeft() > 0 && isTime ? AssistantJob::yes : AssistantJob::no;
}

struct State {            // of this escort
  bool keeps = false;     // no further free cart is asked for before the server has agreed to the last one
  bool isBought = false;  // the best cart was asked for
};
AccountState<State> state;

// Asks for another cart that may be better. False: there is none to ask for.
bool improveCart() {
  if (!state->keeps && settingIsOn(refreshes) && freeRefreshes() > 0) {
    state->keeps = true;
    refreshQuality();
    return true;
  }
  const BestCartOffer offer = bestCartOffer();
  if (state->isBought || !settingIsOn(buysBest) || VipManager::levelInForce() < offer.vipLevel ||
      !PlayerInfo::checkCurrencyEnough(offer.price.item, offer.price.count))
    return false;
  state->isBought = send(msg::U2GS_refreshQuality{.m_isMax = 1});
  return state->isBought;
}

int64_t play(int64_t at) {
  constexpr int64_t bestGrade = 3;
  const bool isBest = gradeOfCart(convoy().m_award_id) >= bestGrade;
  if (isUnderWay() && at < escorts) return escorts;
  switch (at) {
    case travels:
      if (!escortsLeft()) return AssistantJob::done;
      *state = {};
      if (!EscortCartPanel.isOpen() && beginTry()) flyToStart();
      // m_award_id: the server has told which cart waits
      return onceThere(EscortCartPanel.isOpen() && convoy().m_award_id, improves);
    case looks:
      if (!rested() || underWay<msg::U2GS_refreshQuality>()) return at;
      [[fallthrough]];
    case improves:
      if (!isBest && improveCart()) {
        rest(5);
        return looks;
      }
      [[fallthrough]];
    case insures:
      if (isBest && !convoy().m_insured && settingIsOn(insuresBest)) {
        insureCart();
        rest(3);  // an answer comes only if the player could pay
        return starts;
      }
      [[fallthrough]];
    case starts:
      if (at == starts && !convoy().m_insured && !rested()) return at;
      start();
      await(msg::GS2U_sendConvoyInfo::id);
      return awaitsStart;
    case awaitsStart: return AssistantJob::nothingNow;  // it was refused
    case escorts:
      if (!isUnderWay()) return goesOn;
      if (!cart().isRidden && !BattleManager::isLocalPlayerDead()) LocalPlayer::OnCarrier();
      return at;
    default:
      if (!escortsLeft() || wasUnderWay()) return AssistantJob::done;
      return mustGiveWay() ? int64_t{AssistantJob::gaveWay} : int64_t{travels};
  }
}

// The answer doesn't name the new cart: the server tells that a little later.
void GS2U_refreshQualityResult(const msg::GS2U_refreshQualityResult& reply) {
  if (job() != id || step() != looks) return;
  state->keeps = reply.m_result != 0;
  rest(2);
}
const Handlers handlers{GS2U_refreshQualityResult};

const AssistantJob carts{
    {.id = id,
     .able = able,
     .step = play,
     .resumes = {.step = escorts, .isUnderWay = isUnderWay},
     .done = [] { return escortsLeft() ? AssistantJob::no : AssistantJob::yes; },
     .finished = {AssistantJob::escortIsOver, [] { setStep(id, goesOn); }},
     .fightsAt = escorts}};

}  // namespace
}  // namespace layer
