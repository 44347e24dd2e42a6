#include "core/Module.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/cells/Prefabs/Colours.h"

MODULE(
    "manager/Prefabs", Prefabs, getAttrStr, getAttrValue, addLightColorByCharacter,
    addSpecialColorByCharacter, addCharacterName, getHeroTypeString, getHeroSyntCount)
