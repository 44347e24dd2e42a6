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

// Dark-flame equipment: twelve places in three kinds, whose full sets are suits. What forging brings stays
// with the place.
namespace layer::DarkFlameManager {

using msg::LinePiece;

inline constexpr int64_t places = 12;
struct PlaceKind {
  int64_t number, first, last;
  int64_t pieces() const { return last - first + 1; }
  int64_t master() const { return number == 1 ? 1 : 2; }  // who forges them
};
inline constexpr std::array<PlaceKind, 3> kinds{{{1, 1, 6}, {2, 7, 10}, {3, 11, 12}}};
const PlaceKind& kindOf(int64_t place);
bool isPiece(const LinePiece& piece);  // dust lies in the same bag

bool isOpen();
const Pieces<LinePiece>& pieces();
LookupResult<LinePiece> worn(int64_t place);
LookupResult<LinePiece> findPiece(int64_t uid);  // worn or in store
const msg::DarkFlamePlace& forged(int64_t place);
const msg::ForgeMaster& master(int64_t type);

PropertyList totalAttributes();
int64_t totalDarkFlame();

struct Suit {
  int64_t order = 0;  // the lowest of its pieces; 0 without one
  int64_t count = 0;
  bool isActive = false;
};
Suit suit(const PlaceKind& kind);
Rows suitAttributes(int64_t order, const PlaceKind& kind);

// Wearing. A piece in store is put on, a worn one taken off.
List<int64_t> betterPieces();                        // what beats the worn pieces
LookupResult<LinePiece> betterPiece(int64_t place);  // the one of them for that place
void wear(const List<int64_t>& uids);
bool isStoreFull();
int64_t storeSize();

enum class Forge : int64_t { forge = 1, takeNew, keepOld };
Raise nextForge(int64_t place);
void requestForge(int64_t place, Forge what);
std::string forgedText(int64_t place, int64_t order, int64_t attribute, int64_t value);

bool forgeIsRed(int64_t place);   // until the player has looked
bool choiceWaits(int64_t place);  // between the old and the new values
bool isAnyRed();

void markForgeSeen();

std::string placeName(int64_t place);
std::string kindName(int64_t kind);
std::string suitName(int64_t order, const PlaceKind& kind);
int64_t obtainableItem(int64_t place);  // the piece that is offered where none is worn
int64_t highestOrder();
std::string chatLink(int64_t uid);  // what a chat link tells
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
  int64_t page = 1;   // 1 shows the places, 2 forges
  int64_t place = 0;  // 0: the first that is worn
  bool breaksDown = false;
  Callback<> back = {};
};
inline VisitedScreen<DarkFlameVisit> visit{
    DarkFlameMainPanel, [] { closeShown(DarkFlameBreakDownPanel, DarkFlameMasterPanel); }};
// Jumps tell what opens above it: 1 is the breaking down.
void openScreen(int64_t page = 1, int64_t place = 0, int64_t above = 0, Callback<> back = {});
void openBreakDown();
void openForgeMasters();

// Of a piece that the player holds, beside the one that is worn in its place.
void showTips(const LinePiece& piece, const List<TipsButton>& buttons = {}, bool compares = true);

inline constexpr std::string_view changed = "RefreshAnYanEquipBag";

}  // namespace layer::DarkFlameManager
