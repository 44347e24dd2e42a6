/*
 * Decides which red dots the gods have and offers the answers to the main menu and the strength
 * hints. A table ties each kind of dot to the types of gods that can have it, the test for one god
 * and the functions that must be open. Lookups go through isOpen first and isLit second, for one
 * god or for the first one lit in a type.
 */
#include "core/anyOf.h"
#include "core/textAndNumbers.h"
#include "features/gods/DragonGodManager.h"
#include "features/gods/DragonGodManagerPrivate.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/screens/gates.h"

namespace layer::DragonGodManager {
namespace {

using enum GodDot;

bool canGather(const God& god) {  // false once all pieces are handed in, though the god can be called
  const Raise next = DragonGodManager::nextRaise(Step::activate, god.m_id);
  const auto& row = DragonBaseNewData.Get(god.m_id).orEmpty();
  return next.can() && (!takesPieces(row) || !next.costs.empty()) && maySeeGod(god.m_id);
}

// A god whose level is full has no dot here, even if it could be reborn; isRed asks about that
// separately.
bool canRise(const God& god) {
  const Raise level = nextWholeLevel(god.m_id);
  if (level.isFull() || level.costs.empty()) return false;
  return level.can() || nextRaise(Step::reincarnate, god.m_id).can();
}
template <Step step>
bool canTakeStep(const God& god) {
  return god.owned && nextRaise(step, god.m_id).can();
}
bool isFree(int64_t id) {  // the second god can lend its skill
  const auto god = owned(id);
  return god && !god->m_relate_id;
}
// Lit for a main god without a partner while some owned second god has none either.
bool lacksSkill(const God& god) {
  return god.owned && !god.m_relate_id && std::ranges::any_of(allOf(secondGod), isFree);
}
// The same dot covers two steps: activating equipment that isn't owned and awakening what is.
bool canGrowEquipment(const God& god) {
  return god.owned ? canTakeStep<Step::awaken>(god)
                   : maySeeGod(god.m_id) && nextRaise(Step::activate, god.m_id).can();
}
// Tries each number up to holyPlaces. For nextHoly it is a place, for nextHolySkill the size of a
// suit, where numbers without a suit have nothing to activate.
template <Raise (*next)(int64_t god, int64_t place)>
bool canActivateHoly(const God& god) {
  if (!god.owned) return false;
  for (int64_t place = 1; place <= holyPlaces; ++place)
    if (next(god.m_id, place).can()) return true;
  return false;
}
// The table needs a function without arguments, so this asks only for the gate, not for the order
// of the gods.
bool isHolyOpen() { return holyGate.isOpen(); }

// One bit for each type: maskOf(1, 3) is 2 + 8 = 10.
constexpr unsigned maskOf(auto... types) { return ((1U << types) | ...); }
struct Dot {
  GodDot dot;
  unsigned types;  // the kinds of gods that have this dot
  bool (*isLit)(const God&);
  int64_t functionId = 0;  // the dot shows only while this function is open; 0: always
  bool (*isOpen)() = nullptr;
};
// clang-format off
const Dot dots[] = {
    {gatherDot, maskOf(mainGod, secondGod, godScroll), canGather},
    {riseDot, maskOf(mainGod, secondGod), canRise},
    {starDot, maskOf(mainGod, secondGod), canTakeStep<Step::star>, starsGate.functionId},
    {lentSkillDot, maskOf(mainGod), lacksSkill, secondGodsGate.functionId},
    {godEquipmentDot, maskOf(godEquipment), canGrowEquipment, equipmentGate.functionId},
    {scrollAwakenDot, maskOf(godScroll), canTakeStep<Step::awaken>},
    {holySkillDot, maskOf(mainGod), canActivateHoly<nextHolySkill>, 0, isHolyOpen},
    {holyPlaceDot, maskOf(mainGod), canActivateHoly<nextHoly>, 0, isHolyOpen},
    {godWeaponDot, maskOf(mainGod), [](const God& god) { return god.owned && weaponsAreRed(god.m_id); }},
};
// clang-format on

bool isLocked(int64_t functionId) { return functionId && GuideManager::isLocked(functionId); }
bool isOpen(const Dot& dot, int64_t type) {
  const int64_t ofType = type == secondGod   ? secondGodsGate.functionId
                         : type == godScroll ? scrollsGate.functionId
                                             : 0;
  // The range is checked before the shift, as shifting by a negative or too large type is
  // undefined. With a mask of 10, type 3 leaves bit 1 and passes, type 2 leaves 0.
  return type >= mainGod && type <= godEquipment && dot.types >> type & 1 && !isLocked(dot.functionId) &&
         !isLocked(ofType) && (!dot.isOpen || dot.isOpen());
}
bool isLit(const Dot& dot, int64_t id) {  // a broken row in a table must not hide the dots of other gods
  const auto god = find(id);
  return god && guarded([&] { return dot.isLit(*god); });
}
int64_t firstLit(const Dot& dot, int64_t type) {
  // A closed dot ends here, before any god is tested.
  if (!isOpen(dot, type)) return 0;
  for (int64_t id : allOf(type))
    if (isLit(dot, id)) return id;
  return 0;
}

}  // namespace

// The type comes from the god itself, so a dot that its type doesn't have is false, as is a kind
// without a row in the table.
bool hasRedDot(GodDot kind, int64_t id) {
  auto dot = std::ranges::find(dots, kind, &Dot::dot);
  return dot != std::end(dots) && isOpen(*dot, typeOf(id)) && isLit(*dot, id);
}
int64_t firstRed(int64_t type, int64_t kind) {
  auto dot = std::ranges::find(dots, kind, &Dot::dot);
  return dot == std::end(dots) ? 0 : firstLit(*dot, type);
}
bool isAnyRed(int64_t type, int64_t kind) { return firstRed(type, kind) != 0; }

bool isRed() {
  // Each dot is tried with each type; isOpen drops the pairs that don't belong together.
  for (const Dot& dot : dots)
    for (int64_t type : {mainGod, secondGod, godScroll, godEquipment})
      if (firstLit(dot, type)) return true;
  return anyOf(allOf(mainGod), [](int64_t id) { return nextRaise(Step::reincarnate, id).can(); });
}

// The dot stands for a whole level or a rebirth, while a single press may be affordable before
// that, so either is enough.
bool canLevelUp(int64_t type, int64_t id) {
  return typeOf(id) == type && owned(id) && (hasRedDot(riseDot, id) || nextRaise(Step::level, id).can());
}
int64_t firstToRise(int64_t type) { return firstRed(type, riseDot); }

int64_t nextToLevel(int64_t type) {
  // The battle god is the starting choice, with or without a dot. Only a god with a dot and a
  // strictly lower level takes its place: against 30, a god at 25 wins and another at 30 doesn't.
  // Without an owned battle god, the first one with a dot starts.
  auto chosen = type == mainGod ? owned(battleGod()) : nullptr;
  for (int64_t id : listedGods(type))
    if (auto god = owned(id); god && hasRedDot(riseDot, id) && (!chosen || god->m_level < chosen->m_level))
      chosen = god;
  return chosen ? chosen->m_id : 0;
}

namespace {
const MainMenuEntry entry{
    {.name = "DragonGodBtn", .gate = gate, .area = MainMenuEntry::bottom, .red = isRed, .press = [] {
       openGods(mainGod);
     }}};

StrengthHint::Question anyRedQuestion(GodType type, List<GodDot> dots) {
  // The list is copied into the question, which is asked long after this call has returned.
  return [=] { return std::ranges::any_of(dots, [&](auto dot) { return isAnyRed(type, dot); }); };
}
// Used both to decide whether the hint is due and to pick the god to open, so the choice is made
// afresh when the player follows the hint.
int64_t godWithNewWeapon() { return firstRed(mainGod, godWeaponDot); }
const StrengthHint hint{
    {.group = 18,
     .functionId = gate.functionId,
     .causes = {
         {41, anyRedQuestion(mainGod, {riseDot})},
         {.id = 42,
          .isDue = anyRedQuestion(godEquipment, {godEquipmentDot}),
          .knownWith = equipmentGate.functionId},
         {.id = 59,
          .isDue = [] { return godWithNewWeapon() != 0; },
          .knownWith = weaponsGate.functionId,
          .go = [] { openGods(mainGod, 0, godWithNewWeapon()); }},
         {.id = 43,
          .isDue = anyRedQuestion(secondGod, {gatherDot, riseDot, starDot}),
          .knownWith = secondGodsGate.functionId},
         {.id = 44,
          .isDue = anyRedQuestion(godScroll, {gatherDot, scrollAwakenDot, scrollBreakDownDot}),
          .knownWith = scrollsGate.functionId}}}};

}  // namespace

}  // namespace layer::DragonGodManager
