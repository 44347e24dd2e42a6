/*
 * Runs the evening at the guild's bonfire on the client: entering the camp, sitting down alone or
 * in pairs, giving treats, and working out the rate of experience. The server's messages fill the
 * shared `fire`, and the handlers pass seats, hours and the roast on to the host, which draws the
 * scene. startVisit clears what the last visit left and asks for hours and seats. After that,
 * expRateAndShowsRoast is run again on news of hours, seats or treats, as it both computes the
 * rate and updates the roast. The time sat comes from the server once and is then counted on by
 * the host's calls to countSitting.
 */
#include "features/guild/bonfire/GuildBonfire.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "host/GuildCamp.h"
#include "host/Setup.h"
#include "schema/DungeonManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/SpeechManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam;

namespace GuildBonfire {
namespace {

// A player who leaves is only marked, not removed, so that seatmateName can still give their name.
struct Player {
  std::string name;
  bool left = false;
};
// A `seatmate` of 0 means that nobody shares the seat. `treats` is keyed by the index the server
// gives each treat, not by its kind, so several of one kind can burn side by side.
struct Fire {
  std::optional<std::pair<int64_t, int64_t>> hours;
  std::map<int64_t, msg::CampSeat> seats;
  std::map<int64_t, Player> players;
  std::map<int64_t, msg::CampTreat> treats;
  int64_t seat = 0, seatmate = 0;
  bool sits = false;
  int64_t level = 0, exp = 0;
  std::optional<double> satFor;  // how many seconds the player has sat; nothing until the server told
  bool askedSatFor = false;
  int64_t gained = 0;
  std::string roast;    // what roasts over the fire, as the host shows it
  bool enters = false;  // the player has asked to enter the camp, and waits for the answer
};
AccountState<Fire> fire;

struct Run {
  bool spoke = false;
};
ModuleState<Run> run;

// Reads from the first row of the setup text, and gives 0 if the row or the number is missing.
int64_t setupNumber(std::string_view key, int64_t at) {
  const auto& text = ScriptCallHost::GetGlobalSetupTextParam2(key);
  return text.empty() || text[0].size() <= at ? 0 : text[0][at];
}

// Uses the setup's hours until the server's replace them. isBurning looks at the field directly,
// so the fire counts as out as long as neither has filled it.
std::pair<int64_t, int64_t>& hours() {
  constexpr std::string_view setupKey = "Barbecue_Star_Time";
  if (!fire->hours) fire->hours = {setupNumber(setupKey, 0), setupNumber(setupKey, 1)};
  return *fire->hours;
}

}  // namespace

// The camp

bool campForbidsAndSays() {
  const bool isThere = DungeonManager::isInGuildCamp();
  if (isThere) say("Guild_Limit_Text1");
  return isThere;
}
// True means that the player is there already and nothing was sent. False means that the request
// is on its way, and `enters` lets GS2U_RequestEnterMapResult recognise the answer.
bool enterMap() {
  if (DungeonManager::isInGuildCamp()) {
    say("已在当前地图了！");
    return true;
  }
  fire->treats.clear();
  fire->enters = true;
  send(msg::U2GS_Guild_enter_Camp{.m_mapId = GuildCampManager::mapID});
  return false;
}

void quitMap() { send(msg::U2GS_Guild_quit_Camp{}); }

// Forgets the last visit: the player has no seat, and how long they have sat is asked for anew.
void startVisit() {
  fire->seats.clear();
  fire->seat = fire->seatmate = 0;
  fire->sits = fire->askedSatFor = false;
  fire->satFor.reset();
  // Without this, showRoast would take the model for unchanged and not tell the host again on the
  // new visit.
  fire->roast.clear();
  send(msg::U2GS_GuildCamp_ActivityTime{});
  send(msg::U2GS_Guild_Camp_SeatCouple{});
}

// The hours are seconds of the day, and both ends are excluded.
bool isBurning() {
  const int64_t second = timer::timeOfDay();
  return fire->hours && fire->hours->first < second && second < fire->hours->second;
}
std::string hoursText() {
  // 73800 seconds give 20 hours and 30 minutes, so "20:30". The remainder by 24 turns midnight at
  // 86400 into 0.
  auto time = [](int64_t second) { return str(second / 3600 % 24, ":", twoDigits(second / 60 % 60)); };
  return str(time(hours().first), "-", time(hours().second));
}

// Seats

void sitDown(int64_t seat) { send(msg::U2GS_Guild_Camp_Seat{.m_seat_id = seat}); }
// Changes the state at once, without waiting for the server. `seat` keeps its number, but means
// nothing while `sits` is false.
void standUp() {
  if (!fire->sits) return;
  send(msg::U2GS_Guild_Camp_Quit_Seat{.m_seat_id = fire->seat});
  ScriptCallHost::StopBonfire();
  fire->sits = false;
  fire->seatmate = 0;
  eventHub::emit(changed);
}
bool isSeated() { return fire->sits; }

namespace {

const Player* playerInCamp(int64_t id) {  // another player, if they are still in the camp
  auto found = lookUp(fire->players, id);
  return !found || found->left || id == PlayerInfo::me().id ? nullptr : found;
}

}  // namespace

std::string seatmateName() {
  auto found = lookUp(fire->players, fire->seatmate);
  return found ? found->name : "";
}
// The seatmate comes first, then everybody who sits alone. A full seat adds nobody, and for an
// empty one the id 0 is looked up and not found. The player's own seat drops out in playerInCamp.
List<Neighbour> neighbours() {
  List<Neighbour> list;
  auto add = [&](int64_t id, int64_t seat) {
    if (auto player = playerInCamp(id)) list.push_back({id, seat, player->name});
  };
  add(fire->seatmate, fire->seat);
  for (const auto& [id, seat] : fire->seats) {
    if (!seat.m_member_id2) add(seat.m_member_id1, id);
    if (!seat.m_member_id1) add(seat.m_member_id2, id);
  }
  return list;
}

// Experience

int64_t treatBonus(int64_t treat) {
  return treat < 1 || treat > treats ? 0 : setupNumber(str("Barbecue_Buff_text", treat), 1);
}
// The same limit that expRateAndShowsRoast keeps to. If sharing gives 50 and treats at most 30,
// this is 180.
int64_t mostPercent() {
  return 100 + GetGlobalSetupParam("Barbecue_EXP_DoubleMajor") + GetGlobalSetupParam("Barbecue_BuffExpMax");
}
int64_t fireLevel() { return fire->level; }
int64_t expOfLevel() { return fire->exp; }
int64_t gainedExp() { return fire->gained; }
// Rounded up, so half a second still counts as 1. It falls below 0 once the player has sat longer
// than needed. A 0 can also mean that the time isn't known yet, so check `satFor` first where that
// matters.
int64_t secondsToGo() {
  return fire->satFor ? math::ceil(double(setupNumber("Barbecue_EXP_Time", 1)) - *fire->satFor) : 0;
}

namespace {

bool hasSatEnoughOrAsks() {
  if (fire->satFor) return secondsToGo() <= 0;
  // The flag keeps this to one request, however often the rate is read before the answer comes.
  // Until then the player counts as not having sat enough.
  if (!std::exchange(fire->askedSatFor, true)) send(msg::U2GS_Guild_Camp_SeatRecord_request{});
  return false;
}

// Shows what roasts over the fire: the best treat, or a plain one (0). Nothing roasts while the fire is out.
void showRoast(std::optional<int64_t> treat = {}) {
  constexpr std::string_view roasts[] = {"yu", "zhu", "yang", "niu"};
  // The number of the treat is the index, with the plain roast at 0; the clamp keeps an unknown
  // treat within the list.
  const std::string model =
      treat ? str("Prefabs/Item/shaokao_", roasts[std::clamp<int64_t>(*treat, 0, treats)]) : "null";
  // The rate is worked out often, so the host is told only when the model really changes.
  if (std::exchange(fire->roast, model) == model) return;
  // Takes what follows the last slash: "Prefabs/Item/shaokao_yu" leads to
  // "Prefabs/VFX/common/shaokao_yu_slot_origin".
  const auto effect =
      treat ? str("Prefabs/VFX/common/", model.substr(model.rfind('/') + 1), "_slot_origin") : "null";
  ScriptCallHost::RefreshBBQModel(model, effect);
}

}  // namespace

Rate expRateAndShowsRoast() {
  Rate rate;
  if (!isBurning()) {
    showRoast();
    return rate;
  }
  rate.percent = 100;
  if (fire->seatmate) {
    rate.bonuses.push_back({Bonus::shared, GetGlobalSetupParam("Barbecue_EXP_DoubleMajor")});
    rate.percent += rate.bonuses[0].percent;
  }
  int64_t treated = 0, best = 0;
  // Treats that have run out must go before the loop, or they would still add to the rate and to
  // the choice of roast.
  std::erase_if(fire->treats, [](const auto& treat) { return double(treat.second.m_etime) < timer::time(); });
  for (const auto& [index, treat] : fire->treats) {
    const int64_t percent = treatBonus(treat.m_buff_id);
    rate.bonuses.push_back({treat.m_buff_id, percent, double(treat.m_etime)});
    treated += percent;
    best = std::max(best, treat.m_buff_id);
  }
  // The limit is for the sum of the treats, while `bonuses` lists each in full. Two treats of 20
  // with a limit of 30 add 30.
  rate.percent += std::min(treated, GetGlobalSetupParam("Barbecue_BuffExpMax"));
  showRoast(best);
  // Comes last, so the bonuses are still listed and the roast still shown although the player
  // gains nothing more.
  if (hasSatEnoughOrAsks()) rate.percent = 0;
  return rate;
}

std::string_view treatIcon(int64_t treat) {
  constexpr std::string_view icons[] = {
      "OboneTextures/Guild_kaozhuX", "OboneTextures/Guild_kaoyangX", "OboneTextures/Guild_kaoniuX"};
  // An unknown treat gets the last icon, which keeps the index inside the array.
  return icons[treat < 1 || treat > treats ? treats - 1 : treat - 1];
}
// The server tells of all members' treats in the same message: this one answers the player's own.
static bool isMyTreat(const msg::GS2U_Guild_Camp_BuffNotify& news) {
  const auto mine = underWay<msg::U2GS_Guild_Camp_Buff>();
  return mine && std::ranges::count(news.m_buffInfo, mine->m_buff_id, &msg::CampTreat::m_buff_id);
}
void giveTreat(int64_t treat) { send(msg::U2GS_Guild_Camp_Buff{.m_buff_id = treat}, when<isMyTreat>()); }
void speakOnce() {
  // The order matters: while another speech plays, `spoke` isn't set, so a later call can still
  // speak.
  if (SpeechManager::isSpeaking() || std::exchange(run->spoke, true)) return;
  SpeechManager::playSpeech("Sounds/speech/yd_zhudiwanyan");
}

namespace {

void leaveSeat() { standUp(); }  // the player walks away

// The host calls it again and again while the player sits: `seconds` and `exp` came since the last call.
void countSitting(double seconds, int64_t exp) {
  // Before the server has told the time sat, there is no number to add to. Its answer brings both
  // totals.
  if (!fire->satFor) return;
  // Read before the time is added, so the finish screen opens only on the call that crosses the
  // limit. If 600 seconds are needed and 599.5 have passed, adding 1 opens it, and the next call
  // finds `wasOver` true.
  const bool wasOver = secondsToGo() <= 0;
  *fire->satFor += seconds;
  fire->gained = math::sum(fire->gained, exp);
  eventHub::emit(gained);
  if (wasOver || secondsToGo() > 0) return;
  expRateAndShowsRoast();
  GuildBonfireHarvestPanel.Close();  // it would cover the screen that opens here
  GuildBonfireFinishPanel.openAnother("UI/Prefabs/GuildPanel/GuildBonfireFinish");
}

void GS2U_GuildCamp_ActivityTimeRet(const msg::GS2U_GuildCamp_ActivityTimeRet& reply) {
  fire->hours = {reply.m_start_time, reply.m_end_time};
  ScriptCallHost::SetBonfireTime(reply.m_start_time, reply.m_end_time);
  expRateAndShowsRoast();
  eventHub::emit(changed);
}
void GS2U_Guild_enter_CampRet(const msg::GS2U_Guild_enter_CampRet&) {}
void GS2U_RequestEnterMapResult(const msg::GS2U_RequestEnterMapResult& reply) {
  // The flag is cleared by any answer, even a failed one, so that a later change of map isn't
  // taken for this request.
  const bool asked = std::exchange(fire->enters, false);
  if (!asked || reply.m_result || reply.m_mapDataID != GuildCampManager::mapID) return;
  RedEnvelopes::forgetTaken();
  RedEnvelopes::leaveForCamp();
}
void GS2U_Guild_quit_CampRet(const msg::GS2U_Guild_quit_CampRet& reply) { refused(reply.m_errorCode); }

void GS2U_Guild_Camp_SeatCouple_Notify(const msg::GS2U_Guild_Camp_SeatCouple_Notify& news) {
  const int64_t me = PlayerInfo::me().id;
  constexpr size_t most = 500;  // no camp has so many seats: keeps bad news from filling the memory
  for (const auto& seat : news.m_seatCouple) {
    if (fire->seats.size() >= most && !fire->seats.contains(seat.m_seat_id)) continue;
    // A seat that is new here starts with both ids at 0, so the loop below finds nobody who left
    // it.
    const auto before = std::exchange(fire->seats[seat.m_seat_id], seat);
    for (int64_t id : {before.m_member_id1, before.m_member_id2})
      if (id && id != seat.m_member_id1 && id != seat.m_member_id2) {
        ScriptCallHost::ClearPlayerSit(id);
        // Checks the seat because a move touches two of them. If the player goes from seat 3 to 5
        // and 5 is handled first, `seat` is 5 already, and the news that 3 is empty must not make
        // them stand.
        if (id == me && fire->seat == seat.m_seat_id) {
          fire->sits = false;
          fire->seatmate = 0;
        }
      }
    if (seat.m_member_id1 != me && seat.m_member_id2 != me) continue;
    fire->seat = seat.m_seat_id;
    fire->sits = true;
    fire->seatmate = seat.m_member_id1 == me ? seat.m_member_id2 : seat.m_member_id1;
  }
  std::vector<ScriptCallHost::TakenSeat> taken;
  // Empty seats stay in the map but aren't passed to the host.
  for (const auto& [id, seat] : fire->seats)
    if (seat.m_member_id1 || seat.m_member_id2) taken.push_back({id, seat.m_member_id1, seat.m_member_id2});
  ScriptCallHost::GuildSceneLoadSetInfo(taken);
  expRateAndShowsRoast();
  eventHub::emit(changed);
}
void GS2U_Guild_Camp_PlayerNotify(const msg::GS2U_Guild_Camp_PlayerNotify& news) {
  // Replaces the whole entry, so somebody who left and came back no longer counts as gone.
  for (const auto& player : news.m_playerInfo)
    fire->players.insert_or_assign(player.m_playerId, Player{player.m_name});
  eventHub::emit(changed);
}
void GS2U_Guild_Camp_PlayerLeave(const msg::GS2U_Guild_Camp_PlayerLeave& news) {
  if (auto found = lookUp(fire->players, news.m_playerId)) found->left = true;
  eventHub::emit(changed);
}
void GS2U_Guild_Camp_CampfireRet(const msg::GS2U_Guild_Camp_CampfireRet& news) {
  fire->level = news.m_level;
  fire->exp = news.m_base_exp;
  eventHub::emit(changed);
}
void GS2U_Guild_Camp_BuffNotify(const msg::GS2U_Guild_Camp_BuffNotify& news) {
  // News about an index that is already known replaces that treat, so a longer time isn't added as
  // a second bonus.
  for (const auto& treat : news.m_buffInfo) fire->treats.insert_or_assign(treat.m_index, treat);
  expRateAndShowsRoast();
  eventHub::emit(changed);
}
void GS2U_Guild_Camp_SeatRecord(const msg::GS2U_Guild_Camp_SeatRecord& news) {
  // From here on countSitting can count. The server's numbers replace the local ones instead of
  // being added to them.
  fire->satFor = news.m_cost_time;
  fire->gained = news.m_curr_exp;
  fire->askedSatFor = false;
  eventHub::emit(changed);
}

const Handlers handlers{GS2U_Guild_enter_CampRet,          GS2U_Guild_quit_CampRet,
                        GS2U_Guild_Camp_SeatCouple_Notify, GS2U_Guild_Camp_PlayerNotify,
                        GS2U_Guild_Camp_PlayerLeave,       GS2U_Guild_Camp_CampfireRet,
                        GS2U_Guild_Camp_BuffNotify,        GS2U_Guild_Camp_SeatRecord,
                        GS2U_GuildCamp_ActivityTimeRet,    GS2U_RequestEnterMapResult};
// The red envelopes have no registration of their own here: their handlers come and go with those
// of the bonfire, so both functions must name both sets.
void reg() {
  handlers.reg();
  RedEnvelopes::handlers.reg();
}
void unreg() {
  handlers.unreg();
  RedEnvelopes::handlers.unreg();
}

}  // namespace
}  // namespace GuildBonfire

MODULE(
    "manager/GuildBonfire", GuildBonfire, reg, unreg, knownAs("InGuildCamp", campForbidsAndSays), enterMap,
    knownAs("RefreshRedShow", RedEnvelopes::offerAgain), knownAs("PushRedPackge", RedEnvelopes::showWaiting),
    knownAs("CellTime", countSitting), knownAs("MoveCancleGoSeat", leaveSeat))

}  // namespace layer
