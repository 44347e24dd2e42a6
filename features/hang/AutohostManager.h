#pragma once
#include <string>

#include "config/Table.h"
#include "host/Callback.h"
#include "schema/AutohostManager.h"
#include "screens/Screen.h"

// In a main city the player's figure fights by itself, and the server counts what that gives: while the player
// looks on, and for as many hours as they have left while they are away.
namespace layer::AutohostManager {

inline constexpr int64_t functionId = 159;

void OpenPanel();                       // its button: starts it, or shows how it goes
void EnterStateAutoHost(bool travels);  // without asking; elsewhere only if it may lead to a main city
void OnEnterMap();                      // goes on with that in the city
void BreakStateAutoHost();
bool AutoHostState();   // it runs
bool IsHostMainCity();  // the player stands where it can run

// What the server told last; nothing before.
Found<msg::GS2U_sendHangData> told();
bool CanGetReward();                             // it has given something
void OpenRewardPreview(Callback<> closed = {});  // shows that, once the server has told anew
void OpenPushButton();                           // back from where its screen has led

// For items that add to the hours that the player can be away.
void OnClickBtnAddHangup(const WayBack& way = {});

// "Smelted 3 of 5, which gave 200"; empty as long as there is no equipment.
std::string tellsEquipment(const msg::GS2U_sendHangData& data, int64_t pieces);

inline const Screen<> Autohost_Online{.path = "ui/Autohost/Autohost_Online", .chain = 110};
struct Reward {
  msg::GS2U_sendHangData data = {};
  Callback<> closed = {};  // by the player, who left it where it is
};
inline const Screen<Reward> Autohost_Reward{.path = "ui/Autohost/Autohost_Reward", .chain = 110};

}  // namespace layer::AutohostManager
