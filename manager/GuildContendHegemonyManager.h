#pragma once
#include <cstdint>
#include <string>

#include "core/List.h"
#include "core/notBuilt.h"
#include "host/Callback.h"

// The guilds' contest for hegemony.
namespace GuildContendHegemonyManager {

inline void GetFirstAndSecondOpenSeverDay() { notBuilt(); }
inline const List<int64_t>& TwoOpenSeverDayTable() { return notBuilt(); }  // none before they are known
inline bool IsTodayOpenActivity() { return notBuilt(); }
inline List<int64_t> GetOpenWeeks() { return notBuilt(); }

struct NextDay {
  int64_t week = 0;  // 1 Monday to 7 Sunday
  int64_t days = 0;  // from today
};
inline NextDay GetNextOpenWeekAndDifferenceDay() { return notBuilt(); }
inline bool CheckActivityOpenClash() { return notBuilt(); }  // with the war for the dragon city
inline std::string OpenTimeDesc(bool /*withEnds*/) { return notBuilt(); }

// Today's contest, in seconds of the day; it begins at 0 until the server tells when.
enum Status : int64_t { UnMatch = 1, Matched };
struct Today {
  Status status = UnMatch;
  int64_t begin = 0, end = 0;
  int64_t firstBattle = 0, secondBattle = 0;  // how long they take
};
inline const Today& today() { return notBuilt(); }
inline bool SelfGuildIsCanJoin() { return notBuilt(); }
inline void U2GS_RequestGCInfo() { notBuilt(); }
inline void U2GS_RequestEnterGC() { notBuilt(); }

inline bool NeedShowRedPoint() { return notBuilt(); }
inline void OpenActivePanel(Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace GuildContendHegemonyManager
