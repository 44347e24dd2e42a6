#pragma once
#include "manager/CommonUI/Screens.h"
#include "manager/MountManagerNew.h"
#include "manager/PetManager.h"
#include "manager/WingManager.h"

// For tables that have a row for pets, wings and mounts each.
inline Growth& growthOf(CommonUI::Grown kind) {
  switch (kind) {
    case CommonUI::Grown::wing: return WingManager::wings;
    case CommonUI::Grown::mount: return MountManagerNew::mounts;
    default: return PetManager::pets;
  }
}
