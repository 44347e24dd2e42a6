/*
 * Takes in the attributes that the server sends, hands the player's own on to `PlayerInfo` and
 * keeps the rest in one state. For a piece of equipment, `propsOfEquipOrAsks` returns what is
 * known or else sends a request and returns nothing. The answer is stored by `GS2U_EquipProperty`,
 * which then emits `equipmentTold`, so that the caller can read again. Later changes are merged
 * into what is stored.
 */
#include "shared/attributes/PropertiesManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/placeFor.h"
#include "schema/PropertiesManager.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {
namespace PropertiesManager {
namespace {

struct State {
  std::map<int64_t, Props> equipment;
  FashionProps fashion;
  List<int64_t> fashionTotal, mountTotal;  // what all fashions and all mounts add together
};
AccountState<State> state;

// Overwrites the attributes in the list and leaves the others, so a list of changes alone is
// enough. It never removes one.
void put(Props& props, const List<msg::BattleProp>& list) {
  for (const auto& prop : list) placeFor(prop.m_index, props) = prop.m_value;
}

int64_t at(const Props& props, int64_t index) { return valueAt(props, index); }

// Each index asked for gets an entry, so readers needn't check whether it is there.
Props pick(const Props& props, std::initializer_list<int64_t> indices) {
  Props picked;
  for (int64_t index : indices) picked[index] = at(props, index);
  return picked;
}

template <class Report>
void takePlayer(const msg::ObjectProperty& properties, const Report& report) {
  PlayerInfo::setBattleProp(properties.m_battlePropList);
  PlayerInfo::setSkillProperties(report.m_skillHp, report.m_skillAttack, report.m_skillDefence);
  PlayerInfo::setBattleValueTuple(report.m_battleValueTuple);
  // Comes last, so that listeners find the new values in `PlayerInfo`.
  eventHub::emit("ioc_pp");
}

void GS2U_PlayerProperty(const msg::GS2U_PlayerProperty& report) {
  refused(report.m_errorCode);
  takePlayer(report.m_objectProperty, report);
}

void GS2U_PlayerPropertyChanged(const msg::GS2U_PlayerPropertyChanged& report) {
  takePlayer(report.m_objectPropertyChanged, report);
}

void GS2U_EquipProperty(const msg::GS2U_EquipProperty& report) {
  const auto& values = report.m_objectProperty.m_battlePropList;
  if (refused(report.m_errorCode) && values.empty()) return;  // stays unknown, so that it is asked for again
  // An empty list without an error still creates an entry: the piece then counts as known and
  // isn't asked for again.
  put(placeFor(report.m_equipmentID, state->equipment), values);
  eventHub::emit(equipmentTold, report.m_equipmentID);
}

void GS2U_EquipPropertyChanged(const msg::GS2U_EquipPropertyChanged& report) {
  auto known = lookUp(state->equipment, report.m_equipmentID);
  // Changes to a piece that isn't known are dropped. Stored alone, they would pass for its full
  // attributes, and nobody would ask for the rest.
  if (!known) return;
  put(*known, report.m_objectPropertyChanged.m_battlePropList);
  eventHub::emit(equipmentTold, report.m_equipmentID);
}

void GS2U_FashionProperty(const msg::GS2U_FashionProperty& report) {
  put(state->fashion.att, report.m_battlePropList);
  put(state->fashion.attTeam, report.m_teamBattlePropList);
  put(state->fashion.attHero, report.m_heroTeamBattlePropList);
  state->fashionTotal = report.m_inspireTuple;
  eventHub::emit(fashionsChanged);
}

// Emits no event, unlike the fashions, so whoever shows this total has to read it anew.
void GS2U_MountTotalProperty(const msg::GS2U_MountTotalProperty& report) {
  state->mountTotal = report.m_inspireTuple;
}

const Handlers handlers{GS2U_PlayerProperty,       GS2U_PlayerPropertyChanged, GS2U_EquipProperty,
                        GS2U_EquipPropertyChanged, GS2U_FashionProperty,       GS2U_MountTotalProperty};

}  // namespace

void initmsg() { handlers.reg(); }

void clearProps() {
  state->equipment.clear();
  // `put` only merges, so without this reset, attributes that the next report leaves out would
  // survive.
  state->fashion = {};
}

std::optional<ShowProps> knownPropsOfEquip(int64_t equipmentId) {
  auto known = lookUp(state->equipment, equipmentId);
  if (!known) return {};
  const Props& props = *known;
  return ShowProps{at(props, hitPoints), at(props, attack), at(props, defence)};
}
std::optional<ShowProps> propsOfEquipOrAsks(int64_t equipmentId) {
  auto props = knownPropsOfEquip(equipmentId);
  // The result is still empty on this call; the values come later with the event.
  if (!props) askForProps(equipmentId);
  return props;
}

void askForProps(int64_t equipmentId) {
  // 0 is no piece. As this throws, callers have to rule out an empty slot before they ask.
  if (equipmentId == 0) throw std::invalid_argument("error args idstr");
  send(msg::U2GS_EquipProperty{.m_equipmentID = equipmentId}, quietly);
}

FashionProps propsOfFashions() {
  const FashionProps& fashion = state->fashion;
  // Passes on just these attributes of each group; whatever else the server lists stays in the
  // state.
  return {
      pick(fashion.att, {hitPoints, attack, defence, 18, 19}),
      pick(fashion.attTeam, {hitPoints, attack, defence, 16, 17}), pick(fashion.attHero, {18, 19})};
}

// These two aren't in the header: they are reached by the names given to `MODULE` below.
static const List<int64_t>& totalOfFashions() { return state->fashionTotal; }
static const List<int64_t>& totalOfMounts() { return state->mountTotal; }

}  // namespace PropertiesManager

MODULE(
    "manager/PropertiesManager", PropertiesManager, initmsg, clearProps,
    knownAs("GetFashionWildProps", totalOfFashions), knownAs("GetMountWildProps", totalOfMounts))

}  // namespace layer
