/*
 * Keeps the player's battle properties and battle values, and decides when a risen battle value is
 * shown. setBattleProp spreads the server's numbered values over a map of all of them, the camp's
 * map and the fields of the shared Player record, then tells the one follower. The two message
 * callbacks fill the values by attribute and by growth system, for which reg must have run. A new
 * battle value passes from changeBattleValue to showBattleValueChange, which opens the panel,
 * drops the change, or keeps it until holdBattleValue releases it.
 */
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/placeFor.h"
#include "core/textAndNumbers.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/player/PlayerInfo/BattleValueRisePanel.h"
#include "shared/player/PlayerInfo/PlayerInfoPrivate.h"

namespace layer::PlayerInfo {
namespace {

struct BattleValueChange {
  int64_t before, now;
};

struct State {
  std::map<int64_t, int64_t> PlayerPropertyData;  // every battle property that the server told
  std::map<int64_t, int64_t> campProps;
  std::map<int64_t, msg::GS2U_PlayerPropChanged::Props> SearchProps;  // by attribute
  std::map<int64_t, int64_t> systems;                                 // battle values of the growth systems
  bool locked = false;
  // Room for one change, the newest: if 100 to 120 and then 120 to 150 arrive while locked, only
  // 120 to 150 is shown later.
  std::optional<BattleValueChange> held;
};
AccountState<State> state;
ModuleState<Follower> battlePropsFollower;

struct BattleProperty {
  int64_t index;
  int64_t Player::* field;
};

using P = Player;
// These numbers are not those of the changes table in PlayerInfo.cpp: 14 is attack here and the
// fate level there.
constexpr BattleProperty properties[] = {
    {2, &P::hp},          {10, &P::superArmor},   {12, &P::hitRecover}, {13, &P::resHitRecover},
    {14, &P::attack},     {15, &P::defence},      {16, &P::ampDamage},  {17, &P::damageRed},
    {18, &P::trueDamage}, {19, &P::trueDefence},  {20, &P::fire},       {21, &P::cold},
    {22, &P::thunder},    {23, &P::defFire},      {24, &P::defCold},    {25, &P::defThunder},
    {26, &P::crit},       {27, &P::resCrit},      {28, &P::critDamage}, {29, &P::block},
    {30, &P::resBlock},   {31, &P::blockDefence}, {43, &P::ampElement}, {44, &P::redElement},
};
// Both ends belong to the range. setBattleProp tests it first, so a row in properties with such a
// number would never be reached.
constexpr int64_t FirstCampProperty = 47, LastCampProperty = 56;

// The growth systems by the server's numbers, and who shows their battle values.
struct System {
  int64_t index;
  std::string_view event;
};
// Number 5 has two rows because two screens show it, so the callback goes through the whole table
// and doesn't stop at the first match.
constexpr System systems[] = {
    {1, "GatherSoulMainPanel_RefreshBattleValue"}, {2, "RuneMainPanel_RefreshBattleValue"},
    {4, "PetSoulPanel_RefreshPetSoulBattleValue"}, {5, "WingSoulPanel_RefreshWingSoulBattleValue"},
    {5, "WingFlyPanel_RefreshWingFlyBattleValue"}, {6, "MountSoulPanel_RefreshMountSoulBattleValue"},
};

void GS2U_PlayerPropChanged_netcallback(const msg::GS2U_PlayerPropChanged& news) {
  // Attributes that the message doesn't name keep their last values.
  for (const auto& prop : news.m_props) placeFor(prop.m_index, state->SearchProps) = prop;
}

void GS2U_BattleValuePartSync_netcallback(const msg::GS2U_BattleValuePartSync& news) {
  for (const auto& value : news.m_list) {
    // Stored before the events, so that a screen that answers them reads the new value through
    // battleValueFrom.
    placeFor(value.m_index, state->systems) = value.m_value;
    for (const System& system : systems)
      if (system.index == value.m_index) eventHub::emit(system.event);
  }
}

const Handlers handlers{GS2U_PlayerPropChanged_netcallback, GS2U_BattleValuePartSync_netcallback};

int64_t find(const std::map<int64_t, int64_t>& values, int64_t index) { return valueAt(values, index); }

}  // namespace

void rememberBattleProps() {
  Player& my = mine();
  my.hpBefore = my.hp;
  my.attackBefore = my.attack;
  my.defenceBefore = my.defence;
}

void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

void setBattleProp(const List<msg::BattleProp>& props) {
  Player& my = mine();
  // True for the first list after a rise in level. With hp at 1000 on level 10, the first list on
  // level 11 moves 1000 to hpBefore before the new hp overwrites it; further lists on level 11
  // leave hpBefore alone.
  if (my.levelOfProps < my.level) rememberBattleProps();
  my.levelOfProps = my.level;
  for (const auto& [index, value] : props) {
    placeFor(index, state->PlayerPropertyData) = value;
    if (index >= FirstCampProperty && index <= LastCampProperty) state->campProps[index] = value;
    else if (auto property = std::ranges::find(properties, index, &BattleProperty::index);
             property != std::end(properties))
      my.*property->field = value;
  }
  // Told once for the whole list, after the last value is in place.
  battlePropsFollower->tell();
  // On the very first list the step above could only remember zeros. Taking the new values as the
  // earlier ones keeps them from looking like a rise from nothing.
  if (!my.hpBefore && !my.attackBefore && !my.defenceBefore) rememberBattleProps();
}

void setSkillProperties(int64_t hp, int64_t attack, int64_t defence) {
  mine().skillHp = hp;
  mine().skillAttack = attack;
  mine().skillDefence = defence;
}

void setBattleValueTuple(const msg::BattleValueTuple& tuple) {
  mine().battleValueTuple = {
      tuple.m_battleValue, tuple.m_baseFactor, tuple.m_scaleFactor, tuple.m_elementFactor};
}

int64_t getBattleProp(int64_t index) { return find(state->PlayerPropertyData, index); }
const std::map<int64_t, int64_t>& campAttributes() { return state->campProps; }
int64_t battleValueFrom(int64_t system) { return find(state->systems, system); }

int64_t baseAttribute(int64_t attributeId) {
  auto found = lookUp(state->SearchProps, attributeId);
  // An attribute that the server hasn't told counts as 0.
  return found ? found->m_base_value : 0;
}
int64_t totalAttribute(int64_t attributeId) {
  auto found = lookUp(state->SearchProps, attributeId);
  return found ? found->m_total_value : 0;
}

int64_t myBattleValue() { return mine().battleValue; }
// Stores silently, without event or panel; changeBattleValue is the way that announces.
void setBattleValue(int64_t value) { mine().battleValue = value; }
double baseBattleValue() {
  const BattleValueTuple& tuple = mine().battleValueTuple;
  return math::share(tuple.baseFactor, tuple.scaleFactor);
}

void changeBattleValue(int64_t value) {
  // The exchange stores the new value before the call begins, so listeners already find it in the
  // record.
  showBattleValueChange(std::exchange(mine().battleValue, value), value);
  eventHub::emit("Player_BattleChange");
  constexpr int64_t hintsOfBattleValue = 9;
  StrengthenManager::checkGroup(hintsOfBattleValue);
}

void showBattleValueChange(int64_t before, int64_t now) {
  eventHub::emit("battlevalueChage", now);
  // The event above goes out for each change, but the panel is only for a rise from a known value:
  // 0 to 500 and 500 to 480 both stop here.
  if (before == 0 || now <= before || ScriptCallHost::UIIsOpenByName("SelectPlayerPanel")) return;
  // Loading is tested before the lock, so a rise during loading is dropped, even while locked, and
  // an open panel is hidden.
  if (GameSceneManager::IsLoading()) BattleValueRisePanel.Hide();
  else if (state->locked) state->held = {before, now};
  else BattleValueRisePanel.Open({before, now});
}

void holdBattleValue(bool lock) {
  state->locked = lock;
  if (lock || !state->held) return;
  // Emptied before showing, so the next release doesn't show the same change again. The usual
  // conditions are tested anew, and battlevalueChage is emitted a second time for this value.
  auto [before, now] = *std::exchange(state->held, std::nullopt);
  showBattleValueChange(before, now);
}

Subscription followBattleProps(Callback<> changed) { return battlePropsFollower->take(std::move(changed)); }

}  // namespace layer::PlayerInfo
