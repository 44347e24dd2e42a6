#pragma once
#include "config/Table.h"
#include "schema/GuildBonfire.h"
#include "screens/Screen.h"

// The fire in the guild's camp, where members sit, eat and gain experience.
namespace layer::GuildBonfire {

bool campForbidsAndSays();  // true in the camp: the player reads that the action isn't allowed there
// Leads to the camp outside of its feast and fight; for these there is GuildCampManager::enterCamp(). True:
// the player is in the camp already.
bool enterMap();
void quitMap();
void startVisit();  // the player has just come to the camp

// When the fire burns.
bool isBurning();
std::string hoursText();  // "21:00-21:30"

// Seats. Two may share one.
inline constexpr std::string_view changed = "AddCampBuffRefresh";
void sitDown(int64_t seat = 0);  // 0: any free one
void standUp();
bool isSeated();
std::string seatmateName();  // who shares the player's seat; "": nobody
struct Neighbour {
  int64_t id = 0, seat = 0;
  std::string name = {};
};
List<Neighbour> neighbours();  // who shares the player's seat, then those who have a seat to themselves

// How much experience sitting at the fire gives, in percent: 100 without any bonus, 0 while the fire is out
// or once the player has sat there as long as one may.
struct Bonus {
  enum Kind : int64_t { shared = -2 };  // for a shared seat; otherwise the treat, 1 to 3
  int64_t kind = 0, percent = 0;
  double end = 0;  // of a treat, in the server's seconds
};
struct Rate {
  int64_t percent = 0;
  List<Bonus> bonuses = {};
};
Rate expRateAndShowsRoast();
int64_t mostPercent();  // the highest rate there can be
int64_t fireLevel();
int64_t expOfLevel();   // the experience at 100 percent, which grows with the fire's level
int64_t secondsToGo();  // how long the player may still sit
int64_t gainedExp();    // what sitting has given the player so far
inline constexpr std::string_view gained = "RefreshTotalHarvist";

// A member can treat all others to something roasted, which gives everybody more experience for a while.
inline constexpr int64_t treats = 3;  // the kinds, from 1
std::string_view treatIcon(int64_t treat);
int64_t treatBonus(int64_t treat);
void giveTreat(int64_t treat);
void speakOnce();  // a voice greets the player, once after each start of the game; not while another speaks

// Screens
inline const Screen<> GuildTreatPanel{.path = "ui/GuildPanel/GuildTreat", .chain = 200};
inline const Screen<> GuildBonfireHarvestPanel{.path = "ui/GuildPanel/GuildBonfireHarvist", .chain = 202};
inline const Screen<> GuildBonfireFinishPanel{.path = "ui/GuildPanel/GuildBonfireFinish", .chain = 100};

}  // namespace layer::GuildBonfire
