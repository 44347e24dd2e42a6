/*
 * Keeps the player's state at the guild camp's fire and the red envelopes that wait to be opened,
 * both per account. Server messages come in through the handlers, change fire or red, and then
 * tell the panels through iochandler and the scene through ScriptCallHost. Seats, treats and hours
 * all feed RefreshAddPercent, which works out the experience rate and also sets the roast, so
 * handlers that change one of these call it after the change. Envelopes pass from the notice to
 * the waiting list, then through OpenOpenRed and its reply to take, whose reply shows the gold.
 */
#include "manager/GuildBonfire.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/GuildCamp.h"
#include "host/SFXManager.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "manager/FBManager.h"
#include "manager/GuildManager.h"
#include "manager/GuildStationManager.h"
#include "manager/MainMenuEntry.h"
#include "manager/NewChatManager.h"
#include "manager/PlayerInfo.h"
#include "manager/RotaryManager.h"
#include "manager/VariantDataSetInfo.h"
#include "ui/Common/CommonNotice.h"
#include "ui/Common/GotItems.h"
#include "ui/VipPanel/VipMainManager.h"

using CommonNotice::UpFloatText, CommonNotice::UpFloatTextE, ScriptCallHost::String,
    ScriptCallHost::GetGlobalSetupParam;

namespace GuildBonfire {
namespace {

struct Player {
  std::string name;
  bool left = false;
};
// Seats are kept by seat id, players by player id and treats by their index. While hours is empty,
// IsBonfireTime says no; hours() fills it from the setup, and the server's reply replaces it.
struct Fire {
  std::optional<std::pair<int64_t, int64_t>> hours;
  std::map<int64_t, msg::CampSeat> seats;
  std::map<int64_t, Player> players;
  std::map<int64_t, msg::CampTreat> treats;
  int64_t seat = 0, partner = 0;
  bool sits = false;
  int64_t level = 0, exp = 0;
  std::optional<double> satFor;  // nothing before the server has told
  bool askedSatFor = false;
  int64_t gained = 0;
  std::string roast;  // that the host shows
};
AccountState<Fire> fire;

// An id stays in known after its envelope has left waiting, so the same envelope isn't queued
// twice. The names in shares are bare, without the server's prefix.
struct Envelopes {
  List<msg::RedEnvelope> waiting;
  std::set<int64_t> known;
  std::map<std::string, std::string, std::less<>> shares;  // of the god of wealth's, by who sent them
  std::optional<msg::RedEnvelope> asked;                   // how many parts it still has
  msg::GS2U_Red_Envelope_RecordRet record;
  List<int64_t> got;
};
AccountState<Envelopes> red;

struct Run {
  bool spoke = false;
};
ModuleState<Run> run;

// Takes a number from the first row of a setup text. A missing or too short row gives 0 instead of
// a read past its end.
int64_t setup(std::string_view key, int64_t at) {
  const auto& text = ScriptCallHost::GetGlobalSetupTextParam2(key);
  return text.empty() || text[0].size() <= at ? 0 : text[0][at];
}

std::pair<int64_t, int64_t>& hours() {
  constexpr std::string_view setupKey = "Barbecue_Star_Time";
  if (!fire->hours) fire->hours = {setup(setupKey, 0), setup(setupKey, 1)};
  return *fire->hours;
}

// Players, shares and the envelope just asked about outlive this; the envelopes, their ids, the
// seats and the treats don't.
void Clear() {
  fire->seats.clear();
  fire->treats.clear();
  red->waiting.clear();
  red->known.clear();
  ClearRedInfo();
}

}  // namespace

// The camp

bool InGuildCamp() {
  // Asking has an effect: when the answer is yes, the player also sees the text, so this doesn't
  // suit a silent check.
  const bool isThere = FBManager::IsGuildCampScene();
  if (isThere) UpFloatText(String("Guild_Limit_Text1"));
  return isThere;
}
// True means that the player is there already and nothing was sent; false means that the request
// is on its way.
bool EnterMap() {
  if (FBManager::IsGuildCampScene()) {
    UpFloatText("已在当前地图了！");
    return true;
  }
  Clear();
  send(msg::U2GS_Guild_enter_Camp{.m_mapId = GuildStationManager::mapID},
       awaiting<msg::GS2U_Guild_enter_CampRet>);
  // No model name is empty, so after this the next RefreshBBQModel is sure to reach the host.
  fire->roast.clear();
  return false;
}

void QuitMap() { send(msg::U2GS_Guild_quit_Camp{}, awaiting<msg::GS2U_Guild_quit_CampRet>); }

// Whatever was so at the last visit, the player stands, and may have a new day to sit.
void arrive() {
  // Satisfied time must be forgotten here, as IsFinishBonfire only asks the server again when
  // satFor is empty and askedSatFor is false. Treats and players stay as they were.
  fire->seats.clear();
  fire->seat = fire->partner = 0;
  fire->sits = fire->askedSatFor = false;
  fire->satFor.reset();
  fire->roast.clear();
  send(msg::U2GS_GuildCamp_ActivityTime{});
  send(msg::U2GS_Guild_Camp_SeatCouple{});
}

// Both ends are excluded: with hours of 72000 to 73800, second 72000 is still too early and 72001
// counts. The begin must be less than the end, so a span over midnight can't be told this way.
bool IsBonfireTime() {
  const int64_t second = timer::getDayTime();
  return fire->hours && fire->hours->first < second && second < fire->hours->second;
}
std::string GetStartTime() {
  // Second 73800 gives hour 20 and minute 30.
  auto time = [](int64_t second) { return str(second / 3600 % 24, ":", get_10(second / 60 % 60)); };
  return str(time(hours().first), "-", time(hours().second));
}

// Seats

void SendGoSeat(int64_t seat) {
  send(msg::U2GS_Guild_Camp_Seat{.m_seat_id = seat}, awaiting<msg::GS2U_Guild_Camp_SeatRet>);
}
void SendQuitSeat() {
  // Makes the call harmless for a player who stands, and so also for each step that
  // MoveCancleGoSeat reports.
  if (!fire->sits) return;
  send(msg::U2GS_Guild_Camp_Quit_Seat{.m_seat_id = fire->seat});
  ScriptCallHost::StopBonfire();
  // The seat is given up here without waiting for an answer; the listeners told below already see
  // the player standing.
  fire->sits = false;
  fire->partner = 0;
  iochandler::onmsg(changed);
}
bool PlayerIsHappying() { return fire->sits; }

namespace {

// Null for the player, for an unknown id, which includes the 0 of an empty place, and for one who
// has left.
const Player* present(int64_t id) {  // another one who is still in the camp
  auto found = fire->players.find(id);
  return found == fire->players.end() || found->second.left || id == PlayerInfo::me().id ? nullptr
                                                                                         : &found->second;
}

}  // namespace

// Takes the name from players directly, so a partner who has left the camp still has one.
std::string GetPairPlayerName() {
  auto found = fire->players.find(fire->partner);
  return found == fire->players.end() ? "" : found->second.name;
}
// The partner comes first, then those who sit alone. The player alone on a seat is dropped by
// present, and the partner isn't listed twice because a shared seat has two ids.
List<Neighbour> GetSinglePlayerList() {
  List<Neighbour> list;
  auto add = [&](int64_t id, int64_t seat) {
    if (auto player = present(id)) list.push_back({id, seat, player->name});
  };
  add(fire->partner, fire->seat);
  // The two negations differ only when exactly one id is 0, so the sum is the other id: 0 and 42
  // give 42.
  for (const auto& [id, seat] : fire->seats)
    if (!seat.m_member_id1 != !seat.m_member_id2) add(seat.m_member_id1 + seat.m_member_id2, id);
  return list;
}

// What there is to gain

int64_t GetAddPercentByBuff(int64_t treat) {
  // The percent is the second number of the treat's setup row; a treat outside 1 to treats gives
  // 0.
  return treat < 1 || treat > treats ? 0 : setup(str("Barbecue_Buff_text", treat), 1);
}
int64_t GetMaxAddPercent() {
  return 100 + GetGlobalSetupParam("Barbecue_EXP_DoubleMajor") + GetGlobalSetupParam("Barbecue_BuffExpMax");
}
int64_t GetBonfireLevel() { return fire->level; }
int64_t GetExp() { return fire->exp; }
int64_t selfBonefireExp() { return fire->gained; }
// Seconds left to gain experience, rounded down: with a limit of 600 and 599.5 sat, 0 are left and
// the time counts as over. It can fall below 0, and is also 0 while satFor is unknown, so callers
// check satFor first.
int64_t GetDownTime() {
  return fire->satFor ? math::floor(double(setup("Barbecue_EXP_Time", 1)) - *fire->satFor) : 0;
}

namespace {

// While the server hasn't told the time sat, the answer is no and one request goes out;
// askedSatFor keeps repeated refreshes from sending more.
bool IsFinishBonfire() {
  if (fire->satFor) return GetDownTime() <= 0;
  if (!std::exchange(fire->askedSatFor, true)) send(msg::U2GS_Guild_Camp_SeatRecord_request{});
  return false;
}

// By the best treat; nothing roasts while the fire is out.
void RefreshBBQModel(std::optional<int64_t> treat = {}) {
  constexpr std::string_view roasts[] = {"yu", "zhu", "yang", "niu"};
  // Treat 0 means a burning fire without treats and picks the first roast. The clamp keeps the
  // index within the list as long as treats is at most 3.
  const std::string model =
      treat ? str("Prefabs/Item/shaokao_", roasts[std::clamp<int64_t>(*treat, 0, treats)]) : "null";
  // The host is only called when the roast changes, since this runs at many messages.
  if (std::exchange(fire->roast, model) == model) return;
  // The effect is named after the last part of the model's path: Prefabs/Item/shaokao_niu becomes
  // Prefabs/VFX/common/shaokao_niu_slot_origin.
  const auto effect =
      treat ? str("Prefabs/VFX/common/", model.substr(model.rfind('/') + 1), "_slot_origin") : "null";
  ScriptCallHost::RefreshBBQModel(model, effect);
}

}  // namespace

// Starts from 100, adds the bonus for a shared seat and the treats up to their limit. With 100 for
// sharing, treats of 30 and 40 and a limit of 50, it is 100 + 100 + 50 = 250. It also drops treats
// that ran out and sets the roast, so calling it changes state.
Rate RefreshAddPercent() {
  Rate rate;
  if (!IsBonfireTime()) return RefreshBBQModel(), rate;
  rate.percent = 100;
  if (fire->partner) {
    rate.bonuses.push_back({Bonus::shared, GetGlobalSetupParam("Barbecue_EXP_DoubleMajor")});
    // Index 0 is the sharing bonus because it was pushed just now, before the treats; keep that
    // order.
    rate.percent += rate.bonuses[0].percent;
  }
  int64_t treated = 0, best = 0;
  // Must come before the loop, or treats that ran out would still count and could choose the
  // roast.
  std::erase_if(fire->treats, [](const auto& treat) { return double(treat.second.m_etime) < timer::time(); });
  for (const auto& [index, treat] : fire->treats) {
    const int64_t percent = GetAddPercentByBuff(treat.m_buff_id);
    rate.bonuses.push_back({treat.m_buff_id, percent, double(treat.m_etime)});
    treated += percent;
    best = std::max(best, treat.m_buff_id);
  }
  // The limit holds for the sum of the treats only; the bonuses in the list keep their full
  // percent, so they can add up to more than the rate.
  rate.percent += std::min(treated, GetGlobalSetupParam("Barbecue_BuffExpMax"));
  RefreshBBQModel(best);
  // Once the time is used up the rate is 0, though the bonuses stay listed and the roast stays on
  // the fire.
  if (IsFinishBonfire()) rate.percent = 0;
  return rate;
}

std::string_view GetTreatPath(int64_t treat) {
  constexpr std::string_view icons[] = {"OboneTextures/Guild_kaozhuX", "OboneTextures/Guild_kaoyangX",
                                        "OboneTextures/Guild_kaoniuX"};
  // An unknown treat gets the last icon, which keeps the index inside the list.
  return icons[treat < 1 || treat > treats ? treats - 1 : treat - 1];
}
// Changes nothing locally; a treat counts once GS2U_Guild_Camp_BuffNotify brings it.
void treat(int64_t treat) { send(msg::U2GS_Guild_Camp_Buff{.m_buff_id = treat}); }
void GuideVoice() {
  // The exchange sets the mark at the first call, so the speech plays once for as long as run
  // keeps its state.
  if (!std::exchange(run->spoke, true)) SFXManager::Play2DSound("Sounds/speech/yd_zhudiwanyan");
}

namespace {

void MoveCancleGoSeat() { SendQuitSeat(); }  // the player walks away

// The host calls it while the player sits there.
void CellTime(double seconds, int64_t exp) {
  // Without the server's starting value there is nothing to add to, so such a call is dropped with
  // its experience.
  if (!fire->satFor) return;
  // Taken before the seconds are added, so the finish panel opens only on the call that crosses
  // the limit. With a limit of 600, going from 598 to 603 opens it; the next call finds it over
  // already.
  const bool wasOver = GetDownTime() <= 0;
  *fire->satFor += seconds;
  fire->gained += exp;
  iochandler::onmsg(gained);
  if (wasOver || GetDownTime() > 0) return;
  RefreshAddPercent();
  OpenFinishPanel.OpenAnother("UI/Prefabs/GuildPanel/GuildBonfireFinish");
}

void GS2U_GuildCamp_ActivityTimeRet(const msg::GS2U_GuildCamp_ActivityTimeRet& reply) {
  // The server's hours replace those from the setup, and must be in place before
  // RefreshAddPercent, which reads them.
  fire->hours = {reply.m_start_time, reply.m_end_time};
  ScriptCallHost::SetBonfireTime(reply.m_start_time, reply.m_end_time);
  RefreshAddPercent();
  iochandler::onmsg(changed);
}
void GS2U_Guild_enter_CampRet(const msg::GS2U_Guild_enter_CampRet&) {}
void GS2U_Guild_quit_CampRet(const msg::GS2U_Guild_quit_CampRet& reply) { UpFloatTextE(reply.m_errorCode); }

// The news holds only some seats, so it is merged into those known. A seat of the player's own
// sets seat, sits and partner; emptied seats stay in the map with both ids 0.
void GS2U_Guild_Camp_SeatCouple_Notify(const msg::GS2U_Guild_Camp_SeatCouple_Notify& news) {
  const int64_t me = PlayerInfo::me().id;
  for (const auto& seat : news.m_seatCouple) {
    const auto before = std::exchange(fire->seats[seat.m_seat_id], seat);
    // Whoever was on this seat and isn't now is stood up in the scene. The whole list goes to the
    // host afterwards, so one who only changed seats is in it again.
    for (int64_t id : {before.m_member_id1, before.m_member_id2})
      if (id && id != seat.m_member_id1 && id != seat.m_member_id2) ScriptCallHost::ClearPlayerSit(id);
    if (seat.m_member_id1 != me && seat.m_member_id2 != me) continue;
    fire->seat = seat.m_seat_id;
    fire->sits = true;
    // Becomes 0 when the player sits alone, which takes the sharing bonus away.
    fire->partner = seat.m_member_id1 == me ? seat.m_member_id2 : seat.m_member_id1;
  }
  std::vector<ScriptCallHost::TakenSeat> taken;
  for (const auto& [id, seat] : fire->seats)
    if (seat.m_member_id1 || seat.m_member_id2) taken.push_back({id, seat.m_member_id1, seat.m_member_id2});
  ScriptCallHost::GuildSceneLoadSetInfo(taken);
  RefreshAddPercent();
  iochandler::onmsg(changed);
}
// A new Player has left at false, so one who comes back counts as present again.
void GS2U_Guild_Camp_PlayerNotify(const msg::GS2U_Guild_Camp_PlayerNotify& news) {
  for (const auto& player : news.m_playerInfo)
    fire->players.insert_or_assign(player.m_playerId, Player{player.m_name});
  iochandler::onmsg(changed);
}
void GS2U_Guild_Camp_PlayerLeave(const msg::GS2U_Guild_Camp_PlayerLeave& news) {
  if (auto found = fire->players.find(news.m_playerId); found != fire->players.end())
    found->second.left = true;
  iochandler::onmsg(changed);
}
void GS2U_Guild_Camp_CampfireRet(const msg::GS2U_Guild_Camp_CampfireRet& news) {
  fire->level = news.m_level;
  fire->exp = news.m_base_exp;
  iochandler::onmsg(changed);
}
void GS2U_Guild_Camp_BuffNotify(const msg::GS2U_Guild_Camp_BuffNotify& news) {
  // Keyed by index, so news about a known treat replaces it and doesn't count twice.
  for (const auto& treat : news.m_buffInfo) fire->treats.insert_or_assign(treat.m_index, treat);
  RefreshAddPercent();
  iochandler::onmsg(changed);
}
void GS2U_Guild_Camp_SeatRecord(const msg::GS2U_Guild_Camp_SeatRecord& news) {
  // The server's figures overrule what CellTime has added up since.
  fire->satFor = news.m_cost_time;
  fire->gained = news.m_curr_exp;
  fire->askedSatFor = false;
  iochandler::onmsg(changed);
}

}  // namespace

// Envelopes

namespace {

// Refreshing the entry asks GetRedCount, so whatever changes waiting should be followed by
// tellEnvelopes or a refresh of the menu.
const MainMenuEntry entry{{.name = "RedPackageBtn",
                           .area = MainMenuEntry::push,
                           .shows = [] { return GetRedCount() > 0; },
                           .press = PushRedPackge,
                           .textKey = "RedPackage_Title"}};
void tellEnvelopes() {
  iochandler::onmsg(envelopesChanged);
  entry.refresh();
}

// Some are for those alone who are at the camp's fire, or at the wedding.
bool belongsElsewhere(const msg::RedEnvelope& envelope) {
  return (envelope.m_type == ofCamp && !FBManager::IsGuildCampScene()) ||
         (envelope.m_type == ofWedding && !FBManager::IsSanShengDian());
}

}  // namespace

const List<msg::RedEnvelope>& envelopes() { return red->waiting; }
int64_t GetRedCount() { return red->waiting.size(); }
// Drops the envelopes that can't be opened on this map before it looks, so it changes the list.
// The result points into waiting: don't keep it while envelopes are added, sorted or removed.
Found<msg::RedEnvelope> GetOneRedData() {
  erase_if(red->waiting, belongsElsewhere);
  return red->waiting.empty() ? nullptr : &red->waiting[0];
}
// An id that isn't waiting is no error, and the listeners are told either way.
void RemoveRedData(int64_t id) {
  auto found = std::ranges::find(red->waiting, id, &msg::RedEnvelope::m_id);
  if (found != red->waiting.end()) red->waiting.erase(found);
  tellEnvelopes();
}
void PushRedPackge() {
  // The entry may have counted envelopes that belong elsewhere; when none is left after dropping
  // them, only the displays are refreshed.
  if (!GetOneRedData()) return tellEnvelopes();
  if (FBManager::IsCity()) RedPackage();
  else BattleRedPackage();
}

namespace {

void RefreshRedShow() {  // also on any map that the player enters
  if (GetOneRedData()) {
    RedPackage.Close();
    ScriptCallHost::PostCallScriptFunction([] {
      // Looks again, because the envelope may be gone by the time the posted call runs.
      if (GetOneRedData()) RedPackage();
    });
  }
  MainMenuEntry::refreshAll();  // some hold on one map only
}

void GS2U_Red_EnvelopeNotify(const msg::GS2U_Red_EnvelopeNotify& news) {
  if (ScriptCallHost::NetIsConnection()) {  // all of them come again
    red->waiting.clear();
    red->known.clear();
  }
  for (const auto& envelope : news.m_red_Envelope) {
    // Keeps the share text for shareOf even when the envelope is the player's own, which is then
    // not queued.
    if (envelope.m_type == ofWealth) {
      RotaryManager::AddCaiShenTime();
      red->shares.insert_or_assign(envelope.m_sender_name, envelope.m_title);
      if (envelope.m_sender_name == PlayerInfo::me().name) continue;
    }
    // The insert fails for an id that came before, so a repeated notice adds nothing.
    if (red->known.insert(envelope.m_id).second) red->waiting.push_back(envelope);
  }
  if (news.m_red_Envelope.empty()) return;
  // Earliest first, as GetOneRedData hands out the front one; equal times keep the order in which
  // they came.
  std::ranges::stable_sort(red->waiting, {}, &msg::RedEnvelope::m_time);
  tellEnvelopes();
  // Before the player is on a map the envelopes are only stored.
  if (!FBManager::map().id) return;
  SFXManager::Play2DSound("*hongbaolaile");
  RefreshRedShow();
}

constexpr std::string_view noneLeft = "Barbecue_Start_Timetext12";

}  // namespace

// Opens nothing itself: it remembers the envelope and asks how many parts are left, and the reply
// goes on from there. At the day's gold limit it only shows a text, which depends on the
// subscription.
void OpenOpenRed(const msg::RedEnvelope& envelope) {
  if (VariantDataSetInfo::info().GuildGetRedGoldValue >= GuildManager::envelopeGoldLimit())
    return UpFloatText(VipMainManager::GetSubscribeOpenState()
                           ? String("AutoExport2205")
                           : String("Zmhb_sxts", GetGlobalSetupParam("GuildRedPacket_VIPNum")));
  red->asked = envelope;
  send(msg::U2GS_RedEnvelop_Rest_Number{.m_id = envelope.m_id},
       awaiting<msg::GS2U_RedEnvelop_Rest_NumberRet>);
}

namespace {

void GS2U_RedEnvelop_Rest_NumberRet(const msg::GS2U_RedEnvelop_Rest_NumberRet& reply) {
  // Emptied as it is read, so one request opens at most one envelope. One of the camp opens even
  // with no part left.
  const auto envelope = std::exchange(red->asked, {});
  if (envelope && (reply.m_rest_number > 0 || envelope->m_type == ofCamp)) OpenRedPackage(*envelope);
  else UpFloatText(String(noneLeft));
}

}  // namespace

void take(int64_t id, std::string_view command) {
  send(msg::U2GS_Red_Envelope_Take{.m_id = id, .m_command = std::string(command)},
       awaiting<msg::GS2U_Red_Envelope_TakeRet>);
}

namespace {

// The server names the sender "S1[Mira]".
std::string shareOf(std::string_view sender) {
  // For "S1[Mira]" the brackets are at 2 and 7, so four characters from 3 on give "Mira". The last
  // closing bracket counts, so a name may hold one itself; without a pair the share is empty.
  const size_t from = sender.find('['), to = sender.rfind(']');
  if (from == sender.npos || to == sender.npos || to < from) return {};
  auto found = red->shares.find(sender.substr(from + 1, to - from - 1));
  return found == red->shares.end() ? "" : found->second;
}

void GS2U_Red_Envelope_TakeRet(const msg::GS2U_Red_Envelope_TakeRet& reply) {
  constexpr int64_t tooLate = 126204;
  const int64_t gold = reply.m_gold;
  const std::string& sender = reply.m_sender_name;
  if (reply.m_errorCode) {
    // Only wealth and wheel envelopes have their own words for coming too late; other failures
    // show the error's text. For wealth the panel opens all the same, with 0 gold.
    if (reply.m_errorCode != tooLate || (reply.m_type != ofWealth && reply.m_type != ofWheel))
      return UpFloatTextE(reply.m_errorCode);
    if (reply.m_type == ofWheel) return UpFloatText(String("ZhuanPanHongBao2"));
    UpFloatText(String("CaiShenHongBao2"));
    return RotaryManager::OpenGetRedBagPanel(sender, 0, shareOf(sender));
  }

  // Recorded for each success, even with 0 gold, so GotRedCount counts those too.
  SaveRedInfo(gold);
  const bool isLong = reply.m_type >= 3 && reply.m_type <= 5;
  if (reply.m_type == ofWealth) {
    RotaryManager::OpenGetRedBagPanel(sender, gold, shareOf(sender));
    UpFloatText(String("CaiShenHongBao1", gold));
  }
  OpenRedVfxPanel({"Prefabs/VFX/UI/Fx_UI_wedding_hongbao", isLong ? 2.7 : 1});
  // Wealth has shown its own panel and text above. An empty envelope ends here as well, except for
  // the wheel's.
  if (reply.m_type == ofWealth || (gold <= 0 && reply.m_type != ofWheel)) return;
  const bool wheel = reply.m_type == ofWheel;
  CommonNotice::Common_animNoticeNew(
      {{.m_itemId = 1000, .m_itemNum = gold}}, {},
      wheel ? String("ZhuanPanHongBao3", sender, gold) : String("Barbecue_Gold_Name", sender));
  UpFloatText(String(wheel ? "ZhuanPanHongBao1" : "Barbecue_Start_Timetext13", gold));
}

}  // namespace

// A tier's row holds the gold and then the number of parts: if one holds 100 and 20, 100 gold
// gives 20. Gold that fits no tier gives 10.
int64_t GetRedPackageCount(int64_t gold) {
  // Without this, 0 would match no filled tier and come out as 10 parts.
  if (gold == 0) return 0;
  for (int64_t size = 1; size <= 3; ++size) {
    const std::string tier = str("Barbecue_God_Text", size);
    if (setup(tier, 0) == gold) return setup(tier, 1);
  }
  return 10;
}

void RequestU2GS_Red_Envelope_Record() {
  send(msg::U2GS_Red_Envelope_Record{}, awaiting<msg::GS2U_Red_Envelope_RecordRet>);
}
const msg::GS2U_Red_Envelope_RecordRet& RedRecordMsg() { return red->record; }
void SaveRedInfo(int64_t gold) { red->got.push_back(gold); }
void ClearRedInfo() { red->got.clear(); }
int64_t GotRedCount() { return red->got.size(); }
int64_t GotRedGold() {
  int64_t sum = 0;
  for (int64_t gold : red->got) sum = math::sum(sum, gold);
  return sum;
}

namespace {

void GS2U_Red_Envelope_RecordRet(const msg::GS2U_Red_Envelope_RecordRet& record) {
  // Stored before the panel opens, so that RedRecordMsg already returns the new record.
  red->record = record;
  OpenRedRecord();
}

// Weddings

void ReceiveVoiceText(const msg::GS2U_VoiceTextInfo& speech) {
  // Passes on only what the player said, not the speech of others.
  if (speech.m_senderID == PlayerInfo::me().id) iochandler::onmsg(said, speech.m_voiceText);
}
void GS2U_WeddingRedEnvelopeNotify(const msg::GS2U_WeddingRedEnvelopeNotify& news) {
  // Counted from 1: state 1 opens the board, 2 and 3 close it with the result, and others are
  // ignored.
  enum { shows = 1, won, lost };
  if (news.m_state == shows) ShowWeddingRedBoard(news);
  if (news.m_state == won || news.m_state == lost) board.tell(&Board::CloseNode, news);
}
void GS2U_WeddingRedEnvelopeNum(const msg::GS2U_WeddingRedEnvelopeNum& news) {
  board.tell(&Board::Counted, news);
}

// A new handler has to be added to this list, as reg and unreg work on it as a whole.
const Handlers handlers{GS2U_Guild_enter_CampRet,          GS2U_Guild_quit_CampRet,
                        GS2U_Guild_Camp_SeatCouple_Notify, GS2U_Guild_Camp_PlayerNotify,
                        GS2U_Guild_Camp_PlayerLeave,       GS2U_Guild_Camp_CampfireRet,
                        GS2U_Red_EnvelopeNotify,           GS2U_Guild_Camp_BuffNotify,
                        GS2U_Red_Envelope_RecordRet,       GS2U_Red_Envelope_TakeRet,
                        GS2U_Guild_Camp_SeatRecord,        GS2U_GuildCamp_ActivityTimeRet,
                        GS2U_RedEnvelop_Rest_NumberRet,    ReceiveVoiceText,
                        GS2U_WeddingRedEnvelopeNotify,     GS2U_WeddingRedEnvelopeNum};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace
}  // namespace GuildBonfire

MODULE("manager/GuildBonfire", GuildBonfire, reg, unreg, InGuildCamp, EnterMap, RefreshRedShow, PushRedPackge,
       CellTime, MoveCancleGoSeat)
