#pragma once
#include <string>

#include "config/Table.h"
#include "host/Callback.h"
#include "schema/IdleManager.h"
#include "screens/Screen.h"

// Idling: in a main city the player's figure fights by itself, and the server counts what that gives. It goes
// on while the player is away, for as many hours as they have left for that.
namespace layer::IdleManager {

inline constexpr int64_t functionId = 159;

void openScreen();               // shows how it goes; starts it if it isn't on
void startAtOnce(bool travels);  // without a question; `travels`: first goes to a main city if need be
void resumeInCity();             // on each new map: starts it if the player came to the city for it
void stop();
bool isRunning();
bool canRunHere();  // the player is in a main city

// What the server sent last; nothing before the first time.
LookupResult<msg::GS2U_sendHangData> latestData();
bool hasGains();                           // there is something for the player to take
void openRewards(Callback<> closed = {});  // asks the server for the latest gains, and shows them
void reopen();                             // the player comes back from where IdleProgressPanel has led them

// Lets the player use items that add to the hours for which it goes on while they are away, or buy one.
void addHours(const WayBack& way = {});

// Tells how much equipment was found, and how much of it was smelted for how much experience. `pieces` is how
// many are left. Empty if there were none.
std::string equipmentText(const msg::GS2U_sendHangData& data, int64_t pieces);

inline const Screen<> IdleProgressPanel{.path = "ui/Autohost/Autohost_Online", .chain = 110};
struct Reward {
  msg::GS2U_sendHangData data = {};
  Callback<> closed = {};  // runs if the player closes the screen without taking the gains
};
inline const Screen<Reward> IdleRewardPanel{
    .path = "ui/Autohost/Autohost_Reward", .chain = 110, .later = true};

}  // namespace layer::IdleManager
