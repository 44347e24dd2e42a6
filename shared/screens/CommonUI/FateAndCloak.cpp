/*
 * Looks up fate stones, fate levels and cloak texts in the setup and tables, and registers the
 * lookups for callers by name. The wrapper for fate levels turns a found row into a script object.
 */
#include "shared/screens/CommonUI/FateAndCloak.h"

#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/CommonUI.h"
#include "shared/bag/ItemBags/ItemBags.h"

namespace layer {

using ScriptCallHost::phrase;

namespace CommonUI {

bool hasFateStone() {
  return std::ranges::any_of(ScriptCallHost::GetGlobalSetupTextParam2("FateStone"), [](const auto& stone) {
    return ItemBags::countOf(stone[0]) > 0;
  });
}

LookupResult<FateLevelRow> nextFateLevel(int64_t id) {
  const auto next = FateLevelData.Get(id + 1);
  // With levels 1 to 5, id 4 gives row 5, and id 5 gives row 5 again.
  return next ? next : FateLevelData.Get(id);
}

std::string cloakText(int64_t career, int64_t cloakLevel) {
  // The table must hold this career and level, since the row is used untested.
  const auto cloak = PonchoData.Get(key(career, cloakLevel));
  return phrase("StrongerPonchoDesc1", phrase(str("CharacterName", career)), cloak->PonchoLevel, cloak->Star);
}

namespace byName {
static Value FateLevelID(int64_t id) {
  const auto row = CommonUI::nextFateLevel(id);
  // An empty value is returned if neither the next level nor this one exists.
  return row ? Value::object(*row) : Value();
}
}  // namespace byName

}  // namespace CommonUI

MODULE(
    "manager/CommonUI", CommonUI, knownAs("CanPower", hasFateStone), byName::FateLevelID,
    knownAs("CurrertPhocho", cloakText))

}  // namespace layer
