#pragma once
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"

namespace layer::SynthesisManager {

// One look at what the player has: each feature is asked once for its pieces, however many recipes want them.
class PiecesAtHand {
 public:
  struct Offer {
    const Materials* from = nullptr;
    List<Piece> pieces = {};  // the one to be spent first ahead
  };
  const Offer& offer(const Recipe& recipe);
  List<Piece> piecesFor(const Recipe& recipe);
  bool hasAllFor(const Recipe& recipe);  // all that it asks for but money

 private:
  std::vector<std::unique_ptr<Offer>> offers_;
};

bool isPaid(const Recipe& recipe);  // there is money enough

// Whether a piece is what a recipe of that page asks for.
bool fits(const Piece& piece, const Material& material, int64_t page);

}  // namespace layer::SynthesisManager
