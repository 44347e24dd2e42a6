#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "core/notBuilt.h"
#include "host/UIScene.h"

// Models and effects in screens. Depth is how far they stand ahead of their parent.
namespace ModelManager {

inline Node showVFXModel(std::string_view /*path*/, double /*depth*/ = 0, Node /*parent*/ = {},
                         int64_t /*layer*/ = 0) {
  return notBuilt();
}
inline void destroyVFXModel(Node /*effect*/) { notBuilt(); }
inline Node showHaloByCharacter(int64_t /*quality*/, double /*depth*/, double /*scale*/, Node /*parent*/,
                                int64_t /*layer*/ = 0) {
  return notBuilt();
}

// A bride or groom; the sex follows from the career unless the call tells it.
inline Node CreateCpModel(UIScene /*screen*/, Node /*parent*/, int64_t /*career*/, double /*scale*/ = 1,
                          bool /*turned*/ = false, std::optional<int64_t> /*sex*/ = {}) {
  return notBuilt();
}
inline int64_t GetCPBuffID(int64_t /*career*/, int64_t /*sex*/) { return notBuilt(); }

}  // namespace ModelManager
