#pragma once
#include <cstdint>
#include <string>

#include "core/List.h"
#include "core/notBuilt.h"
#include "host/Callback.h"

// The stages of a career, 0 to 10.
namespace UpCareerManager {

inline int64_t UpCareerLv() { return notBuilt(); }
inline std::string GetCareerName(int64_t /*career*/, int64_t /*stage*/) { return notBuilt(); }  // anybody's

inline bool GetIsArrivedUpCareerBtnShow() {
  return notBuilt();
}  // what comes ahead of the next stage is done
inline bool redShouldShow() { return notBuilt(); }
inline List<int64_t> tasksLeft() { return notBuilt(); }  // of the next stage

// Leave runs once it is sure that a screen opens. The other way round than elsewhere, as it is called by name
// too.
inline void OpenUpCareerMainEnterPanel(Callback<> /*back*/ = {}, Callback<> /*leave*/ = {}) { notBuilt(); }

}  // namespace UpCareerManager
