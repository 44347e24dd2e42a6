/*
 * Defines five kinds of items that are offered to the player, and finds the kind for an item or a
 * push type. In each definition, itemTypes or fits select the items, isUseful decides whether a
 * stack deserves an offer now, and place and score settle which of two rivals stays in the queue.
 * PushItemManager asks isUseful when it queues an item and again before it shows it, so these
 * functions read the present state and keep no results.
 */
#include "shared/items/PushItemManager/OwnPushedKinds.h"

#include "config/ItemType.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "host/Setup.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/LordRingManager.h"
#include "shared/equipment/SacredEquipManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/PlayerTabs.h"
#include "shared/player/ServerValueManager.h"
#include "shared/synthesis/PieceSynthesisManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {
namespace PushItemManager {
namespace {

using ItemBags::bagOf, ItemBags::countOf;

const ItemRow& rowOf(const BagItemRecord& item) { return ItemData.Get(item.m_cfg_id).orEmpty(); }

// Equipment: offered if it is better than the piece that the player wears in its place

int64_t equipPlace(const BagItemRecord& item) { return EquipManager::partOf(item.m_cfg_id); }
int64_t equipScore(const BagItemRecord& item) {
  auto piece = EquipManager::pieceOf(item.m_id);
  return piece ? EquipManager::pieceScore(*piece) : 0;
}
// The piece must still lie in the normal bag, so one that has been put on or moved since it was
// queued drops out at the next check.
bool isBetterEquip(const BagItemRecord& item) {
  auto piece = EquipManager::pieceOf(item.m_id);
  return piece && bagOf(item.m_id) == BagType::BagNormal && EquipManager::whyNotWear(*piece).empty() &&
         EquipManager::beatsWorn(*piece);
}
bool isBetterOldEquip(const BagItemRecord& item) {
  return SacredEquipManager::isOpen() && bagOf(item.m_id) == BagType::SacredLoose &&
         SacredEquipManager::beatsWorn(item.m_cfg_id);
}

int64_t ringPlace(const BagItemRecord& item) { return LordRingManager::ringPlace(item.m_cfg_id); }
int64_t ringScore(const BagItemRecord& item) {
  return LordRingManager::pieceScore(item.m_cfg_id).value_or(0);
}
bool isBetterRing(const BagItemRecord& item) {
  if (LordRingManager::isWorn(item.m_id) || bagOf(item.m_id) != BagType::Ring) return false;
  auto worn = LordRingManager::ringWornAt(ringPlace(item));
  // An empty place accepts any ring. Otherwise the score must be strictly higher: with 100 worn, a
  // ring of 100 isn't offered and one of 101 is.
  return !worn || ringScore(*worn) < ringScore(item);
}

bool isPieces(const ItemRow& item) { return PieceSynthesisManager::canSynthesize(item.ID); }
bool makesSomething(const BagItemRecord& item) {
  return isPieces(rowOf(item)) && PieceSynthesisManager::productsOfPieces(item.m_cfg_id) > 0;
}

bool isUsable(const ItemRow& item) { return item.UseType > 0 && (item.FastPush > 0 || isDaily(item)); }

// The limit is the first number of the first row in the setup. Without it the answer is false, so
// a missing entry turns the offer off.
bool isBelow(int64_t amount, std::string_view key) {
  const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2(key);
  return !rows.empty() && !rows[0].empty() && amount < rows[0][0];
}

// Besides answering, this puts stacks that are only waiting for a higher level on the list for
// offerRemembered. The order of the checks matters: stacks that are gone or used up leave first
// and are never remembered.
bool isUsefulOrWaits(const BagItemRecord& stack) {
  const ItemRow& item = rowOf(stack);
  if (bagOf(stack.m_id) == -1 || ItemBags::hasRunOut(stack)) return false;
  const int64_t level = PlayerInfo::myLevel();
  const bool isQuick = item.FastPush == 1;
  if (item.Level > level) {
    // Other items aren't remembered here, as they wouldn't be offered at a higher level either.
    if (isQuick || isDaily(item)) rememberForNextMap(stack.m_id);
    return false;
  }
  // Without FastPush 1 an item is offered only as a daily one, and only until finishPush has set
  // today's mark for its stack.
  if (!isQuick) return isDaily(item) && ServerValueManager::isNewDayFor(dayMark(stack.m_id));
  constexpr int64_t food = 2, energy = 6, offlineTime = 39;
  if (item.ItemType == food && item.DetailedType == energy)
    return isBelow(PlayerInfo::record().energy, "HealthPotionPush");
  // The 1 taken off lets the total just reach the limit. With a limit of 100 and 40 left, a card
  // of 60 gives 99 and is offered, while one of 61 gives 100 and is not.
  if (item.ItemType == food && item.DetailedType == offlineTime)
    return isBelow(
        math::sum(ServerValueManager::info().offlineSecondsLeft, item.UseParam1) - 1, "OfflineCardPush");
  // Items of the type bestLevel are held until one level before UseParam1: with 50 there, level 49
  // gets the offer and level 48 is remembered. All that come this far with another type are
  // offered at once.
  if (item.DetailedType != ItemBags::bestLevel || level >= item.UseParam1 - 1) return true;
  rememberForNextMap(stack.m_id);
  return false;
}

constexpr std::string_view wearKey = "PushItemPanel_Wear";
const PushedKind equipment{
    {.type = PushType::Equip,
     .itemTypes = {ItemType::equipment},
     .isUseful = isBetterEquip,
     .place = equipPlace,
     .score = equipScore,
     .verb = wearKey,
     .use = [](const Push& push) { EquipManager::wear(push.item.m_id); }}};
const PushedKind rings{
    {.type = PushType::LordRing,
     .itemTypes = {ItemType::lordRing},
     .isUseful = isBetterRing,
     .place = ringPlace,
     .score = ringScore,
     .verb = wearKey,
     .use = [](const Push& push) { LordRingManager::putOn(push.item.m_id); }}};
// There is no score, so a newer piece can't displace a queued rival that is still useful. Using
// the push leads to the function's screen and doesn't put the piece on.
const PushedKind oldEquipment{
    {.type = PushType::SacredEquip,
     .itemTypes = {ItemType::oldEquipment},
     .isUseful = isBetterOldEquip,
     .place = PushedKind::eachStack,
     .verb = wearKey,
     .use = [](const Push&) { UIJumpManager::jumpToFunction(SacredEquipManager::gate.functionId); }}};
const PushedKind pieces{
    {.type = PushType::BatchSynthesis,
     .fits = isPieces,
     .isUseful = makesSomething,
     .use =
         [](const Push& push) {
           PieceSynthesisManager::PieceSynthesisPanel.Open({.pieceId = push.item.m_cfg_id});
         },
     .turn = 1}};
// Has no `use`, so PushItemManager::use does what the item's own button does.
const PushedKind usable{{.type = PushType::Item, .fits = isUsable, .isUseful = isUsefulOrWaits, .turn = 3}};

}  // namespace

// A box always counts as daily, a dailyBox only with DetailedType 5.
bool isDaily(const ItemRow& item) {
  using namespace ItemBags::UseType;
  constexpr int64_t opensOnceADay = 5;
  return item.UseType == box || (item.UseType == dailyBox && item.DetailedType == opensOnceADay);
}
std::string dayMark(int64_t uid) { return str("Push", uid); }

}  // namespace PushItemManager

