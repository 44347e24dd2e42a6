#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string_view>

#include "core/List.h"

// The attributes that the game server works out: the player's go to PlayerInfo, those of single pieces of
// equipment, of fashions and of mounts are kept here. Properties go by the numbers of the server's lists.
namespace layer::PropertiesManager {

// Events
inline constexpr std::string_view equipmentTold = "ioc_ep";  // of which piece
inline constexpr std::string_view fashionsChanged = "fashionpropchange";

using Props = std::map<int64_t, int64_t>;
enum Prop : int64_t { hitPoints = 2, attack = 14, defence = 15 };  // by those numbers

void initmsg();     // called by the host at login
void clearProps();  // the server tells them anew after a reconnect

struct ShowProps {
  int64_t Hp = 0, Attack = 0, Defence = 0;
  bool operator==(const ShowProps&) const = default;
};
// Nothing while it isn't known. It is asked for then, and the event tells when it has come.
std::optional<ShowProps> propsOfEquip(int64_t equipmentId);
std::optional<ShowProps> knownPropsOfEquip(int64_t equipmentId);  // the same, and asks nobody
void askForProps(int64_t equipmentId);

// What fashions add for the player, for the team and for the heroes.
struct FashionProps {
  Props att, attTeam, attHero;
};
FashionProps propsOfFashions();

}  // namespace layer::PropertiesManager
