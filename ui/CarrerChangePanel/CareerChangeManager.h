#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"

namespace msg {
struct BagItemRecord;
}

namespace CareerChangeManager {

inline void OpenBackSignInTips() { notBuilt(); }  // the career changed: back to the login
inline void UseCareerChangeCard(const msg::BagItemRecord& /*card*/, Callback<> /*leave*/ = {}) { notBuilt(); }

}  // namespace CareerChangeManager
