#pragma once
#include <set>

#include "features/deepholies/cast.h"
#include "screens/Page.h"
#include "shared/screens/Effect.h"
#include "shared/screens/KeptChoice.h"

namespace layer {

// The page that casts the lines of the piece in a place. Lines that the player locks stay as they are; once
// the piece and its lines are good enough, another button raises the dan in place of casting: it stands
// elsewhere, as a second tap would cast.
class CastPage final : public Page {
 public:
  using Page::Page;
  void choose(int64_t holy, int64_t place);
  void markSeenSoon();  // the red dot of casting goes out once the player has seen it

 private:
  Controls controls() override;
  void enable() override;
  void disable() override { effect_.end(); }

  DeepHolyManager::WornPlace spot() const { return DeepHolyManager::spotAt(holy_, place_); }
  bool isLockable(const DeepHolyManager::CastLine& line) const;
  int64_t linesInPlay() const;
  List<int64_t> lockedLines() const;  // of the lines that this piece has
  std::string pieceName() const;
  double score() const;  // of the lines that count
  std::string conditionText(DeepHolyManager::DanNeeds kind) const;
  void drawLine(Node row, const DeepHolyManager::CastLine& line);
  void lock(const DeepHolyManager::CastLine& line, bool on);
  void raiseDan();
  void askToCast();
  void showPreview() const;
  void GS2U_DeepHolyCastDanUpRet(const msg::GS2U_DeepHolyCastDanUpRet& reply);

  int64_t holy_ = 0, place_ = 0;
  std::set<int64_t> locks_;
  KeptChoice kept_{*this, "CastPage/Lines", locks_};
  bool looks_ = false;  // at a red dot
  Effect effect_;
};

}  // namespace layer
