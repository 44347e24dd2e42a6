/*
 * Brings the player into a guild by application, founding or invitation, and handles the wait that
 * follows leaving one. Each of these ways tests mustWait() and, if it holds, opens GuildWaitPanel
 * with the postponed step as its `then`. Open invitations, the names of invited players and the
 * quit time whose wait was cleared are kept in `guild`, the list of guilds in membership().
 * Requests only ask; the handlers of the server's replies change that state and tell the screens.
 */
#include "core/eventHub.h"
#include "core/textAndNumbers.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/guild/GuildManagerPrivate.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "features/guild/help/SOSManager.h"
#include "features/wars/city/DragonCityManager.h"
#include "host/GameSettingManager.h"
#include "host/LocalPlayer.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/activities/WorldServer.h"
#include "shared/cells/Safe.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"

namespace layer {

using CommonNotice::floatText, Markup::safe, ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

// The ways into a guild.
namespace GuildManager {
namespace {

// How many waits have been cleared so far; costToSkipWait() sets the next price by it.
constexpr ServerValue waitsCleared{valueOfPlayer, 56};

// ---- the wait after leaving one ----

// The wait on a new server: up to which of its days, how long, and what it costs to skip it.
struct Change {
  int64_t days = 0, minutes = 0, currency = 0, price = 0;
};
// Only the first row counts, and it must have four columns. Without rows everything is 0,
// including the price.
Change changeRules() {
  const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2("GuildChange");
  return rows.empty() ? Change() : Change{rows[0][0], rows[0][1], rows[0][2], rows[0][3]};
}
// The rule for new servers is in minutes, the other already in seconds: 30 minutes become 1800.
int64_t waitSeconds() {
  return isServerNew() ? changeRules().minutes * 60 : GetGlobalSetupParam("GuildQuitTime");
}

// The text only says that the request went out. The verdict comes with
// GS2U_RequestJoinGuildResult.
void join(int64_t guildId) {
  if (send(msg::U2GS_RequestJoinGuild{guildId})) say("Send_Msg_Sucess");
}
void GS2U_ClearGuildTimeResult(const msg::GS2U_ClearGuildTimeResult& reply) {
  // A wait can also be cleared for another player, so only an answer to a request with the own id
  // counts. Noting the quit time instead of a flag makes the next departure start a new wait,
  // because its time differs.
  if (succeeded(reply.m_result) && answersMine(&msg::U2GS_ClearGuildTime::m_playerID, PlayerInfo::me().id))
    guild->waitCleared = PlayerInfo::record().quitTime;
}

// ---- joining ----

void askForGuilds() { send(msg::U2GS_QueryGuildList{}); }

void GS2U_GuildInfoSmallList(const msg::GS2U_GuildInfoSmallList& news) {
  membership().guilds = news.m_info_list;
  eventHub::emit(guildsListed);
}
void GS2U_CreateGuildResult(const msg::GS2U_CreateGuildResult& reply) {
  if (succeeded(reply.m_result, "GUILD_CREATE_OK")) {
    closeGuildScreens();
    ScriptCallHost::PostCallScriptFunction([] { openGuildMain(); });
  }
  eventHub::emit(ChatManager::voiceChannelsChanged);
}
void GS2U_RequestJoinGuildResult(const msg::GS2U_RequestJoinGuildResult& reply) {
  constexpr int64_t dragonCityOpens = 6;  // a stage of the world server
  // The rounds are asked for only when the world server has reached the stage and the gate is open
  // too.
  if (succeeded(reply.m_result) && WorldServerManager::state() >= dragonCityOpens &&
      DragonCityManager::gate.isOpen())
    GuildAuctionManager::askForRounds();
  // The list is fetched again after a refusal as well, just as after a cancelled application.
  askForGuilds();
}
void GS2U_CancelJoinGuildResult(const msg::GS2U_CancelJoinGuildResult&) { askForGuilds(); }
void GS2U_JoinGuildSuccess(const msg::GS2U_JoinGuildSuccess& news) {
  // The same message brings a refusal: any value but 1 counts as one. The events and
  // OnGuildTeamChanged() at the end go out in both cases.
  const bool joined = news.m_isSuc == 1;
  say(joined ? "Guild_Angree" : "Guild_Refruse", safe(news.m_guildName));
  if (joined && !PlayerInfo::isInGuild()) askForGuild();  // else guildChanged has asked already
  if (joined) {                                           // the player may have been about to found one
    GuildCreatePanel.Close();
    GuildWaitPanel.Close();
  }
  if (joined && GuildMainPanel.isOpen()) openGuildOrList();
  eventHub::emit(ChatManager::voiceChannelsChanged);
  eventHub::emit(SOSManager::memberCalled);
  LocalPlayer::OnGuildTeamChanged();
}

// ---- invitations ----

constexpr double invitationLasts = 30;

// Guild and inviter together identify an invitation, so two members of one guild can each have one
// open. The ids are captured by value because the predicate may be used after the message is gone.
auto invitationFrom(int64_t guildId, int64_t inviterId) {
  return [=](const msg::GS2U_GuildInviteTip& invitation) {
    return invitation.m_guildID == guildId && invitation.m_playerID == inviterId;
  };
}
void answerInvitation(bool accepts, const msg::GS2U_GuildInviteTip& invitation) {
  // `go` may run much later, from the wait panel, so it holds copies of the two ids and no
  // reference to the message.
  auto go = [=, guildId = invitation.m_guildID, inviter = invitation.m_playerID] {
    guild->invitations.answer(
        invitationFrom(guildId, inviter),
        msg::U2GS_GuildApplyInvite{.m_isAllow = accepts, .m_guildID = guildId, .m_inviterID = inviter},
        accepts, each);
  };
  // A refusal goes out at once; only accepting can be held up by the wait.
  if (!accepts || !mustWait()) return go();
  GuildWaitPanel.Open(
      {.title = phrase("Guild_Invitation"),
       .text = phrase(
           "AutoExport967", safe(invitation.m_playerName), safe(invitation.m_guildName),
           phrase("GuildRecruit_Desc11")),
       .sure = phrase("AutoExport968"),
       .cancel = phrase("AutoExport969"),
       .then = go});
}

void openInvitation();
const MainMenuEntry invitationEntry{
    {.name = "GuildInviteBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return !guild->invitations.empty(); },
     .press = openInvitation,
     .textKey = "Guild_Invitation"}};

void openInvitation() {
  auto invitation = guild->invitations.first();
  if (!invitation) return;
  // Each button gets a copy of the invitation, since the stored one may have run out by the time
  // it is pressed.
  auto answers = [invitation = *invitation](bool accepts) {
    return [=](bool) {
      // Looks the invitation up again at the press. If it is over, accepting tells the player so,
      // while refusing does nothing.
      const bool waits =
          guild->invitations.first(invitationFrom(invitation.m_guildID, invitation.m_playerID));
      if (waits) answerInvitation(accepts, invitation);
      else if (accepts) say("Guild_InvitationOver");
    };
  };
  CommonNotice::confirm(
      {.content = phrase("Guild_Invited", safe(invitation->m_playerName), safe(invitation->m_guildName)),
       .buttons = {{phrase("Guild_Refuse"), answers(false)}, {phrase("Guild_Accept"), answers(true)}},
       .news = ConfirmQuestion::News{
           .kind = "GuildInvitation",
           .until =
               guild->invitations.endOf(invitationFrom(invitation->m_guildID, invitation->m_playerID))}});
}

void GS2U_GuildInviteTip(const msg::GS2U_GuildInviteTip& invitation) {
  // With this setting on, the refusal is sent at once and nothing is stored, so no menu button
  // appears.
  if (GameSettingManager::RefuseGuild()) {
    send(
        msg::U2GS_GuildApplyInvite{
            .m_isAllow = false, .m_guildID = invitation.m_guildID, .m_inviterID = invitation.m_playerID},
        each);
    return;
  }
  // The time runs from the arrival here: an invitation that comes at 1000 ends at 1030.
  guild->invitations.add(invitation, timer::time() + invitationLasts);
}
void GS2U_GuildInviteResult(const msg::GS2U_GuildInviteResult& reply) {
  if (refused(reply.m_result)) return;
  // Without a time limit the invitation is simply out. With one, the panel below opens with the
  // price and the time until which the invitee has to wait.
  if (reply.m_limit_timestamp <= 0) return say("邀请已发出，等待对方同意");
  // The reply doesn't name the invitee, so the id is taken from the request it answers, and the
  // name from what invite() noted.
  const auto invitation = asked<msg::U2GS_GuildInvite>();
  if (!invitation) return;
  GuildInviteeWaitPanel.Open(
      {.playerId = invitation->m_playerID,
       .name = guild->invited[invitation->m_playerID],
       .cost = {reply.m_money_type, reply.m_money},
       .until = reply.m_limit_timestamp});
}
void GS2U_GuildApplyInviteResult(const msg::GS2U_GuildApplyInviteResult& reply) {
  // Called for its message alone; nothing depends on the result.
  succeeded(reply.m_result, "回复邀请信息发送成功");
}
void GS2U_GuildApplyInviteIsAllow(const msg::GS2U_GuildApplyInviteIsAllow& news) {
  // Values other than 0 and 1 are passed over in silence.
  if (news.m_result == 0) say("{0}拒绝了你的入盟邀请", safe(news.m_name));
  if (news.m_result == 1) say("{0}已接受了你的入盟邀请", safe(news.m_name));
}

}  // namespace

const Handlers joining{GS2U_GuildInfoSmallList,    GS2U_CreateGuildResult, GS2U_RequestJoinGuildResult,
                       GS2U_CancelJoinGuildResult, GS2U_JoinGuildSuccess,  GS2U_ClearGuildTimeResult},
    inviting{
        GS2U_GuildInviteTip, GS2U_GuildInviteResult, GS2U_GuildApplyInviteResult,
        GS2U_GuildApplyInviteIsAllow};

// The last day is included: with 7 days in the rules, a count of 7 is still new and 8 isn't.
bool isServerNew() { return timer::daysSinceOpening() <= changeRules().days; }
// Negative once the wait is over. Leaving at 1000 with a wait of 1800 gives 300 at time 2500.
double secondsToJoin() { return double(PlayerInfo::record().quitTime + waitSeconds()) - timer::time(); }
// The comparison with waitCleared lifts the wait for this one departure only.
bool mustWait() { return secondsToJoin() >= 0 && PlayerInfo::record().quitTime != guild->waitCleared; }
// On a new server the price is fixed by the rules and the count of earlier waits plays no part.
Cost costToSkipWait() {
  if (!mustWait()) return {};
  if (isServerNew()) return {changeRules().currency, changeRules().price};
  // The first few are free; from then on each costs more than the last.
  const int64_t paidOnes = waitsCleared() - GetGlobalSetupParam("GuildClearTime2") + 1;
  return {
      CurrencyItem::boundDiamonds,
      math::product(std::max<int64_t>(paidOnes, 0), GetGlobalSetupParam("GuildClearTime1"))};
}
// `playerId` is whoever has to wait, not necessarily the payer. `until` is tested inside the
// callback, because time can pass before pay() runs it.
void payToSkipWait(int64_t playerId, double until, const Cost& cost, const Callback<>& then) {
  pay(cost, "Guild_CantPay", [playerId, until, then] {
    if (until < timer::time()) return then();  // the wait is over by now
    send(msg::U2GS_ClearGuildTime{playerId}, {.then = then});
  });
}

void openCreation() {
  if (!mustWait()) return GuildCreatePanel.Open();
  GuildWaitPanel.Open(
      {.title = phrase("创建战盟"),
       .text = phrase("GuildRecruit_Desc11"),
       .sure = phrase("确定创建"),
       .cancel = phrase("暂不创建"),
       .then = [] { GuildCreatePanel.Open(); }});
}
// Ids of 0 or less are ignored without a word. After the panel, join() is called directly, so the
// wait isn't tested a second time.
void applyTo(int64_t guildId) {
  if (guildId <= 0) return;
  if (!mustWait()) return join(guildId);
  GuildWaitPanel.Open(
      {.title = phrase("Guild_Join"),
       .text = phrase("GuildRecruit_Desc11"),
       .sure = phrase("AutoExport268"),
       .cancel = phrase("AutoExport269"),
       .then = [guildId] { join(guildId); }});
}

bool canInvite() { return PlayerInfo::isInGuild() && isOfficer(); }
void invite(int64_t playerId, std::string name) {
  if (findMember(playerId)) return say("对方玩家已是战盟成員");
  // Noted before sending, because GS2U_GuildInviteResult needs the name for its panel.
  guild->invited[playerId] = std::move(name);
  send(msg::U2GS_GuildInvite{playerId});
}

}  // namespace GuildManager
}  // namespace layer
