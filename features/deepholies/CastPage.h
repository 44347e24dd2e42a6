#pragma once
#include <set>

#include "features/deepholies/cast.h"
#include "screens/Page.h"
#include "shared/screens/Effect.h"
#include "shared/screens/KeptChoice.h"

namespace layer {

// The page of casting. Lines that the player locks stay as they are. Once the piece and the lines are good
// enough for the next dan, the button for that shows in place of the one for casting. Each rests for a moment
// once it has appeared, so that a second tap doesn't press it unread.
class CastPage final : public Page {
 public:
  using Page::Page;
  void choose(int64_t holy, int64_t place);
  void unlockAll() { locks_.clear(); }
  void markSeenSoon();  // half a second later the red dot of casting is gone, as the player has seen it

 private:
  Controls controls() override;
  void enable() override;
  void disable() override { effect_.end(); }

  DeepHolyManager::WornPlace spot() const { return DeepHolyManager::spotAt(holy_, place_); }
  bool isLockable(const DeepHolyManager::CastLine& line) const;
  int64_t linesInPlay() const;
  List<int64_t> lockedLines() const;  // the lines in play that the player has locked
  std::string pieceName() const;
  double score() const;  // of all lines that count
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
  bool looks_ = false;  // the player looks at the red dot: it goes soon
  Effect effect_;
};

}  // namespace layer
