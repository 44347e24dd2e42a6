/*
 * Lets officers call their guild to where they stand, takes members to such a call, and keeps the
 * list of bosses to attack together. A call starts with openGuildCall(), which asks the server for
 * the last call; the answer opens a box that hands the price to payForCall(), and callGuild() then
 * sends the call and tells the chat. On the members' side, the server's message opens a box whose
 * button leads to answerCall(). The kind of call and the bosses are kept in `state` between these
 * steps.
 */
#include "shared/dungeons/GuildCalls.h"

#include "config/MapAi.h"
#include "core/StoredCall.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/BattleManager.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/Chat.h"
#include "shared/notices/MessageBoxManager.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"

namespace layer::GuildCalls {

using ScriptCallHost::phrase;

namespace {

enum CallKind : int64_t { elsewhere = 1, inHegemony, inDragonCity };
struct State {
  // Set by openGuildCall() and read again by callGuild(), so that the question about the last call
  // and the call itself name the same kind.
  int64_t callKind = elsewhere;
  msg::GS2U_FireTheBossList bosses;
  int64_t bossId = 0;
};
AccountState<State> state;

// Sends a line to the guild's chat with a link to the player's place. The phrase holds the link's
// tag, and the link itself goes along with the line, so both must come from the same placeLink().
void sayPlace(std::string_view key) {
  const auto at = LocalPlayer::place();
  const int64_t border = DungeonManager::marks().borderServer;  // of which server, where the player is on one
  const auto link = ChatManager::placeLink(
      DungeonManager::map().id, at.x, at.z, border ? std::optional(border) : std::nullopt);
  ChatManager::sendLine(ChatManager::Channel_Guild, phrase(key, PlayerInfo::me().name, link.tag), link);
}

}  // namespace

void callForHelp() {
  if (PlayerInfo::isInGuild()) sayPlace("AutoExport2388");
  else say("AutoExport2387");
}

// Calls to the guild

bool canCallGuild() { return callFeature("GuildManager.isOfficer").truth(); }

// Opens no box itself: that happens in GS2U_sendPlayerConveneTime(), once the server has told when
// the last call was and how many there were.
void openGuildCall() {
  if (!canCallGuild()) return say(PlayerInfo::isInGuild() ? "Zhuxian_Boss_Text3" : "Zhuxian_Boss_Text4");
  const int64_t ai = DungeonManager::map().ai;
  state->callKind = ai == MapAi::guildHegemony   ? inHegemony
                    : ai == MapAi::dragonCityWar ? inDragonCity
                                                 : elsewhere;
  send(msg::U2GS_getPlayerConveneTime{.m_type = state->callKind});
}

// The first call of a day is free; that day is the device's, not the server's. From the shortest to the
// longest pause between two calls the price falls in a line; who calls again within the usual pause pays for
// each earlier call on top.
CallPrice callPrice(int64_t lastCallTime, int64_t times) {
  const double now = timer::time();
  // A `lastCallTime` of 0 means that there was no call yet, which is free like the first call on a
  // new date.
  if (!lastCallTime || !timer::isSameDate(double(lastCallTime), now)) return {.isFree = true};
  const auto& rules = ScriptCallHost::GetGlobalSetupTextParam2("GuildCall")[0];
  // Pauses are in seconds. Say least 60, most 660, usual 300, dearest 100, cheapest 40, 5 per
  // call, at most 200, unit 10. After 210 seconds and 2 calls, the line gives 100 - 60 * 150 / 600
  // = 85, the calls add 10, and 95 is rounded up to 100. The lowest price is 450 seconds away.
  const double least = double(rules[0]), most = double(rules[1]), usual = double(rules[4]);
  const double dearest = double(rules[2]), cheapest = double(rules[3]);
  const int64_t perCall = rules[5], maxCost = rules[6], unit = rules[7];

  const double gone = now - double(lastCallTime);
  CallPrice price{.secondsToCheapest = std::max<int64_t>(math::ceil(most - gone), 0)};
  if (gone < least) {
    // Too early to call at all: the cost stays 0 here, so `canCall` has to be read before the
    // price.
    price.canCall = false;
  } else if (gone > most) {
    // After the longest pause the lowest price holds as it stands in the setup, without rounding
    // or limit.
    price.boundDiamondCost = rules[3];
  } else {
    double cost = cheapest;
    // If both pauses are equal, the line has no length and the division would be by zero; the
    // lowest price is used then.
    if (most > least) cost = dearest - (dearest - cheapest) * (gone - least) / (most - least);
    if (gone < usual) cost += double(math::product(times, perCall));
    // Rounds up to a whole number of units, or to a whole number if there is no unit, and applies
    // the limit last. A limit that is no multiple of the unit is thus charged as it is.
    price.boundDiamondCost =
        std::min(maxCost, unit > 0 ? math::product(math::ceil(cost / double(unit)), unit) : math::ceil(cost));
  }
  return price;
}

namespace {

// The chat hears of the call only if the message could be sent.
void callGuild(int64_t mapId) {
  const auto at = LocalPlayer::place();
  if (!send(msg::U2GS_conveneGuildMember{
          .m_posX = at.x, .m_posY = at.z, .m_mapDataID = mapId, .m_type = state->callKind}))
    return;
  if (PlayerInfo::me().guildID) sayPlace("AutoExport2407");
}
void payForCall(int64_t mapId, int64_t price) {
  // A free call skips the payment altogether.
  if (price <= 0) return callGuild(mapId);
  payOrElse({{CurrencyItem::boundDiamonds, price}}, [mapId] { callGuild(mapId); }, [] { say("TIPBUYG"); });
}

void GS2U_sendPlayerConveneTime(const msg::GS2U_sendPlayerConveneTime& news) {
  // The map is noted when the box opens, and `sure` passes it on to the call.
  const int64_t mapId = DungeonManager::map().id;
  MessageBoxManager::GuildCallPanel.Open(
      {.kind = MessageBoxManager::GuildCall::call,
       .content = phrase("Zhuxian_Boss_Text2"),
       .sure = [mapId](int64_t price) { payForCall(mapId, price); },
       .lastCallTime = news.m_conveneTime,
       .times = news.m_times});
}
void GS2U_conveneGuildMemberResult(const msg::GS2U_conveneGuildMemberResult& reply) {
  if (!refused(reply.m_result)) say("AutoExport2385");
}

void answerCall(const msg::GS2U_SendConveneMsg& call) {
  if (call.m_mapDataID != DungeonManager::map().id) return;  // the player has left meanwhile
  // The dead can't follow a call: they read why, and neither move nor answer the server.
  if (BattleManager::isLocalPlayerDead()) return say("Heaven_Desc34");
  LocalPlayer::FlyTo({call.m_posX, call.m_posY});
  send(msg::U2GS_conveneGuildMemberResult{.m_conveneID = call.m_sendID, .m_type = 1, .m_agree = 1});
}
void GS2U_SendConveneMsg(const msg::GS2U_SendConveneMsg& call) {
  // A call to another map is dropped without a box; answerCall() checks again, since the box may
  // stay open for a while.
  if (call.m_mapDataID != DungeonManager::map().id) return;
  // `sure` runs after this handler has returned, so it keeps its own copy of the message. The
  // price that the box hands over has no meaning for whoever is called.
  MessageBoxManager::GuildCallPanel.Open(
      {.kind = MessageBoxManager::GuildCall::called,
       .content =
           phrase("AutoExport2386", phrase(str("Guild_Post", call.m_nRank)), Markup::safe(call.m_sendName)),
       .sure = [=](int64_t) { answerCall(call); }});
}

// Bosses to attack together

void GS2U_FireTheBossList(const msg::GS2U_FireTheBossList& news) {
  // Stored before the screen opens, so that guildTargets() already gives the new list. The
  // attacked boss is 0 until the server has named one.
  state->bosses = news;
  GuildTargetPanel.Open(attackedBoss());
}
void GS2U_FireTheBoss(const msg::GS2U_FireTheBoss& news) {
  // Stored before the event, so that listeners who ask attackedBoss() get the new one.
  state->bossId = news.m_boss_id;
  eventHub::emit(attackedBossChanged);
}

const Handlers handlers{
    GS2U_sendPlayerConveneTime, GS2U_conveneGuildMemberResult, GS2U_SendConveneMsg, GS2U_FireTheBossList,
    GS2U_FireTheBoss};

}  // namespace

void addCallButton() {
  // The button appears only on maps whose rules allow guild calls, and for officers.
  // openGuildCall() asks for the rank again at the press, as it may have changed by then.
  if (MainMenuManager::mapRules().orEmpty().GuildCall <= 0 || !canCallGuild()) return;
  UIScene battle = ScriptCallHost::OnlyFindActiveUIScene("BattleBasePanel");
  if (!battle) return;
  Node button = battle.child("Panel/BaseButton/layout/GuidCall");
  button.child("Text").setText(phrase("AutoExport2389"));
  button.onPress(openGuildCall);
}

const msg::GS2U_FireTheBossList& guildTargets() { return state->bosses; }
int64_t attackedBoss() { return state->bossId; }

}  // namespace layer::GuildCalls
