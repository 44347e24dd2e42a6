#pragma once
#include "core/List.h"

// Hands battle properties on to the scene and to the mounts, and keeps what whole systems add in all.
namespace layer::SystemAttributeManager {

struct Totals {
  List<int64_t> equipmentSum, artifactSum, keepsakeSum, talismanSum, wingSum, spiritSum;
};
const Totals& totals();

void init();  // called by the host at login

}  // namespace layer::SystemAttributeManager
