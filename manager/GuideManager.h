#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"

// Which functions of the game are open to the player, and the guides that show them.
namespace GuideManager {

inline bool IsLock(int64_t /*functionId*/) { return notBuilt(); }

// Tell the player why a function is locked; false when it is open. The second says it in more words.
inline bool ShowLocked(int64_t /*functionId*/) { return notBuilt(); }
inline bool ShowLocked2(int64_t /*functionId*/) { return notBuilt(); }
inline bool ShowLocked3(int64_t functionId) { return ShowLocked2(functionId); }
inline std::string GetLocked2String(int64_t /*functionId*/) { return notBuilt(); }

// For whoever hid the entrance of its function, and shows it now.
inline void MarkOpen(int64_t /*functionId*/) { notBuilt(); }

inline void ExecGuide(int64_t /*guideId*/) { notBuilt(); }
inline void FinishiCur() { notBuilt(); }
inline bool OnGuide() { return notBuilt(); }     // one runs
inline bool IsSpeaking() { return notBuilt(); }  // somebody talks in it
inline bool Hide() { return notBuilt(); }        // no guide shows
inline void ChangeHide(bool /*hides*/) { notBuilt(); }

}  // namespace GuideManager
