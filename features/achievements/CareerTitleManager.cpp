/*
 * Keeps the title level of each career as the server tells it, and works out from it what the next
 * promotion costs and whether it is allowed. A title message is stored first, then the level is
 * written to the player if the career is their own, and then the change is told to the screens and
 * the strengthen hints. A change of career takes the same path with the level that is already
 * stored. The red dot, the hint and the panel get their answer from nextPromotion().
 */
#include "features/achievements/CareerTitleManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/LocalPlayer.h"
#include "host/Texts.h"
#include "schema/PlayerInfo.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/Me.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace CareerTitleManager {
namespace {

constexpr int64_t functionId = 177, hintGroup = 9;

bool canRise() { return nextPromotion().can(); }
const MainMenuEntry entry{
    {.name = "PromotionBtn", .gate = {functionId}, .area = MainMenuEntry::bottom, .red = canRise}};
const StrengthHint hint{{.group = hintGroup, .functionId = functionId, .causes = {{28, canRise}}}};
const JumpTarget jump{{functionId}, [](const JumpRequest& to) { openScreen(to.back); }};

// A career that is absent here is not the same as level 0: levelOf() gives nothing for it, and the
// title and promotion functions below depend on that difference.
AccountState<std::map<int64_t, int64_t>> levels;  // by career, as far as the server has told them
std::optional<int64_t> levelOf(int64_t career) {
  const auto found = lookUp(*levels, career);
  return found ? std::optional(*found) : std::nullopt;
}
std::optional<int64_t> level() { return levelOf(PlayerInfo::me().career); }

LookupResult<TitlePromotionRow> rowOf(int64_t career, int64_t level) {
  return TitlePromotionData.Get(key(career, level));
}
LookupResult<TitlePromotionRow> ownRow(int64_t level) { return rowOf(PlayerInfo::me().career, level); }

void tellChange() {
  eventHub::emit(changed);
  StrengthenManager::checkGroup(hintGroup);
}
// Does nothing while the level of this career is unknown. HonourLevel then keeps its old value
// until GS2U_PlayerTitleSync brings the level.
void wearTitleOf(int64_t career) {
  if (const auto level = levelOf(career)) LocalPlayer::SetBaseProp("HonourLevel", *level);
}
void GS2U_PlayerTitleSync(const msg::GS2U_PlayerTitleSync& news) {
  (*levels)[news.m_career] = news.m_intensity_lv;
  if (news.m_career == PlayerInfo::me().career) wearTitleOf(news.m_career);
  tellChange();
}
void PlayerBasePropertyChanged(const msg::PlayerBasePropertyChanged& news) {
  constexpr int64_t career = 5;
  // Other properties of the player come with the same message and don't concern titles.
  if (news.m_index != career) return;
  wearTitleOf(news.m_value);  // the server may have told the new career's title already
  tellChange();
}

const Handlers handlers{GS2U_PlayerTitleSync, PlayerBasePropertyChanged};

}  // namespace

LookupResult<TitlePromotionRow> currentTitle() { return level() ? ownRow(*level()) : nullptr; }
// Empty in two cases: the server hasn't told the level yet, or the table has no row behind the
// current one. nextPromotion() rules out the first case before it asks.
LookupResult<TitlePromotionRow> nextTitle() { return level() ? ownRow(math::sum(*level(), 1)) : nullptr; }

int64_t ownLevel() { return currentTitle().orEmpty().StrengthLv; }
std::string pictureOf(int64_t career, int64_t level) { return rowOf(career, level).orEmpty().HeadPic; }
// Falls back to the row of level 0, so that there is a picture to look up even before the server
// has told the level.
std::string ownPicture() { return (currentTitle() ? currentTitle() : ownRow(0)).orEmpty().HeadPic; }

// Without a next title it returns early with level equal to most. Otherwise it counts the rows
// upwards: at level 3 with rows up to 7, most ends as 7. This needs levels without gaps, as the
// first missing row ends the count.
Raise nextPromotion() {
  if (!level()) return {.most = 1};
  Raise next{.level = *level(), .most = *level()};
  const auto title = nextTitle();
  if (!title) return next;
  while (ownRow(next.most + 1)) ++next.most;
  const bool isStrong = PlayerInfo::me().battleValue >= title->Power;
  next.allowed = isStrong && !GuideManager::isLocked(functionId);
  next.costs = allCosts(title->ConsumeItem);
  // Only the lack of battle value gets a reason here; a locked function just leaves allowed false.
  if (!isStrong) next.why = ScriptCallHost::phrase("TitlePanel_Power", title->Power);
  return next;
}

void openScreen(Callback<> back) {
  // When the function is closed, the way back is taken at once, so that the caller's screen isn't
  // left waiting.
  if (CommonNotice::isOpenOrSays(functionId)) CareerTitlePanel.Open(std::move(back));
  else back();
}

}  // namespace CareerTitleManager

namespace TitleManager = CareerTitleManager;  // its name outside the layer
MODULE("manager/TitleManager", TitleManager, knownAs("openPanel", openScreen))

}  // namespace layer
