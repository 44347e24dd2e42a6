/*
 * Compares one system of two players: their values, and the items in its places, the other
 * player's on the left and one's own on the right. Show() stores the system, which the controls
 * read when they draw, then loads the prefab for the places and hands both lists to PlacesPage.
 * That sorts them and redraws its rows, a pair of places in each.
 */
#include "core/print.h"
#include "features/people/ComparisonHeading.h"
#include "features/people/ViewPlayerManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace ViewPlayerManager;
using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

// The items that both players have in the places of a system, side by side.
class PlacesPage final : public Page {
 public:
  using Places = List<msg::SystemPlace>;
  using Page::Page;

  void show(Places other, Places own) {
    // Rows pair the lists by index, so both are sorted by m_pos first: 3, 1, 2 and 2, 3, 1 both
    // become 1, 2, 3. The lists come by value, so sorting leaves the caller's message as it was.
    std::ranges::sort(other, {}, &msg::SystemPlace::m_pos);
    std::ranges::sort(own, {}, &msg::SystemPlace::m_pos);
    other_ = std::move(other);
    own_ = std::move(own);
    redraw();
  }

 private:
  Controls controls() override {
    return {
        {"Slots", arrows(),
         rows(
             [this] { return int64_t(std::max(other_.size(), own_.size())); },
             [this](Node row, int64_t index) {
               draw(row.child("Left"), other_, index, wayBack());
               draw(row.child("Right"), own_, index, wayBack());
             })}};
  }
  static void draw(Node half, const Places& places, int64_t index, const WayBack& way) {
    // There are as many rows as the longer list needs. Past the end of the shorter one an empty
    // SystemPlace stands in, so that half is still drawn.
    const msg::SystemPlace place = index < int64_t(places.size()) ? places[index] : msg::SystemPlace{};
    // An open place with an item shows its name and level, an open one without shows a note, and a
    // closed one shows the lock, whatever its m_id.
    const bool isFilled = place.m_open && place.m_id;
    Node icon = half.child("Icon");
    // Rows may be drawn again for another system; without this a place that is now empty would
    // keep the old icon.
    clearCells(icon);
    if (isFilled) {
      const ItemCellData item{.m_itemId = place.m_id};
      Tips::reg(ItemDisplay::showItem(icon, item).frame, item, way);
    }
    half.child("Lock").setActive(!place.m_open);
    half.child("Note").setText(
        isFilled ? std::string() : phrase(place.m_open ? "AutoExport2124" : "UNOPENED"));
    half.child("Name").setText(isFilled ? ItemDisplay::itemName(place.m_id) : std::string());
    half.child("Level").setText(isFilled ? phrase("AutoExport2125", place.m_level) : std::string());
  }

  Places other_, own_;
};

// Compares one system in detail, on top of the list of all systems.
class Panel final : public PanelScript {
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  Controls controls() override {
    auto system = [this] { return systemOf(compared_.m_id).orEmpty(); };
    return {
        {"Btn_Quit", quits(quitComparison)},
        {"Btn_Return", press(&Panel::Close)},
        {"Title", says([=] { return phrase(system().name); })},
        {"SubTitle", label("ViewPlayer14")},
        {"Icon", sprite([=] { return str("Atlas53/53_ic_", system().icon); })},
        {"OtherValue", says([this] { return GetNumberString(compared_.m_other_value); })},
        {"OwnValue", says([this] { return GetNumberString(compared_.m_value); })},
        {"Btn_Jump", press([=, this] {
           // The button shows while the system is open and one's own value is the lower: 900
           // against 1200 shows it, equal values don't. Without a jumpId the press does nothing.
           if (system().jumpId) UIJumpManager::jumpTo(system().jumpId, wayBack());
         }),
         showsWhile([=, this] { return compared_.m_value < compared_.m_other_value && system().isOpen(); })},
        {"Btn_Jump/Text", label("ViewPlayer21")},
    };
  }

  void enable() override {
    keep(covering(scene(), ComparePlayersPanel.chain, ComparePlayersModelPanel.name));
  }

  msg::ComparedSystem compared_;
  ComparisonHeading other_{*this, "Left", true}, own_{*this, "Right", false};
  std::optional<PlacesPage> places_;  // it has a prefab of its own, which loads once something shows

 public:
  void Show(const msg::ComparedSystem& compared) {
    compared_ = compared;
    constexpr std::string_view prefab = "ContrastPagingRunePanel";
    // Has to come before PlacesPage is made, which works on this prefab. If it can't load, the
    // panel closes.
    if (!Prefabs::loadOnce(root(), prefab, prefab)) {
      printError("ContrastPagingRunePanel 预制加载失败");
      return Close();
    }
    // Made at the first Show() and kept: later calls just give it new lists.
    if (!places_) places_.emplace(*this, prefab).turnOn(true);
    places_->show(compared.m_playerInfo.m_other, compared.m_playerInfo.m_self);
  }
};

}  // namespace

SCREEN(ComparePlayersDetailPanel, Panel)

}  // namespace layer
