/*
 * Reads the bags and the item tables and answers with copies, so that callers can sort and keep
 * what they get while the bags stay untouched. Most of the lists here come from one filter over a
 * single bag that sees only the item id; a few are then put in the order of the bag or of quality.
 * Besides lists, it works out the cells that a VIP level gives, sort keys for other screens and
 * the experience bonus of the buffs now running.
 */
#include "config/ItemType.h"
#include "config/indices.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "host/Buffs.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "schema/BuffShowManager.h"
#include "schema/Host.h"
#include "shared/artifacts/ArtifactManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/OlderFashions.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"

namespace layer::ItemBags {
namespace {

constexpr int64_t offlineTimeCardType = 39;  // a detailed type of items
constexpr int64_t cellsVipFunction = 29;     // the VIP function that gives cells
// Their order here decides between potions of equal quality, because experiencePotions() sorts
// stably.
constexpr int64_t expPotions[] = {1104000, 1100037, 1100038, 1100088};

// The test gets the item id alone, so conditions on a single stack, such as whether it is bound,
// need a loop of their own, as in tradableItems().
template <class Is>
List<BagItemRecord> itemsWhere(int64_t bag, Is is) {
  List<BagItemRecord> items;
  for (const auto& item : itemsIn(bag))
    if (is(item.m_cfg_id)) items.push_back(item);
  return items;
}

// Lowest quality first; items of equal quality keep the order they came in.
void sortByQuality(List<BagItemRecord>& items) {
  std::ranges::stable_sort(
      items, {}, [](auto& item) { return ScriptCallHost::GetItemPinzhi(item.m_cfg_id); });
}

}  // namespace

// The level in force may give no cells itself, so the search goes down to the nearest level that
// does. With level 5 in force and cells only at levels 1 and 3, the answer is level 3. Empty at
// level 0.
std::optional<VipCells> cellsOfVip() {
  for (int64_t level = VipManager::levelInForce(); level > 0; --level)
    if (int64_t cells = VipManager::valueOf(cellsVipFunction, level); cells > 0)
      return VipCells{level, cells};
  return {};
}
std::optional<VipCells> cellsOfNextVip() {
  auto next = VipManager::nextBetterLevel(cellsVipFunction);
  return next ? std::optional(VipCells{next->vipLevel, next->value}) : std::nullopt;
}

// Items without a rank (BagRank) stand first, then those of the highest rank.
void sortAsInBag(List<BagItemRecord>& items) {
  // The members form an ascending sort key: false stands before true, and the rank is stored
  // negated so that the highest comes first. Ranks 0, 5 and 9 become (false, 0), (true, -5),
  // (true, -9) and end up as 0, 9, 5. The stack id settles ties, so the order is the same each
  // time.
  struct Ranked {
    bool hasRank;
    int64_t rank;
    BagItemRecord item;
  };
  std::vector<Ranked> all;
  all.reserve(static_cast<size_t>(items.size()));
  for (const auto& item : items) {
    auto row = ItemData.Get(item.m_cfg_id);
    int64_t rank = row ? row->BagRank : 0;
    all.push_back({rank != 0, -rank, item});
  }
  std::ranges::sort(
      all, {}, [](const Ranked& one) { return std::tuple(one.hasRank, one.rank, one.item.m_id); });
  std::ranges::transform(all, items.begin(), &Ranked::item);
}

// The earlier a use type stands in the first list of the setting, the greater its weight: in a
// list of four the first weighs 4 and the last 1. A type that isn't listed weighs 0.
int64_t sortWeight(int64_t useType) {
  const auto& orders = ScriptCallHost::GetGlobalSetupTextParam2("BagOder");
  if (orders.empty()) return 0;
  const auto place = std::ranges::find(orders[0], useType);
  return orders[0].end() - place;
}
// Compares character, star, order and item id, in this sequence. A stack without a piece loses to
// one with a piece, and two without are compared by stack id. Equal stacks aren't better than each
// other, so this can serve as a sort order.
bool isBetterPiece(const BagItemRecord& one, const BagItemRecord& next) {
  auto worth = [](const BagItemRecord& item) {
    const auto piece = EquipManager::pieceOf(item.m_id);
    const int64_t itemId = item.m_cfg_id;
    if (!piece) return std::tuple(false, item.m_id, int64_t{}, int64_t{}, int64_t{});
    return std::tuple(true, piece->m_character, piece->m_star, EquipManager::orderOf(itemId), itemId);
  };
  return worth(one) > worth(next);
}

List<BagItemRecord> equipmentInBag() {
  auto items = itemsWhere(BagType::BagNormal, [](int64_t itemId) {
    int64_t type = ScriptCallHost::GetItemType(itemId);
    return type == ItemType::equipment || type == ItemType::lordRing;
  });
  sortAsInBag(items);
  return items;
}

// A detailed type of 0 takes the whole bag.
List<BagItemRecord> itemsOfDetailedType(int64_t bag, int64_t detailedType) {
  return itemsWhere(bag, [=](int64_t itemId) {
    return detailedType == 0 || ScriptCallHost::GetItemDetailedType(itemId) == detailedType;
  });
}

List<BagItemRecord> itemsOfType(int64_t bag, int64_t itemType) {
  return itemsWhere(bag, [=](int64_t itemId) { return ScriptCallHost::GetItemType(itemId) == itemType; });
}
// Here the whole bag is asked for with an empty useType; 0 is compared like other values.
List<BagItemRecord> itemsOfUse(int64_t bag, std::optional<int64_t> useType) {
  return itemsWhere(
      bag, [=](int64_t itemId) { return !useType || ScriptCallHost::GetItemUseType(itemId) == *useType; });
}
List<BagItemRecord> usableItems(int64_t bag) {
  auto items = itemsWhere(bag, [](int64_t itemId) {
    return ScriptCallHost::GetItemType(itemId) == ItemType::usable &&
           ScriptCallHost::GetItemUseType(itemId) > 0;
  });
  sortAsInBag(items);
  return items;
}

// Looks through the counted bags, not just the normal one, and leaves out pieces that
// ArtifactManager has placed.
List<BagItemRecord> tradableItems() {
  List<BagItemRecord> items;
  for (const auto& [bag, held] : countedBags())
    for (const auto& item : *held)
      if (item.m_bind == 0 && !ArtifactManager::placeOf(item.m_id) &&
          !ItemData.Get(item.m_cfg_id).orEmpty().PriceType.empty())
        items.push_back(item);
  return items;
}

std::map<int64_t, int64_t> fashionsOfSuits() {
  std::map<int64_t, int64_t> suits;
  const int64_t career = PlayerInfo::me().career;
  for (const auto& [id, fashion] : OlderFashions::allFashions())
    if (const ItemRow& item = ItemData.Get(fashion.m_cfgID).orEmpty();
        item.UseParam1 == career && item.UseParam3)
      ++suits[item.UseParam3];
  // Suits counted above keep their number, since try_emplace() doesn't overwrite: a suit with 3
  // fashions stays at 3, and one known only from this index gets 1.
  if (const auto all = lookUp(ConfigIndex::fashions().suitsByCareer, career))
    for (const auto& [suit, parts] : *all) suits.try_emplace(suit, 1);
  return suits;
}

// Empty means that there is no such stack, which callers must tell apart from false.
std::optional<bool> isBound(int64_t id) {
  auto item = findStack(id);
  return item ? std::optional(item->m_bind == 1) : std::nullopt;
}

List<BagItemRecord> offlineTimeCards() {
  auto items = itemsWhere(BagType::BagNormal, [](int64_t itemId) {
    return ScriptCallHost::GetItemType(itemId) == ItemType::usable &&
           ScriptCallHost::GetItemDetailedType(itemId) == offlineTimeCardType;
  });
  sortByQuality(items);
  return items;
}

// At most one stack for each potion, the first that usableStacks() gives.
List<BagItemRecord> experiencePotions() {
  List<BagItemRecord> items;
  for (int64_t potion : expPotions)
    if (auto stacks = usableStacks(potion); !stacks.empty()) items.push_back(stacks[0]);
  sortByQuality(items);
  return items;
}

// A buff counts only if one of the potions above gives it; for others the answer is empty.
std::optional<int64_t> experienceOfBuff(int64_t buffId) {
  for (int64_t potion : expPotions)
    if (auto buff = BuffBaseData.Get(buffId);
        buff && ScriptCallHost::GetItemUseParam1(potion) == buffId && !buff->Desc_Para.empty())
      return buff->Desc_Para[0];
  return {};
}
// The bonuses aren't added up: buffs of 50 and 100 give 100.
int64_t experienceAdded() {
  int64_t best = 0;
  for (const Buff& buff : LocalPlayer::buffs())
    best = std::max(best, experienceOfBuff(buff.m_buffId).value_or(0));
  return best;
}

}  // namespace layer::ItemBags
