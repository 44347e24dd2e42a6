#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// The ways into the dungeons; back follows when the player closes their screens.
namespace FBProg {

inline void MainLine_(int64_t /*chapterOrDungeon*/, Callback<> /*back*/ = {}) {
  notBuilt();
}  // 0: all chapters
inline void MainLineChallageMode(int64_t /*dungeonId*/) { notBuilt(); }
inline void Boss(Callback<> /*back*/) { notBuilt(); }
inline void Elite(Callback<> /*back*/) { notBuilt(); }
inline void Artifact_(Callback<> /*back*/) { notBuilt(); }

enum Purchase : int64_t { energy = 1, stamina };
inline void Shop_Use(Purchase, Callback<> /*toVip*/ = {}) { notBuilt(); }

}  // namespace FBProg
