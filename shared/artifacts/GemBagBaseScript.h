#pragma once
#include "config/Table.h"
#include "schema/EquipBagBaseScript.h"

// The gems of artifacts.
namespace layer::GemBagBaseScript {

Found<msg::EquipmentRecord> FindGemDataById(int64_t uid);
List<msg::EquipmentRecord> GetGemList();
int64_t GetExpById(int64_t uid);  // that it gives when it is fed

// From the server's messages.
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all);
void UpdateGemData(const msg::EquipmentRecord& gem);
void DeleteGemDataById(int64_t uid);

}  // namespace layer::GemBagBaseScript
