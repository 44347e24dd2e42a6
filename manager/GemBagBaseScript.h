#pragma once
#include "Config/Table.h"
#include "core/notBuilt.h"
#include "schema/EquipBagBaseScript.h"

// The gems of artifacts.
namespace GemBagBaseScript {

inline Found<msg::EquipmentRecord> FindGemDataById(int64_t /*uid*/) { return notBuilt(); }
inline int64_t GetExpById(int64_t /*uid*/) { return notBuilt(); }  // that it gives when it is fed

}  // namespace GemBagBaseScript
