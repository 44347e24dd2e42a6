/*
 * Lists getAttrStr as the one function of the module "manager/Prefabs".
 */
#include "core/Module.h"
#include "manager/Prefabs/Attributes.h"

MODULE("manager/Prefabs", Prefabs, getAttrStr)
