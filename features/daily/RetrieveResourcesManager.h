#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "core/notBuilt.h"
#include "schema/RetrieveResourcesManager.h"
#include "shared/gains/Gains.h"

// What the player missed on earlier days and may take back for coins or diamonds.
namespace RetrieveResourcesManager {

enum FindType : int64_t { coins, diamonds };
using Price = std::map<int64_t, int64_t>;  // by item

inline List<msg::Retrievable> GetDataList() { return notBuilt(); }  // by id; what no table knows isn't there
inline std::string name(const msg::Retrievable& /*what*/) { return notBuilt(); }
inline Price price(const msg::Retrievable& /*what*/, FindType /*kind*/, int64_t /*count*/) {
  return notBuilt();
}
inline Gains rewards(const msg::Retrievable& /*what*/, FindType /*kind*/, int64_t /*count*/ = 1) {
  return notBuilt();
}

inline bool IsRed() { return notBuilt(); }
inline void OpenOnlyPanel() { notBuilt(); }
inline void Close() { notBuilt(); }

}  // namespace RetrieveResourcesManager
