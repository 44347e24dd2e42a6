#pragma once
#include <array>
#include <string>

#include "features/ladder/LadderManager.h"
#include "screens/Once.h"
#include "screens/Page.h"
#include "shared/notices/CommonNotice.h"

// Shared by the sources of the ladder.
namespace layer::LadderManager {

msg::KingSeason* seasonToChange();  // season(), for handlers that change it
void tellScreens();                 // has the ladder's open screens drawn anew

bool hasOwnFight(int64_t round);
bool canFight();    // the regular stage is open now, and the player has fights left
bool fightWaits();  // the player has a fight in the round of the knockout that is open

// The hours of the regular stage.
bool opensToday();
double secondsOpen();  // how long it is still open now; 0: it isn't

std::string gradeName(int64_t grade);
std::string stageName();  // "regular stage", or the name of the round that is being fought; "" between rounds

ConfirmQuestion notice(std::string text);  // a text with one button: the player only has to read it

// The player and the rival whom the last match has found. Each pair is told only once.
std::optional<std::array<msg::KingPlayer, 2>> takePair();
void forgetPair();

// The best player of each career, in the careers' order. One that has none yet is there without a name, but
// for the fourth. The main screen shows them as figures, its page for the regular stage their names.
List<msg::KingBest> bestOfCareers();

// The main screen, and its page for the regular stage, which is a screen of its own.
struct LadderVisit {
  Once<bool> fightsOn = {};  // after a fight: starts the next match, if the player wants that
  Callback<> back = {};
};
inline const Screen<LadderVisit> LadderMainPanel{
    .path = "ui/1V1KingPanel/King1V1MainPanel", .chain = chain, .later = true};
// Takes whether to start the next match, as `fightsOn`.
inline const Screen<bool> LadderRegularPanel{
    .path = "ui/1V1KingPanel/RegularSeason1V1MainPanel", .chain = chain + 1, .layer = 1};
void buyFights(int64_t count);

// Shows `text` with the time that is `left` in its places, until nothing is left: then
// `over` stands there, and `end` runs.
Trait saysUntil(
    Function<std::string()> text, Function<double()> left, Node::Timer timer, Callback<> end = {},
    std::string over = {});

enum FightKind : int64_t { ofRegularStage = 1, challenge = 3 };  // all others are of the knockout
int64_t scoreBefore();  // the player's points before the present fight: season() may have the new ones early

// Asks whether the player really leaves a map of the ladder. `inCity` runs once they are in the city.
void askToLeave(Callback<> inCity);
void showRivals();  // opens the list in which the player can challenge the fighters of the knockout

}  // namespace layer::LadderManager
