#pragma once
#include <map>
#include <string>

#include "host/Callback.h"
#include "schema/DeepHolyManager.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/VisitedScreen.h"

// The deep holies. Each wears pieces in five places. A piece grows by absorbing others, and
// casting gives its place further attributes.
namespace layer::DeepHolyManager {

// Event: the player has more or less of the items with which deep holies or relic sigils grow. It carries the
// id of the game's function that uses them.
inline constexpr std::string_view foodChanged = "CheckHolyAreaRedPoint";

using msg::DeepHolyPiece;

inline constexpr int64_t places = 5;
inline constexpr int64_t growingPlaces = 4;  // in the last place pieces neither grow nor are cast

struct Holy {
  int64_t m_holy_id = 0, m_rank = 1, m_grade = 1, m_score = 0;
  bool isUnlocked = false;
  std::map<int64_t, msg::DeepHolyPlace> places = {};
};
struct WornPlace {  // a place, and the piece that is worn there
  msg::DeepHolyPlace place;
  const DeepHolyPiece* piece = nullptr;
  int64_t holy = 0;
};
List<int64_t> allHolies();  // with the locked ones
Holy holyOf(int64_t holy);  // a locked one has its first rank and grade
int64_t totalScore();       // of all unlocked holies
WornPlace spotAt(int64_t holy, int64_t place);
WornPlace spotOf(int64_t uid);  // where that piece is worn; without a piece: nowhere

const Pieces<DeepHolyPiece>& pieces();
DeepHolyPiece preview(int64_t itemId);  // as its item describes it, without a real piece
List<DeepHolyPiece> stored();           // those of the highest rank first
int64_t storeSize();
const DeepHolyEquipAdvanceRow& advanceRow(const DeepHolyPiece& piece);
PropertyList attributes(const DeepHolyPiece& piece);  // without those of casting
int64_t battleValue(const DeepHolyPiece& piece);      // of a piece that isn't worn: its score

enum WearRequest : int64_t { EquipOn = 1, TakeOff };  // what U2GS_DeepHolyEquipOp asks for

// The next steps: of a piece, of a holy, of a place's dan (its level of casting), and casting once.
Raise nextPiece(const WornPlace& spot);
List<int64_t> advancedItems(const DeepHolyPiece& piece);  // what it can become, the lowest star first
Raise nextStage(const Holy& holy);
Raise nextDan(const WornPlace& spot);
Raise nextCast(const WornPlace& spot, int64_t locked = 0);  // locked: how many lines stay as they are

DeepHolyPiece bestFor(const WornPlace& spot);  // the best stored piece for that place; m_uid 0: none fits
enum class Dot { EquipOn = 1, Advance, Cast, Dan };  // why a place is red: what the player can do there
bool hasRedDot(const WornPlace& spot, Dot dot);
bool hasRedDot(const WornPlace& spot);
bool hasRedDot(const Holy& holy);

bool isOpen();
bool isAnyRed();
bool canUnlock(const Holy& holy);

std::string holyName(int64_t holy);
std::string rankAndGrade(const Holy& holy);
std::string rankName(int64_t rank);  // of a piece or a holy
std::string placeName(int64_t place);
std::string chatLink(int64_t uid);  // the piece's record, as text for a link in the chat
ItemCellData cellOf(const DeepHolyPiece& piece);
// With an arrow if the piece is better than the one that the chosen holy wears.
ItemCellData storedCell(const DeepHolyPiece& piece);

enum DeepHolyPage : int64_t { Bag = 1, Absorb, Cast };  // pages of the main screen
struct DeepHolyVisit {
  int64_t holy = 0, place = 0, page = Bag;  // 0: the first holy or place with a red dot
  Callback<> back = {};
  Callback<int64_t> opened = {};  // runs once the screen has opened, with the holy that shows
};
inline const Screen<> DeepHolyMainPanel{
    .path = "ui/DeepHolyPanel/DeepHolyMainPanel", .chain = 120, .layer = 1, .later = true};
inline VisitedScreen<DeepHolyVisit> visit{DeepHolyMainPanel};
void openScreen(
    int64_t holy = 0, int64_t place = 0, int64_t page = Bag, Callback<> back = {},
    Callback<int64_t> opened = {});
void openAttributes();                                  // the attributes of all holies, pieces and castings
void openUnlocked(int64_t holy, Callback<> back = {});  // presents a holy that the player has just unlocked
void openNextStage(int64_t holy);

void showTips(const DeepHolyPiece& piece, const List<TipsButton>& buttons = {});

// Event: a holy, a piece or a place has changed.
inline constexpr std::string_view changed = "DeepHolyMainPanel_RefreshBag";

}  // namespace layer::DeepHolyManager
