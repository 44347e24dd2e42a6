#pragma once
#include "config/Chains.h"
#include "schema/SeatManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/Sections.h"
#include "shared/screens/gates.h"

// Divine seats. A player joins one kind of god, holds a step there, and raises the talents of that kind with
// points. Some talents also take stars.
namespace layer::SeatManager {

inline constexpr Gate gate{.functionId = 358, .switchId = 457},
    talentsGate{.functionId = 360, .switchId = 459};
inline constexpr int64_t tabOfSeats = 6;  // of PlayerTabs

inline constexpr std::string_view changed = "SWManager_Changed";

int64_t ownKind();        // the player's kind of god, 0 for none
int64_t ownStep();        // their step there, 1 is the highest, 0 for none
int64_t changesOfKind();  // how often the player has changed their kind
List<int64_t> kinds();    // the open ones: the player's own, then the others by number
int64_t firstKind();      // of these; 0: none is open
int64_t stepsOf(int64_t kind);
const List<msg::DivineHolder>& holders(int64_t kind, int64_t step);  // the player first, if they are there

int64_t freePoints();
List<int64_t> talents(int64_t kind, int64_t step);  // those that show at this step
// From here on talents are those of the player's own kind.
bool isUnlocked(int64_t talent);
Raise nextPoint(int64_t talent);
Raise nextStar(int64_t talent);
bool hasStars(int64_t talent);

// Lines that tell what a talent gives the player's career with these points and stars.
List<Section::Line> talentEffects(int64_t talent, int64_t points, int64_t stars);

void addPoint(int64_t talent);
void addStar(int64_t talent);
void resetPoints();             // once the player has agreed
void changeKind(int64_t kind);  // joins it if the player has no kind yet

inline bool isOpen() { return gate.isOpen(); }
inline bool areTalentsOpen() { return talentsGate.isOpen(); }
bool areSeatsRed();
bool areTalentsRed();
bool isRed();

// The two pages of the tab tabOfSeats.
enum SeatPage : int64_t { steps = 1, talentTree };
void openScreen(SeatPage page, int64_t kind = 0);  // 0: firstKind()
void openSteps(int64_t kind = 0);                  // asks the server first who holds the steps
void showReachedStep();  // celebrates a new step, once, when the player sees the steps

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
