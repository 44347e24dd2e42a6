#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "config/UISceneChainDef.h"
#include "host/Callback.h"
#include "screens/Screen.h"

namespace layer {

struct ConfirmShowInfo;

// How long minors may play, and what they may pay.
namespace AntiAddictionSysManager {

inline const Screen<> AntiAddictionPanel{
    .path = "ui/AntiAddictionSysPanel/AntiAddictionPanel", .chain = 500, .later = true};

// Switches of the server.
enum Switch : int64_t {
  login_onLineTime = 428,
  login_timeFrame,
  recharge,
  day_onLineTime,
  day_timeFrame,
  outLine_onLineTime,
  outLine_timeFrame,
  func,
};

// The gates: they tell the player and answer true, or let the action run and answer false.
bool LoginRemind(Callback<> login);
bool RechargeRemind(int64_t amount, Callback<> pay);
void paid(int64_t amount);  // counts for the month until the server tells the limits anew
int64_t timesTold();        // so often it has
void ClearSuccessCallBack();
void ReturnLogin();
// Tells why, and counts down. The player leaves when the time is up, whatever became of the dialog.
void ReturnLoginAfter(int64_t seconds, ConfirmShowInfo why);
void OpenMainPanel();

int64_t GetAge();  // 0 when it isn't known
void SetAge(int64_t age);
bool GetBindState();    // it is known
bool NotLimit();        // the player is grown up
void SendLimitState();  // tells the server the age
void ClearData();       // another account may come

// Minutes of today, seconds of the day, and money.
struct Limits {
  int64_t monthRecharge = 0;
  int64_t useTime = 0, maxTime = 0;
  int64_t curfewBegin = 22 * 3600, curfewEnd = 8 * 3600;
  int64_t dayLimit = 90, holidayLimit = 180;

  struct Bracket {  // of those below m_age
    int64_t m_age = 0, m_maxOnceNum = 0, m_maxMonthNum = 0;
  };
  std::vector<Bracket> ages;  // the youngest first
};
const Limits& limits();
Limits::Bracket GetAgeRechargeInfo();  // that of the player; all 0 before the server told it

bool IsInTimeFrameLimit();
bool IsInOnLineTimeLimit();
bool IsInMonthRechargeLimit(int64_t amount);
bool IsInOnceRechargeLimit(int64_t amount);

std::string GetTimeFrameStr();
std::string FormatMinTime(int64_t minutes);

}  // namespace AntiAddictionSysManager
}  // namespace layer
