/*
 * Decides which kind of offer an item belongs to and whether it is worth offering now. kindOf()
 * walks the table from the top and takes the first row whose test accepts the item, so the order
 * of rows matters and the broad test for usable items stands after the special ones. The row's
 * second test then asks the managers about the player's present state. The table itself keeps no
 * state, but isUseful() hands stacks that come too early to remember().
 */
#include "features/items/PushItemManager/Kinds.h"

#include "core/Module.h"
#include "core/helper.h"
#include "core/print.h"
#include "core/str.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/collection/TujianManager.h"
#include "features/companions/HolyWingsManager.h"
#include "features/companions/MountManagerNew.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "features/couples/keepsakes/KeepSakeManager.h"
#include "features/deepholies/HolyManager.h"
#include "features/equipment/EquipManager.h"
#include "features/equipment/LordRingManager.h"
#include "features/equipment/OldEquipManager.h"
#include "features/gods/DragonGodPanelManager.h"
#include "features/gods/GodWeaponManager.h"
#include "features/guides/GuideManager.h"
#include "features/ornaments/OrnamentManager.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/shield/HolyShieldManager.h"
#include "features/synthesis/BatchSynthesisItemManager.h"
#include "host/Setup.h"
#include "screens/gates.h"
#include "shared/activities/BenefitManager.h"

