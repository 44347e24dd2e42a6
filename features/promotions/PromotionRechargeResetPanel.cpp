/*
 * Lets players reset their first-recharge bonuses a limited number of times while the activity
 * runs. resetButton() decides on the text and whether the button is active, and resetRecharge()
 * tests the dates again when it is pressed, since they may have passed meanwhile. The request goes
 * out at once or after a confirmation, and a successful reply makes the client ask for the
 * player's record, from which the resets left are worked out.
 */
#include "features/promotions/rechargeReset.h"

#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "host/Texts.h"
#include "schema/rechargeReset.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

namespace layer {

using ScriptCallHost::phrase;

namespace PromotionCenterManager {
namespace {

constexpr int64_t type = 116;
constexpr std::string_view resetTextKey = "YYHD_shouchongchongzhi2",
                           notBegunTextKey = "YYHD_shouchongchongzhi6",
                           closedTextKey = "YYHD_shouchongchongzhi7";

LookupResult<Activity> currentReset() { return currentActivity(type); }
int64_t mostResets(const Activity& reset) {
  return reset.m_firstRechargeRest.empty() ? 0 : reset.m_firstRechargeRest[0].m_max_times;
}
// Never negative, even if the limit is below the number already used: a limit of 3 with 4 used
// gives 0, not -1.
int64_t resetsLeft(const Activity& reset) {
  return std::max<int64_t>(0, math::difference(mostResets(reset), player(reset.m_id).m_first_reset));
}
// The key of the text that tells why nothing can be reset now; empty: it can.
std::string_view whyNot(LookupResult<Activity> reset) {
  // Has to come first, because the lines below read the dates of the activity. Both ends belong to
  // the period: at exactly m_startTime or m_endTime a reset is still possible.
  if (!reset || reset->m_firstRechargeRest.empty()) return closedTextKey;
  if (timer::time() < double(reset->m_startTime)) return notBegunTextKey;
  return timer::time() > double(reset->m_endTime) ? closedTextKey : "";
}

// Whether a pack that shows still has the bonus for its first purchase.
bool isAnyBonusOpen() {
  constexpr int64_t most = 10;
  if (rebateData.Get(RechargeManager::payingPlatform()).orEmpty().ShowNum <= 0) return false;
  // Places count from 1 and packs() from 0, so place 1 means packs()[0]. Places after the tenth
  // don't count, even if their bonus is open.
  return std::ranges::any_of(RechargeManager::packOrder(), [](int64_t place) {
    return place <= most && RechargeManager::bonusOf(RechargeManager::packs()[place - 1].item).isFirst;
  });
}

void resetAtOnce() {
  // Looked up again, since the activity may be gone by the time the player answers the question in
  // resetRecharge(). Nothing is sent then.
  if (const auto reset = currentReset()) send(msg::U2GS_GetFirstRechargeResetReq{reset->m_id});
}
void GS2U_FirstRechargeResetRet(const msg::GS2U_FirstRechargeResetRet& reply) {
  // resetsLeft() takes the used resets from the player's record, so without asking for it anew the
  // page would go on showing the old number.
  if (succeeded(reply.m_err_code, "YYHD_shouchongchongzhi4")) askForPlayer(reply.m_ac_id);
}
const Handlers handlers{GS2U_FirstRechargeResetRet};

class Panel final : public ActivityPage {
  List<Line> lines() override {
    return {{.text = phrase("PromotionReset_Left", resetsLeft(activity()), mostResets(activity()))}};
  }
  List<Button> buttons() override {
    const ResetButton button = resetButton();
    return {{button.text, button.isActive ? resetRecharge : Callback<>()}};
  }
};

constexpr Screen<int64_t> PromotionRechargeResetPanel =
    pageCard("ui/PromotionNew/PromotionNew_RechargeReset");
const ActivityKind kind{{.type = type, .page = &PromotionRechargeResetPanel}};

}  // namespace

ResetButton resetButton() {
  const auto reset = currentReset();
  // whyNot() also covers a missing activity, so once the reason is empty *reset can be read.
  const std::string_view why = gate.isOpen() ? whyNot(reset) : closedTextKey;
  if (!why.empty()) return {.text = phrase(why)};
  // whyNot() doesn't look at the count. With no resets left the button keeps its usual text and is
  // merely inactive.
  return {resetsLeft(*reset) > 0, phrase(resetTextKey)};
}

void resetRecharge() {
  if (const std::string_view why = whyNot(currentReset()); !why.empty()) return say(why);
  if (RechargeManager::packs().empty()) return;
  // Asks first only while some bonus for a first purchase is unused. In the question only the
  // second button has an action; the first one sends nothing.
  if (!isAnyBonusOpen()) return resetAtOnce();
  CommonNotice::confirm(
      {.title = phrase("YYHD_kfkh27"),
       .content = phrase("YYHD_shouchongchongzhi1"),
       .buttons = {
           {.text = phrase("YYHD_kfkh21"), .image = "Atlas00/H00_btn_da03"},
           {.text = phrase("YYHD_kfkh22"),
            .press = [](bool) { resetAtOnce(); },
            .image = "Atlas00/H00_btn_da02"}}});
}

SCREEN(PromotionRechargeResetPanel, Panel)

}  // namespace PromotionCenterManager
}  // namespace layer
