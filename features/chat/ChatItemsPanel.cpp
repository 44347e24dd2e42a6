/*
 * Lists what the player owns, so that a link to it can be put into a chat message. The outer tabs
 * part equipment from stored items, and the inner ones part the kinds of equipment, each with a
 * function that gathers its list. All of these give the same Piece, so drawItem() needn't know
 * where an entry comes from. A press hands over the link together with the tab it was picked on,
 * and the next opening uses that to choose its tabs.
 */
#include "core/recordText.h"
#include "features/chat/ChatQuickInputPages.h"
#include "features/souls/RuneManager.h"
#include "features/souls/SoulManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/LordRingManager.h"
#include "shared/growth/Growth/SpiritGear.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace ChatManager;
using msg::BagItemRecord;
using ScriptCallHost::phrase;

namespace {

// The link is made along with the cell, so a press only has to pass it on.
struct Piece {
  ItemCellData cell;
  ChatLink link;
  bool isWorn = false;
};

// A piece that EquipManager knows gets that manager's own link, with character and star. For
// anything else the item's record itself is written out as text. The caller says whether it is
// worn, as that depends on the list it comes from.
Piece offeredPiece(const BagItemRecord& item, bool isWorn) {
  if (auto piece = EquipManager::pieceOf(item.m_id))
    return {
        ItemDisplay::cell(*piece),
        itemLink(
            piece->m_equid, piece->m_cfg_id, EquipManager::chatLink(piece->m_equid), piece->m_character,
            piece->m_star),
        isWorn};
  // A quality of 0 means that the item is no ring, and its link then leaves the quality out
  // instead of carrying a 0.
  const int64_t ring = LordRingManager::ringQuality(item.m_cfg_id);
  return {
      ItemDisplay::cell(item),
      itemLink(
          item.m_id, item.m_cfg_id, normalizedText(BagItemRecord::shape, &item, "return "),
          ring ? std::optional(ring) : std::nullopt),
      isWorn};
}

// The player's rings, the last one first, then the worn equipment, then what lies in the bag.
List<Piece> ringsAndEquipment() {
  // Worn rings and those in the bag are sorted as one list, so where a ring came from is lost and
  // isWorn() has to be asked for each of them afterwards.
  List<BagItemRecord> rings = LordRingManager::wornRings();
  for (const auto& ring : ItemBags::itemsIn(BagType::Ring)) rings.push_back(ring);
  LordRingManager::sortRings(rings);
  List<Piece> all;
  for (const auto& ring : std::views::reverse(rings))
    all.push_back(offeredPiece(ring, LordRingManager::isWorn(ring.m_id)));
  List<BagItemRecord> worn;
  // A place on the body can be empty, with an m_equid of 0, and is then passed over, as is a piece
  // for which no held item is found.
  for (const auto& place : EquipManager::onBody())
    if (auto item = EquipManager::heldItem(place.m_equid); place.m_equid && item) worn.push_back(*item);
  ItemBags::sortAsInBag(worn);
  for (const auto& item : worn) all.push_back(offeredPiece(item, true));
  for (const auto& item : ItemBags::equipmentInBag())
    all.push_back(offeredPiece(item, LordRingManager::isWorn(item.m_id)));
  return all;
}

template <WhatGrows kind>
List<Piece> gear() {
  List<SpiritGear::Piece> all = gearOf(kind).stored();
  for (const auto& worn : gearOf(kind).worn()) all.push_back(worn);
  // Sorts downwards by the whole tuple: worn pieces come first, then the higher quality, then the
  // higher m_cfg_id. A worn piece of quality 3 thus stands before a stored one of quality 5.
  std::ranges::sort(all, std::greater(), [](const SpiritGear::Piece& piece) {
    return std::tuple(piece.m_isEquipOn, piece.m_quality, piece.m_cfg_id);
  });
  List<Piece> offers;
  for (const auto& piece : all)
    offers.push_back(
        {{.m_itemId = piece.m_cfg_id, .m_id = piece.m_uid, .m_score = piece.m_score},
         itemLink(piece.m_uid, piece.m_cfg_id, normalizedText(msg::GearLinkShape, &piece, "return ")),
         piece.m_isEquipOn});
  return offers;
}
// Because the source is a template argument, each use is a function without parameters, as the
// pointer Kind::all requires. The order follows the same idea as in gear(), but the quality has to
// be looked up by m_cfg_id.
template <const SoulsOrRunes& seals>
List<Piece> sealsOf() {
  List<msg::Seal> all = seals.sorted();
  for (const auto& worn : seals.worn()) all.push_back(worn);
  std::ranges::sort(all, std::greater(), [](const msg::Seal& seal) {
    return std::tuple(seal.m_isEquipOn, ScriptCallHost::GetItemPinzhi(seal.m_cfg_id), seal.m_cfg_id);
  });
  List<Piece> offers;
  for (const auto& seal : all) {
    const msg::SealLink link{seal, seal.m_cfg_id};
    offers.push_back(
        {{.m_itemId = seal.m_cfg_id, .m_id = seal.m_uid, .m_level = seal.m_level},
         itemLink(seal.m_uid, seal.m_cfg_id, normalizedText(msg::SealLink::shape, &link, "return ")),
         seal.m_isEquipOn});
  }
  return offers;
}

List<Piece> storedItems() {
  List<BagItemRecord> items = ItemBags::itemsIn(BagType::BagStore);
  ItemBags::sortAsInBag(items);
  List<Piece> all;
  for (const auto& item : items) all.push_back(offeredPiece(item, false));
  return all;
}

class ItemsPanel final : public QuickInputPage {
  // These are the numbers of the outer tabs in the order in which awake() adds them. Number 2 is
  // the nameless tab between them.
  enum Bag : int64_t { equipment = 1, store = 3 };
  struct Kind {             // of equipment, each with a tab
    std::string_view name;  // a text's key
    List<Piece> (*all)();
  };
  // The order gives the inner tabs their numbers, from 1. The empty second entry keeps the numbers
  // of those after it in place; its `all` is null, so tab 2 must not become the current one.
  static constexpr Kind kinds[] = {
      {"goods_load", ringsAndEquipment},
      {},
      {"AutoExport674", sealsOf<RuneManager::runes>},
      {"CurrencyText_SoulValue", sealsOf<SoulManager::souls>},
      {"AutoExport675", gear<WhatGrows::Pet>},
      {"AutoExport676", gear<WhatGrows::Mount>},
      {"AutoExport677", gear<WhatGrows::Wing>}};
  static constexpr int64_t ofStore = 0;  // in place of a kind, for what was picked from the store

