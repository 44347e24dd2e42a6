#pragma once
#include "config/Table.h"
#include "schema/PromotionCenterManager.h"
#include "screens/Screen.h"

// Ten cards lie face down, and the player draws them. Some are sevens, the others are prizes. The activity
// lists two kinds of entries: those without a condition are these prizes, the others are rewards for a number
// of drawn sevens.
namespace layer::LuckySevensManager {

inline constexpr int64_t cards = 10;

void openScreen(int64_t activityId, Callback<> back = {});

bool isRunning(int64_t activityId);

struct DrawnCard {
  int64_t place = 0, entryId = 0;  // entry 0 is a seven
};
List<DrawnCard> drawnCards(int64_t activityId);
int64_t sevenCount(int64_t activityId);

// Before the first draw the prizes lie face up, until the player shuffles them.
bool isShuffled(int64_t activityId);
void setShuffled(int64_t activityId, bool shuffled);
std::string dayMark(int64_t activityId);  // for shared/player/DayMarks.h: the player has looked at it today
bool isRed(int64_t activityId);

struct CardsVisit {
  int64_t id = 0;
  Callback<> back = {};
};
inline const Screen<CardsVisit> LuckySevensPanel{
    .path = "ui/DragonGod777/DragonGod777MainPanel", .chain = 200, .layer = 1};

}  // namespace layer::LuckySevensManager
