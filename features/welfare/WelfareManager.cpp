/*
 * Holds the rules common to all welfare pages: whether one is open, has a red dot, and how a claim
 * is sent and noted. Events that may alter a page, such as a new level or a payment, are all
 * turned into changed by tellChange, so listeners need to hear just that one. Each page brings its
 * own rewards and its own note of what was taken.
 */
#include "features/welfare/WelfareManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/anyOf.h"
#include "core/message.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "schema/WelfareManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace WelfareManager {

// A page without a switch, that is with switchId 0, is open at all times.
bool WelfarePage::isOpen() const {
  return !definition.switchId || ServerSwitchManager::activityIsOpen(definition.switchId);
}
List<TaskShown> WelfarePage::rewards() const {
  return isOpen() && definition.rewards ? definition.rewards() : List<TaskShown>();
}
// Without an isDue of its own, a page has a dot while a reward is ready that isn't for sale;
// something the player could merely buy lights none.
bool WelfarePage::isDue() const {
  if (definition.isDue) return isOpen() && definition.isDue();
  return std::ranges::any_of(rewards(), [](const TaskShown& reward) {
    return reward.state == TaskShown::ready && !reward.isForSale;
  });
}

bool anyDue() {
  return anyOf(WelfarePage::all(), [](const WelfarePage* page) { return page->isDue(); });
}

// Sending marks nothing as taken. That happens when GS2U_takeWelfareRet arrives without a refusal.
bool take(int64_t kind, int64_t id) { return send(msg::U2GS_takeWelfare{{.m_kind = kind, .m_id = id}}); }

void tellChange() { eventHub::emit(changed); }

namespace {

constexpr int64_t hintGroup = 12;

void GS2U_takeWelfareRet(const msg::GS2U_takeWelfareRet& reply) {
  if (refused(reply.m_err_code)) return;
  // The page notes the reward before tellChange runs, so whoever hears the event already finds it
  // taken.
  for (const WelfarePage* page : WelfarePage::all())
    if (page->definition.kind == reply.m_kind && page->definition.taken) page->definition.taken(reply.m_id);
  tellChange();
}
const Handlers handlers{GS2U_takeWelfareRet};

void updateHint() { StrengthenManager::checkGroup(hintGroup, anyDue()); }
// The hint follows changed alone; the handlers below reach it by raising that event.
const EventHandler changes{changed, updateHint};
const EventHandler level{PlayerInfo::levelled, tellChange};
const EventHandler money{PlayerInfo::coinAmountChanged, tellChange};
const EventHandler paid{RechargeRewardsManager::changed, tellChange};
const EventHandler vipLevel{ServerValueManager::vipChanged, tellChange};
const EventHandler switches{ServerSwitchManager::changed, tellChange};
const EventHandler newDay{ServerValueManager::settled, tellChange};
const EventHandler opened{GuideManager::opened, tellChange};
const StrengthHint stronger{{.group = hintGroup, .functionId = gate.functionId, .causes = {{32}}}};

const MainMenuEntry entry{{.name = "SignBtn", .gate = gate, .red = anyDue}};

void openScreen(int64_t kind, Callback<> back) { WelfareMainPanel.Open({kind, std::move(back)}); }
void openFromJump(const JumpRequest& to, int64_t kind) { WelfareMainPanel.Open({kind, to.back}); }
// The first of these takes the page from the request, and a p1 of 0 leads to the first page with a
// red dot. The others have a fixed page.
const JumpTarget jumps[]{
    {{gate.functionId, 164, 173, 174}, [](const JumpRequest& to) { openFromJump(to, to.p1); }},
    {{224}, [](const JumpRequest& to) { openFromJump(to, vip); }},
    {{233}, [](const JumpRequest& to) { openFromJump(to, login); }},
    {{237, 238, 239, 1036}, [](const JumpRequest& to) { openFromJump(to, growthFund); }}};

}  // namespace
}  // namespace WelfareManager

MODULE(
    "ui/WelfarePanel/WelfareManager", WelfareManager, knownAs("IsLoginRewardGot", isLoginRewardTaken),
    knownAs("LevelRewardGot", isLevelRewardTaken), knownAs("openPanel", openScreen))

}  // namespace layer
