#pragma once
#include <set>

#include "features/deepholies/DeepHolyManager.h"
#include "screens/Page.h"

namespace layer {

// The piece in the chosen place absorbs others from the store; full of experience, it advances.
class AbsorbPage final : public Page {
 public:
  using Page::Page;
  void choose(int64_t holy, int64_t place);

 private:
  using Piece = DeepHolyManager::DeepHolyPiece;

  Controls controls() override;
  void enable() override;

  static DeepHolyManager::WornPlace spot();
  static Raise next() { return DeepHolyManager::nextPiece(spot()); }
  static bool isReady();         // it has all the experience
  static std::string outlook();  // what the next step brings
  static List<Piece> pieces();   // the worn one, and what it can become
  static void drawPiece(Node cell, const Piece& piece);

  int64_t total() const;  // experience, with what the chosen ones would give
  static double filledShare(int64_t exp);
  std::string progress() const;

  static List<Piece> fittingPieces();  // what it can absorb
  bool isChosen(const Piece& piece) const { return chosen_.contains(piece.m_uid); }
  int64_t cellCount();
  void drawCell(Node cell, int64_t index);
  void pick(const Piece& piece);
  void pickAll();
  void absorb();
  static void advance();

  std::set<int64_t> chosen_;             // of these, for this place alone
  std::pair<int64_t, int64_t> place_{};  // and its holy
  List<Piece> drawn_;
};

}  // namespace layer
