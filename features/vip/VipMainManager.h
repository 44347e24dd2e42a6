#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"
#include "core/timer.h"
#include "features/player/VariantDataSetInfo.h"
#include "host/Callback.h"
#include "host/Setup.h"
#include "screens/Screen.h"

namespace VipMainManager {

// The pages of the VIP screen.
namespace PanelNum {
inline constexpr int64_t VipWelfare = 1, MonthCard = 2, Recharge = 3, LifeCard = 4, BigLifeCard = 5,
                         GrowthFund = 6;
}

// On that page, which hears the last number. Back runs once the player quits.
inline void RequestOpenVipMainPanel(int64_t /*page*/ = 0, Callback<> /*back*/ = {}, int64_t /*first*/ = 0) {
  notBuilt();
}
inline void VipLvReachPanel(int64_t /*level*/) { notBuilt(); }  // celebrates it
inline void OpenRecharge(Callback<> /*back*/) { notBuilt(); }
inline void OpenVipLvUpWayPanel(const WayBack& = {}) { notBuilt(); }  // how to reach the next level
inline void UpdatePanelRed(int64_t /*page*/) { notBuilt(); }
inline void ClearVIPPrivilegeRedPoint() { notBuilt(); }
inline void DelaySubscribeTime(int64_t /*time*/) { notBuilt(); }
inline bool IsGetFreeExp() { return notBuilt(); }  // the player is just claiming the free experience
inline void CheckLevelFirstOpenVipTempRemind() { notBuilt(); }
inline bool CheckFuncShow(int64_t /*functionId*/) { return true; }  // ways to that function may be listed

// Cards that lend the VIP for a while, and how long it lasts now. The reminder of a lent one may have to
// wait.
inline int64_t GetVipTempItemId(int64_t /*index*/) { return notBuilt(); }  // 1 or 2
inline bool ShowVipTemp() { return notBuilt(); }                           // it waits
inline void SetShowVipTemp(bool /*waits*/) { notBuilt(); }
inline bool CanPopVipTemp() { return notBuilt(); }
inline void OpenVipTempRemindPanel() { notBuilt(); }
inline void OpenVipRemindPanel(int64_t /*seconds*/) { notBuilt(); }
inline void SetIsFirstOpenVip(bool /*isFirst*/) { notBuilt(); }
inline int64_t GetVipNeedExp(int64_t /*level*/) { return notBuilt(); }  // for the next one

// The subscription. Its owner may take more gold from envelopes in a day, and be given more pieces for a
// wish, by the rarity of the card from 1 on.
inline bool GetSubscribeOpenState() {
  return double(VariantDataSetInfo::info().SubscribeTime) > timer::time();
}
inline double GetSubscribeAutoExpAddition() {
  return notBuilt();
}  // the share it adds to experience while away
inline int64_t GetGradRedPacketAddition() {
  return ScriptCallHost::GetGlobalSetupParam("GuildRedPacket_VIPNum");
}
inline int64_t GetArchiveNumAddition(int64_t rarity) {
  return ScriptCallHost::GetGlobalSetupParam(str("GuildWish_Subscribe", rarity));
}

}  // namespace VipMainManager
