/*
 * Handles holy wings and their runes: what they add, their tips, how they are worn, and the skills
 * learnt from books. Each kind has one bag for loose pieces and one for worn pieces, and a piece
 * is worn simply by lying in the second, so wearing and taking off are the same move between the
 * two. The account's state remembers the books read and whether a skill is new, which lights the
 * tab's red dot until the tab is opened. The constant objects for tips, tab, jump and cells hold
 * the callbacks through which shared screens reach this code.
 */
#include "features/companions/HolyWingsManager.h"

#include "config/ItemType.h"
#include "config/columns.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "schema/ShengYi.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/CellFamily.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/gates.h"
#include "shared/tips/Tips.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace HolyWingsManager {
namespace {

constexpr int64_t tabOfHolyWings = 7;

struct State {
  std::set<int64_t> readBooks;  // their skills are learnt
  bool hasNewSkill = false;     // learnt since the player last opened the wings' tab
};
AccountState<State> state;

// Applying it twice leads back to the same bag, so one call serves both directions. Any bag that
// is not named gives Rune, so callers must pass one of the four.
BagType otherBag(int64_t bag) {  // where a piece goes when it is put on or taken off
  switch (bag) {
    case Wings: return WingsEquipped;
    case WingsEquipped: return Wings;
    case Rune: return RuneEquipped;
    default: return Rune;
  }
}

}  // namespace

// The id is looked for among the wings first and then among the runes. One that is in neither
// table adds nothing.
PropertyList attributes(int64_t itemId) {
  if (auto wing = ShengYiBaseData.Get(itemId)) return EquipManager::asProperties(wing->AttrBase);
  return EquipManager::asProperties(ShengYiRuneData.Get(itemId).orEmpty().AttrBase);
}

List<msg::BagItemRecord> piecesIn(BagType bag) {
  List<msg::BagItemRecord> pieces;
  // The Wings bag is not taken to hold holy wings alone, so its items are checked by type. The
  // other bags are listed whole.
  for (const auto& item : ItemBags::itemsIn(bag))
    if (bag != Wings || ScriptCallHost::GetItemType(item.m_cfg_id) == ItemType::holyWing)
      pieces.push_back(item);
  ItemBags::sortAsInBag(pieces);
  return pieces;
}

// One wing is worn at a time, so the first item is the one. 0 means that none is worn.
int64_t wornHolyWing() {
  const auto& worn = ItemBags::itemsIn(WingsEquipped);
  return worn.empty() ? 0 : worn[0].m_cfg_id;
}

std::string panelText(int64_t index, const std::string& argument) {
  return phrase(str("HolyWingsPanel_", index), argument);
}
std::string skillNameOf(int64_t bookId) {
  auto skills = rowsOf<2>(ShengYiSkillData.Get(bookId).orEmpty().Skill);
  // A book is named after its first skill; one without skills keeps its item name.
  if (skills.empty()) return ScriptCallHost::GetItemName(bookId);
  const auto [kind, skill] = skills.front();
  return skillName({.type = kind, .skill = skill});
}
// A book noted twice is stored once, but it lights the new-skill mark again.
void noteSkillLearnt(int64_t bookId) {
  state->readBooks.insert(bookId);
  state->hasNewSkill = true;
}
bool isSkillLearnt(int64_t bookId) { return state->readBooks.contains(bookId); }

namespace {
bool isWorn(int64_t uid) {
  int64_t bag = ItemBags::bagOf(uid);
  return bag == WingsEquipped || bag == RuneEquipped;
}
// Two ids are at work: m_id is this very piece and tells whether it is worn, while m_itemId is its
// kind and gives the attributes.
PieceTips tipsOf(const ItemCellData& item) {
  return {
      .piece = {
          .cell = item,
          .isWorn = isWorn(item.m_id),
          .sections = {{.lines = Section::attributes(attributes(item.m_itemId))}}}};
}
const Tips::TipsOfItemType ofWings{ItemType::holyWing, HolyWingsTips, tipsOf},
    ofRunes{ItemType::holyWingRune, HolyWingsTips, tipsOf};
}  // namespace

// Shows nothing if the piece is no longer there. The button's text is settled now, but the press
// looks up the bag again and so moves the piece from wherever it lies then.
void showTips(int64_t uid) {
  auto item = ItemBags::findStack(uid);
  if (!item) return;
  Tips::showTips(
      ItemDisplay::cell(*item), {},
      {{phrase(isWorn(uid) ? "EquipPanel_TakeOff" : "EquipPanel_Wear"), [uid] { wearOrTakeOff(uid); }}});
}
void wearOrTakeOff(int64_t uid) { ItemBags::moveToBag(uid, otherBag(ItemBags::bagOf(uid))); }

namespace {
// A piece can be worn while none of its kind is: the player wears one wing and one rune.
bool canWear(BagType loose, int64_t itemType) {
  return ItemBags::itemsIn(otherBag(loose)).empty() &&
         std::ranges::any_of(ItemBags::itemsIn(loose), [=](const msg::BagItemRecord& piece) {
           // The piece must be of the right type, within the player's level and not run out. A
           // wing of level 50 does not count for a player at 49.
           const ItemRow& item = ItemData.Get(piece.m_cfg_id).orEmpty();
           return item.ItemType == itemType && item.Level <= PlayerInfo::myLevel() &&
                  !ItemBags::hasRunOut(piece);
         });
}
const FeatureTab tab{
    PlayerTabs::panel,
    tabOfHolyWings,
    {.name = "HolyWingsPanel_Title",
     .show =
         [] {
           state->hasNewSkill = false;
           HolyWingsPanel.Open();
         },
     .hide = [] { HolyWingsPanel.Close(); },
     .functionId = gate.functionId,
     .redPoint =
         [] {
           // Opening the tab clears just the new-skill mark. A piece that could be worn keeps the
           // dot on until one of its kind is worn or none fits any more.
           return state->hasNewSkill || canWear(Wings, ItemType::holyWing) ||
                  canWear(Rune, ItemType::holyWingRune);
         }}};
const JumpTarget jump{
    {gate.functionId}, [](const JumpRequest& to) { PlayerTabs::Open(tabOfHolyWings, to.back); }};
}  // namespace

const CellFamily cells{
    {.itemType = ItemType::holyWing,
     .marks =
         [](const CellFamily::Piece& piece) {
           using namespace ItemDisplay;
           Node type = loadOverlay(
               piece.cell,
               {"Node_HolyWingType", "UI/Prefabs/Common/ItemClassPrefab_HolyWingType", 5, {-7, -7, 0}});
           type.setActive(true);
           // A detailed type of 2 gives "Atlas00/00_ic_type02".
           type.setSprite(str("Atlas00/00_ic_type0", ScriptCallHost::GetItemDetailedType(piece.id())));
           type.setScale(scaleOf(piece.cell));
           // The place of the count shows the level instead, which is taken from the second
           // detailed type.
           piece.cell.child("Count").setText(levelText(ScriptCallHost::GetItemDetailedType2(piece.id())));
         },
     .quality = [](const ItemCellData& item) { return ScriptCallHost::GetItemPinzhi(item.m_itemId); },
     .stars = CellFamily::noStars,
     .compare = CellFamily::noArrow,
     .overlay = {}}};

}  // namespace HolyWingsManager
}  // namespace layer
