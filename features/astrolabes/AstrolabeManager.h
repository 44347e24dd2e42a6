#pragma once
#include "config/Chains.h"
#include "schema/AstrolabeManager.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/gates.h"

// Astrolabes. One that wears all that it requires can fight beside the player, and what it wears then can be
// strengthened. They stand on the help-battle screen, and are known by the ids of their table.
namespace layer::AstrolabeManager {

using msg::AstroPiece;

inline constexpr std::string_view changed = "TujianRedPoint";  // whatever these screens show
inline constexpr std::string_view strengthened = "AstrolabeStrengthPanelResetAstroEquipBag";
inline constexpr std::string_view turnsPage = "AstrolabeDetailPanelSwitchTog";

inline constexpr Gate gate{.functionId = 149, .switchId = 139};
inline bool isOpen() { return gate.isOpen(); }

// Pieces are worn at the places 2 to 7. Among those in store lie the materials that strengthen them.
inline constexpr int64_t firstPlace = 2, places = 6;
inline constexpr int64_t store = 7;  // their bag while they aren't worn
const Pieces<AstroPiece>& pieces();
inline bool isMaterial(const AstroPiece& piece) { return piece.m_place == 1; }
inline bool isUntouched(const AstroPiece& piece) {
  return piece.m_intensity_level <= 0 && piece.m_intensity_t_exp <= 0;
}
List<const AstroPiece*> sparePieces();  // without the materials
int64_t strengthLevel(int64_t uid);
bool isUntouchedSpare(int64_t uid);

ItemCellData cellOf(const AstroPiece& piece);
PropertyList attributesOf(const AstroPiece& piece);
void showTips(int64_t uid, const List<TipsButton>& buttons = {});
std::string pieceName(int64_t quality, int64_t place = 0);

// The astrolabes, owned or not.
List<int64_t> allAstrolabes();
const Rows& requirements(int64_t id);  // (place, least quality)
LookupResult<AstroPiece> wornAt(int64_t id, int64_t place);
int64_t countWorn(int64_t id);  // places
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
void wearBestAt(int64_t id, int64_t place);  // by the best in store
void wearBest(int64_t id);
void takeAllOff(int64_t id);

// Only so many fight beside the player. Another place for one has its conditions.
int64_t helperCount();
void toggleHelp(int64_t id);  // it begins, or stops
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
  bool readyToHelp = false, canComplete = false;
  std::array<bool, firstPlace + places> better = {};  // waits for that place
  bool any() const { return readyToHelp || canComplete || std::ranges::find(better, true) != better.end(); }
};
Dots dotsOf(int64_t id);
bool betterPieceWaits();    // or anything else can be done for any of them
bool strengtheningIsRed();  // until the player has pressed it today
bool extensionIsRed();
bool isRed();
void markBetterSeen();  // for today, or until a new piece comes

// Strengthening turns spare pieces and materials into experience. For a price, those that were never
// strengthened themselves give twice as much.
int64_t needExp(int64_t place, int64_t level);  // for the next level; 0: there is none
int64_t expToTop(int64_t place, int64_t level);
int64_t levelWith(const AstroPiece& piece, int64_t exp);  // within its level, and more
struct Feeding {
  int64_t exp = 0;
  Cost price = {};
  bool isPrecious = false;
};
Feeding feeding(const List<int64_t>& uids, bool isDouble);
int64_t preciousQuality();
List<const AstroPiece*> food();           // as the player chooses from it
bool isFromSplit(int64_t itemId);         // can't be doubled
List<int64_t> helpersPieces();            // what can be strengthened, the weakest first
void openStrengthening(int64_t uid = 0);  // says so when nothing can
void goToStrengthening(Callback<> back);

// What strengthening has put into a piece comes back as materials.
List<ItemCellData> productsOf(int64_t exp);
void addTakeApartButton(const AstroPiece& piece, List<TipsButton>& buttons);

// To other screens and back.
WayBack around();

inline const Screen<> AstrolabeMainPanel{
    .path = "ui/AstrolabePanel/AstrolabeMainPanel", .chain = Chains::dragonTowerScreens, .later = true};
enum DetailPage : int64_t { attributesPage = 1, piecesPage };
// Opens at that page.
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
