#pragma once
#include <map>
#include <optional>
#include <set>

#include "config/Chains.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "features/guild/GuildManager.h"
#include "screens/Once.h"
#include "screens/PendingOffers.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/ServerValue.h"

// Shared by the sources of the guild and its screens.
namespace layer::GuildManager {

inline constexpr ServerValue sacrificesToday{valueOfToday, 8};
inline constexpr ServerValue giftsToday[]{// of the kinds 6 to 8
                                          {valueOfToday, 75},
                                          {valueOfToday, 76},
                                          {valueOfToday, 77}};
inline constexpr ServerValue salaryTaken{valueOfToday, 83};  // 1: the player has taken today's salary
inline constexpr ServerValue givenToday{valueOfToday, 45};   // how often the player gave to others' wishes
inline constexpr ServerValue wishesToday{valueOfToday, 44};

inline constexpr std::string_view guildsListed = "GuildInfoSmallList",
                                  storageChanged = "GuildDepotAutoClearStateSync",
                                  wishesChanged = "openGivenPlayerPanel",
                                  envelopesChanged = "GuildRedInMain_Refresh",
                                  dungeonsChanged = "GuildDungeons_Refresh",
                                  contributionChanged =
                                      PlayerInfo::guildContributionChanged;  // the player's own

// Things whose red dot goes out once the player has looked at them, until the next login. For a building, add
// its number to `aBuilding`.
enum Look : int64_t { theGuild, theWishes, theGifts, aBuilding };
bool hasLookedAt(int64_t at);
void markLookedAt(int64_t at);

// What is forgotten when the player leaves the guild.
struct Membership {
  std::optional<msg::GS2U_GuildFullInfo> info;
  int64_t rank = member;
  List<msg::ListedGuild> guilds;
  List<msg::GuildMember> members;
  bool membersChanged = true;  // the list is old, or was never asked for
  List<msg::GuildApplicant> applicants;
  List<msg::EquipPiece> storage;
  msg::GS2U_GuildDepotAutoClearStateSync autoClear;
  List<msg::GuildEnvelope> envelopes;
  List<int64_t> popups;  // envelopes that the main menu still has to offer, the newest last
  msg::GS2U_GuildDungeonInfo dungeons;
  msg::GS2U_GuildDungeonRank ranks;
  msg::GS2U_GuildDungeonFightResult fight;
  double giftsSeen = 0;  // when the player last looked at what others gave them for their wish
};
struct GuildState {
  Membership membership;
  std::set<int64_t> looks, knownApplicants;
  std::map<int64_t, int64_t> sciences;  // the player's levels, by the science's id
  List<msg::GuildWish> wishes;
  PendingOffers<msg::GS2U_GuildInviteTip> invitations;
  std::map<int64_t, std::string> invited;  // names of players whom the player has invited, by their ids
  List<int64_t> doneToday;                 // what the player has done today, as checkCounts() last saw it
  bool gaveToGod = false;                  // since the login
  int64_t waitCleared = -1;  // when the player left a guild, if they have paid not to wait after that
};
extern AccountState<GuildState> guild;
inline Membership& membership() { return guild->membership; }
// The ids of the game's functions that open parts of the guild, for GuideManager::isLocked().
enum GuildFunction : int64_t { ofSciences = 167, ofTasks, ofStorage, ofWishes, ofGifts };

inline constexpr int64_t contribution = 7;  // a currency, which members earn by what they do for the guild

extern const Handlers joining, inviting, storing, growing, wishing, envelopeNews, dungeonNews;

void askForGuild();

// ---- members ----

const List<msg::GuildApplicant>& applicants();
// day and week: by what members have contributed in that time. presence: who is online comes first.
enum class MemberOrder { post = 1, battleValue, day, week, presence };
List<msg::GuildMember> sorted(List<msg::GuildMember> members, MemberOrder order);
void closeGuildScreens();

// ---- joining ----

inline constexpr int64_t longestName = 12;  // of a guild, in characters
// The player pays `cost`, so that `playerId` needn't wait until the time `until` before they join a guild.
// `then` runs once the server has agreed, or at once if that time has passed while the player decided.
void payToSkipWait(int64_t playerId, double until, const Cost& cost, const Callback<>& then);

// ---- storage ----

struct Grade {
  int64_t order = 4, quality = 1, star = 1;
  bool operator==(const Grade&) const = default;
};
Grade gradeOf(const msg::EquipPiece& piece);
int64_t donationScore(const Grade& grade);  // what a member gets who leaves such a piece
int64_t exchangeScore(const Grade& grade);  // what a member pays who takes it
int64_t clearingScore(const Grade& grade);  // what it gives when it is cleared away
// Officers may have the server clear low pieces away: all up to `bestCleared`.
bool clearsStorage();
Grade bestCleared();

// ---- what grows ----

Raise nextLevel(int64_t building);  // its price comes out of the guild's funds
bool isBuildingRed(int64_t building);
bool buildingsAreRed();
int64_t rewardBonus();  // what the treasury adds to the guild's rewards, in percent

int64_t scienceLevel(int64_t science);
int64_t sumOfScienceLevels();
int64_t highestScienceLevel();
const List<int64_t>& sciences();  // their ids
bool isScienceRed(int64_t science);
bool sciencesAreRed();

enum Sacrifice : int64_t { box = 1, gift };  // kinds of rows in the table GuildSacrifice
inline constexpr int64_t firstGift = 6;
int64_t vipForGift(int64_t id);  // the VIP level from which players may give it; 0: all may
bool giftsAreRed();
bool remindsOfGifts();

// ---- wishes ----

int64_t ownWishLimit(int64_t card);             // how many pieces the player would receive at most
int64_t wishLimit(const msg::GuildWish& wish);  // how many pieces the member with that wish receives at most
void sendWish(int64_t card);                    // tells the guild in the chat what the player wishes for
// The player's own first, then those to which they haven't given yet, those to which they have, and the
// fulfilled ones.
List<msg::GuildWish> wishesInOrder();
LookupResult<msg::GuildWish> wishOf(int64_t playerId);
List<int64_t> wishableCards();
int64_t wishGiftsLeft();                            // how often the player may still give today
std::string whyNoGift(const msg::GuildWish& wish);  // why the player can't give to it; empty: they can
void lookAtGifts();                                 // notes that the player sees what others gave them
bool hasNewGifts();
bool wishesAreRed();
bool wishingWellIsRed();

// ---- envelopes ----

bool envelopesAreRed();
std::string envelopeKind(const msg::GuildEnvelope& envelope);
LookupResult<msg::GuildEnvelope> popup();  // the envelope that the main menu offers now
void closeEnvelopePopups();
void askForContents(int64_t envelopeId);  // asks what an opened envelope held; the player reads the answer
double vipFactor(int64_t vipLevel);       // what it multiplies the salary by

// ---- dungeons ----

LookupResult<msg::GuildDungeon> findDungeon(int64_t dungeonId);
bool isDoneWith(int64_t dungeonId);  // the player has taken a box of it, or has none to take
// Twice a day dungeons give double rewards, from `start1` to `end1` and from `start2` to `end2`; `runs`: now.
struct DoubleTime {
  bool runs = false;
  std::string start1 = {}, end1 = {}, start2 = {}, end2 = {};
};
DoubleTime doubleTime();
bool dungeonsAreRed();
void closeDungeonResult();

// ---- red dots ----

bool applicantsAreRed();
bool shopIsRed();
bool salaryIsRed();

// ---- screens ----

struct GuildVisit {
  bool isList = false;            // shows all guilds instead of the player's own
  int64_t page = 0, subPage = 0;  // as for openPage
  Callback<> back = {};
  // Opens a part that is a screen of its own, but only once: the player may come back from there.
  Once<bool> leadsOn = true;
};
inline const Screen<GuildVisit> GuildMainPanel{
    .path = "ui/GuildPanel/GuildBasePanel", .chain = 200, .later = true};
inline const Screen<GuildVisit> GuildPagePanel{
    .path = "ui/GuildPanel/GuildMenuPanel", .chain = 202, .later = true};
inline const Screen<> GuildCreatePanel{
    .path = "ui/GuildPanel/GuildCreatePanel",
    .chain = Chains::guildFoundingScreens,
    .layer = 1,
    .later = true};

void openGuildMain(Callback<> back = {});  // for a player who has a guild

// Asks a player who has just left a guild whether they wait, or pay and go on at once with `then`.
struct WaitQuestion {
  std::string title = {}, text = {}, sure = {}, cancel = {};
  Callback<> then = {};
};
inline const Screen<WaitQuestion> GuildWaitPanel{
    .path = "ui/GuildPanel/ApplyGuildPanel", .chain = Chains::guildChestScreens, .layer = 1, .later = true};
struct WaitingInvitee {  // a player who was invited, but has to wait until a time before they can join
  int64_t playerId = 0;
  std::string name = {};
  Cost cost = {};
  int64_t until = 0;
};
inline const Screen<WaitingInvitee> GuildInviteeWaitPanel{
    .path = "ui/GuildPanel/InvitePlayerJoinGuildClearCDPanel", .chain = 1500, .layer = 1, .later = true};

inline const Screen<> GuildSacrificePanel{
    .path = "ui/GuildPanel/GuildSacrificePanel", .chain = 210, .layer = 1, .later = true};
inline const Screen<Callback<>> GuildWishingWellPanel{
    .path = "ui/GuildPanel/GuildWishingWellPanel", .chain = Chains::wishingWellScreens};
// Takes the player whose wish it is.
inline const Screen<int64_t> GuildGivePiecePanel{
    .path = "ui/GuildPanel/GuildGivePiecePanel",
    .chain = Chains::guildGivingScreens,
    .layer = 1,
    .later = true};
inline const Screen<> GuildEnvelopePopupPanel{
    .path = "ui/GuildPanel/GuildRedInMain", .chain = 105, .later = true};
inline const Screen<msg::EquipPiece> GuildStoredPiecePanel{
    .path = "ui/GuildPanel/GuildItemTips", .chain = 210, .layer = 2, .later = true};

inline const Screen<Callback<>> GuildDungeonPanel{
    .path = "ui/GuildPanel/GuildCopyMapPanel", .chain = Chains::guildDungeonScreens};
// Takes the dungeon.
inline const Screen<int64_t> GuildDungeonBoxPanel{
    .path = "ui/GuildPanel/GuildBoxAwardPanel", .chain = Chains::guildChestScreens};
inline const Screen<> GuildDungeonRankPanel{
    .path = "ui/GuildPanel/CopyMapRankPanel", .chain = Chains::guildDungeonRankScreens};
inline const Screen<> GuildDungeonEndPanel{
    .path = "ui/GuildPanel/GuildCopyMapEndPanel", .chain = Chains::guildDungeonEndScreens};

}  // namespace layer::GuildManager
