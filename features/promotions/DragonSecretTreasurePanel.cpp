/*
 * Declares activity type 124 with its page, its red dot and what its claims give. The player's
 * record decides what the page offers: the choice while m_select_ids is empty, the draws
 * afterwards. The choice goes to the server as reward ids; its answer closes the chooser and asks
 * for the player's record anew. The dot, the lines and the claims all take the further rewards
 * from steps(), so they agree on them.
 */
#include <map>

#include "core/message.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "features/promotions/RewardChoicePanel.h"
#include "host/Texts.h"
#include "schema/treasure.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"

namespace layer {

using namespace PromotionCenterManager;
using ScriptCallHost::phrase;

// The player chooses 16 treasures for a board, and draws them one by one. After certain numbers of draws
// there are further rewards.
namespace {

constexpr int64_t places = 16;

struct Step {
  int64_t draws = 0;
  List<ItemCellData> items;
};
// Joins equipment and other rewards that have the same m_index, so that they show as one line with
// one button. Two rewards with index 2 and param 5 become one step of 5 draws with two cells.
std::map<int64_t, Step> steps(const Activity& board) {
  std::map<int64_t, Step> all;
  auto add = [&](const auto& reward, const ItemCellData& cell) {
    Step& step = all[reward.m_index];
    // The first reward of a step sets its number of draws; later ones add their cells.
    if (step.items.empty()) step.draws = reward.m_param;
    step.items.push_back(cell);
  };
  for (const auto& piece : board.m_dragon_treasure.m_timesEq)
    add(piece, {.m_itemId = piece.m_cfg_id,
                .m_itemNum = piece.m_num,
                .m_bind = piece.m_bind,
                .quality = piece.m_chara,
                .m_star = piece.m_star});
  constexpr int64_t item = 1;
  for (const auto& reward : board.m_dragon_treasure.m_timesItem) {
    // Made as a currency first, which shifts the id by 1000; a reward of type `item` then gets its
    // plain id back.
    ItemCellData cell = currencyCell(reward.m_cfg_id, reward.m_num);
    if (reward.m_type == item) cell.m_itemId = reward.m_cfg_id;
    cell.m_bind = reward.m_bind;
    add(reward, cell);
  }
  return all;
}

// Without an id in the player's record nothing is due. Otherwise a step of 0 draws would be met by
// an empty record.
bool isDue(int64_t index, const Step& step, const Player& player) {
  const auto& mine = player.m_player_treasure;
  return player.m_id && step.draws <= mine.m_draw_ids.size() && !contains(mine.m_times_rewards, index);
}

std::string seenMark(int64_t id) { return str("DragonSecretTreasurePanel", id); }
ActivityKind::Dot dot(const Activity& board, const Player& player) {
  const auto& mine = player.m_player_treasure;
  // A missing choice keeps the dot red however often the player looks. Treasures left to draw do
  // so until looked() has set today's mark, and a due step until it is claimed.
  return {
      .red = mine.m_select_ids.empty() ||
             (mine.m_draw_ids.size() < places && ServerValueManager::isNewDayFor(seenMark(board.m_id))) ||
             std::ranges::any_of(
                 steps(board), [&](const auto& step) { return isDue(step.first, step.second, player); })};
}

void GS2U_chooseTreasuresRet(const msg::GS2U_chooseTreasuresRet& reply) {
  // After a refusal the chooser stays as it is, and the record isn't asked for.
  if (refused(reply.m_err_code)) return;
  RewardChoicePanel.Close();  // the player may have opened it again meanwhile
  askForPlayer(reply.m_id);
}
const Handlers handlers{GS2U_chooseTreasuresRet};

class Panel final : public ActivityPage {
  List<Line> lines() override {
    List<Line> lines;
    const auto& mine = player().m_player_treasure;
    const bool isChosen = !mine.m_select_ids.empty();
    for (const auto& reward : activity().m_dragon_treasure.m_rewards) {
      if (isChosen && !contains(mine.m_select_ids, reward.m_id)) continue;
      const bool isDrawn = contains(mine.m_draw_ids, reward.m_id);
      lines.push_back(
          {.text = isDrawn ? phrase("PromotionTreasure_Drawn") : "", .items = {cellOf(reward.m_item)}});
    }
    for (const auto& [index, step] : steps(activity()))
      lines.push_back(
          {.text = phrase("PromotionPage_Draws", step.draws),
           .progress = partText(mine.m_draw_ids.size(), step.draws),
           .items = step.items,
           .button = takeButton(
               isDue(index, step, player()), contains(mine.m_times_rewards, index),
               actionCallback(Action::claim, index))});
    return lines;
  }

  List<Button> buttons() override {
    const auto& mine = player().m_player_treasure;
    if (!mine.m_select_ids.empty()) {
      // With 5 of 16 drawn, 11 are left. At 0 the button gets no callback and turns grey.
      const int64_t left = places - mine.m_draw_ids.size();
      return {
          {phrase("PromotionTreasure_Draw", left),
           left > 0 ? actionCallback(Action::draw, 0) : Callback<>()}};
    }
    // The callback keeps its own copy of the rewards. The chooser answers with places in that
    // list, so they still fit if the activity changes while it is open.
    return {
        {phrase("PromotionTreasure_Choose"),
         [id = id(), rewards = activity().m_dragon_treasure.m_rewards] {
           RewardChoice choice{.count = places};
           for (const auto& reward : rewards) choice.rewards.push_back(cellOf(reward.m_item));
           choice.choose = [id, rewards](const List<int64_t>& chosen) {
             msg::U2GS_chooseTreasures request{id};
             for (int64_t place : chosen) request.m_select_ids.push_back(rewards[place].m_id);
             send(request);
           };
           RewardChoicePanel.Open(choice);
         },
         true}};
  }
  bool tellsChances() const override { return true; }
  void looked() override { ServerValueManager::markToday(seenMark(id())); }
};

constexpr Screen<int64_t> DragonSecretTreasurePanel = pageCard("ui/PromotionNew/DragonSecretTreasurePanel");
const ActivityKind kind{
    {.type = 124,
     .dot = dot,
     .page = &DragonSecretTreasurePanel,
     .gives = [](const Activity& board, const msg::ActivityAction& claim) {
       // An unknown index adds an empty step to this temporary map, so such a claim gives an empty
       // list.
       return steps(board)[claim.m_index].items;
     }}};

}  // namespace

SCREEN(DragonSecretTreasurePanel, Panel)

}  // namespace layer
