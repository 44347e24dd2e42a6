/*
 * Keeps what the client knows of the player's guild in step with the server, and opens the guild's
 * screens. Requests go out from the ask functions; the handlers write the answers into
 * membership() and then emit events, on which screens and red points are read anew. The state must
 * therefore be written before an event is emitted. Each way out of the guild passes through
 * forgetGuild(), which empties that state first. init() registers these handlers together with
 * those of the guild's other parts.
 */
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/guild/GuildManagerPrivate.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/guild/help/SOSManager.h"
#include "features/wars/city/DragonCityManager.h"
#include "host/LocalPlayer.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/PlayerInfo.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/SpeechManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValueManager.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace GuildManager {

// Beside the membership it holds what later news is compared with: known applicants, today's
// counts and what the player has looked at.
AccountState<GuildState> guild;

namespace {

void askForApplicants() { send(msg::U2GS_GetMyGuildApplicantInfo{}); }
void askForMembers() {
  // Cleared before the answer comes, since knownMembers() is called for many rows in one draw and
  // would otherwise send a request for each.
  membership().membersChanged = false;
  send(msg::U2GS_GetMyGuildMemberInfo{});
}

void GS2U_GuildFullInfo(const msg::GS2U_GuildFullInfo& news) {
  membership().info = news;
  membership().rank = news.m_my_rank;
  // The guild's record may arrive while the player's own still says that they have no guild; then
  // no name is set.
  if (PlayerInfo::isInGuild()) PlayerInfo::setGuildName(news.m_stBase.m_strGuildName);
  // Stored on the device as text under the player's id, so that several characters don't share it.
  // No stored number means that no gift has been seen.
  membership().giftsSeen = double(toWhole(PlayerPrefs::GetString(str("OpenGivenTime", PlayerInfo::me().id))));
  eventHub::emit(changed);
  eventHub::emit("ResetJoinGuild");
  DragonCityManager::askUnlessKnown();
  eventHub::emit("RefreshFireBtn");
}
void GS2U_GuildAllMemberInfo(const msg::GS2U_GuildAllMemberInfo& news) {
  // Must come before ownMember() below, which would ask for the members again if the list still
  // counted as out of date.
  membership().membersChanged = false;
  membership().members = sorted(news.m_member_list, MemberOrder::presence);
  // The list is newer than the full record for the player's own post, so the rank follows it. If
  // the player isn't in it, the rank stays.
  if (auto me = ownMember()) membership().rank = me->m_nRank;
  eventHub::emit(changed);
}
void GS2U_GuildLevelEXPChanged(const msg::GS2U_GuildLevelEXPChanged& news) {
  // Without a record there is nothing to amend; the full one will bring the level along.
  if (!membership().info) return;
  membership().info->m_stBase.m_nLevel = news.m_nLevel;
  membership().info->m_stBase.m_nExp = news.m_nEXP;
  eventHub::emit(changed);
}
void GS2U_GuildAnnouncementChanged(const msg::GS2U_GuildAnnouncementChanged& news) {
  if (!membership().info) return;
  membership().info->m_stBase.m_strAnnouncement = news.m_strAnnouncement;
  // This event carries the text itself, while changed only tells listeners to read the state
  // again.
  eventHub::emit("GS2U_GuildAnnouncementChanged", news.m_strAnnouncement);
  eventHub::emit(changed);
}

void GS2U_GuildApplicantInfoList(const msg::GS2U_GuildApplicantInfoList& news) {
  std::set<int64_t> ids;
  for (const auto& applicant : news.m_info_list) ids.insert(applicant.m_nPlayerID);
  // News means at least one id that wasn't known: with 3 and 5 known, a list of just 5 is none,
  // but 5 and 8 is. The comparison needs sorted ranges, which sets are.
  const bool isNews = !std::ranges::includes(guild->knownApplicants, ids);
  membership().applicants = news.m_info_list;
  // Replaced, not added to, so somebody who withdrew and asks again later counts as new.
  guild->knownApplicants = std::move(ids);
  eventHub::emit(redPoints);
  if (isNews && MainMenuManager::isUp()) SpeechManager::playSpeech("Sounds/speech/yd_newadd");
}

void GS2U_GuildMemberAdd(const msg::GS2U_GuildMemberAdd&) {
  // Only marks the list as out of date. It is fetched when something next reads the members, so a
  // row of such messages doesn't cause a row of requests.
  membership().membersChanged = true;
  askForGuild();
  LocalPlayer::OnGuildTeamChanged();
}
void GS2U_GuildMemberQuit(const msg::GS2U_GuildMemberQuit&) {
  membership().membersChanged = true;
  askForGuild();
}
void GS2U_RequestGuildApplicantResult(const msg::GS2U_RequestGuildApplicantResult& reply) {
  if (succeeded(reply.m_result)) {
    askForGuild();
    askForApplicants();
  }
  LocalPlayer::OnGuildTeamChanged();
}
void GS2U_GuildMemberRankChangedResult(const msg::GS2U_GuildMemberRankChangedResult& reply) {
  if (refused(reply.m_result)) return;
  // The change may concern the player's own post, which both answers carry.
  askForGuild();
  askForMembers();
}

void forgetGuild() {
  // Emptied before anything closes or hears of it, so that whoever reads the state from here on
  // finds no guild.
  membership() = {};
  closeGuildScreens();
  // Screens that closeGuildScreens() doesn't cover. A new guild screen that makes no sense without
  // a guild belongs in one of the two places.
  for (auto screen :
       {GuildSacrificePanel.name, GuildWishingWellPanel.name, GuildGivePiecePanel.name,
        GuildStoredPiecePanel.name, GuildEnvelopePopupPanel.name, GuildDungeonPanel.name,
        GuildDungeonBoxPanel.name, GuildDungeonRankPanel.name, GuildInviteeWaitPanel.name})
    ScriptCallHost::TryCloseUIScene(screen);
  eventHub::emit(hasLeft);
  eventHub::emit(redPoints);
}
void endMembership(std::string_view textKey) {
  forgetGuild();
  say(textKey);
}
// If the player was thrown out while their connection was lost, only their own record tells it.
void PlayerBaseInfo(const msg::PlayerBaseInfo& player) {
  // After an ordinary departure the record is already gone and this does nothing. If it is still
  // here, the message about leaving never came.
  if (!player.m_guildID && membership().info) forgetGuild();
}
// What depends on the player's guild, or on that of others: voice channels, calls for help, colours of names.
void tellGuildChanged() {
  eventHub::emit(ChatManager::voiceChannelsChanged);
  eventHub::emit(SOSManager::memberCalled);
  LocalPlayer::OnGuildTeamChanged();
}
void GS2U_RequestGuildQuitResult(const msg::GS2U_RequestGuildQuitResult& reply) {
  // The two results that end the membership, 0 and 1. Any other goes to refused() and leaves the
  // guild's state alone.
  enum { quit, dissolved };
  if (reply.m_result == quit || reply.m_result == dissolved) {
    endMembership(reply.m_result == quit ? "GUILD_QUIT_SELF" : "GUILD_KICK_DESOLVE_MENBER");
    // The camp belongs to the guild, so somebody who stands in it has to leave the map as well.
    if (DungeonManager::isInGuildCamp()) DungeonManager::enterOrLeaveMap();
  } else {
    refused(reply.m_result);
  }
  tellGuildChanged();
}
void GS2U_KickOutGuild(const msg::GS2U_KickOutGuild&) {
  endMembership("GUILD_KICKOUT");
  tellGuildChanged();
}
void GS2U_DissolveGuildResult(const msg::GS2U_DissolveGuildResult& reply) {
  if (refused(reply.m_result)) return;
  endMembership("Guild_Dissolve_Tips");
  eventHub::emit(ChatManager::voiceChannelsChanged);
}

// Nothing is updated here, as the new text comes with GS2U_GuildAnnouncementChanged. This and the
// next three handlers are there for refusals.
void GS2U_RequestChangeGuildAnnouncementResult(const msg::GS2U_RequestChangeGuildAnnouncementResult& reply) {
  refused(reply.m_result);
}
void GS2U_RequestGuildKickOutMemberResult(const msg::GS2U_RequestGuildKickOutMemberResult& reply) {
  refused(reply.m_result);
}
void GS2U_ChangeGuildNameResult(const msg::GS2U_ChangeGuildNameResult& reply) { refused(reply.m_result); }
void GS2U_GuildImpeachRet(const msg::GS2U_GuildImpeachRet& reply) { refused(reply.m_err_code); }

// A handler is registered only if it stands in this list; one that is left out would never hear
// its message.
const Handlers memberNews{
    GS2U_GuildFullInfo,
    GS2U_GuildAllMemberInfo,
    GS2U_GuildLevelEXPChanged,
    GS2U_GuildAnnouncementChanged,
    GS2U_GuildApplicantInfoList,
    GS2U_GuildMemberAdd,
    GS2U_GuildMemberQuit,
    GS2U_RequestGuildApplicantResult,
    GS2U_GuildMemberRankChangedResult,
    GS2U_RequestGuildQuitResult,
    GS2U_KickOutGuild,
    GS2U_DissolveGuildResult,
    GS2U_RequestChangeGuildAnnouncementResult,
    GS2U_RequestGuildKickOutMemberResult,
    GS2U_ChangeGuildNameResult,
    GS2U_GuildImpeachRet,
    PlayerBaseInfo};
// The other groups are defined with their own features, but are registered and removed here
// together.
const Handlers* const allHandlers[] = {&memberNews, &joining, &inviting,     &storing,
                                       &growing,    &wishing, &envelopeNews, &dungeonNews};

// Guild messages don't tell what the player has done in the guild today, so the server's counts are compared.
void checkCounts() {
  // Only equality with the previous list matters, so a count going from 1 to 2 and one falling
  // back to 0 on a new day both renew the red points. Anything else that is done once a day and
  // has a red point must be added here.
  const List<int64_t> today{
      wishesToday(),   givenToday(),      giftsToday[0](),     giftsToday[1](),
      giftsToday[2](), sacrificesToday(), envelopeGoldToday(), ServerValueManager::info().guildEnvelopesToday,
      salaryTaken(),   kingsRewardTaken()};
  if (std::exchange(guild->doneToday, today) != today) eventHub::emit(redPoints);
}

void init() {
  for (auto handlers : allHandlers) handlers->reg();
  ServerValueManager::afterEachSet("GuildManager", checkCounts);
}
void unreg() {
  for (auto handlers : allHandlers) handlers->unreg();
}

// Members' contributions are counted by the day, so yesterday's list of members is out of date.
const EventHandler newDay{ServerValueManager::settled, [] {
                            // The list is not asked for right away, but when a screen next needs
                            // it.
                            membership().membersChanged = true;
                            eventHub::emit(redPoints);
                          }};

// The player's own record may tell of another guild before or after the guild's messages do.
const EventHandler moved{PlayerInfo::guildChanged, [] {
                           // Somebody who has just left has nothing to ask for, but the events go
                           // out for them as well, so that their screens and channels follow.
                           if (PlayerInfo::isInGuild()) askForGuild();
                           for (auto event : {changed, ChatManager::voiceChannelsChanged, redPoints})
                             eventHub::emit(event);
                         }};
const MainMenuEntry entry{
    {.name = "GuildBtn",
     .gate = gate,
     .area = MainMenuEntry::bottom,
     .red =
         [] {
           // Having no guild is a reason of its own in redReason(), but it doesn't turn this
           // button red.
           const int64_t reason = redReason();
           return reason && reason != hasNoGuild;
         },
     .press = [] { openGuildOrList(); }}};

}  // namespace

