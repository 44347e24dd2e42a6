#pragma once
#include <cstdint>

#include "Config/Table.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/PropertyList.h"

// A holy relic that the player owns.
struct HolyRelic {
  int64_t m_holy_id = 0;
  int64_t m_state = 0;  // above 0 once it is active
  int64_t m_holy_lv = 1, m_holy_exp = 0, m_break_lv = 0, m_star = 1, m_refine_lv = 0;
  bool m_is_rein = false;
};

namespace HolyManager {

inline Found<HolyRelic> GetHolyDataById(int64_t /*id*/) { return notBuilt(); }
inline const List<HolyRelic>& GetActiveHolyList() { return notBuilt(); }
inline bool GetTargetHolyActive(int64_t /*id*/) { return notBuilt(); }
inline bool CheckTargetHolyAlreadyGet(int64_t /*id*/) { return notBuilt(); }
inline bool CheckTargetHolyEquiping(int64_t /*id*/) { return notBuilt(); }
inline int64_t GetTotalStarBySsr(int64_t /*rarity*/) { return notBuilt(); }  // from 1

// The sprite of the relics that is chosen, with its places for skills.
struct HolySprite {
  struct Place {
    bool isOpen = false;
    int64_t skillType = 0, skillId = 0, skillLevel = 0;
  };
  int64_t index = 0, m_type = 0, modelId = 0;
  List<Place> places = {};
};
inline Found<HolySprite> GetHolySpriteData() { return notBuilt(); }

inline bool canActivate(int64_t /*id*/) { return notBuilt(); }  // it isn't yet, and its pieces are there

inline void UpdateRedPoint(int64_t /*kind*/) { notBuilt(); }
inline bool CheckRedPoint(int64_t /*kind*/) { return notBuilt(); }
inline bool CheckCanUseDebris(int64_t /*itemId*/) { return notBuilt(); }

inline PropertyList GetHolyBaseAttribute(int64_t /*attributeId*/, double /*value*/) { return notBuilt(); }
inline PropertyList GetCurrHolyLvUpAttrList(const HolyRelic&) { return notBuilt(); }
inline PropertyList GetCurrHolyStarUpAttrList(const HolyRelic&) { return notBuilt(); }
inline PropertyList GetHolyRefineAttrList(const HolyRelic&) { return notBuilt(); }
inline double GetHolyChangeBattleValue(const HolyRelic&) { return notBuilt(); }
inline double GetHolyBattleValue(int64_t /*id*/, int64_t /*level*/, int64_t /*breakLevel*/, int64_t /*star*/,
                                 int64_t /*awakening*/) {
  return notBuilt();
}

// A relic's screen, and its card as the player wins it.
inline void JumpToPanelByCfgId(int64_t /*id*/, int64_t /*page*/ = 0, Callback<> /*back*/ = {}) { notBuilt(); }
inline void OpenHolyActivePanel(int64_t /*id*/, int64_t /*pieces*/, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace HolyManager
