#include "core/Module.h"

// Screens stand in no list: whatever is there loads.
namespace screens {
namespace {
void OnLoad() { LoadRest("ui/"); }
}  // namespace
}  // namespace screens

MODULE("ui/main", screens, OnLoad)
