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
inline constexpr ServerValue giftsToday[]{// by kind
                                          {valueOfToday, 75},
                                          {valueOfToday, 76},
                                          {valueOfToday, 77}};
inline constexpr ServerValue treeWatered{valueOfToday, 83};
inline constexpr ServerValue givenToday{valueOfToday, 45};
inline constexpr ServerValue wishesToday{valueOfToday, 44};

inline constexpr std::string_view guildsListed = "GuildInfoSmallList",
                                  storageChanged = "GuildDepotAutoClearStateSync",
                                  wishesChanged = "openGivenPlayerPanel",
                                  envelopesChanged = "GuildRedInMain_Refresh",
                                  dungeonsChanged = "GuildDungeons_Refresh",
                                  contributionChanged =
                                      PlayerInfo::guildContributionChanged;  // the player's own

// What the player has looked at since the game started: its red dot is out.
enum Look : int64_t { theGuild, theWishes, theGifts, aBuilding };  // a building adds its number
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
  List<int64_t> popups;  // envelopes that the main screen has yet to show, the newest last
  msg::GS2U_GuildDungeonInfo dungeons;
  msg::GS2U_GuildDungeonRank ranks;
  msg::GS2U_GuildDungeonFightResult fight;
  double giftsSeen = 0;  // when the player last looked at what was given for their wish
};
struct GuildState {
  Membership inside;
  std::set<int64_t> looks, knownApplicants;
  std::map<int64_t, int64_t> sciences;  // levels
  List<msg::GuildWish> wishes;
  PendingOffers<msg::GS2U_GuildInviteTip> invitations;
  std::map<int64_t, std::string> invited;  // names of invited players, by their ids
  List<int64_t> today;                     // the day's counts at their last change
  bool gaveToGod = false;
  int64_t waitCleared = -1;  // the time of the last leave, if the player has paid not to wait after it
};
extern AccountState<GuildState> guild;
inline Membership& inside() { return guild->inside; }
// The functions that open parts of it.
enum GuildFunction : int64_t { ofSciences = 167, ofTasks, ofStorage, ofWishes, ofGifts };

inline constexpr int64_t contribution = 7;  // a currency: what members gain by giving

extern const Handlers joining, inviting, storing, growing, wishing, envelopeNews, dungeonNews;

void askForGuild();

// ---- members ----

const List<msg::GuildApplicant>& applicants();
enum class MemberOrder { post = 1, battleValue, day, week, presence };
List<msg::GuildMember> sorted(List<msg::GuildMember> members, MemberOrder order);
void closeGuildScreens();

// ---- joining ----

inline constexpr int64_t longestName = 12;
// The player pays so that somebody needn't wait until then, and it goes on.
void payToSkipWait(int64_t playerId, double until, const Cost& cost, const Callback<>& then);

// ---- storage ----

struct Grade {
  int64_t order = 4, quality = 1, star = 1;
  bool operator==(const Grade&) const = default;
};
Grade gradeOf(const msg::EquipPiece& piece);
int64_t donationScore(const Grade& grade);
int64_t exchangeScore(const Grade& grade);
int64_t clearingScore(const Grade& grade);
bool clearsStorage();
Grade bestCleared();  // the best pieces that are cleared away

// ---- what grows ----

Raise nextLevel(int64_t building);  // paid out of the guild's funds
bool isBuildingRed(int64_t building);
bool buildingsAreRed();
int64_t rewardBonus();

int64_t scienceLevel(int64_t science);
int64_t sumOfScienceLevels();
int64_t highestScienceLevel();
const List<int64_t>& sciences();  // by their ids
bool isScienceRed(int64_t science);
bool sciencesAreRed();

enum Sacrifice : int64_t { box = 1, gift };  // the kinds of rows
inline constexpr int64_t firstGift = 6;
int64_t vipForGift(int64_t id);  // 0: it is for all
bool giftsAreRed();
bool sacrificesAreRed();

// ---- wishes ----

int64_t ownWishLimit(int64_t card);             // how many pieces the player could receive
int64_t wishLimit(const msg::GuildWish& wish);  // how many pieces the member with that wish can receive
void sendWish(int64_t card);                    // tells the guild in the chat
List<msg::GuildWish> wishesInOrder();           // the player's own, then those that they should give to first
LookupResult<msg::GuildWish> wishOf(int64_t playerId);
List<int64_t> wishableCards();                      // the cards that can be wished for
int64_t wishGiftsLeft();                            // today
std::string whyNoGift(const msg::GuildWish& wish);  // from the player; empty: they may give
void lookAtGifts();                                 // the player looks at what they were given
bool hasNewGifts();
bool wishesAreRed();
bool wishingWellIsRed();

// ---- envelopes ----

bool envelopesAreRed();
std::string envelopeKind(const msg::GuildEnvelope& envelope);
LookupResult<msg::GuildEnvelope> popup();  // that shows now
void closeEnvelopePopups();
void askForTakers(int64_t envelopeId);
double vipFactor(int64_t vipLevel);

// ---- dungeons ----

LookupResult<msg::GuildDungeon> findDungeon(int64_t dungeonId);
bool isDoneWith(int64_t dungeonId);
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
  bool isList = false;  // of all guilds
  int64_t page = 0, subPage = 0;
  Callback<> back = {};
  Once<bool> leadsOn = true;  // where that is a screen of its own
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

void openGuildMain(Callback<> back = {});  // the player's own

// Asks whether to wait, or to pay and go on at once.
struct WaitQuestion {
  std::string title = {}, text = {}, sure = {}, cancel = {};
  Callback<> then = {};
};
inline const Screen<WaitQuestion> GuildWaitPanel{
    .path = "ui/GuildPanel/ApplyGuildPanel", .chain = Chains::guildChestScreens, .layer = 1, .later = true};
struct WaitingInvitee {  // an invited player who has to wait until then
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
