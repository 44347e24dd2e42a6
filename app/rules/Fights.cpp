#include "app/rules/Rule.h"
#include "headless/Battle.h"

namespace layer {
namespace {

// Lets monsters fall, here one: slay(30, {kills + 1}). The second number tells how many have fallen by then.
// Each gives 30 experience, which arrives with the end of the fight.
void slay(Character&, const RuleArguments& arguments, const Character::Record&) {
  while (headless::fight().kills < arguments.number(1)) headless::killMonster(arguments.number(0));
}

const Rules rules{{"slay", slay}};

}  // namespace
}  // namespace layer