void askForGuild() { send(msg::U2GS_GetMyGuildInfo{}, quietly); }
void askForAll() {
  askForApplicants();
  askForGuild();
  send(msg::U2GS_getGuildEnvelopeInfo{}, quietly);
  send(msg::U2GS_getGuildScience{});
}
void askForPages() {
  askForApplicants();
  askForGuild();
  GuildCampManager::askForTimes();
}

std::string postName(int64_t post) {
  static constexpr std::string_view keys[] = {"AutoExport936",   "GuildRank_Elite",
                                              "GuildRank_Elder", "GuildRank_ViceChairman",
                                              "AutoExport189",   "GuildRank_Chairman"};
  // The post itself is the index, so the keys must keep the order of the posts. The check stops
  // any other number, such as -1, from reading outside the table.
  return post >= member && post <= chairman ? phrase(keys[post]) : "";
}
// Outside a guild the rank in the membership may be left over, so it isn't looked at.
int64_t ownPost() { return PlayerInfo::isInGuild() ? membership().rank : int64_t{member}; }

// Points into the membership, so the result must not be kept across a message that replaces or
// empties it.
LookupResult<msg::Guild> guildRecord() { return membership().info ? &membership().info->m_stBase : nullptr; }
std::string ownGuildName() {  // the login tells it before the guild's own record comes
  if (!PlayerInfo::isInGuild()) return "";
  const auto guild = guildRecord();
  return guild ? guild->m_strGuildName : PlayerInfo::me().guildName;
}
int64_t ownGuildId() { return PlayerInfo::me().guildID; }
int64_t funds() { return guildRecord().orEmpty().m_guildMoney; }
int64_t battleValue() { return membership().info ? membership().info->m_total_bv : 0; }

