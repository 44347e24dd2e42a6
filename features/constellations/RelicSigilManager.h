#pragma once
#include <string>

#include "host/Texts.h"

// Relic sigils.
namespace layer::RelicSigilManager {

inline std::string rankName(int64_t rank) {  // of anybody's pieces
  return ScriptCallHost::phrase(str("RelicSigil_Rank", rank));
}

}  // namespace layer::RelicSigilManager
