#pragma once
#include "config/Table.h"
#include "core/message.h"
#include "schema/RedEnvelopes.h"
#include "screens/Screen.h"

// The red envelopes that reach the player: in the guild's camp, at weddings and elsewhere. Those that members of the
// guild hand out are GuildManager's.
namespace layer::RedEnvelopes {

enum Kind : int64_t { ofCamp = 1, ofWedding = 4, ofWealth = 6, ofWheel = 7 };
inline constexpr int64_t tooLate = 126204;  // the refusal when others have taken all of it
inline constexpr std::string_view envelopesChanged = "RedPackageChanged";
// Those that can be opened where the player is, in the order in which they were sent.
int64_t countHere();
LookupResult<msg::RedEnvelope> envelopeHere(int64_t place = 0);
void removeEnvelope(int64_t id);
void showWaiting();   // shows those that wait, wherever the player is
void offerAgain();    // offers them anew, also on any map that the player enters
void leaveForCamp();  // those of a wedding stay behind
void askToOpen(const msg::RedEnvelope& envelope);
void takeRedEnvelope(int64_t id, std::string_view command = {});
bool isAnswered(const msg::RedEnvelope& envelope);  // by the reply that is being handled; it may come late
void askForRecord();
const msg::GS2U_Red_Envelope_RecordRet& toldRecord();

// What the player took, until the feast ends.
void rememberTaken(int64_t gold);
void forgetTaken();
int64_t envelopesTaken();
int64_t goldTaken();

extern const Handlers handlers;  // the fire binds them with its own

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
