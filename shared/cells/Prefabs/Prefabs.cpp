#include "core/Module.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Prefabs/Costs.h"

namespace layer {

MODULE(
    "manager/Prefabs", Prefabs, getAttrStr, getAttrValue, addLightColorByCharacter,
    addSpecialColorByCharacter, addSpecialColorByChannel, addCharacterName, getHeroTypeString,
    getHeroSyntCount, getMountSyntCount, getCostStr, formatCostCoinStr)

}  // namespace layer
