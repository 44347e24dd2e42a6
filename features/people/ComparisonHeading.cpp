/*
 * Fills one side of a comparison with titles, name and battle value. Each getter chooses by
 * isViewed_ between the record of the viewed player and one's own data. They read it when they are
 * called, so nothing is stored here that could grow old.
 */
#include "features/people/ComparisonHeading.h"

#include "features/achievements/CareerTitleManager.h"
#include "features/achievements/PlayerTitleManager.h"
#include "features/people/ViewPlayerManager.h"
#include "host/Texts.h"
#include "shared/cells/Safe.h"
#include "shared/player/Me.h"

namespace layer {

using ViewPlayerManager::viewed;

Controls ComparisonHeading::controls() {
  auto title = [this] {
    return isViewed_ ? CareerTitleManager::pictureOf(viewed().m_career, viewed().m_honor_id)
                     : CareerTitleManager::ownPicture();
  };
  auto name = [this] { return isViewed_ ? Markup::safe(viewed().m_name) : PlayerInfo::me().name; };
  auto battleValue = [this] {
    return ScriptCallHost::GetNumberString(
        isViewed_ ? viewed().m_battle_value : PlayerInfo::me().battleValue);
  };
  // The career title is hidden while its path is empty, and its image takes the size of the
  // picture it shows.
  return {
      {"Achievement",
       Trait{
           .draw =
               [this](Node image) {
                 PlayerTitleManager::showTitle(
                     image, isViewed_ ? viewed().m_title_id : PlayerTitleManager::wornTitle());
               }}},
      {"Name", says(name)},
      {"CareerTitle", showsWhile([title] { return !title().empty(); }), sprite(title),
       Trait{.draw = [](Node image) { image.setNativeSize(); }}},
      {"BattleValue", says(battleValue)},
  };
}

}  // namespace layer