const PushedKind* PushedKind::of(const ItemRow& item) {
  constexpr int64_t neverOffered = 3;
  if (item.ItemType == ItemType::dragonHoly && item.DetailedType == neverOffered) return nullptr;
  for (const PushedKind* kind : all()) {
    const Definition& needs = kind->definition;
    // A definition without any condition is skipped here, or it would match every item; such a
    // kind is found by its type alone. Of the conditions that are given, all must hold, and the
    // first kind in all() that fits wins.
    if ((!needs.itemTypes.empty() || needs.detailedType || needs.fits) &&
        (needs.itemTypes.empty() || contains(needs.itemTypes, item.ItemType)) &&
        (!needs.detailedType || needs.detailedType == item.DetailedType) && (!needs.fits || needs.fits(item)))
      return kind;
  }
  return nullptr;
}
const PushedKind* PushedKind::of(PushType type) {
  auto kind = lookUp(all(), type, [](const PushedKind* kind) { return kind->definition.type; });
  return kind ? *kind : nullptr;
}
bool PushedKind::isOpen() const {
  // An id of 0 means that there is no such gate; if both are set, both must be open.
  return (!definition.functionId || !GuideManager::isLocked(definition.functionId)) &&
         (!definition.switchId || ServerSwitchManager::activityIsOpen(definition.switchId));
}

}  // namespace layer
