#pragma once
#include <string>

#include "config/Table.h"
#include "host/Callback.h"
#include "schema/IdleManager.h"
#include "screens/Screen.h"

// In a main city the player's figure fights by itself, and the server counts what that gives: while the player
// looks on, and for as many hours as they have left while they are away.
namespace layer::IdleManager {

inline constexpr int64_t functionId = 159;

void openScreen();               // its button: starts it, or shows how it goes
void startAtOnce(bool travels);  // without asking; elsewhere only if it may lead to a main city
void resumeInCity();             // goes on with that in the city
void stop();
bool isRunning();   // it runs
bool canRunHere();  // the player stands where it can run

// What the server told last; nothing before.
LookupResult<msg::GS2U_sendHangData> toldData();
bool hasGains();                           // it has given something
void openRewards(Callback<> closed = {});  // shows that, once the server has told anew
void reopen();                             // back from where its screen has led

// For items that add to the hours that the player can be away.
void addHours(const WayBack& way = {});

// "Smelted 3 of 5, which gave 200"; empty as long as there is no equipment.
std::string equipmentText(const msg::GS2U_sendHangData& data, int64_t pieces);

inline const Screen<> IdleProgressPanel{.path = "ui/Autohost/Autohost_Online", .chain = 110};
struct Reward {
  msg::GS2U_sendHangData data = {};
  Callback<> closed = {};  // by the player, who left it where it is
};
inline const Screen<Reward> IdleRewardPanel{.path = "ui/Autohost/Autohost_Reward", .chain = 110};

}  // namespace layer::IdleManager
