#pragma once
#include <memory>
#include <string_view>

#include "config/Chains.h"
#include "schema/QuizManager.h"
#include "screens/Screen.h"
#include "shared/gains/Gains.h"
#include "shared/screens/gates.h"

// The quiz: all who stand in its room answer the same questions, with one of two answers. Beside it they bet on
// others.
namespace layer::QuizManager {

inline constexpr Gate gate{.functionId = 230, .switchId = 89};

inline constexpr std::string_view changed = "XOChanged";  // any of what follows

int64_t startsAt();  // of today's; 0 as long as nothing is known of it
int64_t endsAt();
bool isPlayed();  // to its end, which may come earlier
int64_t enterLevel();
void openOnceTold(Callback<> back = {}, bool opensPanel = true);
void enterRoom();

enum Answer : int64_t { yes = 1, no };  // and the areas that stand for them

// The room, as long as the player is there.
struct Room {
  enum State : int64_t { waits = 1, asks, reveals, rests, ends };
  msg::GS2U_XOState now = {};
  msg::GS2U_XOAnswerStat votes = {};
  int64_t answer = 0;               // that the player gave to this question; 0: none
  msg::GS2U_XOState answered = {};  // as it was when they did
  int64_t area = 0;                 // that the player stands in, which answers it, too
  List<msg::XOPlayer> ranks = {};   // who has points
  int64_t players = 0;              // who still answer
  bool isViewer = false, hasBet = false;
  msg::GS2U_XOResult result = {};
  double leavesAt = 0;                                    // when the player is led out of it
  std::shared_ptr<bool> here = std::make_shared<bool>();  // gone once the player has left
};
const Room& room();
LookupResult<XoRoomARow> question();  // the one that is asked now
bool canAnswer();
int64_t chosenAnswer();
void sendAnswer(int64_t answer);

const List<msg::XOPlayer>& ranks();  // as last asked for
void openRanks();

// What the places give at this level of the world.
struct Award {
  int64_t from = 0, to = 0;  // places
  Gains items = {};
};
List<Award> awards();

// Questions to bet on.
struct BetQuestion {
  struct Option {
    int64_t key = 0, count = 0;  // of bets on it
    double odds = 0;
  };
  int64_t id = 0, chosen = 0, amount = 0;  // the player's own bet; 0: none
  std::string text = {};
  List<Option> options = {};
};
List<BetQuestion> betQuestions();
void openBets();
void placeBet(int64_t id, int64_t option, int64_t amount);

inline const Screen<Callback<>> QuizMainPanel{
    .path = "ui/XOPanel/XOPanel", .chain = Chains::quizScreens, .layer = 1};
inline const Screen<> QuizRewardPanel{
    .path = "ui/XOPanel/XORewardPanel", .chain = Chains::quizScreens + 1, .layer = 1};
inline const Screen<> QuizRankPanel{
    .path = "ui/XOPanel/XORankPanel", .chain = Chains::quizScreens + 1, .layer = 1};
inline const Screen<> QuizBetPanel{
    .path = "ui/XOPanel/XOBetPanel", .chain = Chains::quizScreens + 1, .layer = 1};
inline const Screen<> QuizResultPanel{
    .path = "ui/XOPanel/XOVictoryPanel", .chain = Chains::quizScreens + 400, .layer = 2};
inline const Screen<> QuizQuestionPanel{.path = "ui/XOPanel/XOAnswerPanel", .chain = 99};
inline const Screen<> QuizStandingPanel{.path = "ui/XOPanel/XOBattlePanel", .chain = 99};

}  // namespace layer::QuizManager
