#pragma once
#include "config/Chains.h"
#include "core/message.h"
#include "features/constellations/ConstellationManager.h"
#include "shared/growth/Growth/AutoRaise.h"
#include "shared/growth/Growth/EquipLine.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/BreakDown.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/gates.h"

// Star souls. What a place of a constellation has grown by stays with the place, whatever is worn there.
namespace layer::ConstellationManager {

using msg::LinePiece;

// Whatever the constellations' screens and their button on the main menu show.
inline constexpr std::string_view changed = PlayerInfo::starSoulExpChanged;
extern const Handlers soulHandlers;

struct Place {
  int64_t constellationId = 0, position = 1;
  bool operator==(const Place&) const = default;
};

extern const EquipLine soulLine;   // scores pieces that nobody here holds, too
const Pieces<LinePiece>& souls();  // in store and worn; the store also holds items that give experience
bool isSoul(const LinePiece& piece);
enum Kind : int64_t { attack = 1, defence };
constexpr int64_t kindOf(int64_t part) { return part <= 5 ? attack : defence; }
LookupResult<LinePiece> worn(const Place& place);
Place placeOf(int64_t uid);  // where it is worn; of constellation 0: nowhere

struct Orders {
  int64_t least = 1, most = 0;
  bool has(int64_t order) const { return order >= least && order <= most; }
};
Orders orders(const Place& place);  // that it takes in this season
List<const LinePiece*> fittingSouls(
    const Place& place);  // in store: those of these orders first, then the highest

void wear(int64_t constellationId, const LinePiece& piece);  // says why when its order doesn't fit
void wearBest(int64_t constellationId);                      // wherever something better is in store
void takeOff(const Place& place);

inline constexpr Gate awakenGate{.functionId = 371, .switchId = 470},
    blessGate{.functionId = 372, .switchId = 471}, blessProGate{.functionId = 375, .switchId = 474};
enum class Line : int64_t { wear = 1, strengthen, awaken, bless, blessPro };  // as the tabs are numbered
inline constexpr Line growths[] = {Line::strengthen, Line::awaken, Line::bless, Line::blessPro};
std::string_view nameKey(Line line);
bool isOpen(Line line);
Raise nextRaise(Line line, const Place& place);
void raiseSoul(Line line, const Place& place);
PropertyList attributesFrom(Line line, const Place& place, int64_t level);

// What dots ask: of one constellation, or of all that are active.
std::optional<Place> firstToImprove(Line line, int64_t constellationId = 0);
inline bool can(Line line, int64_t constellationId = 0) {
  return firstToImprove(line, constellationId).has_value();
}
bool canImprove(Line line, const Place& place);

PropertyList attributes(const LinePiece& piece);              // with those of the place where it is worn
PropertyList attributes(const Constellation& constellation);  // all that its star and its souls give

// Souls of one order, quality and kind that are worn together give more.
struct Bond {
  int64_t order = 0, quality = 0, kind = attack;
  int64_t number = 0;           // of parts that it needs
  std::set<int64_t> worn = {};  // those that are there
  PropertyList attributes = {};
  bool isActive() const { return std::ssize(worn) >= number; }
};
List<Bond> bonds(int64_t constellationId);                            // of all that is worn there
List<Bond> bondsOf(const LinePiece& piece, int64_t constellationId);  // which the piece belongs to

List<Section> sectionsOf(const List<Bond>& bonds);

// Screens

ItemCellData cellOf(const LinePiece& piece);

struct SoulGrowthVisit {  // what the growth screen shows, and the automatic mode raises
  Line line = Line::wear;
  Place place = {};
};
SoulGrowthVisit& growthVisit();
extern AutoRaise autoStrengthening;  // strengthens the weakest place of that constellation first

// At the place and on the page where something can be done, unless they are given.
void openGrowth(int64_t constellationId = 0, int64_t position = 0, int64_t line = 0);
void openGrowthBy(int64_t line);  // at the first constellation that can grow so
void openSouls(int64_t constellationId);
void openBonds(int64_t constellationId);
void openBreakDown();
void showTips(
    const LinePiece& piece, int64_t constellationId);  // for a player who looks at that constellation

inline const Screen<int64_t> StarSoulPanel{
    .path = "ui/XZPanel/XZEquipPanel", .chain = Chains::forgeScreens + 2, .later = true};
inline const Screen<SoulGrowthVisit> StarSoulGrowthPanel{
    .path = "ui/XZPanel/XZSoulUpPanel", .chain = Chains::forgeScreens + 3, .layer = 1, .later = true};
inline const Screen<Sections> StarSoulBondPanel{
    .path = Sections::screen,
    .name = "XZJibanPanel",
    .chain = Chains::forgeScreens + 3,
    .layer = 1,
    .later = true};
inline const Screen<BreakDown> StarSoulBreakDownPanel{
    .path = BreakDown::screen,
    .name = "XZResolvePanel",
    .chain = Chains::forgeScreens + 4,
    .layer = 1,
    .later = true};
inline const Screen<PieceTips> StarSoulTips{
    .path = PieceTips::screen, .name = "XZSoulTips", .chain = Chains::tipsScreens, .layer = 3};

}  // namespace layer::ConstellationManager
