#pragma once
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/GrowthRecord.h"

namespace layer {

// The showcases of what has grown.
enum class GrowthChange : int64_t { star = 1, rank };

namespace GrowthShowcaseManager {

// What has grown, as it is now; the shield needs no record.
struct GrownSubject {
  struct God {  // a dragon god's attributes; 0: what they are worth, and the rank of its level
    PropertyList attributes = {};
    int64_t battleValue = 0, rank = 0;
  };

  WhatGrows kind = WhatGrows::Pet;
  GrowthChange change = GrowthChange::star;
  GrowthRecord record = {};
  int64_t modelId = 0;  // in place of the model that belongs to its id
  God before = {}, now = {};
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

// A skill that was learnt or raised: 1 a skill, 2 a correction.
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

// What is gained together with a step of growth shows once its showcase has gone, or at once when none is
// due; of several gains only the last one. A showcase is due from a card's use on; when it doesn't come soon,
// nothing waits for it any longer.
void expectShowcase();
void afterShowcase(Callback<> show);
void endShowcase();

}  // namespace GrowthShowcaseManager
}  // namespace layer
