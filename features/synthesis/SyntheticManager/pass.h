#pragma once
#include "features/synthesis/SyntheticManager.h"

namespace SyntheticManager {

// One look at what the player has: each feature is asked once for its pieces, however many recipes want them.
class Pass {
 public:
  struct Offer {
    const Materials* from = nullptr;
    List<Piece> pieces = {};  // the one to be spent first ahead
  };
  const Offer& offer(const Recipe& recipe);
  List<Piece> fill(const Recipe& recipe);
  bool has(const Recipe& recipe);  // all that it asks for

 private:
  std::vector<std::unique_ptr<Offer>> offers_;
};

// Whether a piece is what a recipe of that page asks for.
bool fits(const Piece& piece, const Material& material, int64_t page);

}  // namespace SyntheticManager
