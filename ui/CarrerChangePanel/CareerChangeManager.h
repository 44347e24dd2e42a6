#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/GetIconSprite.h"

namespace CareerChangeManager {

inline void OpenBackSignInTips() { notBuilt(); }  // the career changed: back to the login
inline void UseCareerChangeCard(const ItemCellData& /*card*/, Callback<> /*leave*/ = {}) { notBuilt(); }

}  // namespace CareerChangeManager
