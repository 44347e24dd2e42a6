#include "shared/start/SceneReports.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/eventHub.h"
#include "host/GameSceneManager.h"
#include "host/LocalPlayer.h"
#include "shared/dungeons/group/GuidedInspireManager.h"
#include "shared/player/Me.h"

namespace layer {

// Each report raises its event first, and then does what some features need. So the event's handlers still
// see those as they were.
namespace SceneReports {
namespace {

using eventHub::onmsg;

void tellMonsterCame(int64_t monsterId, int64_t id64) {
  onmsg("OnMonsterCreate", monsterId);
  if (1200004 <= monsterId && monsterId <= 1200006)  // the buildings of the guild defence
    callFeature("GuardGuildActivityManager.InitBuildMonster", {monsterId, id64});
  if (monsterId == 1305006) callFeature("YanMoGuideManager.SetBossid64", {id64});
  callFeature("GameSoundNoticeManager.BossCreat", {monsterId});
}

void tellBossDied(int64_t bossId) { onmsg("OnBossDead", bossId); }
void tellMonsterDied(int64_t monsterId) { onmsg(monsterDied, monsterId); }
void tellPlayerDied() { onmsg("OnLocalPlayerDead"); }

void tellRevived() {
  onmsg(revived);
  GuidedInspireManager::countRevival();
}

void tellPlayerCame(const Value& player) { onmsg(playerCame, player); }

void tellMonsterReady(const Value& monster) {
  onmsg("OnMonsterEntityInited", monster);
  // In the border invasion, monsters are on the side of those who came with the union.
  if (monster.empty() || ScriptCallHost::GetCurrentSceneMapAI() != MapAi::borderInvasion ||
      callFeature("BorderInvasionManager.EnterMapCamp") != 1)
    return;
  auto entity = monster.as<Entity>();
  GameSceneManager::SetBaseProp(entity, "ServerID", 1);
  GameSceneManager::CheckEntity(entity);
  GameSceneManager::EnableHUD(entity, false);
  GameSceneManager::EnableHUD(entity, true);
}

void tellLifeChanged(const Entity& character, int64_t value, int64_t type) {
  onmsg(lifeChanged, Value::object(LifeChange{character, value, type}));
}

void tellBattleScreenReady() {
  onmsg(battleScreenReady);
  callIfThere("GameBattleManager.InitGuildCallBtn");
  if (ScriptCallHost::GetCurrentSceneMapAI() != MapAi::worldBoss) return;
  LocalPlayer::SetGuildName("1");  // the host draws it only when it changes
  LocalPlayer::SetGuildName(PlayerInfo::me().guildName);
}

void tellScreenChanged() { onmsg("OnScreenChange"); }

}  // namespace
}  // namespace SceneReports

namespace HostInfoToScript = SceneReports;  // its name outside the layer
MODULE(
    "manager/HostInfoToScript", HostInfoToScript, knownAs("OnMonsterCreate", tellMonsterCame),
    knownAs("OnBossDead", tellBossDied), knownAs("OnMonsterDead", tellMonsterDied),
    knownAs("OnLocalPlayerDead", tellPlayerDied), knownAs("OnLocalPlayerRevive", tellRevived),
    knownAs("OnPlayerEntityInited", tellPlayerCame), knownAs("OnMonsterEntityInited", tellMonsterReady),
    knownAs("OnCharacterHpUpdate", tellLifeChanged), knownAs("OnBattleUIInited", tellBattleScreenReady),
    knownAs("OnScreenChange", tellScreenChanged))

}  // namespace layer
