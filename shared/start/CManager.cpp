#include "core/Module.h"
#include "shared/cells/DataManager.h"

namespace CManager {
using DataManager::Get;
}

MODULE("manager/CManager", CManager, Get)
