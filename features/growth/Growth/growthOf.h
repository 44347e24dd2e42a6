#pragma once
#include "features/companions/MountManagerNew.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "shared/screens/CommonUI/Screens.h"

// For tables that have a row for pets, wings and mounts each.
inline Growth& growthOf(CommonUI::Grown kind) {
  switch (kind) {
    case CommonUI::Grown::wing: return WingManager::wings;
    case CommonUI::Grown::mount: return MountManagerNew::mounts;
    default: return PetManager::pets;
  }
}
