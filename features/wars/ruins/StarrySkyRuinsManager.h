#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "config/Chains.h"
#include "core/List.h"
#include "features/bosses/BossHuntManager.h"
#include "host/Walking.h"
#include "schema/StarrySkyRuinsManager.h"
#include "screens/Screen.h"
#include "shared/screens/gates.h"

// The ruins under the stars: maps across servers whose bosses and treasures change with the weekday.
namespace layer::StarrySkyRuinsManager {

inline constexpr Gate gate{.functionId = 361, .switchId = 460};
inline bool ruinsAreOpen() { return gate.isOpen(); }

inline constexpr std::string_view changed = "StarrySkyRuinsBattleUI_RefreshHurtSort";

// ---- all maps, as the world server's screen lists them ----

List<int64_t> maps();
const msg::GS2U_GetHolyRuinsUIRet& overview();
enum Kind : int64_t { boss = 1, collectable };
void setFollowed(int64_t mapId, Kind kind, int64_t id, bool follows);  // the player hears when it is back

bool followsAnyOn(int64_t mapId);  // the player follows something that lies there

LocalPlayer::Place placeOfBoss(int64_t mapId, int64_t bossId);  // today's
bool isHighGrade(int64_t mapId, int64_t collectId);

// What bosses have dropped, by the kind in the boss hub.
void showDrops(int64_t kind);

// ---- the map of now ----

const msg::RuinsThere& ruinsHere();
List<BossHuntManager::MapBoss> bossesHere();
const msg::DamageRanks& ranks();  // of the boss that is fought here
struct Limits {
  int64_t collected = 0, curse = 0;
};
const Limits& limits();

struct RuinsVisit {
  int64_t mapId = 0, id = 0;  // of a boss or a collectable
};
inline const Screen<RuinsVisit> StarrySkyRuinsPanel{
    .path = "ui/StarrySkyRuinsScript/StarrySkyRuinsPanel", .chain = Chains::bossHuntScreens + 1, .layer = 1};
inline const Screen<> StarrySkyRuinsFightPanel{
    .path = "ui/StarrySkyRuinsScript/StarrySkyRuinsBattleUI", .chain = 97};

}  // namespace layer::StarrySkyRuinsManager
