/*
 * Registers DataManager's Get under a second module name, so both lead to one function.
 */
#include "core/Module.h"
#include "manager/DataManager.h"

namespace CManager {
using DataManager::Get;
}

MODULE("manager/CManager", CManager, Get)
