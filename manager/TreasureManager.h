#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/Growth/Raise.h"
#include "schema/TreasureManager.h"

// Talismans.
namespace TreasureManager {

inline const List<int64_t>& GetAllTreasureCfgid() { return notBuilt(); }  // all that are offered
inline Found<msg::Talisman> GetTreasureByCfgid(int64_t /*cfgId*/) { return notBuilt(); }  // when it is owned

enum class Step { activate, level, star, ambit };  // the last is its realm
inline Raise next(Step, int64_t /*cfgId*/) { return notBuilt(); }

inline bool SoulCanLevelUp(int64_t /*type*/) { return notBuilt(); }
inline bool EmptyNeedEquip() { return notBuilt(); }  // a seat is empty, though a talisman for it is owned
inline const List<int64_t>& TypeNewRed() { return notBuilt(); }  // types with one that wasn't looked at yet

// The items that a realm is combined from.
inline const List<int64_t>& GetAmbitDataByLevel(int64_t /*level*/) { return notBuilt(); }

inline void OpenForTips(int64_t /*cfgId*/, Callback<> /*back*/ = {}) { notBuilt(); }  // its page

}  // namespace TreasureManager
