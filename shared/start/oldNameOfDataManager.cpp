/*
 * Publishes TablesByName::Get as Get of the module "manager/CManager", without logic of its own.
 */
#include "core/Module.h"
#include "shared/cells/TablesByName.h"

namespace layer {
namespace CManager {
using TablesByName::Get;
}

MODULE("manager/CManager", CManager, Get)

}  // namespace layer
