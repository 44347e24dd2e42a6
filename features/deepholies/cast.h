#pragma once
#include "features/deepholies/DeepHolyManager.h"
#include "shared/attributes/PropertyList.h"

// Casting gives a place lines, each with a random attribute. Casting again changes all lines that the player
// hasn't locked. Once the lines are worth enough, the player can raise the place's dan, its level of casting.
namespace layer::DeepHolyManager {

struct CastLine {
  int64_t number = 0;
  bool isOpen = false;                             // the rank and star of the worn piece are high enough
  int64_t rank = 0;                                // from this rank on the line is open
  std::optional<msg::DeepHolyCastLine> cast = {};  // missing: nothing was cast there yet
};
List<CastLine> castLines(const WornPlace& spot);
// True: the rank or the star of the worn piece is too low for that line, so it doesn't count.
bool isLineClosed(const WornPlace& spot, int64_t line);

struct CastRange {
  int64_t attribute = 0, least = 0, most = 0, quality = 0;
  std::string text() const;
};
// The values that the line's attribute can have: in the line's quality, and in all qualities together.
CastRange rangeOf(const WornPlace& spot, const msg::DeepHolyCastLine& cast);
CastRange fullRange(const WornPlace& spot, const msg::DeepHolyCastLine& cast);
bool canBeCast(const WornPlace& spot, int64_t line);       // casting can still bring this line at that place
Section castPreview(const WornPlace& spot, int64_t line);  // all attributes that can come, the best first

double castScore(const List<msg::DeepHolyCastLine>& lines);
LookupResult<DeepHolyBaptizeDanRow> danOf(const WornPlace& spot);
enum DanNeeds : int64_t { rankOfPiece = 1, scoreOfCast };
bool scoreSuffices(const WornPlace& spot);               // the lines are worth enough for the next dan
bool canLock(const WornPlace& spot, int64_t attribute);  // false: the player may not keep this attribute

void castOn(int64_t holy, int64_t place, const List<int64_t>& locked);
void raiseDanOf(const WornPlace& spot);
bool castIsRed(const WornPlace& spot);  // each day until the player has seen it
void markCastSeen();

// The three percentages that a piece in the last place can add, as lines of text. What it doesn't add has an
// empty value.
List<Section::Line> gathering(int64_t itemId);
PropertyList baseAttributes();  // of all holies and worn pieces together
PropertyList castAttributes();  // of all lines that count

inline const Screen<Sections> DeepHolyAttributesPanel{
    .path = Sections::screen, .name = "DeepHolyAttrPanel", .chain = 120, .layer = 2, .later = true};

}  // namespace layer::DeepHolyManager
