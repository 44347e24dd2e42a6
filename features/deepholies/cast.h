#pragma once
#include "features/deepholies/DeepHolyManager.h"
#include "shared/attributes/PropertyList.h"

// Casting gives the piece in a place lines of attributes. They are rolled anew until the player locks them,
// and what they are worth together raises the dan of the place.
namespace layer::DeepHolyManager {

struct CastLine {
  int64_t number = 0;
  bool isOpen = false;                             // rank and star of the piece are enough
  int64_t rank = 0;                                // what opens it
  std::optional<msg::DeepHolyCastLine> cast = {};  // nothing yet
};
List<CastLine> castLines(const WornPlace& spot);
bool isLocked(const WornPlace& spot, int64_t line);  // whatever was cast on it counts for nothing

struct CastRange {
  int64_t attribute = 0, least = 0, most = 0, quality = 0;
  std::string text() const;
};
CastRange rangeOf(const WornPlace& spot, const msg::DeepHolyCastLine& cast);    // of the quality that it has
CastRange fullRange(const WornPlace& spot, const msg::DeepHolyCastLine& cast);  // over all qualities
bool isListed(const WornPlace& spot, int64_t line);        // something can come of it there
Section castPreview(const WornPlace& spot, int64_t line);  // all that can come, the best first

double castScore(const List<msg::DeepHolyCastLine>& lines);
LookupResult<DeepHolyBaptizeDanRow> danOf(const WornPlace& spot);
enum DanNeeds : int64_t { rankOfPiece = 1, scoreOfCast };
bool scoreSuffices(const WornPlace& spot);               // for the next dan
bool canLock(const WornPlace& spot, int64_t attribute);  // some may not be kept

void castOn(int64_t holy, int64_t place, const List<int64_t>& locked);
void raiseDanOf(const WornPlace& spot);
bool castIsRed(const WornPlace& spot);  // once a day, until the player has looked
void markCastSeen();

List<Section::Line> gathering(int64_t itemId);  // three shares that a piece adds; one without value is none
PropertyList baseAttributes();                  // of holies and worn pieces
PropertyList castAttributes();                  // of what was cast on these

inline const Screen<Sections> DeepHolyAttributesPanel{
    .path = Sections::screen, .name = "DeepHolyAttrPanel", .chain = 120, .layer = 2, .later = true};

}  // namespace layer::DeepHolyManager
