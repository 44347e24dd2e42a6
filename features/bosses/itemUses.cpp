#include "features/bosses/BossRespawn.h"

#include "config/MapAi.h"
#include "host/GameSceneManager.h"
#include "host/Texts.h"
#include "shared/bag/ItemUse.h"
#include "shared/notices/say.h"

// Items for boss hunts: one gives further rewards, the other brings a boss back at once.
namespace layer::BossHuntManager {
namespace {

using ScriptCallHost::phrase;
using Used = ItemUse::Used;

void useAgainstFatigue(const Used& used) {
  // The kind of boss whose count of rewards the item lowers. Those from 3 to 7 aren't counted here, so the
  // item is used without a look at the count.
  enum Against : int64_t { island = 2, firstOther, lastOther = 7 };
  const int64_t against = used.item.UseParam1;
  if (firstOther <= against && against <= lastOther) return used.useOne();
  const int64_t fatigue = rewardsTaken(against == island ? PantheonIslands : DemonMaps);
  if (fatigue == 0) say("AutoExport456");
  else if (fatigue < used.item.UseParam2) used.ask(phrase("AutoExport457"));
  else used.useOne();
}
const ItemUse againstFatigue{{.useTypes = {31}, .use = useAgainstFatigue}};

// The item has a bit for each kind of boss that it brings back.
bool rebornWorksHere(int64_t bits) {
  constexpr std::pair<int64_t, int64_t> maps[] = {
      {1, MapAi::demonBoss},
      {2, MapAi::demonBoss},
      {4, MapAi::ownPantheonIsland},
      {8, MapAi::sharedDemonBoss},
      {16, MapAi::sharedPantheonIsland},
      {16, MapAi::starrySkyRuins},
      {32, MapAi::sharedPantheonIsland},
      {32, MapAi::starrySkyRuins},
  };
  int64_t here = ScriptCallHost::GetCurrentSceneMapAI();
  return std::ranges::any_of(maps, [=](auto& map) { return (bits & map.first) && map.second == here; });
}
void bringBossBack(const Used& used) {
  if (!rebornWorksHere(used.item.UseParam1)) say("AutoExport459");
  else if (!bossesHere()) say("AutoExport458");
  else BossRespawnPanel.Open({.id = used.stack.m_id});
}
const ItemUse rebirths{{.useTypes = {32}, .use = bringBossBack}};

}  // namespace
}  // namespace layer::BossHuntManager
