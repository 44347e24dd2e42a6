#pragma once
#include <array>
#include <optional>
#include <string>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/Growth/Raise.h"
#include "manager/Growth/SkillSlots.h"
#include "schema/XZManager.h"

// Constellations, the guards in them and the star souls that are worn in them (manager/XZManager/Souls.h).
namespace XZManager {

struct Constellation {
  int64_t id = 0;
  bool isActive = false;
  int64_t m_star = 0;
  List<msg::StarSoulSlot> m_star_soul = {};            // by position, from 1
  std::array<std::optional<int64_t>, 4> m_guard = {};  // nothing: locked; 0: empty
};
inline const List<Constellation>& allTable() { return notBuilt(); }
inline Found<Constellation> find(int64_t /*id*/) { return notBuilt(); }
inline Raise nextStar(const Constellation&) { return notBuilt(); }  // or its activation
inline List<SkillOffer> skills(const Constellation&) { return notBuilt(); }

inline bool IsOpen() { return notBuilt(); }
inline bool IsMainMenuRedPoint() { return notBuilt(); }

// The highest order of star souls that any place takes in this season, at least 1.
int64_t GetXZMaxOrder();
std::string GetChaStr(int64_t quality);
std::string EquipTypeName(int64_t part);  // of the parts 1 to 10
std::string EquipAtkName(int64_t kind);   // 1 attack, 2 defence

// On tab 1 of an active constellation, else on tab 2; 0 is the first that is listed.
inline void OpenXZPanel(int64_t /*tab*/ = 0, int64_t /*id*/ = 0, Callback<> /*back*/ = {}) { notBuilt(); }
inline void CloseXZPanel() { notBuilt(); }

}  // namespace XZManager
