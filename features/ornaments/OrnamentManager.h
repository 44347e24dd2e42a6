#pragma once
#include "config/Chains.h"
#include "schema/OrnamentManager.h"
#include "shared/growth/Growth/AutoRaise.h"
#include "shared/growth/Growth/EquipLine.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/BreakDown.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/gates.h"

// Ornaments: equipment for six places. Worn pieces can be strengthened; at some levels a piece has to rise to
// the next order before it goes on. Loose pieces can be broken down.
namespace layer::OrnamentManager {

using msg::LinePiece;

inline constexpr Gate gate{.functionId = 261, .switchId = 203};
inline constexpr int64_t places = 6;
inline constexpr int64_t tabOfOrnaments = 2;  // of PlayerTabs
// The event after which the screens and red dots of ornaments are drawn anew.
inline constexpr std::string_view changed = "AttrOrnamentToggleRedPoint";

inline const Screen<> OrnamentPanel{
    .path = "ui/OrnamentPanel/OrnamentPanel", .chain = Chains::forgeScreens + 1, .layer = 1, .later = true};
// Takes the id of a worn piece; 0: the first one.
inline const Screen<int64_t> OrnamentStrengthenPanel{
    .path = "ui/OrnamentPanel/OrnamentStrengthenPanel",
    .chain = Chains::forgeScreens + 2,
    .layer = 1,
    .later = true};
inline const Screen<BreakDown> OrnamentBreakDownPanel{
    .path = BreakDown::screen,
    .name = "OrnamentResolvePanel",
    .chain = Chains::forgeScreens + 2,
    .layer = 1,
    .later = true};
inline const Screen<PieceTips> OrnamentTips{
    .path = PieceTips::screen, .name = "OrnamentTips", .chain = Chains::tipsScreens, .layer = 3};

void openStrengthening(int64_t id = 0);  // says so when nothing is worn
void openBreakDown();
void showTips(const LinePiece& piece);

extern const EquipLine line;
const Pieces<LinePiece>& pieces();
LookupResult<LinePiece> ornamentWornAt(int64_t place);
PropertyList attributesOf(const LinePiece& piece);

inline bool isOpen() { return gate.isOpen(); }
bool isRed();
void markSeen();  // the red dot for better pieces goes until new ones come, or until tomorrow

// The highest order of pieces that the player may wear. It rises with their level and in a dungeon.
int64_t wearableOrder();
bool canFill(int64_t place);  // the place is empty, and a loose piece would fit
// For each place the best loose piece, if it beats the worn one: the button "wear all" puts these on.
List<int64_t> bestPieces();
LookupResult<LinePiece> bestFor(int64_t place);  // the best loose piece that the player may wear
// If the order of the piece is too high, the player is offered to go where they can raise wearableOrder().
void tryToWear(int64_t id);
enum WearAction : int64_t { wear, takeOff };
void changeWorn(WearAction action, int64_t id);
void wearThese(const List<int64_t>& ids);

// The next level of a piece, or the next order where that has to come first.
Raise nextRaise(const LinePiece& piece);
bool needsOrder(const LinePiece& piece);  // it has to rise to the next order before its next level
void raise(const LinePiece& piece);       // asks the server for what nextRaise() tells
extern AutoRaise autoStrengthening;       // raises worn pieces, always the one with the lowest level
int64_t& strengthenedId();                // the piece chosen on the screen, or the one that was raised last
WayBack wayOfStrengthening();

// The player can cast on a place for attributes and skills. The result waits until the player takes it,
// in place of what the place had, or drops it. It counts only while the piece worn there is fit for casting.
enum CastAction : int64_t { casts, takes, drops };
LookupResult<msg::OrnamentSlot> slotAt(int64_t place);
bool isCastingOpen();
bool isFitForCasting(const LinePiece& piece);
std::string castLimit();  // tells the player which pieces are fit for it
List<Cost> castCost(int64_t place);
bool canCast(int64_t place);
bool castWaits(int64_t place);  // a result waits to be taken or dropped
struct CastGains {              // all that a cast on a place can give
  List<msg::EquipProp> attributes = {};
  List<int64_t> skills = {};
};
CastGains castGains(int64_t place);
void changeCast(CastAction action, int64_t place);
// How much the cast attribute with this id raises a worn piece: 0.05 is 5%.
double castBonus(const LinePiece& piece, int64_t attribute);
bool castsAreRed();
void markCastsSeen();  // the red dot for casts goes until tomorrow
void openCasting(int64_t place = 1);
inline const Screen<int64_t> OrnamentCastingPanel{
    .path = "ui/OrnamentPanel/OrnamentBlessPanel",
    .chain = Chains::forgeScreens + 2,
    .layer = 1,
    .later = true};

// Whether the player may pay to get twice as much for these pieces; if not, they read why.
bool canDoubleOrSays(const List<int64_t>& ids);
List<ItemCellData> remainsOf(const List<int64_t>& ids);  // what these pieces give when they are broken down

ItemCellData cellOf(const LinePiece& piece);
std::string nameOfPlace(int64_t place);
std::string qualityText(int64_t quality);
int64_t countWorn(int64_t quality, int64_t order);  // worn pieces of at least this quality and order

}  // namespace layer::OrnamentManager
