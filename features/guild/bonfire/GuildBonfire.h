#pragma once
#include "config/Table.h"
#include "schema/GuildBonfire.h"
#include "screens/Screen.h"
#include "screens/Seat.h"

// The fire in the guild's camp, where members sit, eat and gain experience; and the red envelopes that reach
// the player, there and elsewhere.
namespace GuildBonfire {

bool InGuildCamp();  // and tells the player what can't be done there
bool EnterMap();     // true: the player is there already
void quitMap();
void arrive();  // the player has just come there

// When it burns: seconds of the day.
bool IsBonfireTime();
std::string GetStartTime();  // "21:00-21:30"

// Seats. Two may share one.
inline constexpr std::string_view changed = "AddCampBuffRefresh";
void SendGoSeat(int64_t seat = 0);  // 0: any free one
void SendQuitSeat();
bool PlayerIsHappying();          // the player sits there
std::string GetPairPlayerName();  // beside whom; "" alone
struct Neighbour {
  int64_t id = 0, seat = 0;
  std::string name = {};
};
List<Neighbour> GetSinglePlayerList();  // the partner, then those who sit alone

// How much more there is to gain, in percent, and why. An experience of 100 is the plain one, and 0 the end.
struct Bonus {
  enum Kind : int64_t { shared = -2 };  // or a treat, 1 to 3
  int64_t kind = 0, percent = 0;
  double end = 0;
};
struct Rate {
  int64_t percent = 0;
  List<Bonus> bonuses = {};
};
Rate RefreshAddPercent();
int64_t GetMaxAddPercent();
int64_t GetBonfireLevel();
int64_t GetExp();           // that its level gives
int64_t GetDownTime();      // seconds that the player may still sit
int64_t selfBonefireExp();  // gained so far
inline constexpr std::string_view gained = "RefreshTotalHarvist";

// What members treat each other to.
inline constexpr int64_t treats = 3;
std::string_view GetTreatPath(int64_t treat);
int64_t GetAddPercentByBuff(int64_t treat);
void treat(int64_t treat);
void GuideVoice();

// Envelopes. They wait in the order in which they were sent.
enum Envelope : int64_t { ofCamp = 1, ofWedding = 4, ofWealth = 6, ofWheel = 7 };
inline constexpr int64_t tooLate = 126204;  // the refusal when others have taken all of it
inline constexpr std::string_view envelopesChanged = "RedPackageChanged";
int64_t GetRedCount();
const List<msg::RedEnvelope>& envelopes();
Found<msg::RedEnvelope> GetOneRedData();  // the next one; a camp's and a wedding's wait only there
void RemoveRedData(int64_t id);
void RefreshRedShow();  // offers them anew, also on any map that the player enters
void PushRedPackge();   // shows those that wait, wherever the player is
void OpenOpenRed(const msg::RedEnvelope& envelope);
void take(int64_t id, std::string_view command = {});
void RequestU2GS_Red_Envelope_Record();
const msg::GS2U_Red_Envelope_RecordRet& RedRecordMsg();

// What the player took, until the feast ends.
void SaveRedInfo(int64_t gold);
void ClearRedInfo();
int64_t GotRedCount();
int64_t GotRedGold();

// Screens
inline const Screen<> GuildTreat{.path = "ui/GuildPanel/GuildTreat", .chain = 200};
inline const Screen<> GuildRedRecord{.path = "ui/GuildPanel/GuildRedRecord", .chain = 201};
inline const Screen<> GuildRed{.path = "ui/GuildPanel/GuildRedPanel", .name = "GuildRed", .chain = 202};
inline const Screen<> GuildBonfireHarvist{.path = "ui/GuildPanel/GuildBonfireHarvist", .chain = 202};
inline const Screen<> GuildBonfireFinish{.path = "ui/GuildPanel/GuildBonfireFinish", .chain = 100};
inline const Screen<> RedPackage{.path = "ui/GuildPanel/RedPackage", .chain = 105};
inline const Screen<> BattleRedPackage{.path = "ui/GuildPanel/BattleRedPackage", .chain = 999, .layer = 1};
inline const Screen<msg::RedEnvelope> OpenRedPackage{
    .path = "ui/GuildPanel/OpenRedPackagePanel", .name = "OpenRedPackage", .chain = 106};
struct Effect {
  std::string_view path = {};
  double seconds = 0;
};
inline const Screen<Effect> OpenRedVfxPanel{
    .path = "ui/GuildPanel/OpenRedVfxPanel", .chain = 2000, .later = true};

// Those of weddings, where guests tease the couple: the groom or the bride must say a phrase to open one.
struct Tier {  // as the guest pays it
  int64_t parameter = 0, shown = 0, price = 0;
};
inline const Screen<> WeddingPlayGame{.path = "Couple/WeddingPlayGame", .chain = 1000, .layer = 1};
inline const Screen<Tier> GameRedPackage{.path = "Couple/GameRedPackage", .chain = 1000, .layer = 2};
inline const Screen<msg::RedEnvelope> WeddingGameRedPackage{
    .path = "Couple/WeddingGameRedPackage", .chain = 1000, .layer = 1};
inline constexpr std::string_view said = "OpenRedPackageVoiceText";  // by the player, as it was understood
inline const Screen<msg::WeddingChallenge> WeddingRedBoard{.path = "Couple/WeddingRedBoard", .chain = 101};
struct Board {
  virtual void closeNode(const msg::WeddingChallenge& over) = 0;
  virtual void counted(const msg::GS2U_WeddingRedEnvelopeNum& news) = 0;

 protected:
  ~Board() = default;
};
inline WaitingSeat<Board> board;  // envelopes are counted before the first challenge opens it
struct Help {
  std::string content = {}, title = {};
};
inline const Screen<Help> RedHelpPanel{.path = "Couple/RedHelpPanel", .chain = 1001, .layer = 2};

}  // namespace GuildBonfire
