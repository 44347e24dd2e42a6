#pragma once
#include <cstdint>
#include <string>

#include "config/Table.h"
#include "config/UISceneChainDef.h"
#include "core/notBuilt.h"
#include "features/growth/Growth/Raise.h"
#include "schema/King1V1TrophyDevelopManager.h"
#include "screens/Screen.h"

// The trophies of the ladder, one for each month. They grow by levels, grades, stages and stamps.
namespace King1V1TrophyDevelopManager {

inline Found<msg::CupRecord> owned(int64_t /*cup*/) { return notBuilt(); }

enum Step : int64_t { level = 1, grade, stamp };
// The next one of that kind. first: the item that is fed ahead of the others.
inline Raise next(int64_t /*cup*/, Step /*step*/, int64_t /*first*/ = 0) { return notBuilt(); }

struct Trophy {
  int64_t cup = 0, grade = 1, stage = 1, level = 0, stamps = 0;
};
inline Trophy trophy(int64_t /*cup*/) { return notBuilt(); }     // as it is
inline Trophy ofItem(int64_t /*itemId*/) { return notBuilt(); }  // as that item gives it
inline std::string nameOf(const Trophy&) { return notBuilt(); }
inline int64_t battleValue(const Trophy&) { return notBuilt(); }

constexpr int64_t chain = UISceneChainDef::King1V1;
inline const Screen<int64_t> King1V1TrophyDevelopPanel{// the trophy; 0: the first
                                                       .path = "ui/1V1KingPanel/King1V1TrophyDevelopPanel",
                                                       .chain = chain + 1,
                                                       .layer = 2};
struct StampShown {
  int64_t cup = 0, number = 1;
};
inline const Screen<StampShown> King1V1DevelopStampPanel{
    .path = "ui/1V1KingPanel/King1V1DevelopStampPanel", .chain = chain + 1, .layer = 3};
inline const Screen<Trophy> King1V1SkillArrivedPanel{
    .path = "ui/1V1KingPanel/King1V1SkillArrivedPanel", .chain = chain + 3, .layer = 3};

}  // namespace King1V1TrophyDevelopManager
