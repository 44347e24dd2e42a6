#pragma once
#include "core/List.h"

// Hands the attributes of fighters on to the host's scene, and keeps what all of the player's equipment, all
// artifacts and so on add together, as the server tells it.
namespace layer::SystemAttributeManager {

struct Totals {
  List<int64_t> equipmentSum, artifactSum, keepsakeSum, talismanSum, wingSum, spiritSum;
};
const Totals& totals();  // for features that others bring along

void init();  // called by the host at login

}  // namespace layer::SystemAttributeManager
