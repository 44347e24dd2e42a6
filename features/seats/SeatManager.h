#pragma once
#include "config/Chains.h"
#include "schema/SeatManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/Sections.h"
#include "shared/screens/gates.h"

// Divine seats. The player joins one kind of god, holds a step there, and grows the talents of that kind:
// some by points, and some of these by stars as well.
namespace layer::SeatManager {

inline constexpr Gate gate{.functionId = 358, .switchId = 457},
    talentsGate{.functionId = 360, .switchId = 459};
inline constexpr int64_t tabOfSeats = 6;  // of the player's screens

inline constexpr std::string_view changed = "SWManager_Changed";

int64_t ownKind();  // the player's kind of god, 0 for none
int64_t ownStep();  // their step there, 1 is the highest, 0 for none
int64_t changesOfKind();
List<int64_t> kinds();  // that are open; the player's own stands first, then by number
int64_t stepsOf(int64_t kind);
const List<msg::DivineHolder>& holders(int64_t kind, int64_t step);  // the player first, if they are there

int64_t freePoints();
List<int64_t> talents(int64_t kind, int64_t step);  // that show there
bool isUnlocked(int64_t talent);                    // these are about the player's own kind
Raise nextPoint(int64_t talent);
Raise nextStar(int64_t talent);
bool hasStars(int64_t talent);

// What a talent and its stars give the player's career, by their levels.
List<Section::Line> gifts(int64_t talent, int64_t points, int64_t stars);

void addPoint(int64_t talent);
void addStar(int64_t talent);
void resetPoints();             // once the player has agreed
void changeKind(int64_t kind);  // or join the first one

inline bool isOpen() { return gate.isOpen(); }
inline bool areTalentsOpen() { return talentsGate.isOpen(); }
bool areSeatsRed();
bool areTalentsRed();
bool isRed();

// Both show on the player's own screen.
enum SeatPage : int64_t { steps = 1, talentTree };
void openScreen(SeatPage page, int64_t kind = 0);
void openSteps(int64_t kind = 0);  // with who holds them now
void showReachedStep();            // the player looks at the step they reached, which is celebrated once

struct DivineStep {
  int64_t kind = 0, step = 0;
};
inline const Screen<int64_t> SeatStepsPanel{.path = "ui/SWPanel/SWPanel", .chain = Chains::forgeScreens - 2};
struct TalentVisit {
  int64_t kind = 0, talent = 0;  // 0: the first one
};
inline const Screen<TalentVisit> SeatTalentsPanel{
    .path = "ui/SWPanel/SWGeniusPanel", .chain = Chains::forgeScreens - 2};
inline const Screen<> SeatChangeKindPanel{
    .path = "ui/SWPanel/SWChangePanel", .chain = Chains::forgeScreens + 2, .layer = 1};
inline const Screen<DivineStep> SeatStepReachedPanel{
    .path = "ui/SWPanel/SWUpPanel", .chain = Chains::forgeScreens + 2, .layer = 1};
inline const Screen<DivineStep> SeatHoldersPanel{
    .path = "ui/SWPanel/SWPlayerPanel", .chain = Chains::forgeScreens + 2, .layer = 1};

}  // namespace layer::SeatManager
