#pragma once
#include "core/notBuilt.h"

namespace CareerChangeManager {

inline void OpenBackSignInTips() { notBuilt(); }  // the career changed: back to the login

}  // namespace CareerChangeManager
