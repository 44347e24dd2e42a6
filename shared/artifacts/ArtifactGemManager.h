#pragma once
#include "config/Table.h"
#include "schema/OlderPieces.h"

// The player's loose gems. They go into artifacts, or are fed to gems that are in them.
namespace layer::ArtifactGemManager {

LookupResult<msg::EquipmentRecord> findGem(int64_t uid);
List<msg::EquipmentRecord> allGems();
int64_t expOf(int64_t uid);  // the experience that the gem gives when it is fed to another

// What the server tells
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all);
void storeGem(const msg::EquipmentRecord& gem);
void forgetGem(int64_t uid);

}  // namespace layer::ArtifactGemManager