// Returns the list it has, even when that is out of date, and asks for a new one. Callers that
// redraw on changed get the fresh members then. The reference is good only until the list is
// replaced.
const List<msg::GuildMember>& knownMembers() {
  if (membership().membersChanged) askForMembers();
  return membership().members;
}
LookupResult<msg::GuildMember> findMember(int64_t playerId) {
  const auto& members = knownMembers();
  return lookUp(members, playerId, &msg::GuildMember::m_nPlayerID);
}
LookupResult<msg::GuildMember> ownMember() { return findMember(PlayerInfo::me().id); }
const List<msg::GuildApplicant>& applicants() { return membership().applicants; }

// Works on a copy, so the caller's list keeps its order.
List<msg::GuildMember> sorted(List<msg::GuildMember> members, MemberOrder order) {
  // Greatest first, and those who are equal keep their order. The zeros are there because each
  // case has to return the same type of tuple.
  std::ranges::stable_sort(members, std::greater(), [order](const msg::GuildMember& person) {
    switch (order) {
      case MemberOrder::post: return std::tuple(person.m_nRank, int64_t{0}, int64_t{0});
      case MemberOrder::battleValue: return std::tuple(person.m_battleValue, int64_t{0}, int64_t{0});
      case MemberOrder::day: return std::tuple(person.m_nDailyContr, int64_t{0}, int64_t{0});
      case MemberOrder::week: return std::tuple(person.m_nweeklyContr, int64_t{0}, int64_t{0});
      // Those online come first, then higher posts, then the greater offlineTime: an ordinary
      // member who is online stands before a chairman who isn't.
      default: return std::tuple(person.m_bOnline, person.m_nRank, person.m_offlineTime);
    }
  });
  return members;
}

