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

// The ruins under the stars: maps that several servers share. Their bosses, and the finds that
// players collect, change with the weekday.
namespace layer::StarrySkyRuinsManager {

inline constexpr Gate gate{.functionId = 361, .switchId = 460};
inline bool ruinsAreOpen() { return gate.isOpen(); }

inline constexpr std::string_view changed = "StarrySkyRuinsBattleUI_RefreshHurtSort";

// ---- all maps, as the world server's screen lists them ----

List<int64_t> maps();
const msg::GS2U_GetHolyRuinsUIRet& overview();
enum Kind : int64_t { boss = 1, collectable };
// Whoever follows a boss or a find hears when it is back.
void setFollowed(int64_t mapId, Kind kind, int64_t id, bool follows);
bool followsAnyOn(int64_t mapId);  // the player follows one of the finds there

LocalPlayer::Place placeOfBoss(int64_t mapId, int64_t bossId);  // where it stands today
bool isHighGrade(int64_t mapId, int64_t collectId);

// Shows which items the bosses of one kind (BossHuntManager::BossHuntKind) have dropped lately.
void showDrops(int64_t kind);

// ---- the map where the player is ----

const msg::RuinsThere& ruinsHere();
List<BossHuntManager::MapBoss> bossesHere();
const msg::DamageRanks& ranks();  // of the boss that is fought here
struct Limits {
  int64_t collected = 0, curse = 0;
};
const Limits& limits();

struct RuinsVisit {
  int64_t mapId = 0, id = 0;  // id: of a boss or a collectable, or 0
};
inline const Screen<RuinsVisit> StarrySkyRuinsPanel{
    .path = "ui/StarrySkyRuinsScript/StarrySkyRuinsPanel", .chain = Chains::bossHuntScreens + 1, .layer = 1};
inline const Screen<> StarrySkyRuinsFightPanel{
    .path = "ui/StarrySkyRuinsScript/StarrySkyRuinsBattleUI", .chain = 97};

}  // namespace layer::StarrySkyRuinsManager
