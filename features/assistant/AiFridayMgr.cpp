#include "features/assistant/AiFridayMgr.h"

#include "core/notBuilt.h"

namespace AiFridayMgr {

bool FunctionIsOpen() { return notBuilt(); }
bool IsActive() { return notBuilt(); }
int64_t RemainTime() { return notBuilt(); }
void OpenIcon() { notBuilt(); }
void OpenMainPanel(int64_t page, Callback<> closed) { AiFridayBase.Open({page, std::move(closed)}); }
void OpenPreview() { notBuilt(); }
bool RewardRedPoint() { return notBuilt(); }
bool InactiveRedPoint() { return notBuilt(); }
bool DaySweepRedPoint() { return notBuilt(); }
void ClearInactiveRedPoint() { notBuilt(); }
void ClearDaySweepRedPoint() { notBuilt(); }
void StartHost(List<Hosted>) { notBuilt(); }
void StopHost() { notBuilt(); }
std::optional<Cost> priceOf(int64_t) { return notBuilt(); }
void BuyItem(int64_t, int64_t, Callback<> then) { then(); }
void UseItem(int64_t, int64_t, Callback<bool> then) { then(false); }
int64_t GetExp() { return notBuilt(); }
void UseExpItem(bool, bool, Callback<> then) { then(); }

}  // namespace AiFridayMgr