// The base number from the setup plus what the hall adds at the given level, which needn't be the
// present one.
int64_t mostMembers(int64_t hallLevel) {
  return ScriptCallHost::GetGlobalSetupParam("GuildBasePeople") + buildingBonus(hall, morePeople, hallLevel);
}
int64_t mostOfPost(int64_t post, int64_t hallLevel) {
  static constexpr std::string_view keys[] = {
      "GuildBaseJingying", "GuildBaseZhanglao", "GuildBaseFumengzhu", "GuildBaseTaishang"};
  // Only the posts from elite to grandElder have a key here. All others give 0, which doesn't mean
  // that they are unlimited.
  if (post < elite || post > grandElder) return 0;
  const int64_t places = grandElder - post + 2;  // the hall's attributes 2 to 5, from the highest post down
  // The keys run up from elite while the attributes run down: elite takes the first key with
  // attribute 5, grandElder the last key with attribute 2.
  return ScriptCallHost::GetGlobalSetupParam(keys[post - elite]) + buildingBonus(hall, places, hallLevel);
}

bool hasLookedAt(int64_t at) { return guild->looks.contains(at); }
void markLookedAt(int64_t at) {
  // Emits only for the first look. Marking again is silent, so a screen that marks something while
  // it redraws on redPoints doesn't go round in circles.
  if (guild->looks.insert(at).second) eventHub::emit(redPoints);
}

void closeGuildScreens() {
  GuildPagePanel.Close();
  GuildMainPanel.Close();
  GuildCreatePanel.Close();
}

void openGuildOrList(Callback<> back) {
  // Opening counts as having looked at the guild, whichever of the two screens follows.
  markLookedAt(theGuild);
  if (PlayerInfo::isInGuild()) openGuildMain(std::move(back));
  else openGuildList(std::move(back));
}
void openGuildMain(Callback<> back) {
  send(msg::U2GS_getGuildEnvelopeInfo{}, quietly);
  // The screen opens with what is known, and the answers to the requests redraw it.
  GuildMainPanel.Open({.back = std::move(back)});
  askForPages();
}
void openGuildList(Callback<> back) {
  send(msg::U2GS_getGuildEnvelopeInfo{}, quietly);
  GuildMainPanel.Open({.isList = true, .back = std::move(back)});
  // Until the answer comes, the screen shows the guilds from an earlier query, or none.
  send(msg::U2GS_QueryGuildList{});
}
void openPage(int64_t page, int64_t subPage, Callback<> back) {
  // Without a guild there are no pages, so the list opens instead; page and subPage are dropped,
  // but the way back is kept.
  if (!PlayerInfo::isInGuild()) return openGuildList(std::move(back));
  send(msg::U2GS_getGuildEnvelopeInfo{}, quietly);
  askForApplicants();
  askForGuild();
  // If the main screen is open, the page goes on top and leaves it as it is. Otherwise the main
  // screen itself opens at that page. Both take the same visit.
  const auto& screen = GuildMainPanel.isOpen() ? GuildPagePanel : GuildMainPanel;
  screen.Open({.page = page, .subPage = subPage, .back = std::move(back)});
}

}  // namespace GuildManager

// The names by which other modules call in. Those in knownAs differ from the functions here, so
// renaming a function must leave the quoted name alone.
MODULE(
    "manager/GuildManager", GuildManager, init, knownAs("UnInit", unreg), knownAs("Request", askForAll),
    openPage, knownAs("openGuildUI", openGuildOrList), openGuildList,
    knownAs("GuildJiSiBoxRedPoint", boxesAreRed), isOfficer, knownAs("openGuildCopyMap", openGuildDungeons))

}  // namespace layer
