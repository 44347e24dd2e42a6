/*
 * Connects three general mechanisms to the guardians' screen by constant tables of callbacks. Each
 * entry chooses a guardian or type and a page, then ends in openGuard, openGuardOfType or another
 * jump.
 */
#include "features/guardians/GuardianManagerPrivate.h"
#include "shared/items/PushedKind.h"
#include "shared/items/UseItemJump.h"
#include "shared/ways/JumpTarget.h"

// The ways to the guardians' screen: jumps, items that are used from the bag, and offers on the main menu.
namespace layer::GuardianManager {
namespace {

// For the first function, p1 is the type and p2 the page. Awakening passes neither, so the
// defaults of 0 apply.
const JumpTarget jumps[]{
    {{gate.functionId}, [](const JumpRequest& to) { openGuardOfType(to.back, to.p1, to.p2); }},
    {{functionOfAwakening}, [](const JumpRequest& to) { openGuardOfType(to.back); }},
};

// The item's id is also looked up as a guardian's id. Renewal is tested first, so it wins even for
// such an item. Any other page except nextPage opens the step for the guardian's type.
void callGuardian(const UseItemJump::Use& use) {
  constexpr int64_t toRenewal = 159, toGuardians = 160;  // ids of jumps
  const int64_t page = use.place(0);
  auto guardian = GuardBaseNewData.Get(use.item.ID);
  if (page == renewalPage) return use.jump(toRenewal);
  if (page == nextPage || !guardian) return use.jump(toGuardians);
  use.leave();
  openGuardOfType(use.back, guardian->Type, nextPage);
}
// The condition makes sure that place(0) exists before callGuardian reads it.
const UseItemJump::UsedHere callings{
    10, 0, [](const UseItemJump::Use& use) { return use.hasPlace(0); }, callGuardian};

const PushedKind offers{
    {.type = PushedKind::PushType::Guard,
     .fits = [](const ItemRow& item) { return item.DetailedType == 40 || item.DetailedType == 41; },
     .guardianToOffer =
         [](int64_t id, int64_t reason) {
           using namespace PushItemManager;
           // This one is held back until the player has had guardOfTotalRecharge, even if its
           // items are there.
           constexpr int64_t renewing = 1200100;
           switch (reason) {
             case hadAnyBefore: return hasEverOwnedAny() ? id : 0;
             case always: return id;
             case canBeActivated:
               return id == renewing && !hasEverOwned(guardOfTotalRecharge) ? 0 : guardToActivate(id);
             case ranOut: return hasRunOut(id) ? id : 0;
             default: return int64_t{0};
           }
         },
     .verb = "PushItemPanel_Go",
     .use =
         [](const PushedKind::Push& push) {
           // A guardian that ran out opens with that notice, any other reason with the next step.
           const bool hasLeft = push.reason == PushItemManager::ranOut;
           openGuard({}, push.guardian, hasLeft ? expiredPage : nextPage);
         },
     .turn = -1}};

}  // namespace
}  // namespace layer::GuardianManager
