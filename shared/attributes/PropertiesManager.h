#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string_view>

#include "core/List.h"

// The attributes that the game server works out. Those of the player go to PlayerInfo; those of single pieces
// of equipment, of fashions and of mounts are kept here.
namespace layer::PropertiesManager {

// Events
inline constexpr std::string_view equipmentTold = "ioc_ep";  // with the id of the piece
inline constexpr std::string_view fashionsChanged = "fashionpropchange";

using Props = std::map<int64_t, int64_t>;  // by the number of the attribute in the server's lists
enum Prop : int64_t { hitPoints = 2, attack = 14, defence = 15 };

void initmsg();     // called by the host at login
void clearProps();  // after a lost connection, as the server then tells all anew

struct ShowProps {
  int64_t Hp = 0, Attack = 0, Defence = 0;
  bool operator==(const ShowProps&) const = default;
};
// The attributes of a piece. If they aren't known, the server is asked, and
// equipmentTold says when they have come.
std::optional<ShowProps> propsOfEquipOrAsks(int64_t equipmentId);
std::optional<ShowProps> knownPropsOfEquip(int64_t equipmentId);  // doesn't ask the server
void askForProps(int64_t equipmentId);

// What the player's fashions add to their own attributes (att), to those of the
// team and to those of the heroes.
struct FashionProps {
  Props att, attTeam, attHero;
};
FashionProps propsOfFashions();

}  // namespace layer::PropertiesManager
