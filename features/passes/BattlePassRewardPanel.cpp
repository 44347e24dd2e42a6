/*
 * Shows the tab with the rewards of all levels and, beside the list, the next level with special
 * rewards. Each row takes its rewards from rewardsOf(), splits them by row with cellsOf() and
 * spreads them over the entries of `places`; claimOf() decides on button and marks. Scrolling
 * leads to showNextLevel(), which needs the row width that drawLevel() has measured. New progress
 * redraws everything and brings the list back to the player's level.
 */
#include "core/textAndNumbers.h"
#include "features/passes/BattlePassManagerPrivate.h"
#include "features/promotions/PromotionCenterManager.h"
#include "host/Scrolling.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BattlePassManager;
using ScriptCallHost::phrase;

namespace {

const Screen<> card{
    .path = "ui/BattlePassPanel/BattlePassRewardPanel", .chain = Chains::promotionScreens + 1};
const FeatureTab tab{
    panel,
    rewards,
    {.name = "YYHD_bp40",
     .show = [] { card.Open(); },
     .hide = [] { card.Close(); },
     .redPoint = levelRewardWaits}};

// A place where one reward of a level shows: in `row`, the one with the index `which`. A season that sells
// only one tier shows two rewards of it; with two tiers there is room for one of each.
struct Place {
  // `name` is the node inside a level's row and also the one under "Captions/". A place with an
  // empty caption gets no heading.
  std::string_view name, caption;
  int64_t row, which;
  // Whether the place is used in a season that sells one tier, and in one that sells two.
  bool oneTier, twoTiers;
};
constexpr Place places[] = {
    {"Free", "YYHD_bp8", freeRow, 0, true, true},
    {"First", "YYHD_bp9", firstPaid, 0, true, true},
    {"FirstMore", "", firstPaid, 1, true, false},
    {"Second", "YYHD_bp51", secondPaid, 0, false, true}};
bool hasTwoTiers() { return bool(tier(2)); }
bool isThere(const Place& place) { return hasTwoTiers() ? place.twoTiers : place.oneTier; }

std::string itemsAt(const Place& place) { return str(place.name, "/Items"); }
// `isForSale` keeps a place visible without a reward of its own. If the first paid row has a
// single reward and only one tier is sold, "FirstMore" still shows, with no item in it. The empty
// list clears what the cells held before.
void showReward(Node row, const Place& place, const List<ItemCellData>& ofRow, bool isForSale = false) {
  const bool has = isThere(place) && place.which < ofRow.size();
  row.child(place.name).setActive(has || isForSale);
  showItemCells(
      row.child(itemsAt(place)), has ? List<ItemCellData>{ofRow[place.which]} : List<ItemCellData>());
}

// Shows the rewards of each level, which the player claims here.
class Panel final : public PanelScript {
  Controls controls() override {
    const auto more = press([] { BattlePassBigRewardPanel.Open(); });
    // The key of the sign's text follows the rank: 0 gives YYHD_bp22, 1 gives YYHD_bp23 and 2
    // gives YYHD_bp24. The clamp keeps other ranks within these three.
    Controls all{
        {"Sign", label("YYHD_bp21")},
        {"Sign/NotBought", showsWhile([] { return progress().m_rank_lv == 0; })},
        {"Sign/Text",
         says([] { return phrase(str("YYHD_bp", 22 + std::clamp<int64_t>(progress().m_rank_lv, 0, 2))); })},
        {"Sign/Btn_BigReward", label("YYHD_bp10"), more},
        {"Hint", label("YYHD_bp18")},
        {"Btn_Raise", label("YYHD_bp13"), showsWhile(&Panel::canRaise),
         press([] { BattlePassBuyTiersPanel.Open(); })},
        {"Next", showsWhile([this] { return next_ != 0; }),
         Trait{.draw = [this](Node node) { drawNext(node); }}},
    };
    // The loop variable has to stay a reference: the condition below captures it and is used after
    // the loop, which works because it refers to an element of the static array.
    for (const Place& place : places) {
      if (!place.caption.empty())
        all.push_back(
            {str("Captions/", place.name), label(place.caption),
             showsWhile([&place] { return isThere(place); }), more});
    }
    all.push_back({"Levels", rows(lastLevel, &Panel::drawLevel)});
    return all;
  }
  void awake() override { onScroll(child("Levels"), whileHere(&Panel::showNextLevel)); }
  // showNextLevel() works with width_, which is 0 until drawLevel() has run, so the first scroll
  // waits a frame.
  void start() override {
    nextFrame([this] { scrollToOwnLevel(); });
  }
  void enable() override {
    on(PromotionCenterManager::changed, &Panel::refresh);
    showSign();
  }
  void disable() override {
    effects_.end();
    sign_.end();
  }

