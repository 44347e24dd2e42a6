#pragma once
#include <array>
#include <string>

#include "features/ladder/LadderManager.h"
#include "screens/Once.h"
#include "screens/Page.h"
#include "shared/notices/CommonNotice.h"

// Shared by the sources of the ladder.
namespace layer::LadderManager {

msg::KingSeason* toldSeason();  // for answers that change it; nothing before the server told of it
void tellScreens();             // redraws the open screens

bool hasOwnFight(int64_t round);
bool canFight();    // in the regular stage, now
bool fightWaits();  // in the round of the knockout that is open

// The hours of the regular stage.
bool opensToday();
double secondsOpen();  // until they end; 0: it isn't open now

std::string gradeName(int64_t grade);
std::string stageName();  // of the regular stage, or of the round that is being fought

ConfirmQuestion notice(std::string text);  // that the player has only to read

// The two whom the last match brought together, the player first; once for each match.
std::optional<std::array<msg::KingPlayer, 2>> takePair();
void forgetPair();

// The main screen, and its page for the regular stage.
struct LadderVisit {
  Once<bool> fightsOn = {};  // matching goes on by itself
  Callback<> back = {};
};
inline const Screen<LadderVisit> LadderMainPanel{
    .path = "ui/1V1KingPanel/King1V1MainPanel", .chain = chain, .later = true};
// It is handed whether matching goes on by itself.
inline const Screen<bool> LadderRegularPanel{
    .path = "ui/1V1KingPanel/RegularSeason1V1MainPanel", .chain = chain + 1, .layer = 1};
void buyFights(int64_t count);

// Says a text that is worked out anew each time, and counts down in its places; once nothing is left, the other one.
Trait saysUntil(
    Function<std::string()> text, Function<double()> left, Node::Timer timer, Callback<> end = {},
    std::string over = {});

enum FightKind : int64_t { ofRegularStage = 1, challenge = 3 };  // all others are of the knockout
int64_t scoreBefore();  // as the player came to the present fight; the new one may be told ahead of its end

// Asks before the player leaves a map of the ladder. What opens in the city follows.
void askToLeave(Callback<> inCity);
void showRivals();  // the list from which they are challenged

}  // namespace layer::LadderManager
