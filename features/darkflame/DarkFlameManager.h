#pragma once
#include <array>

#include "config/Chains.h"
#include "schema/DarkFlameManager.h"
#include "shared/growth/Growth/EquipLine.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/BreakDown.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/VisitedScreen.h"

// Equipment of the dark flame. The player wears it in twelve places of three kinds; pieces in all places of a
// kind are a suit. Forged attributes belong to the place, and stay when another piece is worn there.
namespace layer::DarkFlameManager {

using msg::LinePiece;

inline constexpr int64_t places = 12;
struct PlaceKind {
  int64_t number, first, last;  // its places are numbered from first to last
  int64_t pieces() const { return last - first + 1; }
  int64_t master() const { return number == 1 ? 1 : 2; }  // m_type of its ForgeMaster
};
inline constexpr std::array<PlaceKind, 3> kinds{{{1, 1, 6}, {2, 7, 10}, {3, 11, 12}}};
const PlaceKind& kindOf(int64_t place);
bool isPiece(const LinePiece& piece);  // false: it is dust, which lies in the same bag

bool isOpen();
const Pieces<LinePiece>& pieces();
LookupResult<LinePiece> worn(int64_t place);
LookupResult<LinePiece> findPiece(int64_t uid);  // worn or stored
const msg::DarkFlamePlace& forged(int64_t place);
const msg::ForgeMaster& master(int64_t type);

PropertyList totalAttributes();
int64_t totalDarkFlame();

struct Suit {
  int64_t order = 0;      // the lowest order of the worn pieces; 0: none is worn
  int64_t count = 0;      // worn pieces
  bool isActive = false;  // all places of the kind have a piece
};
Suit suit(const PlaceKind& kind);
Rows suitAttributes(int64_t order, const PlaceKind& kind);

List<int64_t> betterPieces();  // the best stored piece for each place where it beats the worn one
LookupResult<LinePiece> betterPiece(int64_t place);
void wear(const List<int64_t>& uids);  // puts on stored pieces, and takes off worn ones
bool isStoreFull();
int64_t storeSize();

enum class Forge : int64_t { forge = 1, takeNew, keepOld };
Raise nextForge(int64_t place);
void requestForge(int64_t place, Forge action);
std::string forgedText(int64_t place, int64_t order, int64_t attribute, int64_t value);

bool forgeIsRed(int64_t place);   // until the player has left the page of forging
bool choiceWaits(int64_t place);  // the player has forged, and must take the new values or keep the old ones
bool isAnyRed();

void markForgeSeen();

std::string placeName(int64_t place);
std::string kindName(int64_t kind);
std::string suitName(int64_t order, const PlaceKind& kind);
int64_t obtainableItem(int64_t place);  // the piece whose sources show if the player has none for that place
int64_t highestOrder();
std::string chatLink(int64_t uid);  // the piece's record, as text for a link in the chat
ItemCellData cellOf(const LinePiece& piece);

inline const Screen<> DarkFlameMainPanel{
    .path = "ui/AnYanEquipPanel/AnYanEquipMainPanel", .chain = Chains::darkFlameScreens, .later = true};
inline const Screen<Callback<>> DarkFlameSuitPanel{
    .path = "ui/AnYanEquipPanel/AnYanEquipSuitPreviewPanel",
    .chain = Chains::darkFlameScreens,
    .later = true};
inline const Screen<BreakDown> DarkFlameBreakDownPanel{
    .path = BreakDown::screen,
    .name = "AnYanEquipResolvePanel",
    .chain = Chains::darkFlameScreens,
    .layer = 1,
    .later = true};
inline const Screen<Sections> DarkFlameMasterPanel{
    .path = Sections::screen, .name = "AnYanEquipMasterPanel", .chain = 2000, .layer = 3, .later = true};
inline const Screen<PieceTips> DarkFlameTipsPanel{
    .path = PieceTips::screen, .name = "AnYanEquipTips", .chain = Chains::tipsScreens, .layer = 3};

struct DarkFlameVisit {
  int64_t page = 1;         // 1: the overview, 2: forging
  int64_t place = 0;        // 0: the first one with a piece
  bool breaksDown = false;  // opens the screen that breaks down pieces, too
  Callback<> back = {};
};
inline VisitedScreen<DarkFlameVisit> visit{
    DarkFlameMainPanel, [] { closeShown(DarkFlameBreakDownPanel, DarkFlameMasterPanel); }};
// `above`: what opens above the screen. 1: the breaking down of pieces; 0: nothing.
void openScreen(int64_t page = 1, int64_t place = 0, int64_t above = 0, Callback<> back = {});
void openBreakDown();
void openForgeMasters();

// For a piece that the player has. `compares`: beside the one that they wear in its place.
void showTips(const LinePiece& piece, const List<TipsButton>& buttons = {}, bool compares = true);

inline constexpr std::string_view changed = "RefreshAnYanEquipBag";

}  // namespace layer::DarkFlameManager
