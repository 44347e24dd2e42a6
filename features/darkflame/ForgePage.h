#pragma once
#include "features/darkflame/DarkFlameManager.h"
#include "screens/Page.h"

namespace layer {

// The suits, and the forging of the chosen place. New values wait until the player takes them or refuses.
class ForgePage final : public Page {
 public:
  using Page::Page;

 private:
  struct Line {
    int64_t attribute = 0, now = 0;
    std::string range = {};       // the values that forging can bring
    std::optional<int64_t> came;  // the new value, while the player has the choice
  };

  Controls controls() override;
  static int64_t place() { return DarkFlameManager::visit().place; }
  static DarkFlameManager::LinePiece piece() { return DarkFlameManager::worn(place()).orEmpty(); }
  static void drawSuit(Node node, const DarkFlameManager::PlaceKind& kind);
  List<Line> lines() const;
  void drawLine(Node row, const Line& line) const;
  bool rises() const;  // at least one of the new values is higher
  std::string progress() const;
  void askToForge();
  void choose(DarkFlameManager::Forge action);
};

}  // namespace layer
