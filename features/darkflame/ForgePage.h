#pragma once
#include "features/darkflame/DarkFlameManager.h"
#include "screens/Page.h"

namespace layer {

// The suits, and the forging of the chosen place: new values wait until the player takes them or keeps the
// old ones.
class ForgePage final : public Page {
 public:
  using Page::Page;

 private:
  struct Line {
    int64_t attribute = 0, now = 0;
    std::string range = {};       // what can come of it
    std::optional<int64_t> came;  // what waits for a choice
  };

  Controls controls() override;
  static int64_t place() { return DarkFlameManager::visit().place; }
  static DarkFlameManager::LinePiece piece() { return DarkFlameManager::worn(place()).orEmpty(); }
  static void drawSuit(Node node, const DarkFlameManager::PlaceKind& kind);
  List<Line> lines() const;
  void drawLine(Node row, const Line& line) const;
  bool rises() const;  // one of the new values is higher
  std::string progress() const;
  void askToForge();
  void choose(DarkFlameManager::Forge what);
};

}  // namespace layer
