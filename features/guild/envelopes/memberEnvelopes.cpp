/*
 * Handles the envelopes that guild members hand out, from the server's news to the gold, and the
 * reply about the salary. A new list replaces the stored one, and what is new in it is queued in
 * popups and offered on the main menu. takeEnvelope() asks for one, its reply marks it as opened
 * and asks for the contents, and the reply to that shows the player what they got. The day's limit
 * on gold decides whether envelopes are offered or asked for at all.
 */
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "features/guild/GuildManagerPrivate.h"
#include "features/vip/VipScreenManager.h"
#include "host/CameraManager.h"
#include "host/SFXManager.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/models/ModelManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/VipManager.h"

namespace layer {

using ScriptCallHost::phrase;

// Red envelopes that members hand out, and the day's salary.
namespace GuildManager {
namespace {

constexpr int64_t gameEnvelopeKind = 5;  // it comes from the game itself: the player may take one a day

bool isUnopened(const msg::GuildEnvelope& envelope) { return envelope.m_is_get == 0; }
// Points into the stored list, so it holds only until the next news replaces that. Null if the
// envelope is gone.
msg::GuildEnvelope* find(int64_t id) {
  return lookUp(membership().envelopes, id, &msg::GuildEnvelope::m_en_id);
}

// Offers new envelopes on the main menu, if the player may open any now.
void announce(const List<int64_t>& ids) {
  // Envelopes that arrive when none may be opened are not queued for the popup; they still appear
  // in the guild's list.
  if (!PlayerInfo::isInGuild() || !envelopesAreRed()) return;
  for (int64_t id : ids)
    if (isUnopened(*find(id))) membership().popups.push_back(id);
  // popup() takes the last id, so the envelope added last is offered first.
  if (popup()) GuildEnvelopePopupPanel.Open();
  SFXManager::Play2DSound("*hongbaolaile");
}

void GS2U_sendGuildEnvelopeInfo(const msg::GS2U_sendGuildEnvelopeInfo& news) {
  List<int64_t> ids;
  // Has to come before the list is replaced: afterwards find() would know every envelope, and none
  // would count as new.
  for (const auto& envelope : news.m_envelope_list)
    if (!find(envelope.m_en_id)) ids.push_back(envelope.m_en_id);
  membership().envelopes = news.m_envelope_list;
  // popup() looks only at the last id, so one whose envelope is gone would hide those queued
  // before it.
  erase_if(membership().popups, [](int64_t id) { return !find(id); });
  eventHub::emit(envelopesChanged);
  eventHub::emit(redPoints);
  if (!ids.empty() && std::ranges::any_of(membership().envelopes, isUnopened)) announce(ids);
}
void GS2U_get_guild_envelope_result(const msg::GS2U_get_guild_envelope_result& reply) {
  // Done even if the server refuses, so that the popup moves on to the next one, and before the
  // events, on which it decides whether to stay open.
  erase_if(membership().popups, [&](int64_t id) { return id == reply.m_en_id; });
  if (succeeded(reply.m_result)) {
    if (auto envelope = find(reply.m_en_id)) envelope->m_is_get = 1;
    if (asked<msg::U2GS_get_guild_envelope>()) askForContents(reply.m_en_id);
  }
  eventHub::emit(envelopesChanged, reply.m_en_id);
  eventHub::emit(redPoints);
}
void GS2U_sendGuildEnvelopeRecord(const msg::GS2U_sendGuildEnvelopeRecord& reply) {
  // This reply is what shows the gain, so it is ignored unless the player's side has asked for it.
  if (!asked<msg::U2GS_getGuildEnvelopeRecord>()) return;
  enum { diamonds };
  // For other types the text is all; the sound and the effect belong to diamonds, which are 0
  // here.
  if (reply.m_type != diamonds) return say("AutoExport1824", reply.m_money);
  SFXManager::Play2DSound("*ui_GetAward");
  say("AutoExport1823", reply.m_money);
  Node effect = ModelManager::showVFXModel("Prefabs/VFX/UI/Fx_UI_zuanshi", 0, {}, 3);
  effect.setPosition(CameraManager::PlaceOnScreen(0.5, 0.5));
  ScriptCallHost::PostCallScriptFunction([effect] { ModelManager::destroyVFXModel(effect); }, 120);
  eventHub::emit(redPoints);
}
void GS2U_getGuildSalaryResult(const msg::GS2U_getGuildSalaryResult& reply) {
  if (refused(reply.m_result)) return;
  membership().membersChanged = true;  // the player's own entry has changed
  askForGuild();
}

}  // namespace

const Handlers envelopeNews{
    GS2U_sendGuildEnvelopeInfo, GS2U_get_guild_envelope_result, GS2U_sendGuildEnvelopeRecord,
    GS2U_getGuildSalaryResult};

int64_t envelopeGoldLimit() {
  return VipScreenManager::isSubscribed() ? VipScreenManager::subscriberEnvelopeLimit()
                                          : ScriptCallHost::GetGlobalSetupParam("GuildRedPacket_NotVIPNum");
}
// At the limit itself nothing more can be taken: with a limit of 500, 499 still allows another and
// 500 doesn't.
bool mayTakeEnvelopes() { return envelopeGoldToday() < envelopeGoldLimit(); }
// Some unopened envelope must be one that the player can take now. If the only one is the game's
// and today's has been taken, there is no red point.
bool envelopesAreRed() {
  const bool takesOfTheGame = ServerValueManager::info().guildEnvelopesToday == 0;
  return std::ranges::any_of(
             membership().envelopes,
             [=](const msg::GuildEnvelope& envelope) {
               return isUnopened(envelope) && (envelope.m_type != gameEnvelopeKind || takesOfTheGame);
             }) &&
         mayTakeEnvelopes();
}
std::string envelopeKind(const msg::GuildEnvelope& envelope) {
  static constexpr std::string_view keys[] = {
      "AutoExport252", "AutoExport253", "AutoExport254", "AutoExport1256", "GuildSYSRed01"};
  // Types count from 1: type 1 uses the first key, type 5 the last, and 0 or 6 gives an empty
  // text.
  return envelope.m_type >= 1 && envelope.m_type <= std::ssize(keys) ? phrase(keys[envelope.m_type - 1]) : "";
}

// The limit hides the queue without emptying it, so queued envelopes can show again once more gold
// is allowed.
LookupResult<msg::GuildEnvelope> popup() {
  return membership().popups.empty() || !mayTakeEnvelopes() ? nullptr : find(membership().popups.back());
}
void closeEnvelopePopups() {
  // Without this the popup could bring back an envelope that the player has just dismissed.
  membership().popups.clear();
  GuildEnvelopePopupPanel.Close();
}
void takeEnvelope(int64_t id) {
  if (!mayTakeEnvelopes()) return say("AutoExport2205");
  const msg::U2GS_get_guild_envelope request{id};
  // A second press while the first request is still waiting for its reply sends nothing.
  if (!isUnderWay(request)) send(request, each);
}
void askForContents(int64_t envelopeId) { send(msg::U2GS_getGuildEnvelopeRecord{envelopeId}); }

double vipFactor(int64_t vipLevel) {
  constexpr int64_t guildBonus = 28;
  // The table's value is in ten-thousandths: 500 gives a factor of 1.05, and 0 leaves it at 1.
  return 1 + double(VipManager::valueOf(guildBonus, vipLevel)) / 10000;
}

}  // namespace GuildManager
}  // namespace layer