namespace PushItemManager {
namespace {

using ItemBagBaseClass::bagOf, ItemBagBaseClass::GetItemCount;

// An id without a row gives an empty row, so the tests below need no check of their own for that.
const ItemRow& rowOf(const BagItemRecord& item) { return ItemData.Get(item.m_cfg_id).orEmpty(); }

// True if the item has one of the listed types: ofType<33, 35> accepts 33 and 35. The numbers are
// template arguments so that each instance is a plain function that fits Kind::is.
template <int64_t... types>
bool ofType(const ItemRow& item) {
  return ((item.ItemType == types) || ...);
}
template <int64_t type>
bool ofDetail(const ItemRow& item) {
  return item.DetailedType == type;
}
// The function id is a template argument because Kind::isOpen takes none.
template <int64_t functionId>
bool opened() {
  return !GuideManager::IsLock(functionId);
}
int64_t itemId(const BagItemRecord& item) { return item.m_cfg_id; }

// Wings, mounts and pets: the item is what the first step asks for, and enough of it is there.
template <Growth& growth>
bool activates(const BagItemRecord& item) {
  // UseParam2 names what the item would activate. It is refused if it has no row, no cost or is
  // owned already. Only the first cost counts: with {5001, 10}, a stack of 5001 passes once
  // GetItemCount() gives 10, even if this stack alone is smaller.
  const int64_t id = rowOf(item).UseParam2;
  auto row = growth.kind.base.Get(id);
  if (!row || row->Consume.empty() || growth.isOwned(id)) return false;
  const auto& cost = row->Consume[0];
  return cost[0] == item.m_cfg_id && GetItemCount(item.m_cfg_id) >= cost[1];
}

// Dragon gods, whose scrolls and equipment count as gods too.
bool isGathered(const BagItemRecord& item) {
  // False for a god that is owned and also for an id that find() doesn't know, so canAwaken() asks
  // about awakening in both cases.
  auto god = DragonGodPanelManager::find(rowOf(item).UseParam2);
  return god && !god->owned;
}
bool canAwaken(const BagItemRecord& item) {
  using DragonGodPanelManager::Step;
  constexpr int64_t byItems = 2;  // others take more than what lies in the bag
  const int64_t god = rowOf(item).UseParam2;
  if (!isGathered(item)) return DragonGodPanelManager::next(Step::awaken, god).can();
  const auto& row = DragonBaseNewData.Get(god).orEmpty();
  // Activation is offered only for gods activated by items or of the type DRAGON_EQUIP, and only
  // when the step can be taken now.
  return (row.Activation == byItems || row.Type == DRAGON_EQUIP) &&
         DragonGodPanelManager::next(Step::activate, god).can();
}
// Since isGathered() must hold, canAwaken() can only take its activation branch here. A god that
// is owned already is not offered by this test, while the two tests below let awakening through as
// well.
bool wakesGod(const BagItemRecord& item) {
  return opened<144>() && rowOf(item).UseType && isGathered(item) && canAwaken(item);
}
bool wakesThirdGod(const BagItemRecord& item) { return opened<148>() && canAwaken(item); }
bool wakesDragonEquipment(const BagItemRecord& item) {
  return opened<148>() && rowOf(item).UseType && canAwaken(item);
}
bool isArtifact(const BagItemRecord& item) {
  return rowOf(item).FastPush > 0 && GetItemCount(item.m_cfg_id) > 0 && isGathered(item);
}

bool activatesRelic(const BagItemRecord& item) {
  constexpr int64_t piece = 26;
  return rowOf(item).UseType == piece && HolyManager::canActivate(rowOf(item).UseParam2);
}

// What is worn

int64_t equipPlace(const BagItemRecord& item) { return EquipManager::GetEquipPart(item.m_cfg_id); }
// A piece that the manager no longer knows scores 0.
int64_t equipScore(const BagItemRecord& item) {
  auto piece = EquipManager::GetEquipData(item.m_id);
  return piece ? EquipManager::EScore(*piece) : 0;
}
// The piece is looked up first because the later tests dereference it. An empty answer from
// whyNotWear() means that nothing stands in the way. The comparison is strict: against a worn
// score of 500, a piece of 500 is not offered and one of 501 is.
bool isBetterEquip(const BagItemRecord& item) {
  auto piece = EquipManager::GetEquipData(item.m_id);
  return piece && bagOf(item.m_id) == BagType::BagNormal && EquipManager::whyNotWear(*piece).empty() &&
         EquipManager::GetOnEquipPosScore(equipPlace(item)) < EquipManager::EScore(*piece);
}
// The detailed type serves as the place on the body. An empty place accepts whatever comes from
// this bag; a filled one needs a strictly higher score.
bool isBetterOldEquip(const BagItemRecord& item) {
  if (bagOf(item.m_id) != BagType::OE1) return false;
  auto worn = OldEquipManager::GetEquipByPos(rowOf(item).DetailedType);
  return !worn || OldEquipManager::EScore(worn->m_cfg_id) < OldEquipManager::EScore(item.m_cfg_id);
}

int64_t ringPlace(const BagItemRecord& item) { return LordRingManager::GetRingPart(item.m_cfg_id); }
int64_t ringScore(const BagItemRecord& item) { return LordRingManager::EScore(item.m_cfg_id).value_or(0); }
// A ring that is worn already is ruled out first, so that it is not offered against itself or
// another.
bool isBetterRing(const BagItemRecord& item) {
  if (LordRingManager::IsOn(item.m_id) || bagOf(item.m_id) != BagType::Ring) return false;
  auto worn = LordRingManager::GetEquipRingItemDataByType(ringPlace(item));
  return !worn || ringScore(*worn) < ringScore(item);
}

int64_t ornamentPlace(const BagItemRecord& item) { return rowOf(item).DetailedType; }
// Offers only for an empty place and never compares with a worn piece, which is why this kind has
// no score in the table. The piece's order may be at most GetCurrCanWear().
bool fillsOrnamentPlace(const BagItemRecord& item) {
  auto piece = OrnamentManager::pieces().find(item.m_id);
  if (!piece) print("推送的配饰没在背包了");
  return piece && !piece->m_isEquipOn && !OrnamentManager::GetEquipedOrnDataByPos(piece->m_part) &&
         piece->m_order <= OrnamentManager::GetCurrCanWear();
}

// What is learnt, collected and used

bool teachesShieldSkill(const BagItemRecord& item) {
  return HolyShieldManager::TheSkillCanActive(rowOf(item).UseParam2);
}
bool teachesWingSkill(const BagItemRecord& item) { return bagOf(item.m_id) != -1; }  // it is used up
bool isNewKeepSake(const BagItemRecord& item) {
  return !KeepSakeManager::IsHaveTheKeepSake(rowOf(item).UseParam1);
}
// A card that is active is asked about its next star, one that isn't about its activation; a card
// without data is never offered.
bool raisesCard(const BagItemRecord& item) {
  if (!TujianManager::IsDisplay()) return false;
  auto card = TujianManager::GetDataById(item.m_cfg_id);
  return card && (card->isActive ? TujianManager::CanUpStar(*card) : TujianManager::CanTujianActive(*card));
}
bool isPieces(const ItemRow& item) { return BatchSynthesisItemManager::CanBatchSyn(item.ID); }
bool makesSomething(const BagItemRecord& item) {
  return isPieces(rowOf(item)) && BatchSynthesisItemManager::CanBatchSynNum(item.m_cfg_id) > 0;
}
bool isDonation(const ItemRow& item) {
  return callFeature("PromotionCenterManager.IsDonationItemAndCheckToPush", {item.ID}).truth();
}
bool canDonate(const BagItemRecord& item) { return isDonation(rowOf(item)); }
// What arrives here carries the id of a title in m_cfg_id, not that of an item, so rowOf() must
// not be used on it.
bool ranksHigher(const BagItemRecord& title) {
  return opened<46>() && callFeature("AchievementManager.IsOrderHeighter", {title.m_cfg_id}).truth();
}

bool isUsable(const ItemRow& item) { return item.UseType > 0 && (item.FastPush > 0 || isDaily(item)); }

// Without a setup value the answer is false, so nothing is offered. With a value of 40, an amount
// of 39 is below and 40 is not.
bool isBelow(int64_t amount, std::string_view key) {
  const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2(key);
  return !rows.empty() && !rows[0].empty() && amount < rows[0][0];
}

// Weighs a usable stack in steps: it must still lie in a bag and not have run out, then the level
// is checked, then daily items part from quick ones, and last come the limits of single types.
bool isUseful(const BagItemRecord& stack) {
  const ItemRow& item = rowOf(stack);
  if (bagOf(stack.m_id) == -1 || ItemBagBaseClass::IsTimeOut(stack)) return false;
  const int64_t level = PlayerInfo::getLevel();
  const bool isQuick = item.FastPush == 1;
  if (item.Level > level) {
    // The level is still too low. The stack is remembered only if it could be offered later, that
    // is if it is quick or daily.
    if (isQuick || isDaily(item)) remember(stack.m_id);
    return false;
  }
  // A daily item that isn't quick depends only on its own day mark and skips the limits below.
  if (!isQuick) return isDaily(item) && VariantDataSetInfo::IsOneNewDay(dayMark(stack.m_id));
  constexpr int64_t food = 2, energy = 6, offlineTime = 39, ofLevel = 133;
  if (item.ItemType == food && item.DetailedType == energy)
    return isBelow(PlayerInfo::me().energy, "HealthPotionPush");
  // The 1 taken off lets the card fill the limit exactly: with a limit of 20, 12 stored and a card
  // of 8 give 19 and pass, while 13 stored give 20 and don't.
  if (item.ItemType == food && item.DetailedType == offlineTime)
    return isBelow(
        math::sum(VariantDataSetInfo::info().OfflineAutoHost, item.UseParam1) - 1, "OfflineCardPush");
  // Items of this type wait until one level before UseParam1: with 100 they are offered from level
  // 99, and until then they are remembered.
  if (item.DetailedType != ofLevel || level >= item.UseParam1 - 1) return true;
  remember(stack.m_id);
  return false;
}

// clang-format off
const Kind kinds[] = {
    {PushType::HolyShieldSkill, ofDetail<175>, teachesShieldSkill, itemId, nullptr, opened<310>},
    {PushType::Wing, ofType<18>, activates<WingManager::wings>, itemId, nullptr, opened<103>},
    {PushType::Mount, ofType<16>, activates<MountManagerNew::mounts>, itemId, nullptr, opened<82>},
    {PushType::Pet, ofType<4>, activates<PetManager::pets>, itemId, nullptr, opened<48>},
    {PushType::Dragon, ofType<33, 35>, wakesGod, itemId},
    {PushType::DragonEquip, ofType<37>, wakesDragonEquipment, itemId},
    {PushType::DragonArti, ofType<41>, isArtifact, itemId},
    {PushType::DragonMD, ofType<39>, wakesThirdGod, itemId},
    {PushType::Equip, ofType<8>, isBetterEquip, equipPlace, equipScore},
    {PushType::Ornament, ofType<42>, fillsOrnamentPlace, ornamentPlace},
    {PushType::Tujian, ofType<27>, raisesCard, itemId},
    {PushType::Holy, ofType<31>, activatesRelic, nullptr, nullptr,
     [] { return opened<157>() && BenefitManager::ActivityIsOpen(147); }},
    {PushType::LordRing, ofType<28>, isBetterRing, ringPlace, ringScore},
    {PushType::GodWeapon, ofType<43>, GodWeaponManager::canActivateWith, nullptr, nullptr,
     [] { return BenefitManager::ActivityIsOpen(240); }},
    {PushType::OldEquip, ofType<50>, isBetterOldEquip},
    {PushType::KeepSake, ofDetail<170>, isNewKeepSake, itemId, nullptr, opened<119>},
    {PushType::HolyWingSkill, [](const ItemRow& item) { return ofType<2>(item) && ofDetail<197>(item); },
     teachesWingSkill, nullptr, nullptr, HolyWingsManager::IsOpen},
    {PushType::BatchSynthesis, isPieces, makesSomething, itemId},
    {PushType::DonationItem, isDonation, canDonate, itemId},
    {PushType::Item, isUsable, isUseful, itemId},
    {PushType::Title, [](const ItemRow&) { return false; }, ranksHigher},  // they aren't items
};
// clang-format on

}  // namespace

bool isGuardian(const ItemRow& item) { return ofDetail<40>(item) || ofDetail<41>(item); }
bool isDaily(const ItemRow& item) {
  return item.UseType == 4 || (item.UseType == 53 && item.DetailedType == 5);
}
// Stack 77 gets the key "Push77", so two stacks of the same item have separate marks.
std::string dayMark(int64_t uid) { return str("Push", uid); }

const Kind* kindOf(const ItemRow& item) {
  constexpr int64_t rune = 57, neverOffered = 3;
  // Taken out before the search, since a later row such as isUsable could otherwise accept it.
  if (item.ItemType == rune && item.DetailedType == neverOffered) return nullptr;
  auto found = std::ranges::find_if(kinds, [&](const Kind& kind) { return kind.is(item); });
  return found == std::end(kinds) ? nullptr : found;
}
// Title can be found only this way, because its item test is false for every item.
const Kind* kindOf(PushType type) {
  auto found = std::ranges::find(kinds, type, &Kind::type);
  return found == std::end(kinds) ? nullptr : found;
}

}  // namespace PushItemManager
