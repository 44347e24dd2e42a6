#pragma once
#include <cstdint>

#include "config/Table.h"
#include "host/Callback.h"
#include "shared/attributes/PropertyList.h"

namespace layer {

// A holy relic that the player owns.
struct HolyRelic {
  int64_t m_holy_id = 0;
  int64_t m_state = 0;  // above 0 once it is active
  int64_t m_holy_lv = 1, m_holy_exp = 0, m_break_lv = 0, m_star = 1, m_refine_lv = 0;
  bool m_is_rein = false;
};

// Holy relics, which no server supports yet: nobody owns one, and all that callers can ask about the player's
// relics is answered with nothing. The tables are there, so relics can be shown.
namespace HolyManager {

inline LookupResult<HolyRelic> ownedRelic(int64_t /*id*/) { return {}; }
inline List<HolyRelic> activeRelics() { return {}; }
inline bool isRelicActive(int64_t /*id*/) { return false; }
inline bool ownsRelic(int64_t /*id*/) { return false; }
inline int64_t starsOf(int64_t /*rarity*/) { return 0; }

// A sprite belongs to the relics, and has places for skills. The player chooses one.
struct HolySprite {
  struct Place {
    bool isOpen = false;
    int64_t skillType = 0, skillId = 0, skillLevel = 0;
  };
  int64_t index = 0, m_type = 0, modelId = 0;
  List<Place> places = {};
};
inline LookupResult<HolySprite> chosenSprite() { return {}; }

inline bool canActivate(int64_t /*id*/) { return false; }  // the player has all its pieces

inline void refreshDot(int64_t /*kind*/) {}
inline bool isRed(int64_t /*kind*/) { return false; }

inline PropertyList attributesOfShare(int64_t /*attributeId*/, double /*value*/) { return {}; }
inline PropertyList levelAttributes(const HolyRelic&) { return {}; }
inline PropertyList starAttributes(const HolyRelic&) { return {}; }
inline PropertyList awakeningAttributes(const HolyRelic&) { return {}; }
inline double baseBattleValue(const HolyRelic&) { return 0; }
inline double relicBattleValue(
    int64_t /*id*/, int64_t /*level*/, int64_t /*breakLevel*/, int64_t /*star*/, int64_t /*awakening*/) {
  return 0;
}

// Would open the relic's screen. There is none, so the player goes on with `back` at once.
inline void openRelic(int64_t /*id*/, int64_t /*page*/ = 0, const Callback<>& back = {}) { back(); }

}  // namespace HolyManager
}  // namespace layer
