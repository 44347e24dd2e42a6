#include "core/Module.h"
#include "core/message.h"
#include "schema/RetrieveResourcesManager.h"

namespace layer {

// The server only announces that the player has missed something: the list has to be asked for.
namespace RetrievalNews {

static void GS2U_ResourseFindBackRedPoint(const msg::GS2U_ResourseFindBackRedPoint&) {
  send(msg::U2GS_ResourseFindBackData{});
}
static const Handlers handlers{GS2U_ResourseFindBackRedPoint};

}  // namespace RetrievalNews

namespace FindBackManager = RetrievalNews;  // its name outside the layer
MODULE("manager/FindBackManager", FindBackManager)

}  // namespace layer
