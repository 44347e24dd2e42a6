#pragma once
#include <map>
#include <optional>

#include "config/Table.h"
#include "schema/OlderPieces.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Raise.h"

// The older fashions: looks for the weapon (slot 1) and the body (slot 2). Each career of the player
// wears its own.
namespace layer::OlderFashions {

inline constexpr std::string_view changed = "GS2U_ChangePlayerFashion";  // event: a career wears another one

inline const Screen<> PlayerFashionPanel{.path = "ui/LatestFashionPanel/PlayerFashionPanel", .chain = 103};

// What a career wears. Without a career it is the one that the player has now.
LookupResult<msg::EquipmentRecord> fashionWornAt(int64_t slot, std::optional<int64_t> career = {});
bool isWornBy(int64_t career, int64_t id);
bool isWorn(int64_t id);  // by any career

LookupResult<msg::EquipmentRecord> findFashion(int64_t id);
const std::map<int64_t, msg::EquipmentRecord>& allFashions();
bool owns(int64_t itemId);

bool canRaiseAny();           // the player has the materials for the next grade of a fashion
Raise nextRaise(int64_t id);  // its next grade
void raise(int64_t id);
List<int64_t> fashionsToMake();  // those that can be made now, for careers that the player has activated
bool canMake(int64_t itemId);
void make(int64_t itemId);  // for the fragments that fragmentsOf tells
Cost fragmentsOf(int64_t itemId);
bool fitsPlayer(int64_t id);  // the player's career can wear it
// Takes it off if it is worn; if it is for another career, the player is told so.
void wear(int64_t id);

// For EquipMessage, which hears the server.
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all);
void updateFashion(const msg::EquipmentRecord& fashion);
void forgetFashion(int64_t id);
// Returns the id of what was worn there; 0: nothing.
int64_t changeWorn(int64_t career, int64_t slot, int64_t id);

}  // namespace layer::OlderFashions
