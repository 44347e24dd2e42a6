#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Node.h"

// The heads that players choose for themselves.
namespace HeadManager {

inline Node CreateHead(Node /*parent*/, int64_t /*headId*/, int64_t /*career*/, int64_t /*frameId*/,
                       double /*scale*/) {
  return notBuilt();
}

}  // namespace HeadManager
