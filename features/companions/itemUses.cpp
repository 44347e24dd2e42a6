#include "config/ItemCodes.h"
#include "core/Hears.h"
#include "core/handler.h"
#include "core/message.h"
#include "features/companions/HolyWingsManager.h"
#include "features/companions/MountManagerNew.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "host/Items.h"
#include "host/Notices.h"
#include "host/Texts.h"
#include "schema/MountManagerNew.h"
#include "schema/PetManager.h"
#include "schema/WingManager.h"
#include "shared/bag/FedBy.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/bag/ItemUse.h"
#include "shared/growth/Growth/SpiritGear.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/PushedKind.h"
#include "shared/items/UseItemJump.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/synthesis/SyntheticManager/SyntheticManager.h"
#include "shared/tips/Tips.h"

// What the items of pets, mounts and wings do, and where they are used.
namespace {

using CommonNotice::UpFloatText;
using ScriptCallHost::phrase;
using UseItemJump::Use;

void addMountStar(const ItemUse::Used& used) {
  if (GuideManager::IsLock(MountManagerNew::functionId)) return say("Mount_text30");
  int64_t mountId = used.item.UseParam1, star = used.item.UseParam2;
  const auto& mounts = MountManagerNew::mounts;
  auto row = mounts.kind.base.Get(mountId);
  std::string name = row ? row->Name : "";
  if (!mounts.isOwned(mountId)) return say("Mount_text31", name);
  if (mounts.find(mountId)->m_starLv < star) return say("Mount_text32", name, star);
  send(msg::U2GS_UseItem{.m_itemDBID = used.stack.m_id, .m_itemCount = 1});
}
const ItemUse mountStars{{.detailedType = 24, .use = addMountStar}};

void learnWingSkill(const ItemUse::Success& used) {
  using namespace HolyWingsManager;
  int64_t book = used.reply.m_itemDataID;
  UpFloatText(GetStr(151, GetSkillNameByItemId(book)));
  UpdateGetNewSkillRedPoint(GetSYSkillType(book), true);
}
const ItemUse wingSkills{
    {.useTypes = {69}, .use = [](const ItemUse::Used& book) { book.useOne(); }, .succeeded = learnWingSkill}};

const ItemUse holyWings{{.itemType = ItemType::holyWing, .wear = HolyWingsManager::Wear}};

// What grows like pets: the types of its items, and where they are used.
struct Grower {
  Growth& growth;
  int64_t pieces;          // an item type
  int64_t food[2], souls;  // detailed types: what raises levels, and the soul
  struct Page {
    int64_t type, page, functionId;
  } pages[2];  // the detailed types of what is used on other pages
  std::string_view notShown;
};
const Grower growers[] = {
    {.growth = PetManager::pets,
     .pieces = ItemType::petFragment,
     .food = {68, 69},
     .souls = 70,
     .pages = {{71, spiritPage, PetManager::functionOfSpirit}},
     .notShown = "需激活对应魔宠才可使用"},
    {.growth = WingManager::wings,
     .pieces = ItemType::wingFragment,
     .food = {60, 61},
     .souls = 62,
     .pages =
         {{63, spiritPage, WingManager::functionOfSpirit}, {67, flightPage, WingManager::functionOfFlight}},
     .notShown = "需激活对应翅膀才可使用"},
    {.growth = MountManagerNew::mounts,
     .pieces = ItemType::mountFragment,
     .food = {53, 54},
     .souls = 55,
     .pages = {{56, spiritPage, MountManagerNew::functionOfSpirit}},
     .notShown = "需激活对应坐骑才可使用"},
};

// Pieces of one that the player doesn't see yet can't be used.
bool canUsePiece(const Grower& grower, const ItemRow& item) {
  constexpr int64_t piece = 26;
  if (item.UseType != piece || !ItemBagBaseClass::GetItemCount(item.ID)) return false;
  if (contains(grower.growth.listed(), item.UseParam2)) return true;
  say(grower.notShown);
  return false;
}

void grow(const Use& use, const Grower& grower) {
  auto open = [&](int64_t id, int64_t page, int64_t tab) {
    use.leave();
    grower.growth.kind.open(id, page, tab, use.back);
  };
  const Growth& growth = grower.growth;
  if (use.item.ItemType == grower.pieces) {
    const int64_t id = use.item.UseParam2;
    if (growth.isOwned(id)) open(id, recordsPage, growth.isMaxStar(id) ? awakeningTab : starTab);
    else if (canUsePiece(grower, use.item)) open(id, recordsPage, levelTab);
  } else if (use.isFood(grower.food[0]) || use.isFood(grower.food[1]))
    open(growth.firstOwned(), recordsPage, levelTab);
  else if (use.isFood(grower.souls)) {
    if (int64_t id = growth.firstOwned()) open(id, recordsPage, soulTab);
    else open(0, 0, 0);
  } else
    for (const auto& page : grower.pages)
      if (page.type && use.isFood(page.type) && !UseItemJump::tellsWhyLocked(page.functionId))
        open(0, page.page, 1);
}

// Each tells which items are its own: of others the same parameter may be a level.
bool isFor(const Use& use, const Grower& grower) {
  return use.item.ItemType == grower.pieces || use.isFood(grower.food[0]) || use.isFood(grower.food[1]) ||
         use.isFood(grower.souls) || std::ranges::any_of(grower.pages, [&](const auto& page) {
           return page.type && use.isFood(page.type);
         });
}

constexpr int64_t gradeFood = 213;
void growPet(const Use& use) {
  if (!use.isFood(gradeFood)) return grow(use, growers[0]);
  const int64_t grade = use.item.UseParam2;
  if (int64_t id = PetManager::ReturnCanGradeUpPetId(grade)) {
    use.leave();
    PetManager::OpenMainPanel(id, recordsPage, lastStepTab, use.back);
  } else
    ScriptCallHost::ShowFloatText(phrase(
        "FLMZText060", grade == 0   ? "A"
                       : grade == 1 ? "S"
                       : grade == 2 ? "SS"
                                    : ""));
}
void growWing(const Use& use) { grow(use, growers[1]); }
void growMount(const Use& use) { grow(use, growers[2]); }
const UseItemJump::UsedHere ways[]{
    {1, PetManager::functionId,
     [](const Use& use) { return isFor(use, growers[0]) || use.isFood(gradeFood); }, growPet},
    {2, WingManager::functionId, [](const Use& use) { return isFor(use, growers[1]); }, growWing},
    {3, MountManagerNew::functionId, [](const Use& use) { return isFor(use, growers[2]); }, growMount}};

const PushedKind skillsOfHolyWings{
    {.type = PushedKind::PushType::HolyWingSkill,
     .itemTypes = {ItemType::usable},
     .detailedType = 197,
     .holds =
         [](const PushedKind::Item& book) {  // it is used up
           return HolyWingsManager::IsOpen() && ItemBagBaseClass::bagOf(book.m_id) != -1;
         },
     .place = PushedKind::eachStack}};

// What the synthesis takes of them.

using SyntheticManager::Materials, SyntheticManager::Piece, SyntheticManager::Recipe;

const Materials wornWings{
    {.pages = {11}, .all = [] {
       List<Piece> pieces;
       for (const auto& wing : HolyWingsManager::GetTargetBagItemList(HolyWingsManager::Wings)) {
         pieces.push_back({.id = wing.m_id, .cfgId = wing.m_cfg_id, .bound = wing.m_bind == 1});
         pieces.back().traits = {ScriptCallHost::GetItemDetailedType2(wing.m_cfg_id)};
       }
       return pieces;
     }}};

Materials::Told gear(int64_t type2, ArrivedPanelEnum kind, Table<GearBaseRow, int64_t>& table) {
  return {
      .pages = {5},
      .type2 = type2,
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
            auto worn = gearOf(kind).wornAt(ScriptCallHost::GetItemDetailedType(recipe.product));
            return table.Get(recipe.product).orEmpty().Score >
                   (worn ? table.Get(worn->m_cfg_id).orEmpty().Score : 0);
          }};
}
const Materials gears[]{
    Materials{gear(1, ArrivedPanelEnum::Mount, MountEquipData)},
    Materials{gear(2, ArrivedPanelEnum::Pet, PetEquipData)},
    Materials{gear(3, ArrivedPanelEnum::Wing, WingEquipData)},
};

