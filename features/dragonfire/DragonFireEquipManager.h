#pragma once
#include "config/Chains.h"
#include "schema/DragonFireEquipManager.h"
#include "shared/growth/Growth/EquipLine.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/BreakDown.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/VisitedScreen.h"

// Dragon-fire equipment. It belongs to a few dragons: for each of them the
// player wears and collects pieces in places of their own. The nine dragon
// souls, which the player raises, are something else, and come last here.
namespace layer::DragonFireEquipManager {

using msg::LinePiece;

enum Use : int64_t { EquipOn = 1, Collect };  // collected pieces add attributes of their own
// Kinds are armour, arms and jewels. Each dragon has `collectPlaces` for collected pieces of one kind.
inline constexpr int64_t kinds = 3, collectPlaces = 7;

// Where a piece goes, and its star. All of it follows from the item's
// id. Dragon 0: the piece can be worn for any dragon.
struct Fit {
  int64_t dragon = 0, kind = 1, place = 0, star = 0;
};
Fit fitOf(int64_t itemId);

struct Place {
  Use use = EquipOn;
  int64_t dragon = 0, kind = 1, number = 0;
  auto operator<=>(const Place&) const = default;
};
List<Place> places(Use use, int64_t dragon);  // only open ones
bool isOpen(const Place& place);
LookupResult<LinePiece> heldAt(const Place& place);
struct ClosedPlace {
  int64_t place = 0, atLevel = 0;  // its number; the level of the player at which it opens
};
List<ClosedPlace> closedPlaces(int64_t dragon);  // only places for worn pieces
int64_t openingLevelOf(const LongyanEquipTypeRow& place);
int64_t openingLevelOf(int64_t dragon);  // when the dragon's first place opens; 0: one is open already

// The player can strengthen the places for worn pieces. That adds
// attributes, and stays when the piece changes.
Raise nextStrength(const Place& place);
void strengthen(const Place& place);
PropertyList strengthAttributes(const Place& place, int64_t level);
bool canStrengthen(int64_t dragon);  // there is enough for at least one of the dragon's places

const Pieces<LinePiece>& pieces();
LookupResult<LinePiece> findPiece(int64_t uid);     // one that is worn, collected or in the bag
List<LinePiece> fittingPieces(const Place& place);  // from the bag, the best first
int64_t obtainableItem(const Place& place);         // an item that would fit, to look for; 0: none
List<int64_t> dragons();                            // the numbers of the dragons
void putIn(int64_t uid, Use use, int64_t dragon);
void takeOut(int64_t uid, Use use, int64_t dragon);
int64_t storeSize();  // of the bag for pieces that are neither worn nor collected
bool isStoreFull();
bool hasRedDot(const Place& place);  // a better piece for it is in the bag
bool anyPlaceIsRed(Use use);

// Several worn pieces of one dragon and kind make a suit, and add attributes. Pieces below the suit's quality
// don't count for it.
struct Suit {
  int64_t dragon = 0, kind = 0, quality = 0, number = 0;
  Rows attributes = {};
};
List<Suit> activeSuits();
PropertyList wornAttributes();
PropertyList collectedAttributes();
int64_t battleValue();  // of the worn pieces, their suits and the strengthened places

// The dragon souls.
List<int64_t> souls();
Raise nextSoul(int64_t soul);
void raiseSoul(int64_t soul);
bool isSoulRed(int64_t soul);
PropertyList soulAttributes(int64_t soul, int64_t level);
bool isAnyRed();

std::string kindNameOf(int64_t itemId);
std::string kindName(int64_t kind);
std::string dragonName(int64_t type, bool standsAlone = false);  // else " of the red dragon"
std::string soulName(int64_t soul);
std::string chatLink(int64_t uid);  // tells the piece in the chat; "": the player doesn't have it
ItemCellData cellOf(const LinePiece& piece);

inline const Screen<> DragonFireEquipPanel{
    .path = "ui/DragonFireEquipPanel/DragonFireEquipPanel",
    .chain = Chains::dragonFireScreens,
    .later = true};
inline const Screen<> DragonFireCollectionPanel{
    .path = "ui/DragonFireEquipPanel/DragonFireEqCollectPanel",
    .chain = Chains::dragonFireScreens,
    .layer = 1};
inline const Screen<> DragonFireSoulPanel{
    .path = "ui/DragonFireEquipPanel/DragonFireEqSoulPanel", .chain = Chains::dragonFireScreens, .layer = 1};
inline const Screen<BreakDown> DragonFireBreakDownPanel{
    .path = BreakDown::screen,
    .name = "DragonFireEqResolvePanel",
    .chain = Chains::dragonFireScreens,
    .layer = 1};
inline const Screen<Sections> DragonFireAttributesPanel{
    .path = Sections::screen,
    .name = "DragonFireEqAttrPanel",
    .chain = Chains::dragonFireScreens,
    .layer = 1};
inline const Screen<PieceTips> DragonFireTipsPanel{
    .path = PieceTips::screen, .name = "DragonFireEquipTips", .chain = Chains::tipsScreens, .layer = 3};

enum DragonFirePage : int64_t { Equip = 1, Strength };  // pages of the main screen
struct DragonFireVisit {
  int64_t page = Equip;
  int64_t dragon = 0;                 // the dragon whose places show; 0: the first one
  Callback<> back = {}, opened = {};  // opened: runs once the screen is there
};
inline VisitedScreen<DragonFireVisit> visit{
    DragonFireEquipPanel,
    [] { closeShown(DragonFireCollectionPanel, DragonFireSoulPanel, DragonFireBreakDownPanel); }};
void openDragonFire(int64_t page = Equip, Callback<> back = {}, Callback<> opened = {});
void openBreakDown();
void openSouls();
void openCollection();
void openAttributes();

// Shows a piece of any player. If compares is true, the piece that the player wears in its place shows beside
// it, but not for a remote piece, which belongs to somebody else.
void showTips(
    const LinePiece& piece, const List<TipsButton>& buttons = {}, bool compares = true,
    bool isRemote = false);

inline constexpr std::string_view changed = "DragonFireEquipPanel_RefreshBagPanel";
inline constexpr std::string_view currencyChanged = PlayerInfo::dragonFireChanged;

}  // namespace layer::DragonFireEquipManager
