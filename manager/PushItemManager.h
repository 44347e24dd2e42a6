#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "schema/ItemBagBaseClass.h"

// Offers the player to use what they have just got.
namespace PushItemManager {

inline void AddCache(const msg::BagItemRecord&) { notBuilt(); }       // a new stack
inline void CheckItemPush(const msg::BagItemRecord&) { notBuilt(); }  // a changed one
inline void CheckPushItem(int64_t /*uid*/) { notBuilt(); }  // a piece of the older equipment, or an artifact
inline void PushRedCheck(int64_t /*itemId*/) { notBuilt(); }  // the red dots that hang on an item

inline void Open() { notBuilt(); }
inline void HidePush() { notBuilt(); }
inline void ChangePushUIState(int64_t /*state*/) {
  notBuilt();
}  // 1 holds the next push back, 0 lets it show

// A guardian to activate, by its item: 1 the first ever, 2 always, 3 one that can be activated, 4 one that
// ran out.
inline void AddGuardPush(int64_t /*id*/, int64_t /*kind*/) { notBuilt(); }
inline void CheckTitlePush(int64_t /*titleId*/) { notBuilt(); }

// No push of that item until it is lifted again.
inline void HidePushWithConfigID(int64_t /*itemId*/) { notBuilt(); }
inline void ShowPushWithConfigID(int64_t /*itemId*/) { notBuilt(); }

}  // namespace PushItemManager
