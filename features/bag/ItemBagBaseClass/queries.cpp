/*
 * Answers questions about what lies in the bags: lists by type or use, sorted lists for display,
 * counts, and single stacks to use first. Most lists come from those(), which filters one bag by
 * item id, and some then go through SortInBag() or sortByQuality(). The lists are copies, so
 * sorting them leaves the bag as it is. Other queries read the setup tables, the VIP functions, or
 * the bags of equipment and fashion.
 */
#include "config/ItemCodes.h"
#include "config/indices.h"
#include "core/helper.h"
#include "features/artifacts/ArtiBagBaseScript.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/equipment/EquipBagBaseScript.h"
#include "features/equipment/EquipManager.h"
#include "features/equipment/FashionBagBaseScript.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VipManager.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "schema/BuffShowManager.h"
#include "schema/Host.h"

namespace ItemBagBaseClass {
namespace {

constexpr int64_t hostTimeCards = 39;  // the detailed type
constexpr int64_t vipCells = 29;       // the VIP function
constexpr int64_t expPotions[] = {1104000, 1100037, 1100038, 1100088};

// Keeps the order of the bag. The test sees only the item id, so stacks of the same item are kept
// or left out together.
template <class Is>
List<BagItemRecord> those(int64_t bag, Is is) {
  List<BagItemRecord> items;
  for (const auto& item : GetItemList(bag))
    if (is(item.m_cfg_id)) items.push_back(item);
  return items;
}

// Lowest quality first. The sort is stable, so items of equal quality keep the order they came in.
void sortByQuality(List<BagItemRecord>& items) {
  std::ranges::stable_sort(
      items, {}, [](auto& item) { return ScriptCallHost::GetItemPinzhi(item.m_cfg_id); });
}

// An item without a row in ItemData counts as one that can be sold.
bool canBeSold(int64_t itemId) {
  auto row = ItemData.Get(itemId);
  return !row || row->Operate == 0 || row->Operate == 1;
}

}  // namespace

// Walks down from the player's level to the nearest one that gives cells. At level 5, if 4 and 5
// give none and 3 gives 20, the result is level 3 with 20. Empty if no level down to 1 gives
// cells.
std::optional<VipCells> CurVIPUnlockBag() {
  for (int64_t level = VipManager::GetVipLv(); level > 0; --level)
    if (int64_t cells = VipManager::GetVipFunData(vipCells, level); cells > 0) return VipCells{level, cells};
  return {};
}
// The first higher level that gives more cells than now; levels that give the same number are
// passed over. Empty if there is no such level.
std::optional<VipCells> NextUnlockBagVipLevel() {
  int64_t now = VipManager::GetVipFunData(vipCells);
  for (int64_t level = VipManager::GetVipLv() + 1; level <= VipManager::GetMaxVipLv(); ++level)
    if (int64_t cells = VipManager::GetVipFunData(vipCells, level); cells > now)
      return VipCells{level, cells};
  return {};
}

// What has no rank stands first, then the highest rank.
void SortInBag(List<BagItemRecord>& items) {
  struct Ranked {
    bool hasRank;
    int64_t rank;
    BagItemRecord item;
  };
  // The ranks are gathered first, so that the table is read once for each item and not at each
  // comparison.
  std::vector<Ranked> all;
  all.reserve(static_cast<size_t>(items.size()));
  for (const auto& item : items) {
    auto row = ItemData.Get(item.m_cfg_id);
    int64_t rank = row ? row->BagRank : 0;
    // False sorts before true, and the negated rank turns the order round: ranks 5, 0 and 9 end up
    // as 0, 9, 5.
    all.push_back({rank != 0, -rank, item});
  }
  // The item's own id settles equal ranks, so the order doesn't change from one call to the next.
  std::ranges::sort(
      all, {}, [](const Ranked& one) { return std::tuple(one.hasRank, one.rank, one.item.m_id); });
  std::ranges::transform(all, items.begin(), &Ranked::item);
}

// With forSell, pieces that canBeSold() refuses are left out.
List<BagItemRecord> GetAllEquip(int64_t bag, bool forSell) {
  auto items = those(bag, [=](int64_t itemId) {
    int64_t type = ScriptCallHost::GetItemType(itemId);
    return (type == ItemType::equipment || type == ItemType::lordRing) && (!forSell || canBeSold(itemId));
  });
  SortInBag(items);
  return items;
}

// A detailed type of 0 lets everything through.
List<BagItemRecord> GetItemListDetailedType(int64_t bag, int64_t detailedType) {
  return those(bag, [=](int64_t itemId) {
    return detailedType == 0 || ScriptCallHost::GetItemDetailedType(itemId) == detailedType;
  });
}

List<BagItemRecord> GetItemListUseType(int64_t bag, int64_t useType) {
  return those(bag, [=](int64_t itemId) { return ScriptCallHost::GetItemUseType(itemId) == useType; });
}
List<BagItemRecord> GetAllItemByItemType(int64_t bag, int64_t itemType) {
  return those(bag, [=](int64_t itemId) { return ScriptCallHost::GetItemType(itemId) == itemType; });
}
List<BagItemRecord> GetAllUseItem(int64_t bag) {
  auto items = those(bag, [](int64_t itemId) {
    return ScriptCallHost::GetItemType(itemId) == ItemType::usable &&
           ScriptCallHost::GetItemUseType(itemId) > 0;
  });
  SortInBag(items);
  return items;
}
List<BagItemRecord> GetAllCanSellItem(int64_t bag) {
  auto items = those(bag, canBeSold);
  SortInBag(items);
  return items;
}

List<BagItemRecord> FindGemList(int64_t part) {
  return those(BagType::Gem, [=](int64_t itemId) {
    return ScriptCallHost::GetItemType(itemId) == ItemType::gem &&
           ScriptCallHost::GetItemDetailedType(itemId) == part;
  });
}
// One stack for each kind of gem, the first in the order of the bag. Its amount is that of this
// stack alone, not the total of the kind.
List<BagItemRecord> FindGem(int64_t part) {
  List<BagItemRecord> each;
  for (const auto& gem : FindGemList(part))
    if (std::ranges::find(each, gem.m_cfg_id, &BagItemRecord::m_cfg_id) == each.end()) each.push_back(gem);
  return each;
}

// Empty means that there is no such item, which is not the same as false for one that isn't bound.
std::optional<bool> CheckItemIsLock(int64_t id) {
  auto item = GetItemData(id);
  return item ? std::optional(item->m_bind == 1) : std::nullopt;
}
// Bound stacks are used up before others, and small ones before large ones. Of a bound 30, an
// unbound 2 and a bound 5, the bound 5 is taken. 0 if there is no stack.
int64_t GetFirstUseItemId64(int64_t itemId) {
  auto stacks = GetItemDataByCfgId(itemId);
  auto first = std::ranges::min_element(
      stacks, {}, [](auto& stack) { return std::pair(stack.m_bind != 1, stack.m_amount); });
  return first == stacks.end() ? 0 : first->m_id;
}

int64_t GetEquipCount(int64_t itemId) { return EquipBagBaseScript::GetEquipDataByCfgid(itemId).size(); }
// Counts the pieces of this kind that are neither worn nor on a fetter, without exceptId.
int64_t GetNewEquipCount(int64_t itemId, int64_t exceptId) {
  return std::ranges::count_if(EquipBagBaseScript::GetEquipDataByCfgid(itemId), [=](auto& piece) {
    int64_t id = piece.m_equipmentID;
    return id != exceptId && !EquipBagBaseScript::isEquipBody(id) && !EquipBagBaseScript::isOnFetter(id);
  });
}

void SortEquipForChat(List<BagItemRecord>& items) {
  // Everything falls, since the comparison is reversed: items with equipment data come first, by
  // character, star, order and item id, and the rest follow by their own id. The zeros only give
  // both tuples the same shape.
  std::ranges::sort(items, std::greater(), [](const BagItemRecord& item) {
    auto piece = EquipManager::GetEquipData(item.m_id);
    return piece ? std::tuple(
                       true, piece->m_character, piece->m_star, EquipManager::GetEquipOrder(item.m_cfg_id),
                       item.m_cfg_id)
                 : std::tuple(false, item.m_id, int64_t{0}, int64_t{0}, int64_t{0});
  });
}
// The earlier a type stands in the setting, the heavier it is: with 4, 2, 7 in the row, 4 weighs
// 3, 7 weighs 1, and a type that isn't listed weighs 0.
int64_t GetItemSortWeight(int64_t useType) {
  const auto& order = ScriptCallHost::GetGlobalSetupTextParam2("BagOder");
  return order.empty() ? 0 : order[0].end() - std::ranges::find(order[0], useType);
}
int64_t GetBagBaseCount() { return ScriptCallHost::GetGlobalSetupTextParam2ByIndexIJ("BagNumLimit", 0, 0); }

// Takes unbound items that have a price type, except those for which the artifact bag knows a
// battle position.
List<BagItemRecord> GetUnBindItemList() {
  List<BagItemRecord> items;
  for (const auto& [number, bag] : GetInBagItems())
    for (const auto& item : *bag)
      if (auto row = ItemData.Get(item.m_cfg_id); item.m_bind == 0 && row && !row->PriceType.empty() &&
                                                  !ArtiBagBaseScript::GetBattleIndexAndPos(item.m_id))
        items.push_back(item);
  return items;
}
// The quality has to be above the limit, not just equal to it. Missing and expired items give
// false.
bool IsSeniorItem(int64_t id) {
  auto item = GetItemData(id);
  return item && !IsTimeOut(*item) &&
         ScriptCallHost::GetItemPinzhi(item->m_cfg_id) > ScriptCallHost::GetGlobalSetupParam("SellWarning");
}
// Points to the row in the setup table instead of copying it. Null if the item has none.
Found<List<int64_t>> GetSpecialSaleItem(int64_t itemId) {
  for (const auto& entry : ScriptCallHost::GetGlobalSetupTextParam2("SpecialSale"))
    if (!entry.empty() && entry[0] == itemId) return &entry;
  return nullptr;
}

// The stack found is the one that GetFirstUseItemId64() would use first.
Found<BagItemRecord> GetFashionFragment(int64_t fragmentId) {
  return GetItemData(GetFirstUseItemId64(fragmentId));
}
bool FFragmenCanActive(int64_t fragmentId) {
  // Without the check for a stack, a needed number of 0 would pass with nothing in the bag.
  return GetFashionFragment(fragmentId) &&
         GetItemCount(fragmentId) >= ScriptCallHost::GetItemUseParam2(fragmentId);
}
std::map<int64_t, int64_t> GetSuitIDandNum() {
  std::map<int64_t, int64_t> suits;
  // Gives 0 for things of other careers, and the loops below skip those.
  auto suitOf = [career = PlayerInfo::me().career](int64_t itemId) {
    return ScriptCallHost::GetItemUseParam1(itemId) == career ? ScriptCallHost::GetItemUseParam3(itemId) : 0;
  };
  for (const auto& [id, fashion] : FashionBagBaseScript::GetAllList())
    if (int64_t suit = suitOf(fashion.m_cfgID)) ++suits[suit];
  // try_emplace leaves the counts from above alone. With two owned pieces of suit 7, and 7 and 9
  // in the table, the result is 7 with 2 and 9 with 1.
  for (int64_t itemId : ConfigSplit::fashions().FashionData)
    if (int64_t suit = suitOf(itemId)) suits.try_emplace(suit, 1);
  return suits;
}

List<BagItemRecord> GetExpHostTime() {
  auto items = those(BagType::BagNormal, [](int64_t itemId) {
    return ScriptCallHost::GetItemType(itemId) == ItemType::usable &&
           ScriptCallHost::GetItemDetailedType(itemId) == hostTimeCards;
  });
  sortByQuality(items);
  return items;
}

// One stack at most for each kind of potion, lowest quality first.
List<BagItemRecord> GetAddExpItem() {
  List<BagItemRecord> items;
  for (int64_t potion : expPotions)
    if (auto stacks = GetItemDataByCfgId(potion); !stacks.empty()) items.push_back(stacks[0]);
  sortByQuality(items);
  return items;
}

// Despite the name it gives a number: the first description parameter of the buff, if one of the
// potions leads to it. Empty for other buffs and for those without parameters.
std::optional<int64_t> IsExpBuff(int64_t buffId) {
  for (int64_t potion : expPotions)
    if (auto buff = BuffBaseData.Get(buffId);
        buff && ScriptCallHost::GetItemUseParam1(potion) == buffId && !buff->Desc_Para.empty())
      return buff->Desc_Para[0];
  return {};
}

}  // namespace ItemBagBaseClass
