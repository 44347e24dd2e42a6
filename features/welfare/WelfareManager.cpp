#include "features/welfare/WelfareManager.h"

#include "core/Hears.h"
#include "core/Module.h"
#include "core/anyOf.h"
#include "core/message.h"
#include "features/recharge/FirstOrDayRechargeManager.h"
#include "schema/WelfareManager.h"
#include "shared/activities/BenefitManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace WelfareManager {

bool WelfarePage::isOpen() const { return !told.switchId || BenefitManager::activityIsOpen(told.switchId); }
List<TaskShown> WelfarePage::awards() const {
  return isOpen() && told.awards ? told.awards() : List<TaskShown>();
}
bool WelfarePage::isDue() const {
  if (told.isDue) return isOpen() && told.isDue();
  return std::ranges::any_of(
      awards(), [](const TaskShown& award) { return award.state == TaskShown::ready && !award.isForSale; });
}

bool anyDue() {
  return anyOf(WelfarePage::all(), [](const WelfarePage* page) { return page->isDue(); });
}

bool take(int64_t kind, int64_t id) { return send(msg::U2GS_takeWelfare{{.m_kind = kind, .m_id = id}}); }

void tellChange() { iochandler::emit(changed); }

namespace {

constexpr int64_t hints = 12;

void GS2U_takeWelfareRet(const msg::GS2U_takeWelfareRet& reply) {
  if (refused(reply.m_err_code)) return;
  for (const WelfarePage* page : WelfarePage::all())
    if (page->told.kind == reply.m_kind && page->told.taken) page->told.taken(reply.m_id);
  tellChange();
}
const Handlers handlers{GS2U_takeWelfareRet};

void hint() { StrengthenManager::checkGroup(hints, anyDue()); }
const Hears changes{changed, hint};
const Hears level{PlayerInfo::levelled, tellChange};
const Hears money{PlayerInfo::moneyChanged, tellChange};
const Hears paid{FirstOrDayRechargeManager::changed, tellChange};
const Hears vipLevel{VariantDataSetInfo::vipChanged, tellChange};
const Hears switches{BenefitManager::changed, tellChange};
const Hears newDay{VariantDataSetInfo::settled, tellChange};
const Hears opened{GuideManager::opened, tellChange};
const StrengthHint stronger{{.group = hints, .functionId = gate.functionId, .causes = {{32}}}};

const MainMenuEntry entry{{.name = "SignBtn", .gate = gate, .red = anyDue}};

void openPanel(int64_t kind, Callback<> back) { LoginGiftMainPanel.Open({kind, std::move(back)}); }
void open(const Jumped& to, int64_t kind) { LoginGiftMainPanel.Open({kind, to.back}); }
const JumpTarget jumps[]{
    {{gate.functionId, 164, 173, 174}, [](const Jumped& to) { open(to, to.p1); }},
    {{224}, [](const Jumped& to) { open(to, vip); }},
    {{233}, [](const Jumped& to) { open(to, login); }},
    {{237, 238, 239, 1036}, [](const Jumped& to) { open(to, growthFund); }}};

}  // namespace
}  // namespace WelfareManager

MODULE(
    "ui/WelfarePanel/WelfareManager", WelfareManager, knownAs("IsLoginRewardGot", isLoginRewardTaken),
    knownAs("LevelRewardGot", isLevelRewardTaken), openPanel)

}  // namespace layer
