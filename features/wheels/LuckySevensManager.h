#pragma once
#include "config/Table.h"
#include "schema/PromotionCenterManager.h"
#include "screens/Screen.h"

// Ten cards lie face down, and the player draws them. What an entry of the activity asks for tells them apart: those
// that ask for nothing lie below the cards, the others are awards for so many sevens.
namespace layer::LuckySevensManager {

inline constexpr int64_t cards = 10;

void openScreen(int64_t activityId, Callback<> back = {});

bool isRunning(int64_t activityId);

struct DrawnCard {
  int64_t place = 0, entryId = 0;  // entry 0 is a seven
};
List<DrawnCard> drawnCards(int64_t activityId);
int64_t sevenCount(int64_t activityId);

bool isShuffled(int64_t activityId);
void setShuffled(int64_t activityId, bool shuffled);
std::string dayMark(int64_t activityId);  // of its red dot
bool isRed(int64_t activityId);

struct CardsVisit {
  int64_t id = 0;
  Callback<> back = {};
};
inline const Screen<CardsVisit> LuckySevensPanel{
    .path = "ui/DragonGod777/DragonGod777MainPanel", .chain = 200, .layer = 1};

}  // namespace layer::LuckySevensManager
