/*
 * Shows the season's main reward as a figure, next to the sums of its free and paid rewards.
 * pooled walks through all levels and merges equal items into one cell each. showModel builds the
 * figure from the badge data, and the panel keeps it in model_ so that it can be released on
 * closing or before a new one is made.
 */
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "features/passes/BattlePassManagerPrivate.h"
#include "screens/PanelScript.h"
#include "shared/player/forMe.h"
#include "shared/screens/CommonUI/ItemPreview.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BattlePassManager;

namespace {

// Adds up all free rewards of the season, or all paid ones. Bound and unbound items have a cell of their own.
List<ItemCellData> pooled(bool isPaid) {
  Rewards pool;
  for (int64_t level = 1; level <= lastLevel(); ++level)
    for (const Reward& reward : rewardsOf(level)) {
      // Any row other than freeRow counts as paid, so each call keeps one side and skips the
      // other.
      if ((reward.row != freeRow) != isPaid) continue;
      const auto same = lookUpIf(pool, [&](const Reward& known) {
        return known.cell.m_itemId == reward.cell.m_itemId && known.cell.m_bind == reward.cell.m_bind;
      });
      // Two rewards of 3 and 2 of the same item become one cell of 5. The merged cell keeps the
      // sort and quality of the first one found.
      if (same) same->cell.m_itemNum = math::sum(same->cell.m_itemNum, reward.cell.m_itemNum);
      else pool.push_back(reward);
    }
  // Negated values put the highest sort first, then the highest quality. The stable sort leaves
  // ties in the order in which the levels brought them.
  std::ranges::stable_sort(
      pool, {}, [](const Reward& reward) { return std::pair(-reward.sort, -reward.quality); });
  return cellsOf(pool);
}

// Takes the first entry that fits the player's career, or 0 if none does.
int64_t bigItem() {
  for (const auto& [career, item] : badge().m_big_item_list)
    if (isForMe(career)) return item;
  return 0;
}

// The figure of the season's main reward. A wing or weapon shows as it looks when it is fully grown.
Node showModel(UIScene screen, Node origin, const msg::BadgeModel& figure) {
  const bool isWing = figure.m_model_id > 1300000 && figure.m_model_id < 1400000;
  const bool isWeapon = figure.m_model_id >= 2300000 && figure.m_model_id < 2350000;
  const int64_t item = bigItem();
  // The zoom is in percent, so 150 gives a scale of 1.5.
  const CommonUI::ModelToShow show{
      .what = {.configId = figure.m_model_id, .scale = double(figure.m_zoom) / 100}, .origin = origin};
  // The grown look needs an item. Without one, even a wing or weapon is made from its plain model
  // id.
  const Node model = (isWing || isWeapon) && item ? CommonUI::showItemModelOn(item, screen, show)
                                                  : screen.createPattern(show.what, origin);
  // Nothing may be played or placed on a figure that could not be made.
  if (!model) return model;
  if (isWeapon && item) model.play("show");
  model.setPosition({figure.m_shift_x, figure.m_shift_y, figure.m_shift_z});
  model.setRotation({figure.m_rotate_x, figure.m_rotate_y, figure.m_rotate_z});
  return model;
}

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("YYHD_bp10")},
        {"Text", saysInLine([] { return badge().m_battle_text; })},
        {"FreeText", label("YYHD_bp11")},
        {"Free", itemCells([] { return pooled(false); })},
        {"PaidText", label("YYHD_bp12")},
        {"Paid", itemCells([] { return pooled(true); })},
        {"Btn_Buy", label("YYHD_bp34"), press([this] {
           Close();
           BattlePassBuyTiersPanel.Open();
         })},
    };
  }
  void enable() override {
    // Releases the old figure first, so enabling again can't leave two on the screen.
    release();
    if (!badge().m_battle_pic.empty()) model_ = showModel(scene(), child("Model"), badge().m_battle_pic[0]);
  }
  void disable() override { release(); }
  void release() {
    // Emptying model_ before the release makes a second call do nothing, so enable and disable can
    // both call this.
    if (Node old = std::exchange(model_, {})) scene().releasePattern(old);
  }

  Node model_;
};

}  // namespace

SCREEN(BattlePassBigRewardPanel, Panel)

}  // namespace layer
