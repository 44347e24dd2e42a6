/*
 * The ways into the VIP screen, for the main menu, for jumps from elsewhere and for callers that
 * use the names registered at the end. They lead through openVipPage, which settles on a page that
 * is open. Around it stand the notices for a reached level, a new subscription and a VIP level
 * that ran out, and the benefits of subscribers, which are read from the global setup.
 */
#include "features/vip/VipScreenManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/str.h"
#include "core/timer.h"
#include "features/vip/LifeCardManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/VipManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace VipScreenManager {

void openVipPage(int64_t page, Callback<> back, int64_t first) {
  // Raises 0, the default, to the first page; 4 stays 4.
  const FeatureTab* tab = panel.tab(std::max(page, VipPage::VipWelfare));
  // A page without a tab, or with a locked one, becomes Recharge: asking for 4 while it is locked
  // opens 3. `first` is handed on even then.
  panel.Open(tab && tab->isOpen() ? tab->number : VipPage::Recharge, std::move(back), first);
}
void openRecharge(Callback<> back) { openVipPage(VipPage::Recharge, std::move(back)); }
void openRechargeFrom(const WayBack& way) {
  // The caller's screen has to go first; `back` then brings the player there again after
  // recharging.
  way.leave();
  openRecharge(way.back);
}

void openLevelReached(int64_t level) {
  VipLevelReachedPanel.Open(
      {.title = phrase("VipUpShowPanel_Title"), .text = phrase("VipUpShowPanel_Text", level)});
}

// The comparison is strict, so the subscription is over as soon as the clock reaches the end time.
bool isSubscribed() { return double(ServerValueManager::info().subscribedUntil) > timer::time(); }

// The player has subscribed, and hasn't closed the thanks for it yet.
static AccountState<bool> thanksAreUnread;
// The flag carries the thanks over a change of map: it is set here and cleared only by `closed`.
// If the panel is lost instead, a timer calls this function again, and so on until the player has
// closed it.
void openSubscribed() {
  *thanksAreUnread = true;
  // Looks at the flag when the timer fires, not when it is set, since the thanks may have been
  // closed in between.
  auto again = [] {
    if (*thanksAreUnread) openSubscribed();
  };
  SubscribeSuccessPanel.Open(
      {.title = phrase("SubscribeSuccessPanel_Title"),
       .text = phrase("SubscribeSuccessPanel_Text"),
       .closed = [] { *thanksAreUnread = false; },
       .lost = [=] { timer::delay(1, again); }});  // a change of map has closed it: it opens again
}
// The setup holds whole percents. The cast comes before the division, as 10 / 100 in whole numbers
// would be 0 instead of 0.1.
double furtherExperience() { return double(ScriptCallHost::GetGlobalSetupParam("Subscribe_AutoExp")) / 100; }
int64_t subscriberEnvelopeLimit() { return ScriptCallHost::GetGlobalSetupParam("GuildRedPacket_VIPNum"); }
int64_t furtherWishes(int64_t rarity) {
  // Each rarity has its own setup entry: 3 reads "GuildWish_Subscribe3".
  return ScriptCallHost::GetGlobalSetupParam(str("GuildWish_Subscribe", rarity));
}

namespace {

const MainMenuEntry entry{{.name = "VipBtn", .gate = gate, .red = [] { return panel.hasRedPoint(); }}};

// The page is a template argument, so that each page yields a plain function that fits into the
// table below. The request's p2 reaches the page as `first`.
template <int64_t page>
void openPage(const JumpRequest& to) {
  openVipPage(page, to.back, to.p2);
}
// Several ids may lead to one page: the function of the VIP gate and 242 both open VipWelfare.
const JumpTarget jumps[]{
    {{gate.functionId, 242}, openPage<VipPage::VipWelfare>},
    {{175, 241}, openPage<VipPage::Subscribe>},
    {{225}, openPage<VipPage::Recharge>},
    {{LifeCardManager::gate.functionId}, openPage<VipPage::LifeCard>},
};

// Tells the player that their VIP level has run out. When this event comes, PlayerInfo still has that level.
const EventHandler runsOut{
    VipManager::runsOut, [](const Value& hasRunOut) {
      if (!hasRunOut.truth()) return;
      const auto& me = PlayerInfo::me();
      // An end time of 1 marks a level that doesn't expire, so it mustn't be taken for a time long
      // past.
      constexpr int64_t forGood = 1;
      const int64_t end = ServerValueManager::info().vipExpireTime;
      // Picks the text. Level 5 with an end time of 1000 has run out by 2000 and is named as the
      // player's own; with an end time of 1, or level 0, it must have been the lent level that
      // ended.
      const bool isBought = me.vip > 0 && end > forGood && double(end) < timer::time();
      CommonNotice::showPopup(
          isBought ? phrase("Vip_RanOut", me.vip) : phrase("Vip_LentRanOut", PlayerInfo::record().lentVip));
    }};

}  // namespace
}  // namespace VipScreenManager

namespace VipMainManager = VipScreenManager;  // its name outside the layer
MODULE(
    "ui/VipPanel/VipMainManager", VipMainManager, knownAs("RequestOpenVipMainPanel", openVipPage),
    openRecharge, knownAs("VipLvReachPanel", openLevelReached),
    knownAs("OpenSubscribeSuccessPanel", openSubscribed), knownAs("GetSubscribeOpenState", isSubscribed),
    knownAs("GetSubscribeAutoExpAddition", furtherExperience))

}  // namespace layer
