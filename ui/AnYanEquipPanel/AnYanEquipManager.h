#pragma once
#include <cstdint>
#include <string>

#include "CommonClass/TipsButton.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/AnYanEquipManager.h"

// Dark-flame equipment.
namespace AnYanEquipManager {

inline bool PanelIsOpen() { return notBuilt(); }
inline void UpdatePosForgeRedPoint(bool /*mainMenuToo*/) { notBuilt(); }

inline Found<msg::LinePiece> GetEquipDataByUid(int64_t /*uid*/) { return notBuilt(); }  // worn or in store
inline int64_t GetTotalAanYanAttrValue() { return notBuilt(); }                         // of all that is worn
inline std::string GetAnYanEquipDataString(int64_t /*uid*/) { return notBuilt(); }  // what a chat link tells

// Page 1 shows the places, 2 forges.
inline void OpenMainPanel(int64_t /*page*/ = 1, int64_t /*place*/ = 0, bool /*breaksDown*/ = false,
                          Callback<> /*back*/ = {}) {
  notBuilt();
}

// A piece of anybody's; a remote one counts nothing that the player wears and is compared with nothing.
inline void ShowTips(const msg::LinePiece&, const List<TipsButton>& /*buttons*/ = {},
                     bool /*compares*/ = true, bool /*isRemote*/ = false) {
  notBuilt();
}

}  // namespace AnYanEquipManager
