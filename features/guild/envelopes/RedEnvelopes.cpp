/*
 * Keeps the queue of red envelopes that wait for the player and talks to the server about them.
 * News adds envelopes, sorts the queue and offers the first that can be opened here. askToOpen()
 * then asks how many shares are left, the reply opens the panel or drops the envelope, and
 * takeRedEnvelope() asks for the gold. The reply to that removes the envelope or moves it behind
 * the others. Changes to the queue end in tellEnvelopes(), on which the open panels redraw or
 * close.
 */
#include "features/guild/envelopes/RedEnvelopes.h"

#include "core/ModuleState.h"
#include "core/arrival.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "features/guild/GuildManager.h"
#include "features/vip/VipScreenManager.h"
#include "host/SFXManager.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/gains/GotItems.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"

namespace layer {

using CommonNotice::floatText, ScriptCallHost::phrase;

namespace RedEnvelopes {
namespace {

struct Envelopes {
  List<msg::RedEnvelope> waiting;
  // known keeps an id after its envelope has left the queue, so that one announced again doesn't
  // come back.
  std::set<int64_t> known, refused;  // refused: the player can try these again, after all others
  msg::GS2U_Red_Envelope_RecordRet record;
  // One amount for each envelope taken, zeros included, so its size is the number of envelopes.
  List<int64_t> got;
};
AccountState<Envelopes> state;

const MainMenuEntry entry{
    {.name = "RedPackageBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return countHere() > 0; },
     .press = showWaiting,
     .textKey = "RedPackage_Title"}};
void tellEnvelopes() { eventHub::emit(envelopesChanged); }

// Envelopes of the camp and of a wedding wait until the player is there.
bool isHere(const msg::RedEnvelope& envelope) {
  if (envelope.m_type == ofCamp) return DungeonManager::isInGuildCamp();
  return envelope.m_type != ofWedding || DungeonManager::isInWeddingHall();
}
// The record and the amounts taken stay: they don't depend on what is waiting.
void forgetAll() {
  state->waiting.clear();
  state->known.clear();
  state->refused.clear();
}
// false sorts before true, so refused ones go last, and within each group the earlier time comes
// first. Times 40, 50 and a refused 30 end up in just that order. Equal times keep the order in
// which they arrived.
void sort() {
  std::ranges::stable_sort(state->waiting, {}, [](const msg::RedEnvelope& envelope) {
    return std::pair(state->refused.contains(envelope.m_id), envelope.m_time);
  });
}
bool reachedTheDaysGold() { return GuildManager::envelopeGoldToday() >= GuildManager::envelopeGoldLimit(); }

}  // namespace

int64_t countHere() { return std::ranges::count_if(state->waiting, isHere); }
// place counts only envelopes that can be opened here, because place-- runs only after isHere() is
// true. In the camp, with a wedding's, a camp's and a wheel's envelope waiting, place 1 skips the
// first, counts down at the second and returns the third. The result points into the queue and
// holds only until that changes; it is null if there are too few.
LookupResult<msg::RedEnvelope> envelopeHere(int64_t place) {
  for (const msg::RedEnvelope& envelope : state->waiting)
    if (isHere(envelope) && !place--) return &envelope;
  return nullptr;
}
// Emits the change even if the id isn't waiting. The id stays in known.
void removeEnvelope(int64_t id) {
  auto found = std::ranges::find(state->waiting, id, &msg::RedEnvelope::m_id);
  if (found != state->waiting.end()) state->waiting.erase(found);
  tellEnvelopes();
}
void showWaiting() {
  if (!envelopeHere()) return tellEnvelopes();
  if (DungeonManager::isCity()) RedEnvelopePopupPanel.Open();
  else RedEnvelopeBattlePopupPanel.Open();
}

void offerAgain() {
  const auto next = envelopeHere();
  // The day's limit on gold doesn't hold back an envelope of a wedding.
  if (next && (next->m_type == ofWedding || !reachedTheDaysGold())) {
    RedEnvelopePopupPanel.Close();
    ScriptCallHost::PostCallScriptFunction([] {
      // Looks again because the queue may have changed before the posted call runs.
      if (envelopeHere()) RedEnvelopePopupPanel.Open();
    });
  }
}

void leaveForCamp() {
  // Takes the envelopes out first, since forgetAll() empties the queue. known is then rebuilt from
  // those that are kept, so a wedding's envelope that is dropped here can be queued again if the
  // server sends it later.
  const auto all = std::exchange(state->waiting, {});
  forgetAll();
  for (const msg::RedEnvelope& envelope : all)
    if (envelope.m_type != ofWedding && state->known.insert(envelope.m_id).second)
      state->waiting.push_back(envelope);
  tellEnvelopes();
}

void askToOpen(const msg::RedEnvelope& envelope) {
  // At the limit nothing is sent. Otherwise GS2U_RedEnvelop_Rest_NumberRet goes on from here.
  if (reachedTheDaysGold())
    return floatText(
        VipScreenManager::isSubscribed()
            ? phrase("AutoExport2205")
            : phrase("Zmhb_sxts", ScriptCallHost::GetGlobalSetupParam("GuildRedPacket_VIPNum")));
  send(msg::U2GS_RedEnvelop_Rest_Number{.m_id = envelope.m_id});
}

void takeRedEnvelope(int64_t id, std::string_view command) {
  send(msg::U2GS_Red_Envelope_Take{.m_id = id, .m_command = std::string(command)});
}

bool isAnswered(const msg::RedEnvelope& envelope) {
  return answersMine(&msg::U2GS_Red_Envelope_Take::m_id, envelope.m_id);
}

void askForRecord() { send(msg::U2GS_Red_Envelope_Record{}); }
const msg::GS2U_Red_Envelope_RecordRet& envelopeRecord() { return state->record; }
void rememberTaken(int64_t gold) { state->got.push_back(gold); }
void forgetTaken() { state->got.clear(); }
int64_t envelopesTaken() { return state->got.size(); }
int64_t goldTaken() {
  int64_t sum = 0;
  for (int64_t gold : state->got) sum = math::sum(sum, gold);
  return sum;
}

namespace {

void closeLists() {  // they would cover the screen that opens next
  RedEnvelopeListPanel.Close();
  RedEnvelopeBattlePopupPanel.Close();
}

void GS2U_Red_EnvelopeNotify(const msg::GS2U_Red_EnvelopeNotify& news) {
  if (message::tellsMissed()) forgetAll();  // after a lost connection the server sends all of them again
  for (const auto& envelope : news.m_red_Envelope) {
    if (envelope.m_type == ofWealth && envelope.m_sender_name == PlayerInfo::me().name) continue;
    if (state->known.insert(envelope.m_id).second) state->waiting.push_back(envelope);
  }
  // Empty news still has to be told, as forgetAll() may just have emptied the queue.
  if (news.m_red_Envelope.empty()) return tellEnvelopes();
  sort();
  constexpr int64_t most = 200;
  // The queue has been sorted, so this cuts from the front: of 203 envelopes the first three go.
  if (state->waiting.size() > most)
    state->waiting = List<msg::RedEnvelope>(state->waiting.end() - most, state->waiting.end());
  tellEnvelopes();
  // Without a map the envelopes are only queued, with no sound and no popup.
  if (!DungeonManager::map().id) return;
  SFXManager::Play2DSound("*hongbaolaile");
  offerAgain();
}

void GS2U_RedEnvelop_Rest_NumberRet(const msg::GS2U_RedEnvelop_Rest_NumberRet& reply) {
  const auto question = asked<msg::U2GS_RedEnvelop_Rest_Number>();
  if (!question) return;
  const auto found = lookUp(state->waiting, question->m_id, &msg::RedEnvelope::m_id);
  // An envelope of the camp opens even when none are left; others are dropped then. found is null
  // if the envelope left the queue while the question was under way.
  if (!found || (reply.m_rest_number <= 0 && found->m_type != ofCamp)) {
    removeEnvelope(question->m_id);
    return say("Barbecue_Start_Timetext12");
  }
  closeLists();
  RedEnvelopeOpenPanel.Open(*found);
}

void GS2U_Red_Envelope_TakeRet(const msg::GS2U_Red_Envelope_TakeRet& reply) {
  if (const auto taken = asked<msg::U2GS_Red_Envelope_Take>()) {
    // Success and tooLate both finish the envelope. After another error it stays, but behind the
    // others, so that it doesn't block them.
    if (!reply.m_errorCode || reply.m_errorCode == tooLate) {
      removeEnvelope(taken->m_id);
    } else {
      state->refused.insert(taken->m_id);
      sort();
      tellEnvelopes();
    }
  }
  const int64_t gold = reply.m_gold;
  if (reply.m_errorCode) {
    // Only envelopes of wealth and of the wheel have a text of their own for coming too late. A
    // camp's envelope with tooLate goes to refused(), like other errors.
    if (reply.m_errorCode != tooLate || (reply.m_type != ofWealth && reply.m_type != ofWheel)) {
      refused(reply.m_errorCode);
      return;
    }
    return say(reply.m_type == ofWheel ? "ZhuanPanHongBao2" : "CaiShenHongBao2");
  }

  rememberTaken(gold);
  // These kinds show the effect for 2.7 seconds, the rest for 1.
  constexpr int64_t shiningLong[] = {3, ofWedding, 5};
  if (reply.m_type == ofWealth) say("CaiShenHongBao1", gold);
  RedEnvelopeEffectPanel.Open(
      {"Prefabs/VFX/UI/Fx_UI_wedding_hongbao", contains(shiningLong, reply.m_type) ? 2.7 : 1});
  // Wealth has already had its text above. With no gold there is nothing to show as gained, except
  // for the wheel, which goes on even with 0.
  if (reply.m_type == ofWealth || (gold <= 0 && reply.m_type != ofWheel)) return;
  const bool wheel = reply.m_type == ofWheel;
  const std::string sender = Markup::safe(reply.m_sender_name);
  CommonNotice::showGained(
      {{.m_itemId = CurrencyItem::boundDiamonds, .m_itemNum = gold}}, {},
      wheel ? phrase("ZhuanPanHongBao3", sender, gold) : phrase("Barbecue_Gold_Name", sender));
  say(wheel ? "ZhuanPanHongBao1" : "Barbecue_Start_Timetext13", gold);
}

void GS2U_Red_Envelope_RecordRet(const msg::GS2U_Red_Envelope_RecordRet& record) {
  // Stored before the panel opens, because the panel reads it through envelopeRecord() when it
  // draws its rows.
  state->record = record;
  closeLists();
  RedEnvelopeRecordPanel.Open();
}

}  // namespace

const Handlers handlers{
    GS2U_Red_EnvelopeNotify, GS2U_RedEnvelop_Rest_NumberRet, GS2U_Red_Envelope_TakeRet,
    GS2U_Red_Envelope_RecordRet};

}  // namespace RedEnvelopes
}  // namespace layer
