#include "core/Module.h"
#include "core/message.h"
#include "schema/RetrieveResourcesManager.h"

namespace layer {

// The server tells that there is something to take back, but not what.
namespace FindBackManager {

static void GS2U_ResourseFindBackRedPoint(const msg::GS2U_ResourseFindBackRedPoint&) {
  send(msg::U2GS_ResourseFindBackData{});
}
static const Handlers handlers{GS2U_ResourseFindBackRedPoint};

}  // namespace FindBackManager

MODULE("manager/FindBackManager", FindBackManager)

}  // namespace layer
