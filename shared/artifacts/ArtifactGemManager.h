#pragma once
#include "config/Table.h"
#include "schema/OlderPieces.h"

// The gems of artifacts.
namespace layer::ArtifactGemManager {

LookupResult<msg::EquipmentRecord> findGem(int64_t uid);
List<msg::EquipmentRecord> allGems();
int64_t expOf(int64_t uid);  // that it gives when it is fed

// From the server's messages.
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all);
void storeGem(const msg::EquipmentRecord& gem);
void forgetGem(int64_t uid);

}  // namespace layer::ArtifactGemManager
