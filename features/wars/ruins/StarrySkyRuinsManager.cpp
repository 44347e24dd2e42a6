/*
 * Keeps what the server tells of the ruins and passes the player's wishes back to it. Facts about
 * all maps, the player's limits and the list of drops lie in state; the bosses, finds and damage
 * ranks of the current map lie in here. The handlers at the end fill both and, except for the
 * drops, emit the event on which the screens redraw. What depends on the weekday, such as where
 * bosses stand and which finds are of high grade, is read from today's row of the table.
 */
#include "features/wars/ruins/StarrySkyRuinsManager.h"

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timeText.h"
#include "features/wars/WorldServerManager.h"
#include "host/Texts.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace StarrySkyRuinsManager {
namespace {

struct State {
  msg::GS2U_GetHolyRuinsUIRet overview;
  Limits limits;
  std::set<std::pair<int64_t, int64_t>> highGrade;  // (map, find), which stays so on later weekdays
  CommonUI::RecordsShown drops;
};
AccountState<State> state;

struct Here {
  msg::RuinsThere there;
  msg::DamageRanks ranks;
};
MapState<Here> here;

// The table is keyed by map and weekday. A map without a row for today yields an empty one, so
// callers find nothing in it and need no check of their own.
const StarrySkyRuinsRow& rowOfToday(int64_t mapId) {
  return StarrySkyRuinsData.Get(key(mapId, timer::dayOfWeek())).orEmpty();
}

}  // namespace

// All maps

const msg::GS2U_GetHolyRuinsUIRet& overview() { return state->overview; }
// A map has a row for each weekday it is listed under, so its id can repeat. Rows (A, 1), (A, 2),
// (B, 1) give A, B: the order of first appearance, whose first entry the screen shows by default.
List<int64_t> maps() {
  List<int64_t> all;
  for (const auto& row : StarrySkyRuinsData.rows())
    if (!contains(all, row.MapID)) all.push_back(row.MapID);
  return all;
}
// Gives a default place if the boss isn't among today's.
LocalPlayer::Place placeOfBoss(int64_t mapId, int64_t bossId) {
  for (const auto& [number, boss, x, y] : rowsOf<4>(rowOfToday(mapId).BossBorn))
    if (boss == bossId) return {double(x), double(y)};
  return {};
}
// Asking also records: a find that today's row lists with grade 2 goes into state and counts as
// high from then on. If find 7 is asked about while the row has (2, 7), it still answers true on a
// day whose row has (1, 7). Without the set, the answer would change with the weekday.
bool isHighGrade(int64_t mapId, int64_t collectId) {
  constexpr int64_t high = 2;
  for (const auto& [grade, id] : rowsOf<2>(rowOfToday(mapId).CollectionBorn))
    if (grade == high && id == collectId) state->highGrade.emplace(mapId, collectId);
  return state->highGrade.contains({mapId, collectId});
}

bool followsAnyOn(int64_t mapId) {
  return std::ranges::any_of(overview().m_collection_list, [=](const auto& find) {
    return find.m_map_data_id == mapId && find.m_is_attention;
  });
}
// Changes nothing here. The mark in the overview changes in GS2U_HolyRuinsAttentionRet, once the
// server has agreed.
void setFollowed(int64_t mapId, Kind kind, int64_t id, bool follows) {
  send(msg::U2GS_HolyRuinsAttention{
      .m_map_data_id = mapId, .m_type = kind, .m_id = id, .m_is_attention = follows});
}
// The screen opens from the callback, not at once, because state->drops is filled by
// GS2U_sendDemonsDropMsg when the answer comes. Opened earlier, it would show the records of the
// previous request.
void showDrops(int64_t kind) {
  send(msg::U2GS_getDemonsDropMsg{kind}, {[] { CommonUI::CommonRecordPanel.Open(state->drops); }});
}

// The map where the player is

const msg::RuinsThere& ruinsHere() { return here->there; }
const msg::DamageRanks& ranks() { return here->ranks; }
const Limits& limits() { return state->limits; }
// Leaves out monsters of other types, although the server's list may hold them; the fight screen
// lists them all from ruinsHere().
List<BossHuntManager::MapBoss> bossesHere() {
  constexpr int64_t bossType = 10;
  List<BossHuntManager::MapBoss> bosses;
  for (const auto& boss : ruinsHere().m_boss_list)
    if (MonsterBaseData.Get(boss.m_boss_id).orEmpty().MonsterType == bossType)
      bosses.push_back({boss.m_boss_id, boss.m_level, double(boss.m_revive_time)});
  return bosses;
}