  Controls controls() override {
    auto on = [this](Bag bag) { return [this, bag] { return bags_.currentTab() == bag; }; };
    return {
        {"Equipment", showsWhile(on(equipment))},
        {"Equipment/List", copies("Item", &ItemsPanel::equipmentOffered, &ItemsPanel::drawItem)},
        {"Store", showsWhile(on(store))},
        {"Store/List", copies("Item", storedItems, &ItemsPanel::drawItem)},
    };
  }
  void awake() override {
    // The prefab has places for tabs that have nothing to list, and so no name: they stay hidden.
    auto add = [this](TabStrip& tabs, std::string_view name) {
      // `shows` keeps a copy of the view and not of the characters. That works because the names
      // are literals, which outlive the panel.
      tabs.addTab(
          {.name = name.empty() ? "" : phrase(name),
           .turned = [this](bool) { redraw(); },
           .shows = [name] { return !name.empty(); }});
    };
    for (auto name : {"goods_load", "", "TradeSaleChoose_BagType2"}) add(bags_, name);
    for (const Kind& kind : kinds) add(kinds_, kind.name);
    kinds_.switchTo(lastPart(items));
  }

  List<Piece> equipmentOffered() const {
    const int64_t tab = kinds_.currentTab();
    // Tab 3 reads kinds[2], the runes. A 0 means that no tab is turned on, and indexing with it
    // would reach before the array.
    return tab ? kinds[tab - 1].all() : List<Piece>();
  }
  void drawItem(Node row, const Piece& piece) {
    row.child("Name").setText(ScriptCallHost::GetItemName(piece.cell.m_itemId));
    const Node place = row.child("Cell");
    ItemDisplay::showItem(place, piece.cell);
    // A row that already has the mark comes through here even for an item that isn't worn, to hide
    // what an earlier item left. A row that has none is spared the loading.
    if (piece.isWorn || place.hasChild("EquipOnBody")) {
      const Node worn = Prefabs::loadOnce(place, "EquipOnBody", "UI/Prefabs/Communication/EquipOnBody");
      worn.setActive(piece.isWorn);
      worn.setText(phrase("SQ_text28"));
      worn.setSiblingIndex(1000);  // in front of the cell
    }
    row.onPress(whileHere([this, link = piece.link] {
      // The tab is read at the press. Picks from the store are noted as 0, which can't be mistaken
      // for a kind, since those count from 1.
      pick({items, bags_.currentTab() == store ? ofStore : kinds_.currentTab()}, input_.item, link);
    }));
  }

  TabStrip bags_{*this, "Tabs"}, kinds_{*this, "Equipment/Tabs", "Equipment/List"};

 public:
  void Show(const QuickInput& input) {
    QuickInputPage::Show(input);
    // Only ofStore leads back to the store; any other last pick belongs to a kind and opens the
    // equipment, where awake() has chosen the inner tab.
    bags_.switchTo(lastPart(items) == ofStore ? store : equipment);
  }
};

}  // namespace

SCREEN(ChatItemsPanel, ItemsPanel)

}  // namespace layer
