/*
 * Provides four bag screens, their tabs in the bag's main screen and the menu button that opens
 * it. The screens share one base class, which gathers the items of its bags, sorts and draws them,
 * and answers a press with tips and a list of buttons. A derived screen picks the bags and adds
 * the buttons that move or sell an item. The item list is a copy, renewed when the bags change, so
 * a press looks its stack up again by id before doing anything.
 */
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "screens/VisitListener.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/bag/ItemUse.h"
#include "shared/bag/selling.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace ItemBags;
using ScriptCallHost::phrase;

namespace {

// Shows the items in some bags, sorted. A press on an item tells what it is and what can be done with it.
class BagPanel : public PanelScript, public VisitListener {
 protected:
  // `cells` is the key of a text that tells how full the first bag is. With it, the
  // player can also sort that bag.
  explicit BagPanel(List<int64_t> bags, std::string_view cells = {})
      : bags_(std::move(bags)), cells_(cells) {}

  // The controls for fullness and sorting are added only if a text key was given, so the screens
  // of hunts and collections have just the grid.
  Controls controls() override {
    Controls all{{"Grid", rows([this] { return items_.size(); }, &BagPanel::draw)}};
    if (!cells_.empty()) std::ranges::move(controlsOfWholeBag(), std::back_inserter(all));
    return all;
  }
  // These speak of the first bag only, even if the grid shows several, so the bag that has cells
  // to count must come first in the list.
  Controls controlsOfWholeBag() {
    return {
        {"Cells", says([this] { return phrase(cells_, itemsIn(bags_[0]).size(), unlockedCells(bags_[0])); })},
        {"VipCells", says([] { return vipText("PlayerItemBagPanel_VipCells", cellsOfVip()); })},
        {"NextVipCells", says([] { return vipText("PlayerItemBagPanel_NextVip", cellsOfNextVip()); })},
        {"Btn_Sort", label("PlayerItemBagPanel_Sort"), press([this] { mergeStacks(bags_[0]); })},
    };
  }
  // Renews at once as well as on the event, since the bags may have changed while the screen was
  // closed.
  void enable() override {
    on(itemsChanged, &BagPanel::renew);
    renew();
  }
  // Leaving the screen counts as having seen everything, including items that were never pressed.
  void gone() override { markAllSeen(); }

  // Called by show() right after the stack was found, so an override may rely on the id being in a
  // bag.
  virtual void addMove(List<TipsButton>& buttons, int64_t id) = 0;

 private:
  // Gives an empty text where there is no VIP level to tell about.
  static std::string vipText(std::string_view key, const std::optional<VipCells>& vip) {
    return vip ? phrase(key, vip->vipLevel, vip->cells) : std::string();
  }
  void renew() {
    items_.clear();
    for (int64_t bag : bags_)
      for (const BagItemRecord& item : itemsIn(bag)) items_.push_back(item);
    // The stacks were collected bag by bag; sorting afterwards mixes them into one order for the
    // whole grid.
    sortAsInBag(items_);
    redraw();
  }
  void draw(Node row, int64_t index) {
    const BagItemRecord& item = items_[index];
    clearCells(row.child("Icon"));
    ItemDisplay::showItem(row.child("Icon"), ItemDisplay::cell(item));
    row.setRedPoint(isNew(item.m_id));
    // The handler keeps the stack's id and not the index, because a renewal can put another item
    // in this row.
    row.onPress(whileHere([this, id = item.m_id] { show(id); }));
  }
  // Builds the buttons in a fixed order: wearing, splitting, then the moves of the derived screen.
  // The stack may have gone since the row was drawn, in which case nothing opens.
  void show(int64_t id) {
    auto item = findStack(id);
    if (!item) return;
    markSeen(id);
    List<TipsButton> buttons;
    // Features say through ItemUse how their items are put on. Each declaration that has such a
    // call and the same item type adds a button, so two declarations for one type would give two
    // buttons. An item that has been put away must be taken out first and gets none.
    for (const ItemUse* use : ItemUse::all())
      if (use->definition.wear && use->definition.itemType == ScriptCallHost::GetItemType(item->m_cfg_id) &&
          !isPutAway(id))
        buttons.push_back({phrase("EquipPanel_Wear"), [wear = use->definition.wear, id] { wear(id); }});
    // Splitting needs at least two items, and is offered only on the screens that count their
    // cells.
    if (item->m_amount > 1 && !cells_.empty())
      buttons.push_back({phrase("SplitItemPanel_Split"), [id] { SplitItemPanel.Open({id}); }});
    addMove(buttons, id);
    Tips::showTips(ItemDisplay::cell(*item), wayFromBag(), buttons);
    // Drawn again because markSeen() above has changed what isNew() tells the row.
    redraw();
  }

