#pragma once
#include <string>

#include "host/Texts.h"

// How cells show relic sigils.
namespace layer::RelicSigilManager {

inline std::string rankName(int64_t rank) { return ScriptCallHost::phrase(str("RelicSigil_Rank", rank)); }

}  // namespace layer::RelicSigilManager
