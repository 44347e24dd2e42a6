/*
 * Fills a heading with an achievement picture, a career title, a name and a battle value, either
 * of the viewed player or of oneself. The getters choose by isViewed_ each time they are called.
 * Both pictures are given as paths, and an empty path hides the image.
 */
#include "features/people/Heading.h"

#include "features/achievements/AchievementManager.h"
#include "features/achievements/TitleManager.h"
#include "features/people/ViewPlayerManager.h"
#include "features/player/PlayerInfo.h"
#include "host/Texts.h"
#include "shared/cells/Safe.h"

using ViewPlayerManager::viewed;

Controls Heading::controls() {
  auto achievement = [this] {
    const int64_t id = isViewed_ ? viewed().m_title_id : AchievementManager::mTitleHaved();
    // An id of 0 means that there is no title, so no path is looked up for it.
    return id ? AchievementManager::GetPathById(id) : std::string();
  };
  auto title = [this] {
    return isViewed_ ? TitleManager::GetTitleImagePath(viewed().m_career, viewed().m_honor_id)
                     : TitleManager::GetSelfTitleImagePath();
  };
  auto name = [this] { return isViewed_ ? CW::safe(viewed().m_name) : PlayerInfo::me().name; };
  auto battleValue = [this] {
    return ScriptCallHost::GetNumberString(
        isViewed_ ? viewed().m_battle_value : PlayerInfo::me().battleValue);
  };
  // The getter is copied into the condition, which lives on after the locals of this method are
  // gone.
  auto shows = [this](auto path) { return showsWhile([path] { return !path().empty(); }); };
  return {
      {"Achievement", shows(achievement), sprite(achievement)},
      {"Name", says(name)},
      {"CareerTitle", shows(title), sprite(title)},
      {"BattleValue", says(battleValue)},
  };
}
