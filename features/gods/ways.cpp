/*
 * Leads the player to the gods' screens from elsewhere: from other features, from jumps, from
 * cards in the bag and from the card of a newly won god. The routes meet in openGods, which sends
 * equipment to its own panel and the other types to the main one. The card panel holds back other
 * notices while it shows and lets the next one come when it closes. A few lookups of
 * transformations and opening days answer questions from outside with an empty Value when there is
 * nothing to give.
 */
#include "config/columns.h"
#include "core/Module.h"
#include "core/elsewhere.h"
#include "features/companions/MountGrowthManager.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "features/gods/DragonGodManager.h"
#include "features/gods/DragonGodManagerPrivate.h"
#include "features/guardians/GuardianManager.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "schema/Host.h"
#include "screens/leaveForGood.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/notices/PopupManager.h"
#include "shared/screens/ModelView.h"
#include "shared/ways/JumpTarget.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

// What opens the gods' screens, and the card of a new god.

using ScriptCallHost::phrase;

namespace DragonGodManager {

// Equipment has a separate panel without tabs, so the tab is dropped for it. The other types pass
// their wish on to the main panel, which gets the `opened` callback with it.
void openGods(
    int64_t type, int64_t tab, int64_t id, Callback<> back, bool raises, int64_t /*extra*/,
    Callback<> opened) {
  if (type == godEquipment) return openEquipment(id, std::move(back), raises, std::move(opened));
  DragonGodMainPanel.Open(
      {.type = type,
       .tab = tab,
       .id = id,
       .back = std::move(back),
       .wish = {{.raises = raises, .opened = std::move(opened)}}});
}

void openEquipment(int64_t id, Callback<> back, bool /*raises*/, Callback<> opened) {
  DragonGodEquipPanel.Open({id, std::move(back), std::move(opened)});
}

static const Screen<ModelPresentation> DragonGodWonPanel{
    .path = ModelPresentation::screen,
    .name = "DragonsCardPanel",
    .chain = Chains::dragonGodScreens,
    .layer = 2};
void openCard(int64_t id, int64_t kind, int64_t /*piece*/, int64_t count) {
  // Without a card the gods' view is told to show the gods, and no panel or notice is touched.
  if (kind == noCard) {
    godsView.tell(&GodsView::showGods, true);
    return;
  }
  // Has to stay alive until Open has been called, so keep it in this scope.
  const message::Anywhere opensAnywhere;  // also if the player has gone elsewhere since they asked
  // Closing the card leads on to the screen of what was won. The callback copies kind and id,
  // since it runs long after this call has returned.
  DragonGodWonPanel.Open(
      {.title = phrase("DragonGodPanel_New"),
       .name = DragonBaseNewData.Get(id).orEmpty().Name,
       .text = count > 0 ? phrase("DragonGodPanel_Repeated", count) : "",
       .model = {id},
       .showType = ModelPurpose::Dragon_Get,
       .shower = &showerOf(id),
       .closed = [=] {
         if (kind == equipmentCard) openEquipment(id);
         else openGods(typeOf(id), 0, id);
         // The counterpart of makeOthersWaitFor below: notices held back by this card get their
         // turn again.
         PopupManager::openNextIfFree();
       }});
  PopupManager::makeOthersWaitFor(DragonGodWonPanel.name);
}

// Does nothing while the gods' panel is open. The wish carries the id of the bag's stack, so the
// panel can raise the god with just this card.
void useActivationCard(const msg::BagItemRecord& card, Callback<> leave) {
  constexpr int64_t ofSecondGod = 41;
  if (DragonGodMainPanel.isOpen()) return;
  const ItemRow& item = ItemData.Get(card.m_cfg_id).orEmpty();
  // The screen the card was used from is left before the gods' panel opens.
  leaveForGood(leave);
  DragonGodMainPanel.Open(
      {.type = item.UseType == ofSecondGod ? secondGod : mainGod,
       .tab = levelsTab,
       .id = item.UseParam1,
       .wish = {{.raises = true, .card = card.m_id}}});
}

// The first skill of kind 7 counts; a god without one, or an unknown god, gives an empty Value.
Value transformSkillOf(int64_t id) {
  constexpr int64_t transforms = 7;
  for (const auto& [skill, kind] : rowsOf<2>(DragonBaseNewData.Get(id).orEmpty().SkillInit))
    if (kind == transforms) return skill;
  return {};
}
// An unknown god gives an empty Value, which differs from a row whose TfmId is 0.
Value transformOf(int64_t id) {
  const auto row = DragonBaseNewData.Get(id);
  return row ? Value(row->TfmId) : Value();
}
// Unlike transformSkillOf, the last matching condition counts here.
Value openingDayOf(int64_t functionId) {
  constexpr int64_t dayOfServer = 5;
  Value day;
  for (const auto& [kind, value] : rowsOf<2>(OpenactionData.Get(functionId).orEmpty().Type1))
    if (kind == dayOfServer) day = value;
  return day;
}

// `feature` is a position in the table below, counted from 1: 3 opens the wings, 7 the equipment.
// The order of the entries is therefore part of what callers rely on, and a new entry belongs at
// the end.
void openScreenOf(int64_t feature, int64_t id) {
  struct Way {
    int64_t functionId;
    void (*open)(int64_t id);  // nullptr: it is the gods' screen, with this kind of god
    GodType type = mainGod;
  };
  constexpr int64_t holyRelics = 157;
  // clang-format off
  static constexpr Way ways[] = {
      {gate.functionId, {}, mainGod},
      {48, [](int64_t id) { PetManager::openScreen(id); }},
      {103, [](int64_t id) { WingManager::openScreen(id); }},
      {82, [](int64_t id) { MountGrowthManager::openScreen(id); }},
      {154, [](int64_t id) { GuardianManager::openGuard({}, id, GuardianManager::nextPage); }},
      {holyRelics, {}},
      {equipmentGate.functionId, {}, godEquipment},
      {secondGodsGate.functionId, {}, secondGod},
      {scrollsGate.functionId, {}, godScroll}};
  // clang-format on
  if (feature < 1 || feature > std::ssize(ways)) return;
  const Way& way = ways[feature - 1];
  // A function that isn't open yet ends the call here, before a screen is touched.
  if (!CommonNotice::isOpenOrSays(way.functionId)) return;
  // Has to come before the other tests: this entry has no function to open it and would otherwise
  // end up on the screen of the main gods.
  if (way.functionId == holyRelics) UIJumpManager::refuseJump("no screen of holy relics");
  else if (way.open) way.open(id);
  else openGods(way.type, 0, id);
}

// How a jump's numbers are read depends on its group: the first takes type and tab from p1 and p2,
// the second goes straight to the levels of the main gods. Both take the god from extra1;
// equipment opens without a choice, as id 0.
const JumpTarget jumps[]{
    {{gate.functionId, secondGodsGate.functionId, starsGate.functionId, scrollsGate.functionId},
     [](const JumpRequest& to) { openGods(to.p1, to.p2, to.extra1, to.back); }},
    {{weaponsGate.functionId, holyGate.functionId},
     [](const JumpRequest& to) { openGods(mainGod, levelsTab, to.extra1, to.back); }},
    {{equipmentGate.functionId}, [](const JumpRequest& to) { openEquipment(0, to.back); }},
};

}  // namespace DragonGodManager
}  // namespace layer
