#pragma once
#include <cstdint>
#include <string_view>

#include "host/GameSceneManager.h"

// What happens in the scene, as the host reports it. Each report becomes the event of the same name.
namespace layer::SceneReports {

// Events
inline constexpr std::string_view monsterDied = "OnMonsterDead";
inline constexpr std::string_view battleScreenReady = "OnBattleUIInited";
inline constexpr std::string_view playerCame = "OnPlayerEntityInited";
inline constexpr std::string_view connectionResumed = "OnHeartResume";  // it was lost, and is there again
inline constexpr std::string_view revived = "OnLocalPlayerRevive";
inline constexpr std::string_view lifeChanged = "OnCharacterHpUpdate";  // with a LifeChange

struct LifeChange {
  Entity m_character;
  int64_t m_value = 0;
  int64_t m_type = 0;
};

}  // namespace layer::SceneReports
