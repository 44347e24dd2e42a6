#include "core/Module.h"
#include "shared/cells/Prefabs/Attributes.h"

MODULE("manager/Prefabs", Prefabs, getAttrStr)
