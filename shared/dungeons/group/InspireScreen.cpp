/*
 * Builds the controls that the inspiration screens share: a title, a way to close, and the same
 * set of nodes for the left and the right column. The texts are worked out from functions when
 * they are drawn, through bought(), runs() and merged() of the subclass, so a redraw is enough
 * after a purchase. A press on a column's button comes back to the subclass as buy().
 */
#include "shared/dungeons/group/InspireScreen.h"

#include "core/textAndNumbers.h"
#include "host/BattleManager.h"
#include "host/GameSceneManager.h"
#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"

namespace layer {

using InspireManager::column, ScriptCallHost::phrase;

std::string inspiresLeft(int64_t left, int64_t most) {
  return phrase("DemonSquare_Desc56", (left > 0 ? Markup::inGreen : Markup::inRed)(str(left, "/", most)));
}

// With 5 for sale and 2 bought, 3 are left. Both the text of the column and the check at a press
// use this number.
int64_t InspireScreen::left(int64_t index) const { return column(index).most - bought(index); }

Cost InspireScreen::price(int64_t index) const { return InspireManager::price(index, runs()); }

Controls InspireScreen::controls() {
  Controls all{
      {"L_Text_Title", label("DemonSquare_Desc47")},
      {"Btn_Close", press(&InspireScreen::Close)},
      {"Text_Close", label("DemonSquare_Desc52")},
  };
  // Adds the nodes of one column. The functions that stay in the controls copy the index, as they
  // run long after this call has returned.
  auto add = [&](int64_t index, const std::string& side, std::string_view title) {
    auto costs = [this, index] {
      const auto cost = price(index);
      // The guide to the demon square shows a high price, though nothing is paid there.
      const int64_t shown = index == 1 && GameSceneManager::IsDemonSquareGuid() ? 10000 : cost.count;
      // The colour follows the real cost, even where 10000 is shown in its place.
      return (cost.enough() ? Markup::inGreen : Markup::inRed)(shown);
    };
    auto buyOne = [this, index] {
      // Checked at the press and not when drawn, since the last one may have been bought in
      // between. A column that is sold out only says so, and buy() isn't reached.
      if (left(index) > 0) buy(index);
      else say("DemonSquare_Desc75");
    };
    // Most nodes carry the side twice: "Text_Target" on the left becomes "Left/Text_TargetLeft".
    // The title and the coin don't, so their paths are put together by hand.
    auto node = [&side](std::string_view name) { return str(side, '/', name, side); };
    all.insert(
        all.end(), {
                       {side + "/L_Text_Title", label(title)},
                       {node("L_Text_Target"), label("DemonSquare_Desc49")},
                       {node("Text_Target"), label("DemonSquare_Desc54")},
                       {node("L_Text_Effect"), label("DemonSquare_Desc50")},
                       {node("Text_Effect"), says([index] {
                          return BattleManager::GetBuffEffect(column(index).buff).description;
                        })},
                       {node("L_Text_Remain"), label("DemonSquare_Desc51")},
                       {node("Text_Remain"),
                        says([this, index] { return inspiresLeft(left(index), column(index).most); })},
                       {node("Text_Combine"), says(&InspireScreen::merged)},
                       {side + "/Img_Coin", itemIcon([index] { return column(index).price.item; })},
                       {node("Text_Consume"), says(costs)},
                       {node("Btn_Inspire"), label("DemonSquare_Desc47"), press(buyOne)},
                   });
  };
  add(1, "Left", "DemonSquare_Desc48");
  add(2, "Right", "DemonSquare_Desc58");
  return all;
}

}  // namespace layer
