#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "config/Table.h"
#include "host/Callback.h"
#include "host/Node.h"
#include "schema/GuildManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/gates.h"

// The player's guild.
namespace layer::GuildManager {

inline constexpr Gate gate{.functionId = 13};

inline constexpr ServerValue envelopeGoldToday{valueOfToday, 81};
inline constexpr ServerValue kingsRewardTaken{valueOfToday, 26, 17, 17};
inline constexpr ServerValue helpCoinsToday{valueOfToday, 35, 16, 31};

inline constexpr std::string_view changed = "GuildInfo_Refresh";      // the guild, or its members
inline constexpr std::string_view redPoints = "GuildPanel_Redpoint";  // whoever shows them asks again
inline constexpr std::string_view hasLeft = "Guild_HasLeft";          // the player, by whatever way

void askForAll();    // asks the server for all that the red dots need
void askForPages();  // and for what the guild's own pages show

// ---- posts ----

enum Post : int64_t { member, elite, elder, viceChairman, grandElder, chairman };
std::string postName(int64_t post);  // in any guild
int64_t ownPost();
inline bool isOfficer() { return ownPost() >= viceChairman; }

// ---- the guild ----

LookupResult<msg::Guild> toldGuild();  // nothing until the server told of it
std::string ownGuildName();
int64_t ownGuild();  // for questions about it: the player may have another one by the time they answer
int64_t funds();
int64_t battleValue();

const List<msg::GuildMember>& knownMembers();  // as told last; asks anew once they have changed
LookupResult<msg::GuildMember> findMember(int64_t playerId);
LookupResult<msg::GuildMember> ownMember();  // the player's own

// How many it takes, and of each post but the lowest and the highest, with the hall at that level.
int64_t mostMembers(int64_t hallLevel);
int64_t mostOfPost(int64_t post, int64_t hallLevel);

enum Building : int64_t { hall = 1, altar, academy = 4, treasury = 6, buildings = treasury };
// What they give, besides further gifts (under the gift's id) and places for each post.
enum Attribute : int64_t { morePeople = 1, scienceLevels = 10, addedRewards = 12, helpCoins = 13 };
int64_t buildingLevel(int64_t building);
inline int64_t guildLevel() { return buildingLevel(hall); }
int64_t buildingBonus(int64_t building, int64_t attribute);  // at its level
int64_t buildingBonus(int64_t building, int64_t attribute, int64_t level);

// ---- joining ----

// Who has left a guild waits a while before they join another.
bool mustWait();
double secondsToJoin();  // seconds left
bool isServerNew();      // the server is new: a short while is enough
Cost costToSkipWait();   // of not waiting any longer
void openCreation();
void applyTo(int64_t guildId);
bool canInvite();
void invite(int64_t playerId, std::string name = {});

// ---- gifts to the guild's god, and the boxes that its favour opens ----

Cost sacrificeCost(const GuildSacrificeRow& row);                             // of a box: the favour
inline int64_t furtherGifts(int64_t id) { return buildingBonus(altar, id); }  // of a day
bool giftsAreOpen();                                                          // to the god
int64_t giftsLeft(int64_t id);                                                // today, 6 to 8
bool hasTakenBox(int64_t box);
bool canTakeBox(const GuildSacrificeRow& box);
void receiveBoxes(const List<int64_t>& boxes);  // that were just taken

// ---- wishes, envelopes, wages ----

void openGiftFor(int64_t playerId);  // for what that member wishes
int64_t envelopeGoldLimit();         // of a day
bool mayTakeEnvelopes();             // the player may take more of it
void takeEnvelope(int64_t id);
bool salaryWaits();
void lookAtShop();  // the player looks at the guild's goods

// ---- screens ----

void showGuildHead(Node parent, bool showListButton);  // the player's guild at a glance, or the way to one
void openGuildOrList(Callback<> back = {});            // the guild, or the list of all for who has none
void openGuildList(Callback<> back = {});
void openPage(int64_t page, int64_t subPage = 0, Callback<> back = {});
void openGuildDungeons(Callback<> back);

// ---- red dots ----

int64_t redReason();                      // the number of the first reason; 0: none
inline constexpr int64_t hasNoGuild = 2;  // holds on after the player has looked, so it lights no button
bool boxesAreRed();

}  // namespace layer::GuildManager
