#pragma once
#include "config/Table.h"
#include "schema/GuildBonfire.h"
#include "screens/Screen.h"

// The fire in the guild's camp, where members sit, eat and gain experience.
namespace layer::GuildBonfire {

bool campForbids();  // and tells the player what can't be done there
bool enterMap();     // true: the player is there already
void quitMap();
void startVisit();  // the player has just come there

// When it burns: seconds of the day.
bool isBurning();
std::string hoursText();  // "21:00-21:30"

// Seats. Two may share one.
inline constexpr std::string_view changed = "AddCampBuffRefresh";
void sitDown(int64_t seat = 0);  // 0: any free one
void standUp();
bool isSeated();
std::string partnerName();  // beside whom; "" alone
struct Neighbour {
  int64_t id = 0, seat = 0;
  std::string name = {};
};
List<Neighbour> neighbours();  // the partner, then those who sit alone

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
Rate expRate();
int64_t mostPercent();
int64_t fireLevel();
int64_t expOfLevel();   // that its level gives
int64_t secondsToGo();  // seconds that the player may still sit
int64_t gainedExp();
inline constexpr std::string_view gained = "RefreshTotalHarvist";

// What members treat each other to.
inline constexpr int64_t treats = 3;
std::string_view treatIcon(int64_t treat);
int64_t treatBonus(int64_t treat);
void giveTreat(int64_t treat);
void speakOnce();

// Screens
inline const Screen<> GuildTreatPanel{.path = "ui/GuildPanel/GuildTreat", .chain = 200};
inline const Screen<> GuildBonfireHarvestPanel{.path = "ui/GuildPanel/GuildBonfireHarvist", .chain = 202};
inline const Screen<> GuildBonfireFinishPanel{.path = "ui/GuildPanel/GuildBonfireFinish", .chain = 100};

}  // namespace layer::GuildBonfire
