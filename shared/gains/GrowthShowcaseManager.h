#pragma once
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/GrowthRecord.h"

namespace layer {

enum class GrowthChange : int64_t { star = 1, rank };

// Full screens that celebrate a step of growth: a new star or rank, a reincarnation, a skill.

namespace GrowthShowcaseManager {

// What has grown, with its record after the step. The holy shield has none.
struct GrownSubject {
  // A dragon god. battleValue 0: that of its attributes. rank 0: that of its level, and in `before` one less.
  struct God {
    PropertyList attributes = {};
    int64_t battleValue = 0, rank = 0;
  };

  WhatGrows kind = WhatGrows::Pet;
  GrowthChange change = GrowthChange::star;
  GrowthRecord record = {};
  int64_t modelId = 0;        // 0: the usual model
  God before = {}, now = {};  // only of a dragon god
};
inline const Screen<GrownSubject> GrowthShowcasePanel{
    .path = "ui/Common/CommonArrivedPanel", .chain = 300, .layer = 2, .later = true};

struct Reincarnated {
  WhatGrows kind = WhatGrows::Pet;
  int64_t cfgId = 0;
};
inline const Screen<Reincarnated> ReincarnationShowcasePanel{
    .path = "ui/Common/CommonSamsaraPanel",
    .name = "CommonSamsaraArrivedPanel",
    .chain = 300,
    .layer = 2,
    .later = true};

// A skill that was learnt or raised. skillType 1: a skill of its own, 2: a change to another skill.
struct SkillLearnt {
  WhatGrows kind = WhatGrows::Pet;
  int64_t cfgId = 0, skillType = 1, skillId = 0;
};
inline const Screen<SkillLearnt> SkillLearntPanel{
    .path = "ui/Common/CommonSkillActivePanel", .chain = 300, .layer = 2, .later = true};
struct SkillRaised {
  struct Step {
    int64_t id = 0, level = 0;
  };
  WhatGrows kind = WhatGrows::Pet;
  int64_t cfgId = 0, skillType = 1;
  Step before = {}, now = {};
};
inline const Screen<SkillRaised> SkillRaisedPanel{
    .path = "ui/Common/CommonSkillArrivedPanel", .chain = 300, .layer = 2, .later = true};

// Gains that come with a step of growth are shown after its showcase. expectShowcase() is called when the
// step begins. From then on afterShowcase() keeps its call until endShowcase() runs, which happens when the
// showcase closes, or after 5 seconds if none has opened. Only the last call is kept. If no showcase is
// expected, it runs at once.
void expectShowcase();
void afterShowcase(Callback<> show);
void endShowcase();

}  // namespace GrowthShowcaseManager
}  // namespace layer
