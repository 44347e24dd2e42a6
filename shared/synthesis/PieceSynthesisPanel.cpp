/*
 * Lets the player choose how many items to make and asks the server for them. Show() reads the
 * recipe and the bag once into the fields, from which the controls draw their texts and counts.
 * The buttons pass through chooseLess() or chooseMore() to choose(), which moves the slider too,
 * while dragging goes to slide(). make() sends the request or, with too few pieces, shows ways to
 * get more. The panel then stays open until a successful reply for its piece arrives.
 */
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/restingButtons.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"
#include "shared/synthesis/PieceSynthesisManager.h"

namespace layer {
namespace {

// How many items to make of the player's pieces.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    const std::string pad = "SliderPad/Pad/";
    return {
        {"panel/Btn_Close", press(&Panel::Close)},
        {"panel/bgBox/L_Text_Title", label("kuaijiehecheng001")},
        {"panel/bgBox/Btn_Sure", press(&Panel::make)},
        {"panel/bgBox/Btn_Sure/Text", label("kuaijiehecheng002")},
        {"L_Text_Close", label("kuaijiehecheng003")},
        {"IconNode1/Ts_Icon1", itemCells(
                                   [this] {
                                     // Shows held against needed pieces: with 25 held, 10 per item
                                     // and 2 chosen, "25/20".
                                     return List<ItemCellData>{
                                         {.m_itemId = pieces_.pieceId,
                                          .countText = str(held_, "/", count_ * unit_)}};
                                   },
                                   [this] { return way(); })},
        {"IconNode1/Text_Name1", says([this] { return ItemDisplay::itemName(pieces_.pieceId); })},
        {"IconNode2/Ts_Icon2",
         itemCells(
             [this] { return List<ItemCellData>{{.m_itemId = product_, .m_itemNum = count_}}; },
             [this] { return way(); })},
        {"IconNode2/Text_Name2", says([this] { return ItemDisplay::itemName(product_); })},
        {pad + "Sli_Progress", slides(&Panel::slide)},
        {pad + "Sli_Progress/Handle Slide Area/Handle/Image/Text_CurrProgress",
         says([this] { return count_; })},
        {pad + "Text_Min", says(1)},
        {pad + "Text_Max", says([this] { return most_; })},
        {pad + "Btn_Reduce", press([this] { chooseLess(count_ - 1); }), onlyCounts()},
        {pad + "Btn_Add", press([this] { chooseMore(count_ + 1); }), onlyCounts()},
        {pad + "Btn_Min", press([this] { chooseLess(1); }), onlyCounts()},
        {pad + "Btn_Max", press([this] { chooseMore(most_); }), onlyCounts()},
    };
  }

  void awake() override { on(&Panel::GS2U_quickSynthetic); }
  void disable() override { Close(); }  // it never waits behind other screens
  // After an error the panel stays, so the player can choose again. PieceSynthesisManager handles
  // the same message separately for the use of the product.
  void GS2U_quickSynthetic(const msg::GS2U_quickSynthetic& reply) {
    if (!reply.m_errorCode && reply.m_itemID == pieces_.pieceId) Close();
  }

  // For whoever is sent elsewhere from here.
  WayBack way() const {
    // Both calls hold copies instead of reading pieces_, since they run after the player has gone
    // elsewhere and the next Show() overwrites that field. Opening again also counts the pieces
    // anew, including those just gained.
    return {
        [leave = pieces_.leave] {
          PieceSynthesisManager::PieceSynthesisPanel.Close();
          leave();
        },
        [pieces = pieces_] {
          PieceSynthesisManager::PieceSynthesisPanel.Open(pieces);
          pieces.back();
        }};
  }

  void chooseMore(int64_t count) {
    // Said on reaching the limit, not just beyond it: with a most_ of 5, going from 4 to 5 already
    // says it. chooseLess() does the same at 1.
    if (count >= most_) say("kuaijiehecheng004");
    choose(count);
  }
  void chooseLess(int64_t count) {
    if (count <= 1) say("kuaijiehecheng005");
    choose(count);
  }
  void slide(double position) {  // the handle stays under the finger
    // A position of 3.9 counts as 3. Unlike choose(), this doesn't set the slider's value, which
    // would pull the handle back to 3.
    count_ = std::clamp<int64_t>(math::floor(position), 1, most_);
    redraw();
  }
  void choose(int64_t count) {
    count_ = std::clamp<int64_t>(count, 1, most_);
    slider().setValue(double(count_));
    redraw();
  }
  Node slider() const { return child("SliderPad/Pad/Sli_Progress"); }

  void make() {
    if (count_ * unit_ <= held_) return PieceSynthesisManager::synthesize(pieces_.pieceId, count_);
    say("Synthesis_Q7X_Text68");
    ItemWayManager::show(pieces_.pieceId, way());
  }

  PieceSynthesisManager::PieceSynthesisVisit pieces_;
  // The item made, the pieces held when the panel opened, and the pieces that one item takes.
  int64_t product_ = 0, held_ = 0, unit_ = 1;
  int64_t count_ = 1, most_ = 1;

 public:
  void Show(const PieceSynthesisManager::PieceSynthesisVisit& pieces) {
    const auto& recipe = DEquipKuaiJieHeChengData.Get(pieces.pieceId).orEmpty();
    // Must come before the division by unit_ below. The fields keep their former values if the
    // panel closes here.
    if (recipe.Item == 0 || recipe.Num <= 0) {
      print(str(
          recipe.Item ? "兑换所需数量为nil或0！检查配置。" : "目标物品id为nil！检查配置。", pieces.pieceId));
      return Close();
    }
    pieces_ = pieces;
    product_ = recipe.Item;
    unit_ = recipe.Num;
    held_ = ItemBags::countOf(pieces.pieceId, ScriptCallHost::GetItemBagType(pieces.pieceId));
    // At least 1, even if the pieces don't suffice, as std::clamp needs an upper bound no lower
    // than 1. With 7 held and 10 needed, 7 / 10 gives 0 and most_ becomes 1; make() then finds 10
    // > 7 and shows where to get pieces.
    most_ = std::max<int64_t>(held_ / unit_, 1);
    // The range is set before choose() moves the slider to most_, so that this value lies within
    // it.
    slider().setRange(1, double(most_));
    choose(most_);
  }
};

}  // namespace

SCREEN(PieceSynthesisManager::PieceSynthesisPanel, Panel)

}  // namespace layer
