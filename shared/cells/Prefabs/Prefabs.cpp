#include "core/Module.h"
#include "core/str.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/player/Currencies.h"

namespace layer {

// For callers by name: the layer's own screens write what something costs by Markup::costText(). "3/5" for
// whoever has 3 of 5, or "5" without `withOwn`: green if it is enough, else red. `exchanged` turns the two
// colours of "3/5" around.
static std::string costAsText(int64_t needs, int64_t owns, bool withOwn, bool exchanged) {
  const bool isGreen = (needs <= owns) != (withOwn && exchanged);
  return Markup::withColour(isGreen ? "#03A90A" : "#C32E03", withOwn ? str(owns, "/", needs) : str(needs));
}
static void showCurrencyCost(Node text, int64_t currency, int64_t needs, bool withOwn) {
  text.setText(costAsText(needs, PlayerInfo::amountOf(currency), withOwn, false));
}

MODULE(
    "manager/Prefabs", Prefabs, knownAs("getAttrStr", attributeValueText),
    knownAs("getAttrValue", attributeNumber), knownAs("addLightColorByCharacter", inLightQualityColour),
    knownAs("addSpecialColorByCharacter", inSpecialQualityColour),
    knownAs("addSpecialColorByChannel", inChannelColour),
    knownAs("addCharacterName", orNothing<heroQualityName>), knownAs("getHeroTypeString", heroTypeName),
    knownAs("getHeroSyntCount", heroPiecesNeeded), knownAs("getMountSyntCount", mountPiecesNeeded),
    knownAs("getCostStr", costAsText), knownAs("formatCostCoinStr", showCurrencyCost))

}  // namespace layer
