#pragma once
#include "config/Table.h"
#include "core/message.h"
#include "schema/RedEnvelopes.h"
#include "screens/Screen.h"

// Red envelopes with bound diamonds that reach the player in the guild's camp, at weddings and elsewhere.
// Those that members of the guild hand out belong to GuildManager (memberEnvelopes.cpp).
namespace layer::RedEnvelopes {

enum Kind : int64_t { ofCamp = 1, ofWedding = 4, ofWealth = 6, ofWheel = 7 };
inline constexpr int64_t tooLate = 126204;  // the server's error code when others have emptied it
inline constexpr std::string_view envelopesChanged = "RedPackageChanged";
// The envelopes that can be opened where the player is: those of the camp only there, those of a wedding only
// in its hall. They come in the order in which they were sent, but those that the server has refused to hand
// over come last.
int64_t countHere();
LookupResult<msg::RedEnvelope> envelopeHere(int64_t place = 0);
void removeEnvelope(int64_t id);
void showWaiting();   // offers the first one to the player
void offerAgain();    // offers it anew: another one has come, or the player is on another map
void leaveForCamp();  // the player goes to the camp: drops those of a wedding
void askToOpen(const msg::RedEnvelope& envelope);  // opens it, or tells the player why it doesn't open
// command: for an envelope of a wedding, what the player has said to get it.
void takeRedEnvelope(int64_t id, std::string_view command = {});
bool isAnswered(const msg::RedEnvelope& envelope);  // the reply that is being handled is about this one
void askForRecord();
const msg::GS2U_Red_Envelope_RecordRet& envelopeRecord();

// How much the player has taken during the guild's feast, for its result.
void rememberTaken(int64_t gold);
void forgetTaken();
int64_t envelopesTaken();
int64_t goldTaken();

extern const Handlers handlers;  // GuildBonfire registers them with its own

// Screens
inline const Screen<> RedEnvelopeRecordPanel{.path = "ui/GuildPanel/GuildRedRecord", .chain = 201};
inline const Screen<> RedEnvelopeListPanel{
    .path = "ui/GuildPanel/GuildRedPanel", .name = "GuildRed", .chain = 202};
inline const Screen<> RedEnvelopePopupPanel{.path = "ui/GuildPanel/RedPackage", .chain = 105};
inline const Screen<> RedEnvelopeBattlePopupPanel{
    .path = "ui/GuildPanel/BattleRedPackage", .chain = 999, .layer = 1};
inline const Screen<msg::RedEnvelope> RedEnvelopeOpenPanel{
    .path = "ui/GuildPanel/OpenRedPackagePanel", .name = "OpenRedPackage", .chain = 106};
struct EnvelopeEffect {
  std::string_view path = {};
  double seconds = 0;
};
inline const Screen<EnvelopeEffect> RedEnvelopeEffectPanel{
    .path = "ui/GuildPanel/OpenRedVfxPanel", .chain = 2000, .layer = 1, .later = true};

}  // namespace layer::RedEnvelopes
