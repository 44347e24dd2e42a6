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

// Ornaments: pieces for six places. What is worn can be strengthened, and at some levels has to go up an
// order first; what isn't can be broken down.
namespace layer::OrnamentManager {

using msg::LinePiece;

inline constexpr Gate gate{.functionId = 261, .switchId = 203};
inline constexpr int64_t places = 6;
inline constexpr int64_t tabOfOrnaments = 2;                               // of the player's screens
inline constexpr std::string_view changed = "AttrOrnamentToggleRedPoint";  // whatever these screens show

inline const Screen<> OrnamentPanel{
    .path = "ui/OrnamentPanel/OrnamentPanel", .chain = Chains::forgeScreens + 1, .layer = 1, .later = true};
// Takes the id of a worn piece, or 0.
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
void markSeen();  // the player sees which pieces are better than theirs

// What may be worn: pieces up to this order.
int64_t wearableOrder();
bool canFill(int64_t place);                     // nothing is worn there, and something could be
List<int64_t> bestPieces();                      // the pieces that put-all-on would wear
LookupResult<LinePiece> bestFor(int64_t place);  // in store, of those that may be worn
void tryToWear(int64_t id);                      // leads to where the order can be raised when it is too high
enum WearAction : int64_t { wear, takeOff };
void changeWorn(WearAction action, int64_t id);
void wearThese(const List<int64_t>& ids);

// The next level of a piece, or the next order where that has to come first.
Raise nextRaise(const LinePiece& piece);
bool needsOrder(const LinePiece& piece);  // before it can be strengthened further
void raise(const LinePiece& piece);
extern AutoRaise autoStrengthening;  // the weakest first
int64_t& strengthenedId();           // the piece that the player strengthens, or that was raised last
WayBack wayOfStrengthening();

// Casts give a place attributes of its own, which count while the piece in it is good enough. The player
// takes or drops what came of one.
enum CastAction : int64_t { casts, takes, drops };
LookupResult<msg::OrnamentSlot> slotAt(int64_t place);
bool isCastingOpen();
bool isFitForCasting(const LinePiece& piece);
std::string castLimit();  // why others can't be cast
List<Cost> castCost(int64_t place);
bool canCast(int64_t place);
bool castWaits(int64_t place);  // something was cast
struct CastGains {
  List<msg::EquipProp> attributes = {};
  List<int64_t> skills = {};
};
CastGains castGains(int64_t place);
void changeCast(CastAction action, int64_t place);
double castBonus(const LinePiece& piece, int64_t attribute);  // of the place in which it is worn
bool castsAreRed();
void markCastsSeen();  // its red dot goes for today
void openCasting(int64_t place = 1);
inline const Screen<int64_t> OrnamentCastingPanel{
    .path = "ui/OrnamentPanel/OrnamentBlessPanel",
    .chain = Chains::forgeScreens + 2,
    .layer = 1,
    .later = true};

bool canDouble(const List<int64_t>& ids);                // or says why not
List<ItemCellData> remainsOf(const List<int64_t>& ids);  // what they give

ItemCellData cellOf(const LinePiece& piece);
std::string nameOfPlace(int64_t place);
std::string qualityText(int64_t quality);
int64_t countWorn(int64_t quality, int64_t order);  // worn pieces of at least both

}  // namespace layer::OrnamentManager
