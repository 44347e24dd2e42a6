/*
 * Decides which red dots show for one astrolabe, for any of them and for the feature as a whole.
 * The store is scanned once into a table of best scores, and each astrolabe's needs are then held
 * against that table and against what it wears. markBetterSeen() notes the day, which silences the
 * dots for better pieces while that day's number lasts; the other dots don't depend on it.
 */
#include "config/columns.h"
#include "core/anyOf.h"
#include "core/timer.h"
#include "features/astrolabes/AstrolabeManagerPrivate.h"
#include "host/PlayerPrefs.h"

// When the red dots of the astrolabes show.
namespace layer::AstrolabeManager {
namespace {

// Always two digits, so the 5th gives "05".
std::string dayOfMonth() {
  const int64_t day = timer::localDate().day;
  return str(day < 10 ? "0" : "", day);
}

// The best score among the pieces in store, by place and least quality. Below 0: there is no such piece.
class BestSpare {
 public:
  BestSpare() {
    // Not 0, so that a piece with a score of 0 still counts as there.
    for (auto& place : scores_) place.fill(-1);
    for (const AstroPiece& piece : pieces().stored())
      if (auto score = at(piece.m_place, piece.m_quality)) *score = std::max(*score, piece.m_score);
    // Carries the best score down from higher qualities. With 80 at quality 3 and 50 at quality 5,
    // a least quality of 4 or 5 finds 50, and 3 or lower finds 80.
    for (auto& place : scores_)
      for (size_t quality = qualities - 1; quality > 0; --quality)
        place[quality - 1] = std::max(place[quality - 1], place[quality]);
  }
  int64_t operator()(int64_t place, int64_t leastQuality) {
    auto score = at(place, leastQuality);
    return score ? *score : -1;
  }

 private:
  static constexpr size_t qualities = 16;
  // Null for a place or a quality beyond the table. A quality below 0 counts as 0.
  int64_t* at(int64_t place, int64_t quality) {
    if (place < firstPlace || place >= firstPlace + places || quality >= int64_t{qualities}) return nullptr;
    return &scores_[size_t(place - firstPlace)][size_t(std::max<int64_t>(quality, 0))];
  }
  std::array<std::array<int64_t, qualities>, places> scores_;
};

bool hasFreePlace() { return helperCount() < placesToHelp(); }

struct DotInputs {  // what the dots of all astrolabes need: worked out once for all
  BestSpare spare = {};
  bool isFree = hasFreePlace();
  bool showsBetter = PlayerPrefs::GetString(seenKey()) != dayOfMonth();
};
Dots dotsOf(const PantheonBaseRow& row, DotInputs& inputs) {
  const msg::Astrolabe& astrolabe = knownAstrolabe(row.ID);
  const Rows& needs = row.require;
  const bool helps = astrolabe.m_assist_pos != 0;
  Dots dots;
  // With no place free to help, only astrolabes that already help can have dots.
  if (needs.empty() || (!inputs.isFree && !helps)) return dots;
  int64_t possible = 0;
  for (const auto& need : needs) {
    const auto [place, quality] = columns<2>(need);
    const int64_t best = inputs.spare(place, quality), uid = uidAt(astrolabe, place);
    // Counts the needs that are met by a worn piece or could be met from the store.
    possible += uid || best >= 0;
    // A best of 0 or more also proves that the place is one at() knows, before it serves as an
    // index below.
    if (best < 0 || !inputs.showsBetter) continue;
    auto piece = uid ? pieces().find(uid) : nullptr;
    // An empty place is improved by any fitting piece, a filled one only by a strictly higher
    // score.
    dots.better[size_t(place)] = !uid || (piece && piece->m_score < best);
  }
  if (helps) return dots;
  dots.readyToHelp = countWorn(row.ID) >= needs.size();
  // With 5 needs, 3 places filled and fitting spares for the other 2, possible is 5 and the dot
  // shows.
  dots.canComplete = astrolabe.m_equips.size() < needs.size() && possible == int64_t(needs.size());
  return dots;
}

}  // namespace

Dots dotsOf(int64_t id) {
  DotInputs inputs;
  return dotsOf(PantheonBaseData.Get(id).orEmpty(), inputs);
}
bool anyAstrolabeIsRed() {
  DotInputs inputs;
  return anyOf(PantheonBaseData.rows(), [&](auto& row) { return dotsOf(row, inputs).any(); });
}
void markBetterSeen() {
  // Without this, each call on the same day would emit a change for nothing.
  if (PlayerPrefs::GetString(seenKey()) == dayOfMonth()) return;
  PlayerPrefs::SetString(seenKey(), dayOfMonth());
  emitChanged();
}

bool extensionIsRed() {
  const auto next = nextExtension();
  return next && next->can();
}
bool isRed() {
  if (!isOpen()) return false;
  return extensionIsRed() || anyAstrolabeIsRed() || strengtheningIsRed();
}

}  // namespace layer::AstrolabeManager
