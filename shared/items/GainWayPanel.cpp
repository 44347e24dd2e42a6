/*
 * Draws the screen that lists the ways to get one item. Show stores the sought item and fetches
 * its ways, and the controls read both through lambdas whenever they are drawn. Pressing a row's
 * button hands its Way to ItemWayManager::go, which adds the WayBack kept there.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ItemWayManager::Way;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"bgBox/Btn_Quit", press(&Panel::Close)},
        {"bgBox/Title", label("GainWay_Title")},
        {"bgBox/Icon", itemCells([this] { return List{item()}; })},
        {"bgBox/Name", says([this] { return ItemDisplay::itemName(sought_.itemId, item().quality); })},
        {"bgBox/None", label("GainWay_None"), showsWhile([this] { return ways_.empty(); })},
        {"bgBox/Ways", copies(
                           "bgBox/Ways/Way", [this] { return ways_; }, &Panel::drawWay)},
    };
  }
  void enable() override {
    // A Way carries its lock as it was when waysTo built it, so a newly opened function needs a
    // new list and not just a redraw.
    on(GuideManager::opened, [this] {
      findWays();
      redraw();
    });
    findWays();
  }
  void findWays() { ways_ = ItemWayManager::waysTo(sought_.itemId); }
  ItemCellData item() const {
    ItemCellData item{.m_itemId = sought_.itemId, .m_noWay = true};  // its tip needn't lead here again
    // 0 means that no particular quality was asked for, so the cell keeps its default.
    if (sought_.quality) item.quality = sought_.quality;
    if (sought_.star) item.m_star = sought_.star;
    return item;
  }
  void drawWay(Node row, const Way& way) {
    row.child("Desc").setText(way.desc);
    row.child("Lock").setText(way.unlock);
    Node button = row.child("Btn_Go");
    button.setActive(!way.isLocked);
    button.child("Text").setText(
        way.buttonText.empty() ? ScriptCallHost::phrase("GainWay_Go") : way.buttonText);
    // Captured by value, because findWays replaces the list while the button can still be pressed.
    button.onPress([way] { ItemWayManager::go(way); });
  }

  ItemWayManager::SoughtItem sought_;
  List<Way> ways_;

 public:
  void Show(const ItemWayManager::SoughtItem& sought) {
    sought_ = sought;
    findWays();
  }
};

}  // namespace

SCREEN(ItemWayManager::GainWayPanel, Panel)

}  // namespace layer
