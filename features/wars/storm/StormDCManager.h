#pragma once
#include <cstdint>

// Storm dragon city, which the servers of a group share. From there the player gets to their borders: all of
// them are one map, an instance for each server.
namespace StormDCManager {

inline constexpr int64_t StormDCMapId = 2000004, BorderMapId = 2109001;

int64_t ownServer();

bool isOpen(bool withTips = false);
bool isOpenPraise(bool withTips = false);

int64_t GetBorderTypeByScript();              // 0 on no border, 1 on the own, 2 on another's
bool IsInOtherBorder(bool withTips = false);  // and the player walks to the way out
bool JudgeIsWedding();                        // the player's own, which they don't leave; says so

bool CanGoTheBorderMap(int64_t server);  // it is of the own group
int64_t GetMoreStormDCAllBorderNum();    // how many are

void GoToOtherMap(int64_t server, int64_t mapId = 0);
void ReqGoBorder(int64_t server);
void MoveToBorderTransStormDC();

}  // namespace StormDCManager
