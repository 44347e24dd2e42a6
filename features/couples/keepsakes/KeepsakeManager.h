#pragma once
#include "config/Table.h"
#include "schema/KeepsakeManager.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/AutoRaise.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/gates.h"

// Keepsakes: rings of couples, which make the player stronger. A ring gains levels and stars, and attributes
// can be woken in it. It also counts how far the partner's ring of the same kind has come.
namespace layer::KeepsakeManager {

inline constexpr Gate gate{.functionId = 119};
inline constexpr int64_t tabs = 3;
inline constexpr int64_t wakingFunctionId = 234;  // the game's function that allows waking attributes
List<LoveTokenBaseRow> ringsOf(int64_t tab);
LookupResult<msg::Ring> ring(int64_t ringId);  // nothing: the player doesn't have it
bool hasRing(int64_t ringId);

// The next step of a ring's level, star and woken attributes, and what it costs. The potential is the sum of
// the levels of all attributes that were woken in the ring.
Raise nextLevel(const msg::Ring& ring);
Raise nextStar(const msg::Ring& ring);
Raise nextPotential(const msg::Ring& ring);
extern AutoRaise autoLevelling;            // adds level after level, until the items for it are used up
void setAutoLevelledRing(int64_t ringId);  // the ring that autoLevelling raises

// How far the player is with the condition that unlocks a ring. `needed` is 0 if only the server knows it.
struct Unlocking {
  int64_t done = 0, needed = 0;
  bool isMet = false;
};
Unlocking unlocking(const LoveTokenBaseRow& ring);
std::string progressText(const LoveTokenBaseRow& ring);  // what is counted, and both numbers
bool ringIsRed(const LoveTokenBaseRow& ring);            // something can be done with it
bool levelIsRed(const msg::Ring& ring);
bool starIsRed(const msg::Ring& ring);
bool potentialIsRed(const msg::Ring& ring);
// How many percent this potential adds to the attributes of the ring's level.
int64_t potentialBonus(int64_t ringId, int64_t potential);

PropertyList attributesOf(const msg::Ring& ring);
PropertyList attributesOfStar(int64_t ringId, int64_t star);
PropertyList attributes();  // what all of the player's rings add
int64_t totalLevels();
int64_t totalScore();

void refreshDots();  // has screens draw them anew, such as when the bag has changed
bool anyRingIsRed();
int64_t firstRedTab();  // the first tab with a red dot, or 0
inline constexpr std::string_view changed = "Main_CheckKeepSakeRedPoint";

void openScreen(int64_t page = 1, int64_t tab = 0, Callback<> back = {});
// All rings share one soul. It gains experience with their levels, and
// the player raises it by pressing a button.
int64_t soulLevelsReady();  // how many levels one press would add
void openSoul();

enum KeepsakePage : int64_t { levels = 1, stars, wokenAttributes };
struct KeepsakeVisit {
  int64_t page = levels;
  int64_t tab = 0;  // 0: the tab of the first ring that the player has
  Callback<> back = {};
  int64_t ring = 0;  // 0: the first one on that tab
};
inline const Screen<KeepsakeVisit> KeepsakePanel{
    .path = "ui/KeepSakePanel/KeepSakePanel", .chain = 129, .layer = 1, .later = true};
inline const Screen<int64_t> KeepsakeWonPanel{
    .path = "ui/KeepSakePanel/RingsCombActive", .chain = 1500, .layer = 2};

}  // namespace layer::KeepsakeManager
