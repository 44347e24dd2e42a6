#include "features/wars/WorldServerManager.h"

#include "core/notBuilt.h"

namespace WorldServerManager {

bool curMapIsCroServerChat() { return notBuilt(); }
std::string GetServerIDByNameNobracket(std::string_view /*serverName*/) { return notBuilt(); }

void OpenMainPanel(int64_t /*tab*/, int64_t /*mapId*/, int64_t /*bossId*/, Callback<> /*closed*/) {
  notBuilt();
}
void OpenStarrySkyRuins_Collect(int64_t /*mapId*/, int64_t /*collectId*/) { notBuilt(); }

}  // namespace WorldServerManager
