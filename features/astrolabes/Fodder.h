#pragma once
#include <set>

#include "features/astrolabes/AstrolabeManager.h"

namespace layer {

// What a piece is fed with: spare pieces and materials that the player picks, or all up to a quality at once.
class Fodder {
 public:
  void renew();  // what has gone from the bag isn't chosen any more
  const List<int64_t>& all() const { return all_; }

  bool isChosen(int64_t uid) const { return chosen_.contains(uid); }
  List<int64_t> chosen() const { return {chosen_.begin(), chosen_.end()}; }
  void choose(int64_t uid);
  void drop(int64_t uid);
  void clear();
  // As the player had before, who knows by then what isn't doubled.
  void chooseAgain(const List<int64_t>& uids, bool isDouble);

  // The device remembers it, and the quality by its place among those that the player can set.
  void turnAuto(bool on, int64_t quality);
  bool isAuto() const { return isAuto_; }
  static bool wasAuto();
  static int64_t quality();

  void turnDouble(bool on);
  bool isDouble() const { return isDouble_; }

  const AstrolabeManager::Feeding& meal() const { return meal_; }  // what the choice gives and costs

 private:
  void count() { meal_ = AstrolabeManager::feeding(chosen(), isDouble_); }
  void warnOfDoubling(const std::set<int64_t>& uids) const;

  List<int64_t> all_;
  std::set<int64_t> chosen_;
  AstrolabeManager::Feeding meal_;
  bool isAuto_ = false, isDouble_ = false;
};

bool isForSynthesis(
    const AstrolabeManager::AstroPiece& piece);  // it could still use it: that isn't fed unasked

}  // namespace layer
