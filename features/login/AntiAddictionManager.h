#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "config/Chains.h"
#include "host/Callback.h"
#include "screens/Screen.h"

namespace layer {

struct ConfirmQuestion;

// How long minors may play, and what they may pay.
namespace AntiAddictionManager {

inline const Screen<> AntiAddictionPanel{
    .path = "ui/AntiAddictionSysPanel/AntiAddictionPanel", .chain = 500, .later = true};

// Switches of the server: which limits hold, and which the player is told.
enum ServerSwitch : int64_t {
  limitsLoginByTime = 428,
  limitsLoginByCurfew,
  limitsPayment,
  tellsTime,
  tellsCurfew,
  endsByTime,
  endsByCurfew,
  showsEntry,
};

// Each decides about one action. If it isn't allowed, the player reads why and this returns true; otherwise
// the action runs and this returns false.
bool loginUnlessBarred(Callback<> login);
bool payUnlessBarred(int64_t amount, Callback<> pay);
void countPayment(int64_t amount);  // adds to this month's payments, until the server tells the limits anew
void forgetHeldAction();            // drops an action that wasn't allowed
void returnToLogin();
// Tells the player why they have to leave, and counts down. They leave when the time is up, even
// if they have closed the dialog.
void returnToLoginIn(int64_t seconds, ConfirmQuestion why);
void openScreen();

int64_t playersAge();  // 18 if none was ever set; 0: it isn't known
void setAge(int64_t age);
bool knowsAge();
bool isGrownUp();
void tellAge();       // to the server
void forgetPlayer();  // another account may log in next

// Playing times are in minutes, those of the curfew in seconds of the day.
struct Limits {
  int64_t monthRecharge = 0;         // what the player has paid this month
  int64_t useTime = 0, maxTime = 0;  // how long they have played today, and may play
  int64_t curfewBegin = 22 * 3600, curfewEnd = 8 * 3600;
  int64_t dayLimit = 90, holidayLimit = 180;  // for the text of the rules

  struct AgeGroup {  // what players younger than m_age may pay at once, and in a month
    int64_t m_age = 0, m_maxOnceNum = 0, m_maxMonthNum = 0;
  };
  std::vector<AgeGroup> ages;  // the youngest first
};
const Limits& limits();
Limits::AgeGroup ownAgeGroup();  // the player's; all 0 until the server has told the limits

bool isCurfew();
bool isTimeUsedUp();
bool isTooMuchThisMonth(int64_t amount);
bool isTooMuchAtOnce(int64_t amount);

std::string curfewText();
std::string minutesText(int64_t minutes);

}  // namespace AntiAddictionManager
}  // namespace layer
