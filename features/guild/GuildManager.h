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
inline constexpr ServerValue kingsRewardTaken{valueOfToday, 26, 17, 17};  // see GuildContestManager
inline constexpr ServerValue helpCoinsToday{valueOfToday, 35, 16, 31};

// Events: the guild or its members have changed; its red dots may have changed; the player isn't in the guild
// any more.
inline constexpr std::string_view changed = "GuildInfo_Refresh";
inline constexpr std::string_view redPoints = "GuildPanel_Redpoint";
inline constexpr std::string_view hasLeft = "Guild_HasLeft";

void askForAll();    // asks the server for what the guild's red dots depend on
void askForPages();  // asks it for what the guild's pages show

// ---- posts ----

enum Post : int64_t { member, elite, elder, viceChairman, grandElder, chairman };
std::string postName(int64_t post);
int64_t ownPost();
inline bool isOfficer() { return ownPost() >= viceChairman; }

// ---- the guild ----

LookupResult<msg::Guild> guildRecord();  // nothing until the server has sent it
std::string ownGuildName();
int64_t ownGuildId();  // its id; 0: none
int64_t funds();
int64_t battleValue();

// The list that the server sent last. If members have changed since, this also asks for a new one.
const List<msg::GuildMember>& knownMembers();
LookupResult<msg::GuildMember> findMember(int64_t playerId);
LookupResult<msg::GuildMember> ownMember();  // the player

// How many members a guild with such a hall may have, and how many of them may hold a post. The lowest and
// the highest post aren't limited by the hall: 0.
int64_t mostMembers(int64_t hallLevel);
int64_t mostOfPost(int64_t post, int64_t hallLevel);

enum Building : int64_t { hall = 1, altar, academy = 4, treasury = 6, lastBuilding = treasury };
// What buildingBonus() can be asked for. Two groups of numbers have no name here: 2 to 5 are
// the hall's places for a post, from the highest post down; 6 to 8 are the altar's further
// gifts a day, by the gift's id.
enum Attribute : int64_t { morePeople = 1, scienceLevels = 10, addedRewards = 12, helpCoins = 13 };
int64_t buildingLevel(int64_t building);
inline int64_t guildLevel() { return buildingLevel(hall); }
int64_t buildingBonus(int64_t building, int64_t attribute);  // at its present level
int64_t buildingBonus(int64_t building, int64_t attribute, int64_t level);

// ---- joining ----

// A player who has left a guild has to wait before they join another, or pay.
bool mustWait();
double secondsToJoin();  // how long they still wait
bool isServerNew();      // on a new server the wait has a length and a price of its own
Cost costToSkipWait();
void openCreation();
void applyTo(int64_t guildId);
bool canInvite();
void invite(int64_t playerId, std::string name = {});

// ---- gifts to the guild's god, and the boxes that its favour opens ----

// Gifts have the ids 6 to 8, boxes those below.
Cost sacrificeCost(const GuildSacrificeRow& row);  // of a gift; of a box, how much favour opens it
// How many gifts of this kind the altar adds to those that the player may give in a day.
inline int64_t furtherGifts(int64_t id) { return buildingBonus(altar, id); }
bool giftsAreOpen();            // the player is in a guild, and gifts are unlocked
int64_t giftsLeft(int64_t id);  // how many more of this kind the player may give today
bool hasTakenBox(int64_t box);
bool canTakeBox(const GuildSacrificeRow& box);
void receiveBoxes(const List<int64_t>& boxes);  // the player has just taken them: shows what was in them

// ---- wishes, envelopes, wages ----

void openGiftFor(int64_t playerId);  // lets the player give that member a piece of the card they wish for
int64_t envelopeGoldLimit();         // how many bound diamonds envelopes may give the player in a day
bool mayTakeEnvelopes();             // they haven't reached that limit
void takeEnvelope(int64_t id);
bool salaryWaits();  // the player hasn't taken today's, which may be 0
void lookAtShop();   // puts out the red dot of the guild's shop until tomorrow

// ---- screens ----

// Adds the player's guild at a glance to a screen; if they have none, a button that founds one.
void showGuildHead(Node parent, bool showListButton);
void openGuildOrList(Callback<> back = {});  // the player's guild; if they have none, the list of all guilds
void openGuildList(Callback<> back = {});
// GuildPages.cpp numbers the pages and their parts. 0: the first page, and none of its parts.
void openPage(int64_t page, int64_t subPage = 0, Callback<> back = {});
void openGuildDungeons(Callback<> back);

// ---- red dots ----

int64_t redReason();  // why there is a red dot: the first reason in redDots.cpp, from 1; 0: none
inline constexpr int64_t hasNoGuild = 2;  // a reason that looking doesn't end, so the main menu leaves it out
bool boxesAreRed();

}  // namespace layer::GuildManager
