#include "core/Module.h"
#include "core/message.h"
#include "schema/RetrieveResourcesManager.h"

// The server tells that there is something to take back, but not what.
namespace FindBackManager {

static void GS2U_ResourseFindBackRedPoint(const msg::GS2U_ResourseFindBackRedPoint&) {
  send(msg::U2GS_ResourseFindBackData{});
}

}  // namespace FindBackManager

MODULE("manager/FindBackManager", FindBackManager, GS2U_ResourseFindBackRedPoint)
