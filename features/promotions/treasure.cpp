/*
 * Runs the board activity of type 124, whose progress is kept in m_player_treasure. While
 * m_select_ids is empty, the page offers the rewards for choice and collects the picks in chosen_,
 * which live in the page until they are sent. An accepted choice makes the client ask for the
 * activity data again; with m_select_ids filled, the page lists the chosen pieces and its button
 * draws. steps() merges the rewards for numbers of draws and serves the page, the red dot and the
 * claim alike.
 */
#include <map>

#include "core/message.h"
#include "features/player/DayMarks.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/mine.h"
#include "host/Texts.h"
#include "schema/treasure.h"
#include "shared/notices/say.h"

using namespace PromotionCenterManager;
using ScriptCallHost::String;

// The player chooses what lies on a board, draws it piece by piece, and gets more for so many draws.
namespace {

constexpr int64_t places = 16;

struct Step {
  int64_t draws = 0;
  List<ItemCellData> items;
};
// Joins two reward lists by m_index, so one step can hold several items. The map also puts the
// steps in rising order of index, which is the order the page shows.
std::map<int64_t, Step> steps(const Activity& board) {
  std::map<int64_t, Step> all;
  auto add = [&](const auto& reward, const ItemCellData& cell) {
    Step& step = all[reward.m_index];
    // The first reward of a step sets its number of draws. If index 2 comes with m_param 5 and
    // then with 8, the step stays at 5.
    if (step.items.empty()) step.draws = reward.m_param;
    step.items.push_back(cell);
  };
  for (const auto& piece : board.m_dragon_treasure.m_timesEq)
    add(piece, {.m_itemId = piece.m_cfg_id,
                .m_itemNum = piece.m_num,
                .m_bind = piece.m_bind,
                .m_character = piece.m_chara,
                .m_star = piece.m_star});
  constexpr int64_t item = 1;
  for (const auto& reward : board.m_dragon_treasure.m_timesItem) {
    ItemCellData cell = currencyCell(reward.m_cfg_id, reward.m_num);
    // The cell starts as a currency; for rewards of type 1 the id is replaced by that of the item
    // itself.
    if (reward.m_type == item) cell.m_itemId = reward.m_cfg_id;
    cell.m_bind = reward.m_bind;
    add(reward, cell);
  }
  return all;
}

// The check of m_id keeps an empty player record from making a step with 0 draws due.
bool isDue(int64_t index, const Step& step, const Player& player) {
  const auto& mine = player.m_player_treasure;
  return player.m_id && step.draws <= mine.m_draw_ids.size() && !contains(mine.m_times_rewards, index);
}

std::string mark(int64_t id) { return str("DragonSecretTreasurePanel", id); }
ActivityKind::Dot dot(const Activity& board, const Player& player) {
  const auto& mine = player.m_player_treasure;
  // Red in three cases: nothing has been chosen yet, pieces are left and the page hasn't been
  // looked at today, or a step's reward is due.
  return {
      .red = mine.m_select_ids.empty() ||
             (mine.m_draw_ids.size() < places && VariantDataSetInfo::IsOneNewDay(mark(board.m_id))) ||
             std::ranges::any_of(
                 steps(board), [&](const auto& step) { return isDue(step.first, step.second, player); })};
}

void GS2U_chooseTreasuresRet(const msg::GS2U_chooseTreasuresRet& reply) {
  if (!refused(reply.m_err_code)) send(msg::U2GS_getPlayerActivityData{reply.m_id});
}
const Handlers handlers{GS2U_chooseTreasuresRet};

class Panel final : public ActivityPage {
  List<Line> lines() override {
    List<Line> lines;
    const auto& mine = player().m_player_treasure;
    const bool isChosen = !mine.m_select_ids.empty();
    for (const auto& reward : activity().m_dragon_treasure.m_rewards) {
      // Once the choice is laid, the rewards that weren't picked disappear from the list.
      if (isChosen && !contains(mine.m_select_ids, reward.m_id)) continue;
      Line line{.items = {cellOf(reward.m_item)}};
      if (!isChosen) line.button = choice(reward.m_id);
      else if (contains(mine.m_draw_ids, reward.m_id)) line.text = String("PromotionTreasure_Drawn");
      lines.push_back(std::move(line));
    }
    for (const auto& [index, step] : steps(activity())) {
      const bool waits = isDue(index, step, player());
      lines.push_back(
          {.text = String("PromotionTreasure_Step", step.draws),
           .items = step.items,
           .button = {
               String(contains(mine.m_times_rewards, index) ? "PromotionPage_Taken" : "PromotionPage_Take"),
               waits ? does(Action::claim, index) : Callback<>(), waits}});
    }
    return lines;
  }

  Button choice(int64_t rewardId) {
    const bool isChosen = contains(chosen_, rewardId);
    // The lambda keeps the isChosen of the moment when the button was made, so renew() has to
    // follow each change to replace it with a current one.
    auto turn = [this, rewardId, isChosen] {
      if (isChosen) chosen_.erase(std::ranges::find(chosen_, rewardId));
      else chosen_.push_back(rewardId);
      renew();
    };
    // When enough are chosen, the remaining rewards lose their action, but chosen ones can still
    // be pressed to give them back.
    return {
        String(isChosen ? "PromotionTreasure_Chosen" : "PromotionTreasure_Choose"),
        isChosen || chosen_.size() < wanted() ? Callback<>(whileHere(turn)) : Callback<>()};
  }
  // A board with 12 rewards asks for 12, one with 40 asks for 16.
  int64_t wanted() const {
    return std::min<int64_t>(places, activity().m_dragon_treasure.m_rewards.size());
  }

  List<Button> buttons() override {
    const auto& mine = player().m_player_treasure;
    if (!mine.m_select_ids.empty()) {
      const int64_t left = places - mine.m_draw_ids.size();
      return {{String("PromotionTreasure_Draw", left), left > 0 ? does(Action::draw, 0) : Callback<>()}};
    }
    // Copies the id and the choice, so the message doesn't depend on the page or on later changes
    // to chosen_.
    Callback<> lay = [id = id(), chosen = chosen_] {
      sendOnce(msg::U2GS_chooseTreasures{id, chosen}, awaiting<msg::GS2U_chooseTreasuresRet>);
    };
    // Without the check for empty, a board with no rewards would count as full, as wanted() is
    // then 0 too.
    const bool isFull = !chosen_.empty() && chosen_.size() == wanted();
    return {{String("PromotionTreasure_Lay", chosen_.size(), wanted()), isFull ? lay : Callback<>(), isFull}};
  }
  bool tellsChances() const override { return true; }
  // Uses the same key as dot(), so looking at the page ends the daily reason for red.
  void looked() override { VariantDataSetInfo::SetDayVariableAsOld(mark(id())); }

  List<int64_t> chosen_;
};

constexpr Screen<int64_t> DragonSecretTreasurePanel = pageCard("ui/PromotionNew/DragonSecretTreasurePanel");
// For an index without a step, operator[] makes an empty one, so the claim yields no items.
const ActivityKind kind{
    {.type = 124,
     .dot = dot,
     .page = &DragonSecretTreasurePanel,
     .gives = [](const Activity& board, const msg::ActivityAction& claim) { return steps(board)[claim.m_index].items; }}};

}  // namespace

SCREEN(DragonSecretTreasurePanel, Panel)
