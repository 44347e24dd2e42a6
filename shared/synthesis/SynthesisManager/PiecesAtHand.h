#pragma once
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"

namespace layer::SynthesisManager {

// The pieces that the player can spare, for as long as one calculation lasts: each feature is asked for its
// own only once, however many recipes need them.
class PiecesAtHand {
 public:
  struct Offer {
    const Materials* from = nullptr;
    List<Piece> pieces = {};  // in the order in which they are spent
  };
  const Offer& offer(const Recipe& recipe);
  List<Piece> piecesFor(const Recipe& recipe);
  bool hasAllFor(const Recipe& recipe);  // whether the player has all that it takes, currencies apart

 private:
  std::vector<std::unique_ptr<Offer>> offers_;
};

bool isPaid(const Recipe& recipe);  // whether the player has the currencies that it takes

// Whether a piece is what a recipe on that page asks for.
bool fits(const Piece& piece, const Material& material, int64_t page);

}  // namespace layer::SynthesisManager
