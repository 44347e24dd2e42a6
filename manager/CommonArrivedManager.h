#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/GrowthRecord.h"

// The showcases of what has grown.
enum class ArrivedPanelEnum : int64_t { Pet = 1, Wing, Mount, Dragon, Holy, HolySoul, HolyShield };
enum class ArrivedFuncEnum : int64_t { Star_Up = 1, Rank_Up };
enum class SkillArrivedPanelEnum : int64_t { Pet = 1, Wing, Mount, Dragon, Holy, HolySoul };

namespace CommonArrivedManager {

// What has grown, as it is now. Of a holy weapon the model differs from the weapon; the shield tells nothing.
inline void OpenCommonArrivedPanel(ArrivedPanelEnum, ArrivedFuncEnum, const GrowthRecord& = {},
                                   int64_t /*holyId*/ = 0) {
  notBuilt();
}
inline void OpenCommonSamsaraPanel(ArrivedPanelEnum, int64_t /*cfgId*/) { notBuilt(); }

// A skill that was learnt or raised: 1 a skill, 2 a correction.
struct SkillStep {
  int64_t id = 0, level = 0;
};
inline void OpenCommonSkillActivePanel(SkillArrivedPanelEnum, int64_t /*cfgId*/, int64_t /*skillType*/,
                                       int64_t /*skillId*/) {
  notBuilt();
}
inline void OpenCommonSkillArrivedPanel(SkillArrivedPanelEnum, int64_t /*cfgId*/, int64_t /*skillType*/,
                                        SkillStep /*before*/, SkillStep /*now*/) {
  notBuilt();
}

// Once the showcase that is due has gone; at once when none is.
inline void afterShowcase(Callback<> show) { show(); }

}  // namespace CommonArrivedManager
