#pragma once
#include <map>
#include <optional>

#include "config/Table.h"
#include "schema/EquipBagBaseScript.h"

// The older fashions. Each career wears one in slot 1, the weapon, and one in slot 2, the body.
namespace FashionBagBaseScript {

// What a career wears, the player's own unless the call says another.
Found<msg::EquipmentRecord> GS2U_FashionDataByIndexCareer(int64_t slot, std::optional<int64_t> career = {});
bool CheckOnBody(int64_t career, int64_t id);

Found<msg::EquipmentRecord> GetFashionDataById(int64_t id);
Found<msg::EquipmentRecord> GetFashionData(int64_t itemId);
const std::map<int64_t, msg::EquipmentRecord>& GetAllList();
bool isExists(int64_t itemId);
List<int64_t> AllOwnCfgids();  // each once

// Raising: what the next step costs in coins, and what could be paid.
bool FashionCanAddQuality();

// From the server's messages.
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all);
void UpdateFashionData(const msg::EquipmentRecord& fashion);
void DeleteById(int64_t id);
int64_t change(int64_t career, int64_t slot, int64_t id);  // gives what was worn there

}  // namespace FashionBagBaseScript
