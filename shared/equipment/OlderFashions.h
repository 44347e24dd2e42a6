#pragma once
#include <map>
#include <optional>

#include "config/Table.h"
#include "schema/OlderPieces.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Raise.h"

// The older fashions. Each career wears one in slot 1, the weapon, and one in slot 2, the body.
namespace layer::OlderFashions {

inline constexpr std::string_view changed = "GS2U_ChangePlayerFashion";  // what a career wears

inline const Screen<> PlayerFashionPanel{.path = "ui/LatestFashionPanel/PlayerFashionPanel", .chain = 103};

// What a career wears, the player's own unless the call says another.
LookupResult<msg::EquipmentRecord> fashionWornAt(int64_t slot, std::optional<int64_t> career = {});
bool isWornBy(int64_t career, int64_t id);
bool isWorn(int64_t id);  // by any career

LookupResult<msg::EquipmentRecord> findFashion(int64_t id);
const std::map<int64_t, msg::EquipmentRecord>& allFashions();
bool owns(int64_t itemId);

bool canRaiseAny();           // one of them, and the player can pay it
Raise nextRaise(int64_t id);  // its next grade
void raise(int64_t id);
List<int64_t> fashionsToMake();  // now, for the careers that the player has learnt
bool canMake(int64_t itemId);
void make(int64_t itemId);  // of these:
Cost fragmentsOf(int64_t itemId);
bool fitsPlayer(int64_t id);  // the player's career can wear it
void wear(int64_t id);        // or takes it off, or says for whom it is

// From the server's messages.
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all);
void updateFashion(const msg::EquipmentRecord& fashion);
void forgetFashion(int64_t id);
int64_t changeWorn(int64_t career, int64_t slot, int64_t id);  // gives what was worn there

}  // namespace layer::OlderFashions
