#pragma once
#include <map>
#include <string>

#include "host/Callback.h"
#include "schema/DeepHolyManager.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/VisitedScreen.h"

// Deep-holy equipment: holies with five places each, whose pieces grow and are cast.
namespace layer::DeepHolyManager {

inline constexpr std::string_view foodChanged = "CheckHolyAreaRedPoint";  // for which function

using msg::DeepHolyPiece;

inline constexpr int64_t places = 5;
inline constexpr int64_t growingPlaces = 4;  // the pieces in the last place neither grow nor are cast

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
List<int64_t> allHolies();  // all that there are, locked ones too
Holy holyOf(int64_t holy);  // of a locked one its first rank and grade
int64_t totalScore();       // of the unlocked ones
WornPlace spotAt(int64_t holy, int64_t place);
WornPlace spotOf(int64_t uid);  // where a worn piece is

const Pieces<DeepHolyPiece>& pieces();
DeepHolyPiece preview(int64_t itemId);  // what the item alone says of such a piece
List<DeepHolyPiece> stored();           // the best first
int64_t storeSize();
const DeepHolyEquipAdvanceRow& advanceRow(const DeepHolyPiece& piece);
PropertyList attributes(const DeepHolyPiece& piece);  // without what was cast
int64_t battleValue(const DeepHolyPiece& piece);      // its score until it is worn

enum WearRequest : int64_t { EquipOn = 1, TakeOff };  // what U2GS_DeepHolyEquipOp asks for

Raise nextPiece(const WornPlace& spot);
List<int64_t> advancedItems(
    const DeepHolyPiece& piece);  // the items that it can become, the lowest star first
Raise nextStage(const Holy& holy);
Raise nextCastLevel(const WornPlace& spot);
Raise nextCast(const WornPlace& spot, int64_t locked = 0);  // with so many lines locked

DeepHolyPiece bestFor(const WornPlace& spot);  // the best in store that fits; without an id: none
enum class Dot { EquipOn = 1, Advance, Cast, Dan };
bool hasRedDot(const WornPlace& spot, Dot dot);
bool hasRedDot(const WornPlace& spot);
bool hasRedDot(const Holy& holy);

bool isOpen();
bool isAnyRed();
bool canUnlock(const Holy& holy);

std::string holyName(int64_t holy);
std::string rankAndGrade(const Holy& holy);
std::string rankName(int64_t rank);  // of anybody's pieces, and of holies
std::string placeName(int64_t place);
std::string chatLink(int64_t uid);  // what a chat link tells
ItemCellData cellOf(const DeepHolyPiece& piece);
// With an arrow where the holy that shows wears nothing as good.
ItemCellData storedCell(const DeepHolyPiece& piece);

enum DeepHolyPage : int64_t { Bag = 1, Absorb, Cast };  // pages of the main screen
struct DeepHolyVisit {
  int64_t holy = 0, place = 0, page = Bag;  // 0: the first with something to do
  Callback<> back = {};
  Callback<int64_t> opened = {};  // hears which holy shows
};
inline const Screen<> DeepHolyMainPanel{
    .path = "ui/DeepHolyPanel/DeepHolyMainPanel", .chain = 120, .layer = 1, .later = true};
inline VisitedScreen<DeepHolyVisit> visit{DeepHolyMainPanel};
void openScreen(
    int64_t holy = 0, int64_t place = 0, int64_t page = Bag, Callback<> back = {},
    Callback<int64_t> opened = {});
void openAttributes();  // what all of them give
void openUnlocked(int64_t holy, Callback<> back = {});
void openNextStage(int64_t holy);

void showTips(const DeepHolyPiece& piece, const List<TipsButton>& buttons = {});

inline constexpr std::string_view changed = "DeepHolyMainPanel_RefreshBag";  // anything of all this

}  // namespace layer::DeepHolyManager
