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

// Star souls: pieces of equipment that a constellation wears in ten places. Levels belong to the place, and
// stay when another soul is worn there.
namespace layer::ConstellationManager {

using msg::LinePiece;

// Event: something that the constellations' screens or their red dots show has changed.
inline constexpr std::string_view changed = PlayerInfo::starSoulExpChanged;
extern const Handlers soulHandlers;

struct Place {
  int64_t constellationId = 0, position = 1;
  bool operator==(const Place&) const = default;
};

extern const EquipLine soulLine;   // works out attributes and scores, also of other players' pieces
const Pieces<LinePiece>& souls();  // worn and stored; the store also has items that give experience
bool isSoul(const LinePiece& piece);
enum Kind : int64_t { attack = 1, defence };
constexpr int64_t kindOf(int64_t part) { return part <= 5 ? attack : defence; }
LookupResult<LinePiece> worn(const Place& place);
Place placeOf(int64_t uid);  // where that soul is worn; constellationId 0: nowhere
// The same, with the levels of the place.
struct WornAt {
  int64_t constellationId = 0;
  msg::StarSoulSlot slot = {};
};
WornAt wornAt(int64_t uid);

struct Orders {
  int64_t least = 1, most = 0;
  bool has(int64_t order) const { return order >= least && order <= most; }
};
Orders orders(const Place& place);  // the orders of souls that the place takes in this season
// All stored souls for that place: first those whose order it takes, each group by order and quality.
List<const LinePiece*> soulsFor(const Place& place);

void wear(int64_t constellationId, const LinePiece& piece);  // if its order doesn't fit, the player reads so
void wearBest(int64_t constellationId);                      // puts the best soul in each place
void takeOff(const Place& place);

inline constexpr Gate awakenGate{.functionId = 371, .switchId = 470},
    blessGate{.functionId = 372, .switchId = 471}, blessProGate{.functionId = 375, .switchId = 474};
// What can be done at a place: wear another soul, or raise one of its four levels. The tabs are numbered so.
enum class Improvement : int64_t { wear = 1, strengthen, awaken, bless, blessPro };
inline constexpr Improvement growths[] = {
    Improvement::strengthen, Improvement::awaken, Improvement::bless, Improvement::blessPro};
std::string_view nameKey(Improvement improvement);
bool isOpen(Improvement improvement);
Raise nextRaise(Improvement improvement, const Place& place);
void raiseSoul(Improvement improvement, const Place& place);
int64_t levelOf(Improvement improvement, const msg::StarSoulSlot& slot);
// What a level of the place adds to the soul that is worn there.
PropertyList attributesFrom(
    Improvement improvement, const Place& place, int64_t level, LookupResult<LinePiece> piece);

// For red dots: the first place where this can be done now. constellationId 0: in any active constellation.
std::optional<Place> firstToImprove(Improvement improvement, int64_t constellationId = 0);
inline bool canImproveAny(Improvement improvement, int64_t constellationId = 0) {
  return firstToImprove(improvement, constellationId).has_value();
}
bool canImprove(Improvement improvement, const Place& place);

PropertyList attributes(const LinePiece& piece, const WornAt& at);  // with what the levels there add
inline PropertyList attributes(const LinePiece& piece) { return attributes(piece, wornAt(piece.m_uid)); }
PropertyList attributes(const Constellation& constellation);  // of its stars, souls and bonds together

// Souls of the same order, quality and kind add attributes when two, three or five of them are worn together.
struct Bond {
  int64_t order = 0, quality = 0, kind = attack;
  int64_t number = 0;           // how many the bond needs
  std::set<int64_t> worn = {};  // the parts where such souls are worn
  PropertyList attributes = {};
  bool isActive() const { return std::ssize(worn) >= number; }
};
List<Bond> bonds(int64_t constellationId);                            // of all souls that it wears
List<Bond> bondsOf(const LinePiece& piece, int64_t constellationId);  // those to which the piece would belong

List<Section> sectionsOf(const List<Bond>& bonds);

// Screens

ItemCellData cellOf(const LinePiece& piece);

struct SoulGrowthVisit {  // the tab and the place that the growth screen shows
  Improvement improvement = Improvement::wear;
  Place place = {};
};
SoulGrowthVisit& growthVisit();
extern AutoRaise autoStrengthening;  // strengthens again and again, each time the place with the lowest level

// `improvement` is the tab. Where a 0 is given, the screen takes the first constellation, and the place and
// the tab where something can be done now.
void openGrowth(int64_t constellationId = 0, int64_t position = 0, int64_t improvement = 0);
void openGrowthBy(int64_t improvement);  // on that tab, at the first place where this can be done now
void openSouls(int64_t constellationId);
void openBonds(int64_t constellationId);
void openBreakDown();
// Compares the piece with the one that this constellation wears, and offers to wear it there.
void showTips(const LinePiece& piece, int64_t constellationId);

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
