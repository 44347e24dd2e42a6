#pragma once
#include "config/UISceneChainDef.h"
#include "core/notBuilt.h"
#include "screens/Screen.h"

// What the ladder pays: by rank, by grade, for fights, and from its auction. And the fights of the past.
namespace King1V1AwardManager {

inline bool ShowAwardRedPoint() { return notBuilt(); }  // a task's award can be taken, or the auction runs

constexpr int64_t chain = UISceneChainDef::King1V1 + 4;
enum Tab : int64_t { peak = 1, area, grades, battles, auction };
inline const Screen<int64_t> King1V1AwardPanel{
    .path = "ui/1V1AwardPanel/King1V1AwardPanel", .chain = chain, .layer = 1};
enum Report : int64_t { own = 1, knockout };
inline const Screen<int64_t> King1V1BattleReportPanel{
    .path = "ui/1V1AwardPanel/King1V1BattleReportPanel", .chain = chain, .layer = 1};
inline const Screen<> King1V1AwardCheckPanel{
    .path = "ui/1V1AwardPanel/King1V1AwardCheckPanel", .chain = chain + 1, .layer = 1};

}  // namespace King1V1AwardManager
