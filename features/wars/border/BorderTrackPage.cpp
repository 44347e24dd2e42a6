/*
 * Draws one track of rewards as a list of steps, with buttons to claim a step, to buy points and
 * to buy the token. On each draw the controls read the track afresh: showFirstToClaim() moves the
 * list, followScroll() picks the step that stands beside it, and drawStep() fills a cell from what
 * lookOf() derives. The page itself keeps only the list's position and two indices, so claims and
 * purchases go out to the manager or to pay() and show once the track has changed.
 */
#include "features/wars/border/BorderTrackPage.h"

#include "core/textAndNumbers.h"
#include "features/wars/border/BorderInvasionMainPanel.h"
#include "host/Scrolling.h"
#include "host/Texts.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BorderInvasionManager;
using ScriptCallHost::phrase;

namespace {

constexpr int64_t showAtOnce = 6;  // how many steps fit into the list

constexpr std::string_view boxEffect = "Prefabs/VFX/UI/Fx_UI_juqingbaoxiang";

// What a step shows beside its rewards. The common one is for everybody,
// the high one for holders of the token.
struct Look {
  bool claims = false, unlocks = false;         // buttons: to claim, and to buy the token
  bool commonWaits = false, highWaits = false;  // can be claimed
  bool commonTaken = false, highTaken = false, highLocked = false;
};
// Sorts a step into one of three cases: taken, reached but not taken, or not reached, where both
// buttons stay off. For example, a reached step with both rewards and no token gives commonWaits,
// claims and highLocked; once it is taken, it gives commonTaken, highLocked and unlocks.
Look lookOf(const Track::Step& step, const Track& track) {
  const bool hasCommon = !step.CommonAward.empty(), hasHigh = !step.HighAward.empty(),
             hasToken = track.hasToken, isReached = step.threshold <= track.total();
  // The lock depends only on the token, so it also shows on steps that are still out of reach.
  Look look{.highLocked = !hasToken && hasHigh};
  if (step.taken) {
    look.commonTaken = hasCommon;
    look.highTaken = hasToken && hasHigh;
    look.unlocks = !hasToken;
  } else if (isReached) {
    look.commonWaits = hasCommon;
    look.highWaits = hasToken && hasHigh;
    look.claims = look.commonWaits || look.highWaits;
    // The token is offered only when there is nothing to claim, so a cell never shows both
    // buttons.
    look.unlocks = !look.claims && hasHigh;
  }
  return look;
}

}  // namespace

Controls BorderTrackPage::controls() {
  return {
      {"Season", says([] { return phrase("KF_Text18", seasonNumber()); })},
      {"Dates", says([this] { return texts_.dates.empty() ? seasonDates() : phrase(texts_.dates); })},
      {"Text_Goal", label(texts_.goal)},
      {"Text_Top", showsWhile([this] { return track().top() > 0; }),
       says([this] { return phrase(texts_.top, track().top()); })},
      {"Awards", itemCells([this] {
         // The preview comes from the last step's AwardShow. A track without steps has no last
         // one, hence the test before back().
         const auto& steps = track().steps;
         return steps.empty() ? List<ItemCellData>() : CommonUI::rewards(steps.back().AwardShow);
       })},

      {"Text_Name", label(texts_.name)},
      {"Text_Second", label(texts_.second)},
      {"Points",
       says([this] { return phrase("BJRQText105", track().total(), track().earned, track().bought); })},
      {"Btn_BuyPoints", showsWhile([this] { return sellsPoints(); }), press(&BorderTrackPage::buyPoints)},
      {"Btn_BuyPoints/Text", label("BJRQText106")},
      {"Btn_BuyToken", showsWhile([this] { return hasPrice() && sellsToken(texts_.points); }),
       press(&BorderTrackPage::buyToken)},
      {"Btn_BuyToken/Text", label(texts_.buyToken)},

      {"Text_Common", label(texts_.common)},
      {"Text_High", label(texts_.high)},
      {"Steps", rows([this] { return track().steps.size(); }, &BorderTrackPage::drawStep),
       Trait{
           .bind = [this](Node list) { onScroll(list, whileHere(&BorderTrackPage::followScroll)); },
           .draw = [this](Node list) { showFirstToClaim(list); }}},
  };
}
void BorderTrackPage::disable() { effects_.end(); }
// No step has the index -1, so the next draw finds a changed index and moves the list again, even
// to the same step as before.
void BorderTrackPage::gone() { front_ = ahead_ = -1; }

void BorderTrackPage::showFirstToClaim(Node list) {
  const auto& steps = track().steps;
  const auto first = std::ranges::find_if(
      steps, [this](const Track::Step& step) { return !step.taken && step.threshold <= track().total(); });
  // With nothing to claim, the list goes to its top.
  const int64_t index = first == steps.end() ? 0 : first - steps.begin();
  // Scrolls only when the first step to claim is another one than at the last draw. Otherwise each
  // redraw would pull the list away from where the player has moved it.
  if (std::exchange(front_, index) != index) {
    const int64_t beyond = steps.size() - showAtOnce;
    // With 20 steps, 14 lie beyond the first six: index 7 gives 0.5, and index 16 is capped at 1.
    // With six steps or fewer the part is 0, which also avoids dividing by zero.
    part_ = beyond > 0 ? std::min(1.0, double(index) / double(beyond)) : 0;
    list.scrollTo(part_);
  }
  // Needed even if the list stays where it is, since new points may have reached the step shown
  // beside it.
  followScroll(part_);
}