namespace {

const FeatureTab tab{
    WorldServerManager::panel,
    WorldServerManager::ruins,
    {.name = "StarrySkyRuinsPanel_Tab",
     .show = [](int64_t map, int64_t id) { StarrySkyRuinsPanel.Open({map, id}); },
     .hide = [] { StarrySkyRuinsPanel.Hide(); },
     .shows = [] { return ruinsAreOpen() && WorldServerManager::huntsAcross(); }}};

// When the tab is closed, to.back() is called here, since no panel opens that could take it over.
// openScreen() passes an empty request, so back may be unset.
void openRuins(const JumpRequest& to) {
  constexpr int64_t first = 2110135;
  if (tab.isOpen()) return WorldServerManager::panel.Open(WorldServerManager::ruins, to.back, first);
  say("YYHD_kfkh31");
  to.back();
}
const JumpTarget jump{{gate.functionId}, openRuins};
void openScreen() { openRuins({}); }

// Goes by the map's ai, not its id, so the fight screen opens on every map with that ai.
const MapRule rule{
    {.ais = {MapAi::starrySkyRuins}, .entered = [](int64_t) { StarrySkyRuinsFightPanel.Open(); }}};

// The server

void redraw() { eventHub::emit(changed); }

void GS2U_GetHolyRuinsUIRet(const msg::GS2U_GetHolyRuinsUIRet& reply) {
  state->overview = reply;
  redraw();
}
// The reply is used only for its error code; which boss or find it concerns is taken from the
// request that it answers. Without that request there is nothing to apply. Bosses and finds are
// numbered in separate lists, so m_type decides which one is searched, and the map must match as
// well as the id.
void GS2U_HolyRuinsAttentionRet(const msg::GS2U_HolyRuinsAttentionRet& reply) {
  if (refused(reply.m_err_code)) return;
  const auto request = asked<msg::U2GS_HolyRuinsAttention>();
  if (!request) return;
  const int64_t map = request->m_map_data_id, id = request->m_id, follows = request->m_is_attention;
  if (request->m_type == boss) {
    for (auto& known : state->overview.m_boss_list)
      if (known.m_map_data_id == map && known.m_boss_id == id) known.m_is_attention = follows;
  } else {
    for (auto& known : state->overview.m_collection_list)
      if (known.m_map_data_id == map && known.m_collection_id == id) known.m_is_attention = follows;
  }
  redraw();
}

void GS2U_HolyRuinsInfoSync(const msg::GS2U_HolyRuinsInfoSync& all) {
  here->there = all;
  // Fixes the order of the rows by id, whatever order the server sends. Updates overwrite records
  // in place, so the list stays sorted until the next full one.
  std::ranges::stable_sort(here->there.m_boss_list, {}, &msg::RuinsThere::Boss_list::m_boss_id);
  redraw();
}
// Overwrites known records and neither adds nor removes any: with 1, 2, 3 known and news of 2 and
// 4, record 2 is replaced and 4 is dropped. A full list from GS2U_HolyRuinsInfoSync has to come
// first, or the news has no effect.
template <class List, class Id>
void update(List& all, const List& news, Id id) {
  for (const auto& record : news)
    for (auto& known : all)
      if (known.*id == record.*id) known = record;
}
void GS2U_HolyRuinsInfoUpdate(const msg::GS2U_HolyRuinsInfoUpdate& news) {
  update(here->there.m_boss_list, news.m_boss_list, &msg::RuinsThere::Boss_list::m_boss_id);
  update(
      here->there.m_collection_list, news.m_collection_list,
      &msg::RuinsThere::Collection_list::m_collection_id);
  redraw();
}
void GS2U_HolyRuinsRankSync(const msg::GS2U_HolyRuinsRankSync& all) {
  here->ranks = all;
  redraw();
}
// Stored with the account's state, not the map's, unlike the ranks above.
void GS2U_HolyRuinsLimitSync(const msg::GS2U_HolyRuinsLimitSync& news) {
  state->limits = {news.m_times, news.m_curse};
  redraw();
}

// Builds the finished lines, ready for the callback in showDrops(). No redraw is sent, as the
// ruins' own screens don't show them.
void GS2U_sendDemonsDropMsg(const msg::GS2U_sendDemonsDropMsg& all) {
  CommonUI::RecordsShown records{.title = phrase("StarrySkyRuinsPanel_Drops")};
  for (const auto& drop : all.m_drop_list)
    records.lines.push_back(phrase(
        "StarrySkyRuinsPanel_Drop", timer::shortDateAndTime(double(drop.m_timestamp)),
        Markup::safe(drop.m_player_name), drop.m_item_name, MonsterInfo::nameOf(drop.m_bossID)));
  // An empty list becomes a single line that says so, which keeps the screen from opening blank.
  if (records.lines.empty()) records.lines = {phrase("StarrySkyRuinsPanel_NoDrops")};
  state->drops = records;
}

// Nothing else refers to these functions, so a new handler must be added here to be called.
const Handlers handlers{GS2U_GetHolyRuinsUIRet,   GS2U_HolyRuinsAttentionRet, GS2U_HolyRuinsInfoSync,
                        GS2U_HolyRuinsInfoUpdate, GS2U_HolyRuinsRankSync,     GS2U_HolyRuinsLimitSync,
                        GS2U_sendDemonsDropMsg};

}  // namespace
}  // namespace StarrySkyRuinsManager

MODULE(
    "manager/StarrySkyRuinsManager", StarrySkyRuinsManager, knownAs("StarrySkyRuinsIsOpen", ruinsAreOpen),
    knownAs("OpenMainPanel", openScreen))

}  // namespace layer
