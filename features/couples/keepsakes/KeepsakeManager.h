#pragma once
#include "config/Table.h"
#include "schema/KeepsakeManager.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/AutoRaise.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/gates.h"

// The rings that couples give each other, on three tabs.
namespace layer::KeepsakeManager {

inline constexpr Gate gate{.functionId = 119};
inline constexpr int64_t tabs = 3;
inline constexpr int64_t wakingFunctionId = 234;  // the function that lets attributes be woken
List<LoveTokenBaseRow> ringsOf(int64_t tab);
LookupResult<msg::Ring> ring(int64_t ringId);  // nothing until the player has it
bool hasRing(int64_t ringId);

Raise nextLevel(const msg::Ring& ring);
Raise nextStar(const msg::Ring& ring);
Raise nextPotential(const msg::Ring& ring);
extern AutoRaise autoLevelling;            // by levels, until its food is used up
void setAutoLevelledRing(int64_t ringId);  // which ring it is for

// How far the player is with what unlocks a ring. Of some conditions only the server knows: `needed` is 0.
struct Unlocking {
  std::string what = {};  // is counted, as the player reads it
  int64_t done = 0, needed = 0;
  bool isMet = false;
};
Unlocking unlocking(const LoveTokenBaseRow& ring);
bool ringIsRed(const LoveTokenBaseRow& ring);  // something can be done with it
bool levelIsRed(const msg::Ring& ring);
bool starIsRed(const msg::Ring& ring);
bool potentialIsRed(const msg::Ring& ring);
int64_t potentialBonus(int64_t ringId, int64_t potential);  // what that sum of woken levels adds, in percent

PropertyList attributesOf(const msg::Ring& ring);
PropertyList attributesOfStar(int64_t ringId, int64_t star);
PropertyList attributes();  // of all that the player has
int64_t totalLevels();
int64_t totalScore();

void refreshDots();  // the bag has changed: what can be done with them is found anew
bool anyRingIsRed();
int64_t firstRedTab();  // the first tab with a red dot, or 0
inline constexpr std::string_view changed = "Main_CheckKeepSakeRedPoint";

void openScreen(int64_t page = 1, int64_t tab = 0, Callback<> back = {});
int64_t soulLevelsReady();  // the levels that one press adds to the soul of all rings
void openSoul();            // what that has gathered

enum KeepsakePage : int64_t { levels = 1, stars, wokenAttributes };
struct KeepsakeVisit {
  int64_t page = levels;
  int64_t tab = 0;  // 0: that of the first ring that the player has
  Callback<> back = {};
  int64_t ring = 0;
};
inline const Screen<KeepsakeVisit> KeepsakePanel{
    .path = "ui/KeepSakePanel/KeepSakePanel", .chain = 129, .layer = 1, .later = true};
inline const Screen<int64_t> KeepsakeWonPanel{
    .path = "ui/KeepSakePanel/RingsCombActive", .chain = 1500, .layer = 2};

}  // namespace layer::KeepsakeManager
