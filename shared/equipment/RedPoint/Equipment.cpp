#include "host/Equipment.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "host/Setup.h"
#include "schema/Host.h"
#include "schema/PropertiesCalculator.h"
#include "schema/RedPoint.h"
#include "schema/teams_base.h"
#include "shared/attributes/PropertiesCalculator.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonRequests.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/guides/GuideManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

// The red dots of the older equipment, which is worn at eight places.
namespace layer::RedPoint {
namespace {

using GuideManager::isLocked;
constexpr int64_t places = 8;

int64_t setupNumber(std::string_view key, int64_t fallback) {
  return ScriptCallHost::GetGlobalSetupParam(key, fallback);
}

// Whether the player has what a step takes. If that is equipment, only spare pieces count, and not the
// one that grows.
bool isHeld(int64_t item, int64_t count, const EquipmentRecord& piece) {
  constexpr int64_t equipment = 5;
  if (!item) return true;
  if (ItemData.Get(item).orEmpty().ItemType != equipment) return Cost{item, count}.enough();
  auto spare = OlderPieces::piecesToSpare({}, {piece.m_equipmentID});
  return std::ranges::count(spare, item, &EquipmentRecord::m_cfgID) >= count;
}
bool isHeld(const Rows& column, const EquipmentRecord& piece) {
  auto costs = allCosts(column);
  return !costs.empty() &&
         std::ranges::all_of(costs, [&](const Cost& cost) { return isHeld(cost.item, cost.count, piece); });
}

double fodderExp() {  // the experience from all pieces that strengthening could use up
  double exp = static_cast<double>(PlayerInfo::record().equipExp);
  for (const auto& piece : fodder()) exp += static_cast<double>(PropertiesCalculator::expAsFood(piece));
  return exp;
}

}  // namespace

int64_t fodderQuality() {  // only the plainest pieces while the player is in the first dungeons
  return DungeonManager::latestStoryDungeon() <= setupNumber("EquipLevel_DungeonBase_text1", 103103)
             ? 1
             : setupNumber("EquipCharExp", 2);
}
List<EquipmentRecord> fodder() {
  auto pieces = OlderPieces::piecesToSpare({.quality = 6, .level = 300, .refining = 0});
  erase_if(pieces, [most = fodderQuality()](const EquipmentRecord& piece) {
    return ItemData.Get(piece.m_cfgID).orEmpty().Character > most || !teams_baseData.Get(piece.m_level);
  });
  return pieces;
}

Strengthening strengtheningOf(const EquipmentRecord& piece) {
  auto ofPlayer = teams_baseData.Get(PlayerInfo::myLevel());
  if (ofPlayer && piece.m_level > ofPlayer->EquipLv) return {};
  auto next = EquipBreakData.Get(key(piece.m_cfgID, piece.m_break));
  if (!next) return {};
  const double money = static_cast<double>(PlayerInfo::purse().coins);
  if (piece.m_level >= next->MaxLv) {
    bool can = Cost{next->NeedItem, next->ItemNum}.enough() && money >= static_cast<double>(next->NeedMoney);
    return {can, can ? Break::possible : Break::due};
  }
  if (ofPlayer && piece.m_level >= ofPlayer->EquipLv) return {};
  auto ofPiece = teams_baseData.Get(piece.m_level);
  if (!ofPiece) return {};
  const double cost = static_cast<double>(ofPiece->EquipCons) *
                      static_cast<double>(ItemData.Get(piece.m_cfgID).orEmpty().UseParam2);
  if (cost > money) return {};
  const double exp = fodderExp();
  return {exp > 0 && cost < static_cast<double>(piece.m_exp) + exp};
}

List<Cost> potentialCosts(const EquipmentRecord& piece) {
  constexpr int64_t potential = 21, baptism = 3;
  if (isLocked(potential)) return {};
  auto most = PropertiesCalculator::mostPotential(piece);
  auto isBelow = [&](int64_t value, GrowthAttribute attribute) {
    auto found = lookUp(most, attribute);
    return found && static_cast<double>(value) < *found;
  };
  if (!isBelow(piece.m_hp, GrowthAttribute::Hp) && !isBelow(piece.m_attack, GrowthAttribute::Attack) &&
      !isBelow(piece.m_defence, GrowthAttribute::Defence))
    return {};
  auto row = PotentialData.Get(baptism);
  if (!row) return {};
  return {{row->ItemCons1, math::product(row->Num1, setupNumber("Equip_Baptize_Level", 1))}};
}
bool canRaisePotential(const EquipmentRecord& piece) {
  const auto costs = potentialCosts(piece);
  return !costs.empty() && costs[0].enough();
}

bool canRefine(const EquipmentRecord& piece) {
  constexpr int64_t refining = 47;
  if (isLocked(refining) || !EquipAmbitData.Get(key(piece.m_cfgID, piece.m_quality + 1))) return false;
  auto step = EquipAmbitData.Get(key(piece.m_cfgID, piece.m_quality));
  return step && PlayerInfo::purse().coins >= step->NeedMoney &&
         isHeld(step->NeedItem2, step->ItemNum2, piece) && isHeld(step->NeedItem1, step->ItemNum1, piece);
}

bool canRaiseStars(const EquipmentRecord& piece) {
  if (piece.m_star >= ScriptCallHost::GetEquipStarMaxStar(piece.m_cfgID)) return false;
  auto step = EquipStarData.Get(key(piece.m_cfgID, piece.m_star));
  return step && piece.m_level >= step->NeedLv && isHeld(step->NeedItem, piece);
}

bool canRaiseGrade(const EquipmentRecord& piece) {
  constexpr int64_t leastLevel = 7;
  if (ItemData.Get(piece.m_cfgID).orEmpty().EquipLevel < leastLevel ||
      piece.m_chara >= ScriptCallHost::GetEquipCharaMaxLevel(piece.m_cfgID))
    return false;
  auto step = EquipCharaData.Get(key(piece.m_cfgID, piece.m_chara));
  return step && step->NeedItem && piece.m_star >= step->NeedLv &&
         isHeld(step->NeedItem, step->ItemNum, piece);
}

bool canUpgrade(const EquipmentRecord& piece) {
  return strengtheningOf(piece).can || canRaisePotential(piece) || canRefine(piece) || canRaiseStars(piece) ||
         canRaiseGrade(piece);
}
bool canUpgradeAny() {
  return std::ranges::any_of(OlderPieces::piecesByPlace(), [](const auto& worn) {
    return worn.first >= 1 && worn.first <= places && canUpgrade(worn.second);
  });
}

bool canImproveEquipment() {
  const auto worn = OlderPieces::piecesByPlace();
  for (int64_t place = 1; place <= places; ++place) {
    auto found = lookUp(worn, place);
    if (!found) {
      if (OlderPieces::hasUnworn(place)) return true;
      continue;
    }
    const ItemRow& item = ItemData.Get(found->m_cfgID).orEmpty();
    if (OlderPieces::hasBetter(item.DetailedType, item.UseParam2) || canUpgrade(*found)) return true;
  }
  return false;
}

bool soulLinksAreRed() { return !linkableItems().empty(); }
std::set<int64_t> linkableItems() {
  const auto linked = OlderPieces::linkedPieces();
  if (isLocked(soulLinks) || OlderPieces::linkPlaces().size() <= linked.size()) return {};
  std::set<int64_t> there;  // items that are worn or linked
  for (const auto& pieces : {OlderPieces::wornPieces(), linked})
    for (const auto& piece : pieces) there.insert(piece.m_cfgID);
  auto isSpare = [&](int64_t item) { return !there.contains(item) && OlderPieces::owns(item); };
  std::set<int64_t> wanted;
  enum Kind : int64_t { ofQuality = 1, suit, onePiece };
  for (const auto& [place, piece] : OlderPieces::piecesByPlace()) {
    if (place > places) continue;
    for (const FetterRow& link : OlderPieces::linksOf(piece.m_cfgID)) {
      if (link.Param1 == onePiece && isSpare(link.Param2)) wanted.insert(link.Param2);
      if (link.Param1 != suit) continue;
      auto pieces = EquipSuitData.Get(key(link.Param2, link.Param3));
      if (!pieces) {
        printError(str("EquipSuit ", link.Param2, "_", link.Param3));
        return wanted;
      }
      std::set<int64_t> items(pieces->Item.begin(), pieces->Item.end());
      const int64_t missing =
          link.Param3 - std::ranges::count_if(items, [&](int64_t item) { return there.contains(item); });
      std::erase_if(items, [&](int64_t item) { return !isSpare(item); });
      if (missing > 0 && std::ssize(items) >= missing) wanted.merge(items);
    }
  }
  return wanted;
}

}  // namespace layer::RedPoint
