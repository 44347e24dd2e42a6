/*
 * Lets other features ask about new mail and open its screen.
 */
#pragma once
#include "core/notBuilt.h"

namespace EmailManager {

inline bool isNewEmail() { return notBuilt(); }
inline void OpenEmailMainPanel() { notBuilt(); }

}  // namespace EmailManager
