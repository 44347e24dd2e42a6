#pragma once
#include <string_view>
#include <vector>

#include "host/UIScene.h"

namespace layer {

// For a screen, or a part of one, that does something once the player has left it for good:
//
//   class Panel final : public PanelScript, public VisitListener {
//     void gone() override { leaveRoom(); }
//
// gone() runs once for each visit. A visit goes on while something covers the screen, at midnight, and on a
// detour that leads back here. It ends also if the screen closes on a detour, or with the map or the account.
// Whoever goes to another tab has left this one, too. What only concerns drawing ends in disable() instead.
class VisitListener {
 public:
  VisitListener();
  VisitListener(const VisitListener&) = delete;
  virtual void gone() = 0;

  // Only screens/ calls these.
  void beginVisit();
  void noteHidden(bool forGood);
  void endIfOver();  // unless it shows again by now
  void end();
  static std::vector<VisitListener*> all();

 protected:
  ~VisitListener();

 private:
  bool isVisited_ = false;  // a visit has begun and hasn't ended
  bool ends_ = false;       // it hides for good: gone() comes next
};

bool isCovered(UIScene screen);  // something covers it, and it will show again

// Ends visits of screens that nobody closes.
struct Visits {
  // Those of hidden screens, once the next map is there.
  static void endWithMap();
  // All of them, while the player who leaves is still known.
  static void endWithAccount();
  static void end(UIScene screen);
  static void keepOnAllMaps(UIScene screen);  // a screen that stays when the map changes

  // Only screens/ calls these.
  static void endHidden();
  static inline bool hidesForGood = true;   // whether a screen that hides now is left for good
  static void noteClosing(UIScene screen);  // its visit ends soon: before the screen opens again
  // The screen is about to open again: an earlier visit that was still to end ends now.
  static void beginAnew(std::string_view screen);
};

}  // namespace layer
