/*
 * Offers DataManager's Get under a second module name.
 */
#include "core/Module.h"
#include "shared/cells/DataManager.h"

namespace layer {
namespace CManager {
using DataManager::Get;
}

MODULE("manager/CManager", CManager, Get)

}  // namespace layer
