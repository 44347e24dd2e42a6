#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"

// How a dungeon ended.
namespace FBInfo {

inline void keep(Callback<> /*show*/) { notBuilt(); }  // for when the host has played the end of the fight
inline void CloseScens() { notBuilt(); }               // leaves the fight and its screens

}  // namespace FBInfo
