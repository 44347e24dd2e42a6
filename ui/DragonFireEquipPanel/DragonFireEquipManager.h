#pragma once
#include <cstdint>
#include <string>

#include "CommonClass/TipsButton.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/DragonFireEquipManager.h"

// Dragon-fire equipment.
namespace DragonFireEquipManager {

inline void DragonSourcePowerCoinIsChange() { notBuilt(); }
inline void DragonFireCreamCoinIsChange() { notBuilt(); }

inline Found<msg::LinePiece> GetEquipDataByUid(int64_t /*uid*/) { return notBuilt(); }  // worn or in store
inline std::string GetEquipTypeName(int64_t /*itemId*/) { return notBuilt(); }          // of anybody's pieces
inline std::string GetEquipDataString(int64_t /*uid*/) { return notBuilt(); }  // what a chat link tells

enum RightPanelEnum : int64_t { Equip = 1, Strength };  // pages of the main screen
inline void OpenMainPanel(int64_t /*page*/ = Equip, Callback<> /*back*/ = {}, Callback<> /*opened*/ = {}) {
  notBuilt();
}
inline void CloseMainPanel() { notBuilt(); }

// A piece of anybody's; a remote one counts nothing that the player wears and is compared with nothing.
inline void ShowTips(const msg::LinePiece&, const List<TipsButton>& /*buttons*/ = {},
                     bool /*compares*/ = true, bool /*isRemote*/ = false) {
  notBuilt();
}

}  // namespace DragonFireEquipManager