// Beside the list stands a step from further down: the next great one that isn't reached yet, else the last.
void BorderTrackPage::followScroll(double part) {
  const auto& steps = track().steps;
  part_ = part;
  // The index of the first step in view: with 20 steps and a part of 0.5 it is 7.
  const auto before = math::floor(part * double(steps.size() - showAtOnce));
  // Starts at the last step in view, here 7 + 6 - 1 = 12, but at the top of the list with 6, the
  // first one below it. As ahead_ is set on each pass, it ends on the last step if no great one is
  // found.
  for (int64_t i = std::max<int64_t>(before, 1) + showAtOnce - 1; i < steps.size(); ++i) {
    ahead_ = i;
    if (steps[i].Mark == 1 && steps[i].threshold > track().total()) break;
  }
  // A track of six steps or fewer never enters the loop, so ahead_ may still be -1, or come from a
  // longer list. It must be tested before it is used as an index.
  const bool shows = 0 <= ahead_ && ahead_ < steps.size();
  child("Ahead").setActive(shows);
  if (!shows) return;
  child("Ahead/Threshold").setText(steps[ahead_].threshold);
  showItemCells(child("Ahead/Common"), CommonUI::rewards(steps[ahead_].CommonAward));
  showItemCells(child("Ahead/High"), CommonUI::rewards(steps[ahead_].HighAward));
}

void BorderTrackPage::drawStep(Node cell, int64_t index) {
  const Track::Step step = track().steps[index];
  Look look = lookOf(step, track());
  // Takes away only the button; the glows and boxes still follow commonWaits and highWaits.
  if (isClaimed(texts_.points, step.threshold)) look.claims = false;
  if (!hasPrice()) look.unlocks = false;
  const bool hasTwo = step.HighAward.size() > 1;
  auto shows = [&](std::string_view name, bool on) { cell.child(name).setActive(on); };
  auto plays = [&](std::string_view name, bool on, std::string_view effect) {
    effects_.keep(cell.child(name), on ? effect : "", BorderInvasionMainPanel.chain + 1);
  };

  cell.child("Threshold").setText(step.threshold);
  showItemCells(cell.child("Common"), CommonUI::rewards(step.CommonAward));
  showItemCells(cell.child("High"), CommonUI::rewards(step.HighAward));

  shows("Btn_Claim", look.claims);
  shows("Btn_Unlock", look.unlocks);
  shows("Background", !look.claims && !look.unlocks);
  shows("CommonGlow", look.commonWaits);
  shows("HighGlow", look.highWaits);
  shows("CommonTaken", look.commonTaken);
  shows("HighTaken1", look.highTaken);
  shows("HighTaken2", look.highTaken && hasTwo);
  shows("HighLocked1", look.highLocked);
  shows("HighLocked2", look.highLocked && hasTwo);
  plays("Btn_Claim", look.claims, "Prefabs/VFX/UI/Fx_UI_lingqu");
  plays("Btn_Unlock", look.unlocks, "Prefabs/VFX/UI/Fx_ui_lijichongzhi_button");
  plays("Box1", look.commonWaits, boxEffect);
  plays("Box2", look.highWaits, boxEffect);
  plays("Box3", look.highWaits && hasTwo, boxEffect);

  cell.child("Btn_Claim/Text").setText(phrase("BJRQText112"));
  cell.child("Btn_Unlock/Text").setText(phrase("BJRQText113"));
  // Copies the track's key and the threshold, so that a press doesn't depend on the cell's index
  // or on the local step.
  cell.child("Btn_Claim").onPress([points = texts_.points, at = step.threshold] { claim(points, at); });
  cell.child("Btn_Unlock").onPress(whileHere(&BorderTrackPage::buyToken));
}

bool BorderTrackPage::hasPrice() const {  // the token can be bought at all
  // A token without a row in the table counts as one without a price. Both buttons that lead to
  // buyToken() depend on this test, and buyToken() takes its price from the same field.
  return BorderBuyPointData.Get(tokenOf(texts_.points)).orEmpty().Type.size() > 1;
}
bool BorderTrackPage::sellsPoints() const {
  return track().top() > 0 && BorderBuyPointData.Get(texts_.points).orEmpty().PointNum > 0;
}
void BorderTrackPage::buyPoints() {
  if (track().total() >= track().top()) return say("BJRQText195");
  BorderBuyPointsPanel.Open(texts_.points);
}

void BorderTrackPage::buyToken() {
  if (track().hasToken) return say("Error");
  // Asked again here, because the button in a step shows without asking sellsToken().
  if (!sellsToken(texts_.points)) return;
  const Cost price = flatCost(BorderBuyPointData.Get(tokenOf(texts_.points)).orEmpty().Type);
  // The answer comes later, perhaps in another season, so the purchase is tied to the season
  // number. It captures the points and not the page.
  auto bought =
      unlessChanged(seasonNumber, [points = texts_.points] { BorderInvasionManager::buyToken(points); });
  CommonNotice::confirm(
      {.title = phrase("SHJDText26"),
       .content = phrase("BJRQText114", phrase(texts_.token), price.item, price.count),
       .buttons = noOrYes(
           "BJRQText52", "BJRQText53", [price, bought, way = wayBack()] { pay(price, "", bought, way); })});
}

}  // namespace layer
