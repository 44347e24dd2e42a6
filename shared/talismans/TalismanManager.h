#pragma once
#include <set>

#include "schema/TalismanManager.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/GrownNotice.h"

// Talismans. `cfgId` is the id of a talisman's item. Each has one of three types, and the player wears one of
// each type. A type also has a soul, which gathers experience as talismans of that type are raised.
namespace layer::TalismanManager {

inline constexpr int64_t types = 3;

bool isTold();                                             // the server has told which ones the player owns
const List<int64_t>& offeredTalismans();                   // all that there are in the game
LookupResult<msg::Talisman> ownedTalisman(int64_t cfgId);  // nothing: the player doesn't own it
List<msg::Talisman> ownedOfType(int64_t type);             // the worn one first, then the best
int64_t wornOf(int64_t type);                              // 0: none
bool couldWearMore();                                      // none is worn of a type, though one is owned

enum class Step { activate, level, star, realmStep };
Raise nextRaise(Step step, int64_t cfgId);
void askToRaise(Step step, int64_t cfgId);
Raise nextSoul(int64_t type);
void raiseSoul(int64_t type);
bool canRaiseSoul(int64_t type);

void wear(int64_t cfgId);
void takeOff(int64_t cfgId);

// Those that the player hasn't looked at yet. The device remembers them.
bool isNew(int64_t cfgId);
void markOld(int64_t cfgId);
void markAllOld(int64_t type);
std::set<int64_t> typesWithNew();

struct TalismanBond {  // attributes for owning certain talismans together
  int64_t number = 0;
  PropertyList attributes = {};
};
List<TalismanBond> bondsOfTalisman(int64_t cfgId);  // the active ones

PropertyList attributes(const msg::Talisman& talisman);
int64_t battleValue(const msg::Talisman& talisman);
int64_t talismanValue(int64_t cfgId);  // one that isn't owned counts as level 1 with one star
struct Worth {
  int64_t elements = 0, others = 0;
};
Worth totalWorth();  // the battle value of all talismans and souls together

const List<int64_t>& itemsForRealm(int64_t level);  // the items with which a realm is reached

inline constexpr std::string_view changed = "Main_CheckTreasureRedPoint";  // event: anything of the above

struct Visit {
  int64_t cfgId = 0;
  Callback<> back = {};
};
inline const Screen<Visit> TalismanPanel{
    .path = "ui/TreasurePanel/TreasurePanel", .chain = 200, .layer = 1, .later = true};
inline void openScreen(int64_t cfgId = 0, Callback<> back = {}) {
  TalismanPanel.Open({cfgId, std::move(back)});
}
// These open the screen only if the player can activate the talisman, or has something for its next star.
void openToActivate(int64_t cfgId);
void openToAddStar(int64_t cfgId);

// They celebrate that a talisman, or pieces of one, was won, and that a bond has become active.
inline const Screen<GrownNotice> TalismanWonPanel{
    .path = GrownNotice::screen, .name = "TreasureCardPanel", .chain = 2000, .layer = 2};
inline const Screen<GrownNotice> TalismanBondPanel{
    .path = GrownNotice::screen, .name = "TreasureCombActive", .chain = 1500, .layer = 2};

}  // namespace layer::TalismanManager
