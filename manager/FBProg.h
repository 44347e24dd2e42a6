#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// The ways into the dungeons; back follows when the player closes their screens.
namespace FBProg {

// 0 shows all chapters.
inline void MainLine_(int64_t /*chapterOrDungeon*/, Callback<> /*back*/ = {}) { notBuilt(); }
inline void MainLine_Fast(int64_t /*dungeonId*/) { notBuilt(); }  // to the furthest one
inline void MainLineChallageMode(int64_t /*dungeonId*/, int64_t /*mode*/ = 0, Callback<> /*back*/ = {},
                                 bool /*automatic*/ = false) {
  notBuilt();
}
inline void Team_(int64_t /*dungeonId*/, Callback<> /*back*/ = {}) {
  notBuilt();
}  // 0: asks for the team dungeons
inline void Boss(Callback<> /*back*/) { notBuilt(); }
inline void Elite(Callback<> /*back*/) { notBuilt(); }
inline void Artifact_(Callback<> /*back*/) { notBuilt(); }
inline void Havo_(Callback<> /*back*/ = {}) { notBuilt(); }

enum Purchase : int64_t { energy = 1, stamina };
inline void Shop_Use(Purchase, Callback<> /*toVip*/ = {}) { notBuilt(); }
inline void ShopQuikeBuy(int64_t /*shopId*/, int64_t /*itemId*/, int64_t /*buyKind*/) { notBuilt(); }
inline bool Dany_package() { return notBuilt(); }  // false: it can't be opened now

// How far the player has come in the main story.
inline int64_t getMainlineHasTimes(int64_t /*dungeonId*/) { return notBuilt(); }
inline int64_t ReturnFinalFullStarPassFBId() { return notBuilt(); }  // the last one with all stars, or 0

}  // namespace FBProg
