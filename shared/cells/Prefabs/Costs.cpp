#include "shared/cells/Prefabs/Costs.h"

#include "core/str.h"
#include "shared/cells/CW.h"

namespace Prefabs {

std::string getCostStr(int64_t needs, int64_t owns) {
  return CW::W(needs <= owns ? "#03A90A" : "#C32E03", str(owns, "/", needs));
}
void formatCostStr(Node text, int64_t needs, int64_t owns) { text.setText(getCostStr(needs, owns)); }

}  // namespace Prefabs
