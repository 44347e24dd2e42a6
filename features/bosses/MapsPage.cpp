/*
 * Shows the maps of one kind of hunt and the bosses of the chosen map, and starts the hunt from
 * there. The owner sets the kind with turnTo, and the choice is remembered per kind in chosen_, so
 * a player who comes back to a kind finds the same map and boss. Maps come from the config tables.
 * Bosses come from the server's state once it is known, and from the config until then.
 */
#include "features/bosses/MapsPage.h"

#include "config/columns.h"
#include "config/nameOfMap.h"
#include "core/lookUp.h"
#include "host/Texts.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace BossHuntManager {
namespace {

// The maps of the nest ask for a VIP level where the others ask for the player's level.
MissingLevels missingFor(const BossMapRow& map, int64_t kind) {
  // For the nest, a map that asks for VIP 4 gives a missing level of 4 to a player at VIP 3, and
  // 0, which means nothing is missing, to one at VIP 4.
  if (kind != DemonNest) return BossHuntManager::missingFor(map);
  return {.vip = entryLevel(map) <= VipManager::levelInForce() ? 0 : entryLevel(map)};
}

template <class Row>
void addMaps(List<const BossMapRow*>& maps, const List<Row>& rows, int64_t kind) {
  // One table can hold maps of several kinds, so the kind of each map is checked as well as its
  // being open. The list points into the rows, which therefore have to outlive it.
  for (const Row& row : rows)
    if (row.OpenControl == 1 && bossMap(row.ID).kind == kind) maps.push_back(&row);
}

List<MapBoss> bornOn(int64_t mapId) {  // shown until the server has sent the state of the bosses
  List<MapBoss> bosses;
  // The config holds pairs of place and boss. The place isn't needed here, and the return time
  // keeps its default, as it isn't known yet.
  for (const auto& [place, boss] : rowsOf<2>(bossMap(mapId).row.orEmpty().BossBorn))
    bosses.push_back({boss, levelOfBoss(mapId, boss)});
  return bosses;
}

}  // namespace

Controls MapsPage::controls() {
  // The controls' functions run after this method has returned, so they capture `land` by value.
  // Kinds other than CursedLand get an empty ticket.
  auto land = [this] { return kind_ == CursedLand ? ticketOfCursedLand(map()) : Ticket(); };
  return {
      {"None", label("TheOmenMainPanel_None"), showsWhile([this] { return maps().empty(); })},
      {"Maps", copies("Map", &MapsPage::maps, &MapsPage::drawMap)},
      {"Bosses", live(copies(
                     "Boss",
                     [this] {
                       const auto known = bossesOn(map());
                       return known ? statesOf(map(), *known) : bornOn(map());
                     },
                     &MapsPage::drawBoss))},
      {"Rewards", showsWhile([this] { return map() != 0; }), says([this] {
         const Rewards rewards = rewardsOn(map());
         return phrase("TheOmenMainPanel_Rewards", rewards.taken, rewards.most);
       })},
      {"Btn_Buy", label("TheOmenMainPanel_Buy"), press([this] { buyRewards(wayBack()); }),
       showsWhile([this] { return kind_ == CursedLand && map() && sellsRewards(); })},
      {"Ticket", costs([=] { return List<Cost>{land().item}; }),
       showsWhile([=] { return land().item.count > 0; })},
      {"Price", showsWhile([=] { return land().asksMoney(); }),
       saysInLine([=] { return phrase("AutoExport122", land().money.item, land().money.count); })},
      {"Btn_Enter", label("TheOmenMainPanel_Enter"), press(&MapsPage::enter),
       showsWhile([this] { return map() != 0; })},
  };
}
void MapsPage::enable() {
  redrawsOn(changed);
  askBosses(kind_);
}

void MapsPage::turnTo(int64_t kind) {
  // The new kind is stored even before the comparison, so everything below already works with it.
  // Turning to the same kind again does nothing.
  if (std::exchange(kind_, kind) == kind) return;
  // A hidden page asks nothing here, because enable asks for the bosses of kind_ when the page is
  // shown.
  if (isShown()) askBosses(kind);
  // A map chosen earlier for this kind is kept. Without one, focus finds a map.
  if (map()) redraw();
  else focus({});
}
BossAt MapsPage::chosen() const { return valueAt(chosen_, kind_); }
void MapsPage::focus(BossAt at) {
  BossAt& chosen = chosen_[kind_];
  // A map of another kind is dropped together with its boss, and the page then chooses as if
  // nothing had been asked for.
  chosen = bossMap(at.mapId).kind == kind_ ? at : BossAt();
  // The nest first tries its own choice. If that gives no map, or for other kinds, the last map
  // whose levels the player meets is taken: of 10, 11 and 12 with 12 still closed, that is 11. The
  // boss then stays 0.
  if (!chosen.mapId && kind_ == DemonNest) chosen = bestNestBoss();
  if (!chosen.mapId)
    chosen.mapId = lastOpen(maps(), [this](const BossMapRow& map) { return !missingFor(map, kind_).any(); });
  redraw();
}

List<const BossMapRow*> MapsPage::maps() const {
  List<const BossMapRow*> maps;
  // Both kinds of Pantheon islands share a table, and addMaps separates them by kind.
  switch (kind_) {
    case CursedLand: addMaps(maps, DemonLimitData.rows(), kind_); break;
    case PantheonIslands:
    case PantheonIslandsAcross: addMaps(maps, PantheonIslandData.rows(), kind_); break;
    default: addMaps(maps, DemonData.rows(), kind_);
  }
  return maps;
}

void MapsPage::drawMap(Node row, const BossMapRow* map) {
  row.child("Name").setText(nameOfMap(map->ID));
  row.child("Level").setText(phrase(kind_ == DemonNest ? "TheOmenMainPanel_VIP" : "grade", entryLevel(*map)));
  row.child("Chosen").setActive(map->ID == this->map());
  // Choosing a map also clears the chosen boss, since the boss id is left at 0.
  row.onPress(whileHere([this, id = map->ID] { focus({id}); }));
}
void MapsPage::drawBoss(Node row, const MapBoss& boss) {
  row.child("Name").setText(MonsterInfo::nameOf(boss.bossId));
  row.child("Level").setText(phrase("grade", boss.level));
  row.child("Tier").setText(tierText(map(), boss.bossId));
  // Blank while the bosses come from the config, because their state isn't known then.
  row.child("State").setText(bossesOn(map()) ? stateText(boss) : "");
  row.child("Chosen").setActive(boss.bossId == chosen().bossId);
  row.onPress(whileHere([this, id = boss.bossId] { focus({map(), id}); }));
}

void MapsPage::enter() {
  // The hunt starts only if no level is missing. Otherwise the player has been told which one. The
  // boss may still be 0 here, when only a map was chosen.
  if (!sayMissingLevels(missingFor(bossMap(map()).row.orEmpty(), kind_)))
    huntFromHub(map(), chosen().bossId, wayBack());
}

}  // namespace BossHuntManager
}  // namespace layer
