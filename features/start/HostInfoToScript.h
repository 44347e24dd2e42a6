#pragma once
#include <cstdint>

#include "host/GameSceneManager.h"

// What happens in the scene, as the host reports it. Each report becomes the event of the same name.
namespace HostInfoToScript {

struct HpUpdate {  // what "OnCharacterHpUpdate" carries
  Entity m_character;
  int64_t m_value = 0;
  int64_t m_type = 0;
};

}  // namespace HostInfoToScript
