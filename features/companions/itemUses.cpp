/*
 * Ties the items of pets, mounts and wings to using them, to the screens they lead to, to
 * synthesis, tips and red dots. The three kinds share their code: a Grower holds what differs,
 * isFor tells whether an item belongs to it, and openForItem picks the page and tab. Gear is
 * handled alike through gearOf, with WhatGrows naming the kind. Items that don't fit this pattern,
 * such as mount stars, skill books and those for flying or grades, have functions of their own.
 */
#include "config/ItemType.h"
#include "core/EventHandler.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "features/companions/HolyWingsManager.h"
#include "features/companions/MountGrowthManager.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "host/Items.h"
#include "host/Notices.h"
#include "host/Texts.h"
#include "schema/MountGrowthManager.h"
#include "schema/PetManager.h"
#include "schema/WingManager.h"
#include "shared/bag/FedBy.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemUse.h"
#include "shared/growth/Growth/SpiritGear.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/PushedKind.h"
#include "shared/items/UseItemJump.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/tips/Tips.h"

namespace layer {

// Items for pets, mounts and wings: what using them does, and on which screen they are used.
namespace {

using CommonNotice::floatText;
using ScriptCallHost::phrase;
using UseItemJump::Use;

// UseParam1 is the mount and UseParam2 the stars it must already have: if that is 3, a mount with
// 2 is refused and one with 3 passes. Each refusal has its own text, and nothing is sent to the
// server until all checks have passed.
void addMountStar(const ItemUse::Used& used) {
  if (GuideManager::isLocked(MountGrowthManager::functionId)) return say("Mount_text30");
  int64_t mountId = used.item.UseParam1, star = used.item.UseParam2;
  const auto& mounts = MountGrowthManager::mounts;
  auto row = mounts.kind.base.Get(mountId);
  std::string name = row ? row->Name : "";
  if (!mounts.isOwned(mountId)) return say("Mount_text31", name);
  // The result of find is used without a test, so the check for ownership has to come first.
  if (mounts.find(mountId)->m_starLv < star) return say("Mount_text32", name, star);
  send(msg::U2GS_UseItem{.m_itemDBID = used.stack.m_id, .m_itemCount = 1});
}
const ItemUse mountStars{{.detailedType = 24, .use = addMountStar}};

void learnWingSkill(const ItemUse::Success& used) {
  using namespace HolyWingsManager;
  int64_t book = used.reply.m_itemDataID;
  floatText(panelText(151, skillNameOf(book)));
  noteSkillLearnt(book);
}
// Using a book only asks for it. The text and the note of the new skill wait for .succeeded, which
// takes the book's id from the reply.
const ItemUse wingSkills{
    {.useTypes = {69}, .use = [](const ItemUse::Used& book) { book.useOne(); }, .succeeded = learnWingSkill}};

const ItemUse holyWings{{.itemType = ItemType::holyWing, .wear = HolyWingsManager::wearOrTakeOff}};

// The items that pets, mounts or wings grow with, by GetItemDetailedType: for their levels, souls and spirit.
struct Grower {
  // A reference, since the growth itself lives elsewhere: wings is defined in another source file
  // and may be constructed after these rows. They may bind to it at startup but must not read it
  // yet.
  Growth& growth;
  // Detailed types of usable items. Two of them serve levels, and both lead to the same tab.
  int64_t levels[2], souls, spirits;
  std::string_view notShown;  // what the player reads if the screen doesn't list that one yet
};
const Grower ofPets{PetManager::pets, {68, 69}, 70, 71, "需激活对应魔宠才可使用"},
    ofWings{WingManager::wings, {60, 61}, 62, 63, "需激活对应翅膀才可使用"},
    ofMounts{MountGrowthManager::mounts, {53, 54}, 55, 56, "需激活对应坐骑才可使用"};

// Pieces of a pet, a mount or wings can only be used once the screen lists these.
bool canUsePieceOrSays(const Grower& grower, const ItemRow& item) {
  // Only the last failure is told to the player. An item of another use, or one no longer in the
  // bag, gives false in silence, and openForItem then opens nothing.
  constexpr int64_t piece = 26;
  if (item.UseType != piece || !ItemBags::countOf(item.ID)) return false;
  if (contains(grower.growth.listed(), item.UseParam2)) return true;
  say(grower.notShown);
  return false;
}

void openGrowth(const Use& use, const Growth& growth, int64_t id, int64_t page, int64_t tab) {
  use.leave();
  growth.open(id, page, tab, use.back);
}
// Relies on isFor having accepted the item: pieces, souls and spirit items are recognised, and
// whatever is left counts as an item for levels.
template <const Grower& grower>
void openForItem(const Use& use) {
  const Growth& growth = grower.growth;
  if (use.item.ItemType == growth.kind.pieceType) {
    // For a piece, UseParam2 is the pet, mount or wing it belongs to. One already owned opens at
    // its stars, or at awakening once these are full. One not yet owned opens at the level tab, if
    // the piece can be used.
    const int64_t id = use.item.UseParam2;
    if (growth.isOwned(id))
      openGrowth(use, growth, id, recordsPage, growth.isMaxStar(id) ? awakeningTab : starTab);
    else if (canUsePieceOrSays(grower, use.item)) openGrowth(use, growth, id, recordsPage, levelTab);
  } else if (use.isUsableOfType(grower.souls)) {
    // Souls need something owned to go to. Without it, firstOwned gives 0 and the screen opens
    // with no choice made for it.
    if (const int64_t id = growth.firstOwned()) openGrowth(use, growth, id, recordsPage, soulTab);
    else openGrowth(use, growth, 0, 0, 0);
  } else if (!use.isUsableOfType(grower.spirits)) {
    openGrowth(use, growth, growth.firstOwned(), recordsPage, levelTab);
  } else if (!UseItemJump::tellIfLocked(growth.kind.spirit.functionId)) {
    // The id is 0 because the spirit has a page of its own and belongs to no single one.
    openGrowth(use, growth, 0, spiritPage, feedingTab);
  }
}
// Keep this in step with openForItem: a type accepted here without a branch there would open the
// level tab.
template <const Grower& grower>
bool isFor(const Use& use) {
  return use.item.ItemType == grower.growth.kind.pieceType || use.isUsableOfType(grower.levels[0]) ||
         use.isUsableOfType(grower.levels[1]) || use.isUsableOfType(grower.souls) ||
         use.isUsableOfType(grower.spirits);
}

// Flying is locked by its own function, so it is checked here besides the one that stands in ways.
void openFlight(const Use& use) {
  if (!UseItemJump::tellIfLocked(WingManager::functionOfFlight))
    openGrowth(use, WingManager::wings, 0, flightPage, 1);
}
void openGrades(const Use& use) {
  const int64_t grade = use.item.UseParam2;
  // An id of 0 means that no pet can rise from this grade; the player then reads the grade's name
  // instead.
  if (int64_t id = PetManager::firstToRiseFrom(grade))
    return openGrowth(use, PetManager::pets, id, recordsPage, lastStepTab);
  constexpr std::string_view names[] = {"A", "S", "SS"};
  // Grade 1 reads as S. The bounds are tested because the grade comes from the item's row: 3 or -1
  // gives an empty name instead of reading outside the array.
  ScriptCallHost::ShowFloatText(
      phrase("FLMZText060", grade >= 0 && grade < std::ssize(names) ? names[grade] : ""));
}
// The types 213 and 67 are missing from the numbers in ofPets and ofWings, so isFor doesn't claim
// those items and they reach their own rows.
const UseItemJump::UsedHere ways[]{
    {1, PetManager::functionId, isFor<ofPets>, openForItem<ofPets>},
    {1, PetManager::functionId, [](const Use& use) { return use.isUsableOfType(213); }, openGrades},
    {2, WingManager::functionId, isFor<ofWings>, openForItem<ofWings>},
    {2, WingManager::functionId, [](const Use& use) { return use.isUsableOfType(67); }, openFlight},
    {3, MountGrowthManager::functionId, isFor<ofMounts>, openForItem<ofMounts>}};

const PushedKind skillsOfHolyWings{
    {.type = PushedKind::PushType::HolyWingSkill,
     .itemTypes = {ItemType::usable},
     .detailedType = 197,
     .isUseful =
         [](const PushedKind::Item& book) {  // false once the book is used up
           // The skill is looked up by the kind of book, not by the stack, so once it is learnt,
           // further copies stop being useful too.
           return HolyWingsManager::isOpen() && ItemBags::bagOf(book.m_id) != -1 &&
                  !HolyWingsManager::isSkillLearnt(book.m_cfg_id);
         },
     .place = PushedKind::eachStack}};

// What of all this the synthesis screen takes as material.

using SynthesisManager::Materials, SynthesisManager::Piece, SynthesisManager::Recipe;

const Materials wornWings{{.pages = {11}, .all = [] {
                             List<Piece> pieces;
                             for (const auto& wing : HolyWingsManager::piecesIn(HolyWingsManager::Wings)) {
                               pieces.push_back(
                                   {.id = wing.m_id, .cfgId = wing.m_cfg_id, .bound = wing.m_bind == 1});
                               pieces.back().traits = {ScriptCallHost::GetItemDetailedType2(wing.m_cfg_id)};
                             }
                             return pieces;
                           }}};

// The three kinds share page 5, where type2 tells them apart. The lambdas outlive this call: kind
// is therefore copied, while table is held by reference and must be one that lasts, like the
// tables passed below.
Materials::Definition gear(int64_t type2, WhatGrows kind, Table<GearBaseRow, int64_t>& table) {
  return {
      .pages = {5},
      .kindOnPage = type2,
      .all =
          [kind] {
            List<Piece> pieces;
            for (const auto& piece : gearOf(kind).stored()) {
              pieces.push_back(
                  {.id = piece.m_uid,
                   .cfgId = piece.m_cfg_id,
                   .score = piece.m_score,
                   .bound = piece.m_bind == 1});
              pieces.back().traits.quality = ScriptCallHost::GetItemPinzhi(piece.m_cfg_id);
            }
            return pieces;
          },
      .isBetter =
          [kind, &table](const Recipe& recipe) {
            // Compares with the piece worn at the place the product would take. Both scores come
            // from the table, not from the m_score of the worn piece. An empty place counts as 0,
            // so a product of 120 is better there, but not where 120 is already worn.
            auto worn = gearOf(kind).wornAt(ScriptCallHost::GetItemDetailedType(recipe.product));
            return table.Get(recipe.product).orEmpty().Score >
                   (worn ? table.Get(worn->m_cfg_id).orEmpty().Score : 0);
          }};
}
const Materials gears[]{
    Materials{gear(1, WhatGrows::Mount, MountEquipData)},
    Materials{gear(2, WhatGrows::Pet, PetEquipData)},
    Materials{gear(3, WhatGrows::Wing, WingEquipData)},
};

const Screen<PieceTips> GearTips{
    .path = PieceTips::screen, .name = "GearTips", .chain = Chains::tipsScreens, .layer = 3};
// As kind is a template argument, the lambdas need no capture; the three objects below differ only
// in kind and item type.
template <WhatGrows kind>
Tips::TipsOfItemType gearTips(int64_t itemType) {
  return Tips::TipsOfItemType(
      itemType, GearTips, [](const ItemCellData& cell) { return gearOf(kind).tipsOf(cell); },
      [](int64_t itemId) { return gearOf(kind).isKnown(itemId); },
      [](std::string_view link, std::string_view) { return gearOf(kind).tipsOf(link); });
}
const Tips::TipsOfItemType mountGear = gearTips<WhatGrows::Mount>(ItemType::mountEquipment),
                           petGear = gearTips<WhatGrows::Pet>(ItemType::petEquipment),
                           wingGear = gearTips<WhatGrows::Wing>(ItemType::wingEquipment);

// When the number of these items changes, the events are raised: they renew the red dots.
const FedBy food[]{
    // A number may stand in several entries: 191 is in all three, and 212 is under both wings and
    // mounts, so one such item renews the dots of each.
    FedBy{
        {.functionId = PetManager::functionId,
         .materials = {68, 69, 70, 71, 99, 100, 191, 213},
         .itemTypes = {ItemType::pet, ItemType::petFragment, ItemType::petEquipment},
         .events = {{PetManager::changed}}}},
    FedBy{
        {.functionId = WingManager::functionId,
         .materials = {60, 61, 62, 63, 66, 67, 107, 108, 191, 211, 212},
         .itemTypes = {ItemType::wing, ItemType::wingFragment, ItemType::wingEquipment},
         .events = {{WingManager::changed}}}},
    FedBy{
        {.functionId = MountGrowthManager::functionId,
         .materials = {53, 54, 55, 56, 59, 103, 104, 191, 210, 212},
         .itemTypes = {ItemType::mount, ItemType::mountFragment, ItemType::mountEquipment},
         .events = {{MountGrowthManager::changed}}}},
};

const EventHandler vip{
    ServerValueManager::vipChanged, [] {  // a VIP level unlocks places for skills
      // These are the events that food raises, so the dots are renewed the same way though no item
      // has changed.
      for (auto event : {PetManager::changed, WingManager::changed, MountGrowthManager::changed})
        eventHub::emit(event);
    }};

}  // namespace
}  // namespace layer
