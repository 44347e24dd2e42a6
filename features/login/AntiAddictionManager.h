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

// Switches of the server.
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

// The gates: they tell the player and answer true, or let the action run and answer false.
bool loginUnlessBarred(Callback<> login);
bool payUnlessBarred(int64_t amount, Callback<> pay);
void countPayment(int64_t amount);  // counts for the month until the server tells the limits anew
int64_t limitsToldCount();          // so often it has
void forgetHeldAction();
void returnToLogin();
// Tells why, and counts down. The player leaves when the time is up, whatever became of the dialog.
void returnToLoginIn(int64_t seconds, ConfirmQuestion why);
void openScreen();

int64_t playersAge();  // 0 when it isn't known
void setAge(int64_t age);
bool knowsAge();  // it is known
bool isGrownUp();
void tellAge();       // tells the server the age
void forgetPlayer();  // another account may come

// Minutes of today, seconds of the day, and money.
struct Limits {
  int64_t monthRecharge = 0;
  int64_t useTime = 0, maxTime = 0;
  int64_t curfewBegin = 22 * 3600, curfewEnd = 8 * 3600;
  int64_t dayLimit = 90, holidayLimit = 180;

  struct AgeGroup {  // of those below m_age
    int64_t m_age = 0, m_maxOnceNum = 0, m_maxMonthNum = 0;
  };
  std::vector<AgeGroup> ages;  // the youngest first
};
const Limits& limits();
Limits::AgeGroup ownAgeGroup();  // that of the player; all 0 before the server told it

bool isCurfew();
bool isTimeUsedUp();
bool isTooMuchThisMonth(int64_t amount);
bool isTooMuchAtOnce(int64_t amount);

std::string curfewText();
std::string minutesText(int64_t minutes);

}  // namespace AntiAddictionManager
}  // namespace layer
