#include "features/wars/storm/StormDCManager.h"

#include "core/notBuilt.h"

namespace StormDCManager {

int64_t ownServer() { return notBuilt(); }
bool isOpen(bool /*withTips*/) { return notBuilt(); }
bool isOpenPraise(bool /*withTips*/) { return notBuilt(); }
int64_t GetBorderTypeByScript() { return notBuilt(); }
bool IsInOtherBorder(bool /*withTips*/) { return notBuilt(); }
bool JudgeIsWedding() { return notBuilt(); }
bool CanGoTheBorderMap(int64_t /*server*/) { return notBuilt(); }
int64_t GetMoreStormDCAllBorderNum() { return notBuilt(); }
void GoToOtherMap(int64_t /*server*/, int64_t /*mapId*/) { notBuilt(); }
void ReqGoBorder(int64_t /*server*/) { notBuilt(); }
void MoveToBorderTransStormDC() { notBuilt(); }

}  // namespace StormDCManager