  const List<int64_t> bags_;
  const std::string_view cells_;
  List<BagItemRecord> items_;
};

// The ordinary bag: BagNormal comes first, so the cell count, sorting and the VIP texts concern
// that one, while the other bags only add their items to the grid.
struct Bag final : BagPanel {
  Bag()
      : BagPanel(
            {BagType::BagNormal, BagType::UseItemBag, BagType::BagFragment, BagType::BagSuit, BagType::Gem,
             BagType::Ring},
            "PlayerItemBagPanel_Cells") {}
  Controls controls() override {
    Controls all = BagPanel::controls();
    all.push_back({"Btn_Sell", label("SellItemPanel_Sell"), press([] { openSelling(); })});
    return all;
  }
  // Storing is offered for every item here. Collecting needs a piece of equipment and a collection
  // that has room set up at all, and selling depends on isSellable(), which also refuses what
  // somebody wears.
  void addMove(List<TipsButton>& buttons, int64_t id) override {
    buttons.push_back({phrase("PlayerItemBagPanel_Store"), [id] { moveToBag(id, BagType::BagStore); }});
    if (EquipManager::isEquip(id) && room(BagType::Collection).capacity > 0)
      buttons.push_back(
          {phrase("CollectionsBagPanel_Collect"), [id] { moveToBag(id, BagType::Collection); }});
    if (isSellable(*findStack(id))) buttons.push_back({phrase("SellItemPanel_Sell"), [id] { sell(id); }});
  }
};
struct Store final : BagPanel {
  Store() : BagPanel({BagType::BagStore}, "StoreBagPanel_Cells") {}
  void addMove(List<TipsButton>& buttons, int64_t id) override {
    buttons.push_back({phrase("StoreBagPanel_Take"), [id] { takeOut(id); }});
  }
};

// The bags of treasure hunts, and those of the player's collection. Relics can't be taken out.
constexpr int64_t relicsBag = 63;
// These lists serve both the screens and the conditions of their tabs, so a bag added here appears
// in both.
const List<int64_t> huntBags{50, 51, 52, 53, 54, 55, 57, 58}, collectionBags{BagType::Collection, relicsBag};

struct Further : BagPanel {
  explicit Further(List<int64_t> bags) : BagPanel(std::move(bags)) {}
  void addMove(List<TipsButton>& buttons, int64_t id) override {
    // The bag is looked up for the single item, since the collection screen mixes relics with
    // items that can be taken out.
    if (bagOf(id) != relicsBag) buttons.push_back({phrase("StoreBagPanel_Take"), [id] { takeOut(id); }});
  }
};
struct Hunts final : Further {
  Hunts() : Further(huntBags) {}
};
struct Collections final : Further {
  Collections() : Further(collectionBags) {}
};
const Screen<> HuntsBagPanel{.path = "ui/PlayerEquip/HuntsBagPanel", .chain = 105};
const Screen<> CollectionsBagPanel{.path = "ui/PlayerEquip/CollectionsBagPanel", .chain = 105};

// One item in any of the bags is enough, so the collection tab shows even if it holds nothing but
// relics.
bool hasItems(const List<int64_t>& bags) {
  return std::ranges::any_of(bags, [](int64_t bag) { return !itemsIn(bag).empty(); });
}
const FeatureTab huntsTab{
    BagMainPanel,
    5,
    {.name = "HuntsBagPanel_Title",
     .show = [] { HuntsBagPanel.Open(); },
     .hide = [] { HuntsBagPanel.Close(); },
     .shows = [] { return hasItems(huntBags); }}};
const FeatureTab collectionsTab{
    BagMainPanel,
    6,
    {.name = "CollectionsBagPanel_Title",
     .show = [] { CollectionsBagPanel.Open(); },
     .hide = [] { CollectionsBagPanel.Close(); },
     .shows = [] { return hasItems(collectionBags); }}};

// This tab and the store have no condition of their own, unlike those of hunts and collections,
// which hide when empty.
const FeatureTab bag{
    BagMainPanel,
    1,
    {.name = "PlayerItemBagPanel_Title",
     .show = [] { PlayerItemBagPanel.Open(); },
     .hide = [] { PlayerItemBagPanel.Close(); }}};
const FeatureTab store{
    BagMainPanel,
    2,
    {.name = "StoreBagPanel_Title",
     .show = [] { StoreBagPanel.Open(); },
     .hide = [] { StoreBagPanel.Close(); }}};

const MainMenuEntry entry{
    {.name = "BagBtn",
     .area = MainMenuEntry::bottom,
     .press = [] { BagMainPanel.Open(); },
     .textKey = "PlayerItemBagPanel_Title",
     .drawn = MainMenuManager::setBagButton}};

}  // namespace

SCREEN(PlayerItemBagPanel, Bag)
SCREEN(StoreBagPanel, Store)
SCREEN(HuntsBagPanel, Hunts)
SCREEN(CollectionsBagPanel, Collections)

}  // namespace layer
