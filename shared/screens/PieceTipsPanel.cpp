/*
 * Shows the tips of a piece of equipment, if there is one also those of the worn piece, and the
 * buttons that go with them. Show() copies the data and notes the bag in which the piece lies; the
 * controls then draw both cards from that copy through card() and draw(). When items change and
 * the piece is no longer in that bag, the panel closes.
 */
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/screens/Effect.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/TipsButton.h"

namespace layer {
namespace {

const Screen<PieceTips> anyCard{.path = PieceTips::screen};

class PieceTipsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Bg", press(&PieceTipsPanel::Close)},
        {"TipsNode", card([this] { return &tips_.piece; })},
        {"TipsNode2", card([this] { return tips_.worn ? &*tips_.worn : nullptr; })},
        {"Buttons",
         Trait{
             .draw =
                 [this](Node node) {
                   // A button that is pressed gets a way to close the panel, which holds only
                   // while the panel is here.
                   showTipsButtons(node, tips_.buttons, whileHere(&PieceTipsPanel::Close));
                   constexpr int64_t beside = 13;
                   // The layout has to come before alignTo(), which would otherwise go by the old
                   // sizes.
                   root().layOut();  // the card and the buttons have just got their texts
                   node.alignTo(child("TipsNode"), beside, 0);
                 }}},
    };
  }

  void enable() override {
    // A bag below 0 at Show() means that there is no bag to leave, so such tips stay open whatever
    // changes.
    on(ItemBags::itemsChanged, [this] {
      if (bag_ >= 0 && ItemBags::bagOf(tips_.piece.cell.m_id) != bag_) Close();
    });
  }

  // `findCard` is asked at each draw, as the card lies in tips_ and the worn one may be missing:
  // null then hides the node. Hiding the control also removes the effect around the card.
  Trait card(Function<const PieceCard*()> findCard) {
    return {
        .draw =
            [this, findCard](Node node) {
              const PieceCard* card = findCard();
              node.setActive(card);
              if (card) draw(node, *card);
            },
        .hide = clearFrame};
  }
  static void clearFrame(Node node) {
    for (Node effect : node.child("Frame").children()) effect.destroy();
  }
  // From quality 1 on an effect shines around the card.
  void drawFrame(Node node, int64_t quality) const {
    // Indexed by quality, so it needs an entry for each of 0 to 7, the range to which draw()
    // clamps. Qualities 1 to 3 share an effect.
    constexpr std::string_view frames[]{"", "cheng", "cheng", "cheng", "hong", "fen", "chijin", "xuancai"};
    const std::string effect = str("Fx_ui_tips_", frames[static_cast<size_t>(quality)], "_biankuang");
    // A redraw with the same effect leaves it running instead of starting it over. Going from
    // quality 2 to 3 keeps it too, while 3 to 4 replaces it.
    const auto shown = node.child("Frame").children();
    if (!shown.empty() && shown[0].name().starts_with(effect)) return;  // it goes on
    clearFrame(node);
    // The effect gets a depth of one above the screen's chain and the card two, so the effect
    // stays behind the card. Changing one of them needs a look at the other.
    VFXManager::SetDepth(node, scene().chain() + 2);  // the card stands over its frame
    if (quality) playOn(node.child("Frame"), "Prefabs/VFX/UI/" + effect, scene().chain() + 1);
  }
  void draw(Node node, const PieceCard& card) const {
    // The cell of the last draw has to go before the new one is put in.
    clearCells(node.child("Icon"));
    ItemDisplay::showItem(node.child("Icon"), card.cell);
    // The quality that the cell brings goes before that of the item's table. A quality of 9 counts
    // as 7, as there are no more frames.
    const int64_t quality = std::clamp<int64_t>(
        card.cell.quality.value_or(ScriptCallHost::GetItemPinzhi(card.cell.m_itemId)), 0, 7);
    node.child("Name").setText(card.name.empty() ? ItemDisplay::nameOf(card.cell) : card.name);
    node.child("NameBg").setSprite(str("Atlas24/24_bb_DiBan_0", quality, "_UP"));
    node.child("IconBg").setSprite(str("Atlas24/24_bb_DiBan_0", quality, "_Down"));
    drawFrame(node, quality);
    Node facts = node.child("Facts"), fact = facts.child("Fact");
    fact.setActive(false);
    copyForEach(facts, fact, card.facts, [](Node row, const std::string& text) { row.setText(text); });
    // A worn piece shows no description; with an empty text the whole node is hidden.
    const std::string purpose = card.isWorn ? "" : ScriptCallHost::GetItemSDesc(card.cell.m_itemId);
    node.child("Desc").setActive(!purpose.empty());
    node.child("Desc").setText(purpose);
    node.child("BattleValue").setActive(card.battleValue);
    node.child("BattleValue").setText(ScriptCallHost::phrase("AutoExport152", card.battleValue));
    node.child("Worn").setActive(card.isWorn);
    node.child("Worn/Text").setText(ScriptCallHost::phrase("SQ_text28"));
    node.child("Tradable").setActive(card.isTradable);
    node.child("Tradable/Text").setText(ScriptCallHost::phrase("AutoExport67"));
    showSections(node.child("Sections"), card.sections);
    node.child("Foot").setActive(!card.foot.empty());
    node.child("Foot").setText(card.foot);
  }

  PieceTips tips_;
  int64_t bag_ = -1;  // in which the piece lies; the buttons no longer fit once it has left that

 public:
  // The bag is read once, here, so that later changes can be compared with where the piece lay
  // when the tips opened.
  void Show(const PieceTips& tips) {
    tips_ = tips;
    bag_ = ItemBags::bagOf(tips.piece.cell.m_id);
  }
};

}  // namespace

SCREEN(anyCard, PieceTipsPanel)

}  // namespace layer