const Screen<PieceTips> GearTips{
    .path = PieceTips::screen, .name = "GearTips", .chain = UISceneChainDef::TipsChain, .layer = 3};
template <ArrivedPanelEnum kind>
Tips::OfKind gearTips(int64_t itemType) {
  return Tips::OfKind(
      itemType, GearTips, [](const ItemCellData& cell) { return gearOf(kind).tipsOf(cell); },
      [](int64_t itemId) { return gearOf(kind).isKnown(itemId); },
      [](std::string_view link, std::string_view) { return gearOf(kind).tipsOf(link); });
}
const Tips::OfKind mountGear = gearTips<ArrivedPanelEnum::Mount>(ItemType::mountEquipment),
                   petGear = gearTips<ArrivedPanelEnum::Pet>(ItemType::petEquipment),
                   wingGear = gearTips<ArrivedPanelEnum::Wing>(ItemType::wingEquipment);

// What they grow with.
const FedBy food[]{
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
        {.functionId = MountManagerNew::functionId,
         .materials = {53, 54, 55, 56, 59, 103, 104, 191, 210, 212},
         .itemTypes = {ItemType::mount, ItemType::mountFragment, ItemType::mountEquipment},
         .events = {{MountManagerNew::changed}}}},
};

const Hears vip{VariantDataSetInfo::vipChanged, [] {  // it opens places for skills
                  for (auto event : {PetManager::changed, WingManager::changed, MountManagerNew::changed})
                    iochandler::emit(event);
                }};

}  // namespace
