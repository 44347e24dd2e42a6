/*
 * Writes a cost into a text node, in green or red by whether the player owns enough.
 */
#include "shared/cells/Prefabs/Costs.h"

#include "core/str.h"
#include "shared/cells/Markup.h"
#include "shared/player/Currencies.h"

namespace layer::Prefabs {

std::string costAsText(int64_t needs, int64_t owns, bool withOwn, bool exchanged) {
  // Owning 3 of 5 is red, and green if exchanged. Without withOwn, `exchanged` has no effect.
  const bool isGreen = (needs <= owns) != (withOwn && exchanged);
  return Markup::withColour(isGreen ? "#03A90A" : "#C32E03", withOwn ? str(owns, "/", needs) : str(needs));
}
void showCost(Node text, int64_t needs, int64_t owns, bool withOwn) {
  text.setText(costAsText(needs, owns, withOwn));
}
void showCurrencyCost(Node text, int64_t currency, int64_t needs, bool withOwn) {
  showCost(text, needs, PlayerInfo::amountOf(currency), withOwn);
}

}  // namespace layer::Prefabs
