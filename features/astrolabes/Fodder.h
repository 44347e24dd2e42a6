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
  // Brings back an earlier choice. The player isn't told again which pieces don't give twice as much.
  void chooseAgain(const List<int64_t>& uids, bool isDouble);

  // On: chooses all food up to a quality, except what isForSynthesis(). The quality is given by its place in
  // the list of qualities, from 0 on. Off: takes back the whole choice. The device remembers both.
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

// Something could still be made from the piece: it is fed only if the player agrees.
bool isForSynthesis(const AstrolabeManager::AstroPiece& piece);

}  // namespace layer
