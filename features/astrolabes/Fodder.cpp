/*
 * Keeps the player's choice of pieces to feed and works out what that choice gives and costs.
 * renew() takes the list of food from the manager and strikes chosen ids that are no longer in it.
 * Whatever changes the choice or the doubling ends in count(), which works the meal out afresh, so
 * meal() matches both. turnAuto() picks from the list that renew() took last, so renew() has to
 * run first.
 */
#include "features/astrolabes/Fodder.h"

#include "core/lookUp.h"
#include "host/PlayerPrefs.h"
#include "schema/Host.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {

using namespace AstrolabeManager;

namespace {

std::string autoKey() { return str("AstrolabeAutoTog", PlayerInfo::me().id); }
std::string qualityKey() { return str("AstrolabeDropDown", PlayerInfo::me().id); }

}  // namespace

bool isForSynthesis(const AstroPiece& piece) {
  return !isMaterial(piece) && !ItemData.Get(piece.m_cfg_id).orEmpty().SynthesisGroup.empty();
}

void Fodder::renew() {
  all_.clear();
  for (const AstroPiece* piece : food()) all_.push_back(piece->m_uid);
  std::erase_if(chosen_, [this](int64_t uid) { return !contains(all_, uid); });
  count();
}
void Fodder::choose(int64_t uid) {
  chosen_.insert(uid);
  // Only the new piece is checked, so the notice isn't repeated for pieces chosen earlier.
  warnOfDoubling({uid});
  renew();  // the piece may have gone from the bag while the player was asked
}
void Fodder::drop(int64_t uid) {
  chosen_.erase(uid);
  count();
}
void Fodder::clear() {
  chosen_.clear();
  count();
}
void Fodder::chooseAgain(const List<int64_t>& uids, bool isDouble) {
  chosen_ = {uids.begin(), uids.end()};
  // Set before renew(), because the count at its end already reads it.
  isDouble_ = isDouble;
  renew();
}

bool Fodder::wasAuto() { return PlayerPrefs::GetInt(autoKey()) == 1; }
int64_t Fodder::quality() { return PlayerPrefs::GetInt(qualityKey()); }
void Fodder::turnAuto(bool on, int64_t quality) {
  // The highest quality taken, by place in the list: place 2 takes pieces up to quality 3, and a
  // place of 7 is clamped to 3, which takes them up to 10.
  static constexpr int64_t highest[] = {1, 2, 3, 10};
  isAuto_ = on;
  PlayerPrefs::SetInt(autoKey(), on);
  chosen_.clear();
  if (on) {
    quality = std::clamp<int64_t>(quality, 0, std::ssize(highest) - 1);
    // Written only when turning on, so the last quality outlives turning off.
    PlayerPrefs::SetInt(qualityKey(), quality);
    for (int64_t uid : all_)
      if (auto piece = pieces().find(uid);
          piece && piece->m_quality <= highest[quality] && !isForSynthesis(*piece))
        chosen_.insert(uid);
    warnOfDoubling(chosen_);
  }
  count();
}

void Fodder::turnDouble(bool on) {
  isDouble_ = on;
  warnOfDoubling(chosen_);
  count();
}
// Pieces that were strengthened themselves don't give twice as much.
void Fodder::warnOfDoubling(const std::set<int64_t>& uids) const {
  if (isDouble_ && std::ranges::any_of(uids, [](int64_t uid) {
        auto piece = pieces().find(uid);
        return piece && !isUntouched(*piece);
      }))
    say("AutoString_Text14");
}

}  // namespace layer
