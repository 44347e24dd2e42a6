/*
 * Lists the open world bosses, one row for each ordinary map, and takes the player to the one that
 * is chosen. The rows and the needed levels come from the config table, while a boss's own level
 * and whether it lives come from the server, which is asked when the page is enabled. One chosen
 * map id is shared by the rows, the button and chosen(), and a pressed row changes it through
 * focus().
 */
#include "config/nameOfMap.h"
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "features/bosses/HubPage.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Texts.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;

namespace BossHuntManager {
namespace {

List<const WildBossNewRow*> maps() {
  List<const WildBossNewRow*> all;
  // By reference, since the list keeps the address of each row and a copy made by the loop would
  // be gone.
  for (const WildBossNewRow& row : WildBossNewData.rows())
    if (row.OpenControl == 1 && BorderInvasionManager::isOrdinaryMap(row.ID)) all.push_back(&row);
  return all;
}
int64_t bossOf(const WildBossNewRow& map) { return map.BossrId.empty() ? 0 : map.BossrId[0]; }

// The hub's page of world bosses.
class WorldBosses final : public HubPage {
 public:
  using HubPage::HubPage;

  void focus(BossAt at) override {
    auto isOpen = [](const WildBossNewRow& map) { return map.NeedLevel <= PlayerInfo::myLevel(); };
    // Without a map id the page picks one itself, judging by the level that each map needs.
    map_ = at.mapId ? at.mapId : lastOpen(maps(), isOpen);
    redraw();
  }
  BossAt chosen() const override { return {map_}; }

 private:
  Controls controls() override {
    return {
        {"Maps", copies("Map", maps, &WorldBosses::draw)},
        {"Left", showsWhile([] { return areRunsKnown(ofWorldBosses); }),
         says([] { return phrase("WorldBossPage_Left", runs(ofWorldBosses).left); })},
        {"Btn_Enter", label("TheOmenMainPanel_Enter"), press(&WorldBosses::enter),
         showsWhile([this] { return map_ != 0; })},
    };
  }
  void enable() override {
    redrawsOn(changed);
    askWorldBosses();
  }

  void draw(Node row, const WildBossNewRow* map) {
    // Missing until the server has answered. Level and State stay blank until then; the other
    // texts need only the config.
    const auto boss = worldBossOn(map->ID);
    row.child("Name").setText(nameOfMap(map->ID));
    row.child("Need").setText(phrase("grade", map->NeedLevel));
    row.child("Boss").setText(MonsterInfo::nameOf(bossOf(*map)));
    row.child("Level").setText(boss ? phrase("grade", boss->m_boss_lv) : "");
    row.child("State").setText(
        boss ? phrase(boss->m_is_dead ? "WorldBossPage_Dead" : "WorldBossPage_Alive") : "");
    row.child("Chosen").setActive(map->ID == map_);
    row.onPress(whileHere([this, id = map->ID] { focus({id}); }));
  }
  void enter() {
    // A map above the player's level can be chosen too, so the level is tested here before
    // entering.
    const WildBossNewRow& map = WildBossNewData.Get(map_).orEmpty();
    if (map.NeedLevel <= PlayerInfo::myLevel()) enterWorldBoss(map_, bossOf(map));
    else say("Fam_Rule20", map.NeedLevel);
  }

  int64_t map_ = 0;
};

}  // namespace

std::unique_ptr<HubPage> worldBossPage(Page& hub) {
  return std::make_unique<WorldBosses>(hub, "WorldBosses");
}

}  // namespace BossHuntManager
}  // namespace layer
