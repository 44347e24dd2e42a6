/*
 * Leads the player from an item to the screen where it is put to use. CfgidJump() reads UseParam1:
 * values above firstJump hold a jump id, small ones pick a handler from the table, and the bubble
 * goes straight to its dress tab. The handlers share one Use, which carries the item and the
 * callbacks for leaving the present screen and coming back. leads() accepts the same ranges
 * without opening anything.
 */
#include "features/items/UseItemJump.h"

#include "core/Module.h"
#include "core/print.h"
#include "core/str.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/companions/MountManagerNew.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "features/equipment/EquipManager.h"
#include "features/gods/DragonGodPanelManager.h"
#include "features/guides/GuideManager.h"
#include "features/synthesis/SyntheticManager.h"
#include "features/ways/UIJumpManager.h"
#include "features/ways/UIJumpManager/Actions.h"
#include "host/Notices.h"
#include "host/Texts.h"
#include "schema/GuardManager.h"
#include "schema/Host.h"
#include "shared/notices/CommonNotice.h"

using GuideManager::IsLock;
using ScriptCallHost::String;
using UIJumpManager::leadTo;

namespace UseItemJump {
namespace {

struct Use {
  const ItemRow& item;
  Callback<> leave, back;
  bool isQuick;

  bool isFood(int64_t type) const { return item.ItemType == 2 && item.DetailedType == type; }
  // Reads the first row of UseParam4 unchecked, so an item whose handler asks for index 3 needs
  // four values there.
  int64_t place(int64_t index) const { return item.UseParam4[0][index]; }  // where on the screen
  void jump(int64_t jumpId, int64_t extra = 0) const { UIJumpManager::Jump(jumpId, leave, back, extra); }
};

void refuse() { ScriptCallHost::ShowFloatText(String("AutoExport613")); }
// Shows one common text for a locked function, while tellsWhyLocked() shows a notice for the
// function itself. Both return true when it is locked, and the caller must then stop.
bool refuses(int64_t functionId) {
  if (IsLock(functionId)) refuse();
  return IsLock(functionId);
}
bool tellsWhyLocked(int64_t functionId) {
  if (IsLock(functionId)) GuideManager::ShowLocked2(functionId);
  return IsLock(functionId);
}

// What grows like pets: the types of its items, and where they are used.
struct Grower {
  Growth& growth;
  int64_t pieces;          // an item type
  int64_t food[2], souls;  // detailed types
  // A type of 0 marks an unused entry: pets and mounts fill only the first of the two, and grow()
  // skips the other.
  struct {
    int64_t type, page, functionId;
  } pages[2];
  std::string_view notShown;
};
// growPet(), growWing() and growMount() pick their row by index, so the order must stay.
const Grower growers[] = {
    {PetManager::pets, 4, {68, 69}, 70, {{71, 2, 161}}, "需激活对应魔宠才可使用"},
    {WingManager::wings, 18, {60, 61}, 62, {{63, 2, 162}, {67, 3, 121}}, "需激活对应翅膀才可使用"},
    {MountManagerNew::mounts, 16, {53, 54}, 55, {{56, 2, 163}}, "需激活对应坐骑才可使用"},
};

constexpr int64_t piece = 26;  // a way to use items

// Pieces of one that the player doesn't see yet can't be used.
bool canUsePiece(const Grower& grower, const ItemRow& item) {
  // Fails without a word if the item isn't a piece or none is left; only a piece of something not
  // yet listed brings up the notice.
  if (item.UseType != piece || !ItemBagBaseClass::GetItemCount(item.ID)) return false;
  if (contains(grower.growth.listed(), item.UseParam2)) return true;
  CommonNotice::UpFloatText(grower.notShown);
  return false;
}

void grow(const Use& use, const Grower& grower) {
  // These go to the screen as tab numbers from 1 to 4, so their order counts.
  enum : int64_t { levels = 1, stars, awakening, soul };
  auto open = [&](int64_t id, int64_t page, int64_t tab) {
    // The present screen is left before the new one opens, and back is handed on so that the new
    // one can return.
    use.leave();
    grower.growth.kind.open(id, page, tab, use.back);
  };
  const Growth& growth = grower.growth;
  if (use.item.ItemType == grower.pieces) {
    // Pieces of something owned lead to its stars, or to awakening once the stars are full.
    // Otherwise they lead to the levels tab, provided that canUsePiece() agrees.
    const int64_t id = use.item.UseParam2;
    if (growth.isOwned(id)) open(id, 1, growth.isMaxStar(id) ? awakening : stars);
    else if (canUsePiece(grower, use.item)) open(id, 1, levels);
  } else if (use.isFood(grower.food[0]) || use.isFood(grower.food[1])) open(growth.firstOwned(), 1, levels);
  else if (use.isFood(grower.souls)) {
    // An id of 0 means that nothing is owned yet, and then the screen opens without a chosen one,
    // page or tab.
    if (int64_t id = growth.firstOwned()) open(id, 1, soul);
    else open(0, 0, 0);
  } else
    for (const auto& page : grower.pages)
      if (page.type && use.isFood(page.type) && !tellsWhyLocked(page.functionId)) open(0, page.page, 1);
}

void growPet(const Use& use) {
  constexpr int64_t gradeFood = 213;
  if (!use.isFood(gradeFood)) return grow(use, growers[0]);
  constexpr std::string_view canRise = "PetManager.ReturnCanGradeUpPetId";
  const int64_t grade = use.item.UseParam2;
  // The function is looked up before it is called. If it is missing or gives no whole number, the
  // player gets a text naming the grade instead.
  if (Value id = findFunction(canRise) ? callFeature(canRise, {grade}) : Value(); id.whole())
    leadTo("PetManager.OpenMainPanel", {id, 1, 1, asValue(use.back), true}, use.leave);
  else
    ScriptCallHost::ShowFloatText(String(
        "FLMZText060", grade == 0   ? "A"
                       : grade == 1 ? "S"
                       : grade == 2 ? "SS"
                                    : ""));
}
void growWing(const Use& use) { grow(use, growers[1]); }
void growMount(const Use& use) { grow(use, growers[2]); }

void growGod(const Use& use) {
  constexpr struct { int64_t itemType, jumpId; } ofGods[] = {{41, 60}, {33, 60}, {35, 63}, {37, 68}};
  const int64_t god = use.item.UseParam2;
  // The first matching type settles it: type 35 jumps to 63 with the god's id if that god can be
  // shown, else a notice follows and nothing opens.
  for (auto [itemType, jumpId] : ofGods) {
    if (itemType != use.item.ItemType) continue;
    if (DragonGodPanelManager::BDragonCanOpenShow(god)) return use.jump(jumpId, god);
    constexpr std::string_view notShown[] = {"Ls_wsx1", "Ls_wsx1", "Ls_wsx2", "Ls_wsx3"};
    // The kind counts from 1, so it is checked against the list before 1 is taken off for the
    // index.
    if (int64_t kind = DragonGodPanelManager::typeOf(god); kind >= 1 && kind <= std::ssize(notShown))
      CommonNotice::UpFloatText(String(notShown[kind - 1]));
    return;
  }
  // Reached only by items whose type isn't in the table above.
  if (use.item.ItemType == 39 || use.item.DetailedType == 82) use.jump(66);
  else if (use.item.DetailedType == 81) use.jump(61);
}

void growHoly(const Use& use) {
  auto open = [&](int64_t page) {
    leadTo("HolyManager.JumpToPanelByCfgId", {use.item.ID, page, asValue(use.back)}, use.leave);
  };
  // Pairs of detailed type and page: food of type 80 opens page 7.
  constexpr std::pair<int64_t, int64_t> pages[] = {{78, 3}, {79, 4}, {83, 5}, {80, 7}};
  if (use.item.ItemType == 31 && callFeature("HolyManager.CheckCanUseDebris", {use.item.ID}).truth()) open(1);
  for (auto [type, page] : pages)
    if (use.isFood(type)) open(page);
}

void workOnEquipment(const Use& use) {
  constexpr int64_t functions[] = {127, 142, 140, 141, 134}, refinement = 143;
  const int64_t page = use.place(0), subpage = page == 2 ? use.place(1) : 0;
  // Pages count from 1, so page 3 asks for function 140. Page 2 asks for 142, and its subpage 2
  // for refinement as well. A page outside the list is opened without this check.
  if (page >= 1 && page <= std::ssize(functions) && refuses(functions[page - 1])) return;
  if (subpage == 2 && refuses(refinement)) return;
  leadTo("EquipManager.OpenDz", {page, {}, asValue(use.back), subpage}, use.leave);
}

void synthesize(const Use& use) {
  // A functionId of 0 means that no lock is asked about, as for type 77. Items of other types take
  // all four places from their own row further down.
  constexpr struct { int64_t type, group, functionId; } gear[] = {{73, 2, 140}, {74, 1, 137}, {77, 3, 0}};
  for (auto [type, group, functionId] : gear) {
    if (!use.isFood(type)) continue;
    if (functionId && tellsWhyLocked(functionId)) return;
    use.leave();
    return SyntheticManager::OpenMainPanel(0, {1, group, 1, use.place(3), 1}, use.back);
  }
  SyntheticManager::OpenMainPanelByIndex({use.place(0), use.place(1), use.place(2), use.place(3)}, use.back);
}

void smelt(const Use& use) {
  if (IsLock(176)) return;
  use.leave();
  EquipManager::OpenAlchemyPanel(use.back);
}

// The screen may say that the item was used at once: then the caller's stays.
void dressUp(const Use& use, int64_t tab) {
  constexpr std::string_view open = "DressManager.OpenDressChildPanel";
  // If the function isn't there, this is only printed and leave is not called, so the caller's
  // screen stays.
  if (!findFunction(open)) return print(str("按功能开放跳转未定义：", open));
  if (!callFeature(open, {tab, asValue(use.back), use.item.UseParam2, use.isQuick}).truth()) use.leave();
}
void dress(const Use& use) {
  // Tabs count from 1, so tab 3 asks for function 221. Other values than 1 to 4 open nothing.
  constexpr int64_t functions[] = {208, 209, 221, 222};
  const int64_t tab = use.place(0);
  if (tab >= 1 && tab <= std::ssize(functions) && !refuses(functions[tab - 1])) dressUp(use, tab);
}

void callGuardian(const Use& use) {
  const int64_t page = use.place(0);
  // An item without a row here falls back to jump 160, which also keeps the last branch from
  // reading a missing row.
  auto guardian = GuardBaseNewData.Get(use.item.ID);
  if (page == 2) use.jump(159);
  else if (page == 1 || !guardian) use.jump(160);
  else leadTo("GuardManager.JumpPage", {asValue(use.back), guardian->Type, 1}, use.leave);
}

// By the item's first parameter, from 1.
constexpr struct {
  // With 0, CfgidJump() asks about no lock; smelt() and dress() look at their own functions.
  int64_t functionId;
  void (*open)(const Use&);
} handlers[] = {
    {48, growPet},          {103, growWing},   {82, growMount}, {144, growGod}, {157, growHoly},
    {127, workOnEquipment}, {131, synthesize}, {0, smelt},      {0, dress},     {0, callGuardian},
};
constexpr int64_t firstJump = 100000, bubble = 1505031;

}  // namespace

// Both bounds matter: 100000 itself leads nowhere, 100001 is a jump, and from 1 up to the size of
// the table it is a handler.
bool leads(int64_t itemId) {
  const ItemRow& item = ItemData.Get(itemId).orEmpty();
  return (item.UseType == 0 || item.UseType == piece) &&
         (itemId == bubble || item.UseParam1 > firstJump ||
          (item.UseParam1 >= 1 && item.UseParam1 <= std::ssize(handlers)));
}

void CfgidJump(int64_t itemId, Callback<> leave, Callback<> back, bool isQuickUse) {
  const Use use{ItemData.Get(itemId).orEmpty(), std::move(leave), std::move(back), isQuickUse};
  const int64_t way = use.item.UseParam1;
  if (itemId == bubble) return dressUp(use, 3);
  // 100060 becomes jump 60.
  if (way > firstJump) return use.jump(way - firstJump);
  if (way < 1 || way > std::ssize(handlers)) {
    print(str("此物品没有定义跳转：", itemId));
    return print(str("没有定义跳转类型：", way));
  }
  // The parameter counts from 1, so 1 is growPet and 10 is callGuardian; the check above keeps the
  // index inside the table.
  const auto& handler = handlers[way - 1];
  if (!handler.functionId || !refuses(handler.functionId)) handler.open(use);
}

}  // namespace UseItemJump

MODULE("manager/UseItemJump", UseItemJump, CfgidJump)
