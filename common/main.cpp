/*
 * Loads the script common/numUppercase when the module common/main is loaded.
 */
#include "core/Module.h"

namespace common {
namespace {
void OnLoad() { LoadScript("common/numUppercase"); }
}  // namespace
}  // namespace common

MODULE("common/main", common, OnLoad)
