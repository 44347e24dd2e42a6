#include "shared/equipment/RedPointTips.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "schema/Host.h"
#include "schema/RedPointTips.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/player/Me.h"

using EquipManager::Position;
using GuideManager::IsLock;

namespace RedPointTips {
namespace {

AccountState<std::set<int64_t>> seen;  // positions whose further levels may be lost

bool isHeld(const List<Cost>& costs) { return !costs.empty() && std::ranges::all_of(costs, &Cost::enough); }

// The piece that is worn there; nothing while the function is locked.
struct Worn {
  Found<Position> place = {};
  Found<msg::EquipPiece> piece = {};

  Worn(int64_t position, int64_t functionId) {
    if (IsLock(functionId)) return;
    place = EquipManager::GetOnEquipPosData(position);
    if (place && place->m_equid) piece = EquipManager::GetEquipData(place->m_equid);
  }
  explicit operator bool() const { return bool(piece); }
  int64_t gemPart() const { return ItemData.Get(piece->m_cfg_id).orEmpty().DetailedType2; }
};

bool any(bool (*can)(int64_t position), int64_t first = 1, int64_t last = EquipManager::firstOrnament - 1) {
  for (int64_t position = first; position <= last; ++position)
    if (can(position)) return true;
  return false;
}

using GemRank = std::pair<int64_t, int64_t>;
GemRank rankOf(const BagItemRecord& gem) {
  const ItemRow& item = ItemData.Get(gem.m_cfg_id).orEmpty();
  return {item.DetailedType3, item.DetailedType2};
}
// The first by its second type, then by its third.
std::optional<GemRank> bestGem(int64_t part) {
  constexpr int64_t gem = 22;
  std::optional<GemRank> best;
  for (const BagItemRecord& stack : ItemBagBaseClass::GetItemList(BagType::Gem)) {
    const ItemRow& item = ItemData.Get(stack.m_cfg_id).orEmpty();
    if (item.ItemType != gem || item.DetailedType != part) continue;
    if (GemRank rank = rankOf(stack);
        !best || std::pair(rank.second, rank.first) > std::pair(best->second, best->first))
      best = rank;
  }
  return best;
}

}  // namespace

bool CheckEquipQiangHua(int64_t position) {
  Worn worn(position, EquipFunction::strengthening);
  if (!worn || EquipManager::EquipIsMaxLevel(*worn.place)) return false;
  auto step = EquipStrengthData.Get(key(worn.piece->m_cfg_id, worn.place->m_intensity_lv));
  return step && isHeld(allCosts(step->NeedItem));
}

bool CheckEquipGem1(int64_t position) {
  Worn worn(position, EquipFunction::gems);
  if (!worn) return false;
  auto best = bestGem(worn.gemPart());
  if (!best) return false;
  for (int64_t hole = 1; hole <= worn.piece->m_gem_hole_num; ++hole) {
    auto inlaid = lookUp(worn.place->m_gem_list, hole, &Position::Gem::m_pos);
    if (!inlaid) return true;
    auto gem = EquipManager::GetItemById(inlaid->m_gem_uid);
    if (!gem || rankOf(*gem) < *best) return true;
  }
  return false;
}

bool CheckEquipGem2(int64_t position) {
  Worn worn(position, EquipFunction::refining);
  if (!worn || EquipManager::CheckEquipGemRefineIsMax(*worn.place)) return false;
  auto step = GemRefineData.Get(key(worn.gemPart(), worn.place->m_gem_refine_lv));
  if (!step) return false;
  double left = static_cast<double>(step->NeedExp - worn.place->m_gem_refine_exp);
  for (const auto& food : GemExpItemData.rows())
    if (food.Part == worn.gemPart())
      for (const BagItemRecord& stack : ItemBagBaseClass::GetItemDataByCfgId(food.ID))
        if ((left -= static_cast<double>(stack.m_amount) * static_cast<double>(food.Exp)) <= 0) return true;
  return false;
}

bool CheckEquipAddLevel(int64_t position) {
  constexpr int64_t certain = 10000;
  Worn worn(position, EquipFunction::furtherLevels);
  if (!worn) return false;
  const int64_t level = worn.place->m_add_lv;
  auto step = EquipAddData.Get(key(worn.piece->m_cfg_id, level));
  return step && step->ShowRate >= certain && isHeld(allCosts(step->NeedItem)) &&
         (step->DownLv >= level || !seen->contains(position));
}
void ClearLoginRedPoint_AddProperty(int64_t position) { seen->insert(position); }

bool CheckEquipWash(int64_t position) {
  auto row = EquipWashData.Get(key(position, 1));
  return row && PlayerInfo::getLevel() >= row->LvLimit && Worn(position, EquipFunction::washing) &&
         EquipManager::IsFreePropRefine();
}

bool CheckEquipSuit(int64_t position) {
  Worn worn(position, EquipFunction::furtherLevels);
  if (!worn) return false;
  const int64_t level = worn.place->m_suit_lv, quality = worn.piece->m_character;
  auto row = EquipStoneConsumData.Get(worn.piece->m_cfg_id);
  if (!row || level >= 3 || level >= row->Quality.size() || quality < row->Quality[level]) return false;
  const auto& costs = level == 0 ? row->Consume1 : level == 1 ? row->Consume2 : row->Consume3;
  return std::ranges::all_of(costs, [&](const List<int64_t>& cost) {
    return cost[0] != quality || Cost{cost[1], cost[2], BagType::BagSuit}.enough();
  });
}

bool CheckEquipAllQiangHua() { return any(CheckEquipQiangHua); }
bool CheckEquipAllGem1() {
  return !IsLock(EquipFunction::gems) && (any(CheckEquipGem1) || EquipManager::CheckAllEquipGemLevelUp());
}
bool CheckEquipAllGem2() { return any(CheckEquipGem2); }
bool CheckEquipAllGem() { return CheckEquipAllGem1() || CheckEquipAllGem2(); }
bool CheckEquipAllAddLevel() { return any(CheckEquipAddLevel); }
bool CheckEquipAllCheckWash() { return any(CheckEquipWash); }
bool CheckEquipAllCheckSuit() { return !IsLock(EquipFunction::suits) && any(CheckEquipSuit); }
bool CheckEquipAllCheckSuit_Ornament() {
  return EquipManager::DragonOrnamentFuncIsOpen() &&
         any(CheckEquipSuit, EquipManager::firstOrnament, EquipManager::positions);
}
bool CheckElementStrenPanel() {
  return callFeature("ElementStrengthenManager.IsOpen").truth() &&
         callFeature("ElementStrengthenManager.CheckElementStrenPanelRedPoint").truth();
}
bool CheckEqiup() {
  return CheckEquipAllQiangHua() || CheckEquipAllGem() || CheckEquipAllAddLevel() ||
         CheckEquipAllCheckWash() || CheckEquipAllCheckSuit() || CheckEquipAllCheckSuit_Ornament() ||
         CheckElementStrenPanel();
}

const StrengthHint hint{
    {.group = 17,
     .functionId = EquipFunction::strengthening,
     .causes = {
         {38, CheckEquipAllQiangHua},
         {.id = 40, .isDue = CheckEquipAllAddLevel, .knownWith = EquipFunction::furtherLevels},
         {.id = 39, .isDue = CheckEquipAllGem, .knownWith = EquipFunction::gems}}}};

}  // namespace RedPointTips

MODULE(
    "manager/RedPointTips", RedPointTips, CheckEquipQiangHua, CheckEquipGem1, CheckEquipGem2,
    CheckEquipAddLevel, CheckEquipWash, CheckEquipSuit, CheckEquipAllQiangHua, CheckEquipAllGem1,
    CheckEquipAllGem2, CheckEquipAllGem, CheckEquipAllAddLevel, CheckEquipAllCheckWash,
    CheckEquipAllCheckSuit, CheckEquipAllCheckSuit_Ornament, CheckElementStrenPanel, CheckEqiup,
    ClearLoginRedPoint_AddProperty)
