#pragma once
#include "config/Chains.h"
#include "schema/AstrolabeManager.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/gates.h"

// Astrolabes wear pieces of equipment. One that wears all that it requires can fight beside the player, and
// as long as it does, its pieces can be strengthened. Their page is a tab of the help-battle screen
// (AlbumManager).
namespace layer::AstrolabeManager {

using msg::AstroPiece;

// Events: anything that their screens show has changed; a piece was strengthened, with its uid; the screen
// with the details turns to a DetailPage.
inline constexpr std::string_view changed = "TujianRedPoint";
inline constexpr std::string_view strengthened = "AstrolabeStrengthPanelResetAstroEquipBag";
inline constexpr std::string_view turnsPage = "AstrolabeDetailPanelSwitchTog";

inline constexpr Gate gate{.functionId = 149, .switchId = 139};
inline bool isOpen() { return gate.isOpen(); }

// Pieces are worn at the places 2 to 7. Materials that strengthen them count as pieces, too:
// their place is 1.
inline constexpr int64_t firstPlace = 2, places = 6;
inline constexpr int64_t store = 7;  // the bag with the pieces that no astrolabe wears
const Pieces<AstroPiece>& pieces();
inline bool isMaterial(const AstroPiece& piece) { return piece.m_place == 1; }
inline bool isUntouched(const AstroPiece& piece) {
  return piece.m_intensity_level <= 0 && piece.m_intensity_t_exp <= 0;
}
List<const AstroPiece*> sparePieces();  // in store, without the materials
int64_t strengthLevel(int64_t uid);
bool isUntouchedSpare(int64_t uid);

ItemCellData cellOf(const AstroPiece& piece);
PropertyList attributesOf(const AstroPiece& piece);
void showTips(int64_t uid, const List<TipsButton>& buttons = {});
std::string pieceName(int64_t quality, int64_t place = 0);  // 0: the name of the quality alone

// The astrolabes, owned or not.
List<int64_t> allAstrolabes();
const Rows& requirements(int64_t id);  // (place, least quality)
LookupResult<AstroPiece> wornAt(int64_t id, int64_t place);
int64_t countWorn(int64_t id);  // places with a piece
bool isComplete(int64_t id);
inline bool canHelp(int64_t id) { return isComplete(id); }
bool isHelping(int64_t id);
PropertyList wornAttributes(int64_t id);
int64_t battleValue(int64_t id);

// The one that the player looks at.
int64_t selected();
void select(int64_t id);

void wear(int64_t id, int64_t uid);
void takeOff(int64_t id, int64_t place);
void wearBestAt(int64_t id, int64_t place);  // the best piece in store
void wearBest(int64_t id);
void takeAllOff(int64_t id);

// Only a few can fight beside the player at once. `extend` buys a place for one more.
int64_t helperCount();
void toggleHelp(int64_t id);  // begins or stops to fight beside the player
struct Extension {
  List<Cost> costs = {};
  int64_t vipLevel = 0;
  bool can() const;
};
bool canExtendFurther();
std::optional<Extension> nextExtension();
void extend(const Extension& extension);  // or tells what is missing, and where to get it

// Red dots
struct Dots {
  // readyToHelp: it is complete, and could fight beside the player. canComplete: the store has all pieces
  // that it lacks.
  bool readyToHelp = false, canComplete = false;
  std::array<bool, firstPlace + places> better = {};  // by place: the store has a better piece for it
  bool any() const { return readyToHelp || canComplete || std::ranges::find(better, true) != better.end(); }
};
Dots dotsOf(int64_t id);
bool anyAstrolabeIsRed();   // any of these dots, on any astrolabe
bool strengtheningIsRed();  // the store has enough for it, and the player hasn't pressed it today
bool extensionIsRed();
bool isRed();
void markBetterSeen();  // hides the dots for better pieces today, or until a new piece comes

// Strengthening turns spare pieces and materials into experience. For a price, those that were never
// strengthened themselves give twice as much.
int64_t needExp(int64_t place, int64_t level);  // from that level to the next; 0: it is the highest
int64_t expToTop(int64_t place, int64_t level);
int64_t levelWith(const AstroPiece& piece, int64_t exp);  // if it has this since its present level began
struct Feeding {
  int64_t exp = 0;
  Cost price = {};
  bool isPrecious = false;  // there is a piece of preciousQuality() or better among the food
};
Feeding feeding(const List<int64_t>& uids, bool isDouble);
int64_t preciousQuality();
List<const AstroPiece*> food();           // all that can be fed, in the order in which it shows
bool isFromSplit(int64_t itemId);         // such a material can't give twice as much
List<int64_t> helpersPieces();            // what can be strengthened, the weakest first
void openStrengthening(int64_t uid = 0);  // tells the player if no astrolabe helps them
void goToStrengthening(Callback<> back);

// Taking a piece apart gives back as materials what strengthening has put into it.
List<ItemCellData> productsOf(int64_t exp);
void addTakeApartButton(const AstroPiece& piece, List<TipsButton>& buttons);

// From the page of astrolabes to other screens, and back.
WayBack around();

inline const Screen<> AstrolabeMainPanel{
    .path = "ui/AstrolabePanel/AstrolabeMainPanel", .chain = Chains::dragonTowerScreens, .later = true};
enum DetailPage : int64_t { attributesPage = 1, piecesPage };
// Opens at that DetailPage.
inline const Screen<int64_t> AstrolabeDetailPanel{
    .path = "ui/AstrolabePanel/AstrolabeDetailPanel", .chain = Chains::dragonTowerScreens + 1, .later = true};
struct StrengtheningVisit {
  int64_t uid = 0;  // 0: the one that was chosen last
  Callback<> back = {};
};
inline const Screen<StrengtheningVisit> AstrolabeStrengthPanel{
    .path = "ui/AstrolabePanel/AstrolabeStrengthPanel",
    .chain = Chains::dragonTowerScreens + 2,
    .layer = 1,
    .later = true};
inline const Screen<int64_t> AstrolabeSplitPanel{
    .path = "ui/AstrolabePanel/AstrolabeSplitEquipPanel",
    .chain = Chains::dragonTowerScreens + 10,
    .layer = 2,
    .later = true};
inline const Screen<PieceTips> AstrolabePieceTips{
    .path = PieceTips::screen, .name = "HolyEquipTips", .chain = Chains::tipsScreens, .layer = 3};

}  // namespace layer::AstrolabeManager
