#include "core/Module.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Prefabs/Costs.h"

namespace layer {

MODULE(
    "manager/Prefabs", Prefabs, knownAs("getAttrStr", attributeValueText),
    knownAs("getAttrValue", attributeNumber), knownAs("addLightColorByCharacter", inLightQualityColour),
    knownAs("addSpecialColorByCharacter", inSpecialQualityColour),
    knownAs("addSpecialColorByChannel", inChannelColour),
    knownAs("addCharacterName", orNothing<heroQualityName>), knownAs("getHeroTypeString", heroTypeName),
    knownAs("getHeroSyntCount", heroPiecesNeeded), knownAs("getMountSyntCount", mountPiecesNeeded),
    knownAs("getCostStr", costAsText), knownAs("formatCostCoinStr", showCurrencyCost))

}  // namespace layer
