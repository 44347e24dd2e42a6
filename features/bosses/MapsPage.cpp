#include "features/bosses/MapsPage.h"

#include "features/bosses/TheOmenManager/mine.h"
#include "features/dungeons/GameBattleManager.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VipManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/notices/say.h"

using ScriptCallHost::String;

namespace TheOmenManager {
namespace {

// What counts for a map's entry level: in the nest that of the VIP.
int64_t myLevelFor(int64_t kind) { return kind == VIP ? VipManager::GetVipLv() : PlayerInfo::me().level; }

template <class Row>
void add(List<const BossMapRow*>& maps, const List<Row>& rows, int64_t kind) {
  for (const Row& row : rows)
    if (bossMap(row.ID).kind == kind) maps.push_back(&row);
}

List<MapBoss> bornOn(int64_t mapId) {  // until the server tells how they are
  List<MapBoss> bosses;
  for (const auto& born : bossMap(mapId).row.orEmpty().BossBorn)
    if (born.size() > 1) bosses.push_back({born[1], GetBossLevel(mapId, born[1])});
  return bosses;
}

}  // namespace

Controls MapsPage::controls() {
  return {
      {"None", label("TheOmenMainPanel_None"), showsWhile([this] { return maps().empty(); })},
      {"Maps", copies("Map", &MapsPage::maps, &MapsPage::drawMap)},
      {"Bosses", copies(
                     "Boss",
                     [this] {
                       const auto told = bossesOn(map_);
                       return told ? statesOf(map_, *told) : bornOn(map_);
                     },
                     &MapsPage::drawBoss)},
      {"Rewards", showsWhile([this] { return map_ != 0; }), says([this] {
         const Rewards rewards = rewardsOn(map_);
         return String("TheOmenMainPanel_Rewards", rewards.taken, rewards.most);
       })},
      {"Btn_Buy", label("TheOmenMainPanel_Buy"), press([this] { buyRewards(wayBack()); }),
       showsWhile([this] { return kind_ == Exorcism && map_; })},
      {"Btn_Enter", label("TheOmenMainPanel_Enter"), press(&MapsPage::enter),
       showsWhile([this] { return map_ != 0; })},
  };
}
void MapsPage::enable() {
  on(changed, &MapsPage::redraw);
  on(rewardsUsedUp, [this] { buyRewards(wayBack()); });
  askBosses(kind_);
}

void MapsPage::turnTo(int64_t kind) {
  const bool isOther = std::exchange(kind_, kind) != kind;
  if (isOther && isShown()) askBosses(kind);
  if (isOther) focus(0, 0);
}
void MapsPage::focus(int64_t mapId, int64_t bossId) {
  if (!mapId && kind_ == VIP)
    std::tie(mapId, bossId) = std::tuple(GetVIPBestMapID().mapId, GetVIPBestMapID().bossId);
  if (!mapId)  // the last one that is open to the player
    for (const BossMapRow* map : maps())
      if (!mapId || entryLevel(*map) <= myLevelFor(kind_)) mapId = map->ID;
  map_ = mapId;
  boss_ = bossId;
  redraw();
}

List<const BossMapRow*> MapsPage::maps() const {
  List<const BossMapRow*> maps;
  switch (kind_) {
    case Exorcism: add(maps, DemonLimitData.rows(), kind_); break;
    case GoldHouse:
    case WorldGoldHouse: add(maps, PantheonIslandData.rows(), kind_); break;
    default:
      add(maps, DemonData.rows(), kind_);
      erase_if(maps, [](const BossMapRow* map) { return map->OpenControl != 1; });
  }
  return maps;
}

void MapsPage::drawMap(Node row, const BossMapRow* map) {
  row.child("Name").setText(String(MapsettingData.Get(map->ID).orEmpty().NameString));
  row.child("Level").setText(String(kind_ == VIP ? "TheOmenMainPanel_VIP" : "grade", entryLevel(*map)));
  row.child("Chosen").setActive(map->ID == map_);
  row.onPress(whileHere([this, id = map->ID] { focus(id, 0); }));
}
void MapsPage::drawBoss(Node row, const MapBoss& boss) {
  row.child("Name").setText(GameBattleManager::nameOfMonster(boss.bossid));
  row.child("Level").setText(String("grade", boss.level));
  row.child("State").setText(bossesOn(map_) ? stateText(boss) : "");
  row.child("Chosen").setActive(boss.bossid == boss_);
  row.onPress(whileHere([this, id = boss.bossid] { focus(map_, id); }));
}

void MapsPage::enter() {
  const int64_t level = entryLevel(bossMap(map_).row.orEmpty());
  if (level <= myLevelFor(kind_)) return enterHunt(map_, boss_);
  if (kind_ == VIP) say("VIP等级不足");
  else say("Fam_Rule20", level);
}

}  // namespace TheOmenManager