  // Any change of the progress ends up here, so the list also jumps back to the player's level
  // after a claim.
  void refresh() {
    redraw();
    showSign();
    scrollToOwnLevel();
  }
  void scrollToOwnLevel() {
    // The position as a part from 0 to 1. Level 10 of 41 gives 10 / 40 = 0.25, and level 41 would
    // give more than 1, hence the cap. The inner maximum avoids dividing by zero when there are
    // fewer than two levels.
    const double part =
        std::min(double(progress().m_battle_lv) / double(std::max<int64_t>(lastLevel() - 1, 1)), 1.);
    child("Levels").scrollTo(part);
    showNextLevel(part);
  }
  // The old effect ends first, as the rank may have changed. Only ranks 1 and 2 have an effect,
  // and its path ends in that number.
  void showSign() {
    sign_.end();
    const int64_t paid = progress().m_rank_lv;
    if (paid == 1 || paid == 2) sign_.play(str("Prefabs/VFX/UI/Fx_ui_longhui_", paid), child("Sign/Effect"));
  }
  // With two tiers, rank 2 isn't enough to hide the button: tier 1 is flagged separately and may
  // still be open.
  static bool canRaise() {
    return hasTwoTiers() ? progress().m_rank_lv != 2 || !isBought(1) : progress().m_rank_lv != 1;
  }

  void drawLevel(Node row, int64_t index) {
    const int64_t number = index + 1;
    const Rewards rewards = rewardsOf(number);
    const bool isReached = number <= progress().m_battle_lv;
    row.child("Number").setText(number);
    row.child("Mask").setActive(!isReached);
    for (const Place& place : places) {
      const auto ofRow = cellsOf(rewards, place.row);
      // A reward is for sale if the level is reached but the rank is too low for the row: at rank
      // 1 that is row 3, as 1 < 2. The free row compares with 0 and so isn't offered from rank 0
      // on.
      const bool isForSale =
          isThere(place) && isReached && !ofRow.empty() && progress().m_rank_lv < place.row - 1;
      showReward(row, place, ofRow, isForSale);
      // A place beyond the row's rewards has nothing to claim, whatever the row's state is. The
      // marks below are set in both directions, so drawing a row again also removes what no longer
      // holds.
      const Claim state = place.which < ofRow.size() ? claimOf(number, place.row) : Claim::none;
      const Node at = row.child(place.name), button = at.child("Btn_Claim");
      button.setActive(state == Claim::waits);
      button.setRedPoint(state == Claim::waits);
      button.onPress([number] { claimLevel(number); });
      effects_.keep(button, state == Claim::waits ? "Prefabs/VFX/UI/Fx_UI_qiandao" : "");
      at.child("Claimed").setActive(state == Claim::taken);
      effects_.keep(at.child("NotBought"), isForSale ? "Prefabs/VFX/UI/Fx_ui_tmzl_icon_biankuang" : "");
    }
    // Kept for showNextLevel(), which takes all rows to be equally wide.
    width_ = row.size().width;
  }

  // Beside the list stands the next level with special rewards (m_show) that the player doesn't see there.
  void showNextLevel(double part) {
    constexpr double spacing = 5;
    const double step = width_ + spacing, levels = double(lastLevel());
    // The last level in view is estimated from the scroll position. With a step of 100, a view of
    // 500 and 30 levels, 5 rows fit; halfway this gives 5 + 0.5 * 25 = 17.5, so 17. The cap at one
    // below the last level leaves a level to look at even at the very end.
    const double seen = std::min(child("Levels").size().width / step, levels);
    const int64_t ahead =
        std::min(std::max<int64_t>(math::floor(seen + part * (levels - seen)), 1), lastLevel() - 1);
    // Scrolling calls this often, so the search and the redraw only run when another level has
    // come to the edge.
    if (std::exchange(ahead_, ahead) == ahead) return;
    // Levels below the player's own are passed over. If no special level follows, next_ keeps the
    // one found earlier.
    for (int64_t number = ahead + 1; number <= lastLevel(); ++number) {
      if (number < progress().m_battle_lv || level(number).orEmpty().m_show != 1) continue;
      next_ = number;
      return redraw();
    }
  }
  void drawNext(Node node) const {
    node.child("Number").setText(next_);
    const Rewards rewards = rewardsOf(next_);
    for (const Place& place : places) showReward(node, place, cellsOf(rewards, place.row));
  }

  // 0 in next_ means that no special level has been found yet, and "Next" stays hidden.
  int64_t ahead_ = 1, next_ = 0;
  double width_ = 0;
  Effect sign_;
  Effects effects_;
  LevelPage level_{*this, "YYHD_bp1"};
};

}  // namespace

SCREEN(card, Panel)

}  // namespace layer
