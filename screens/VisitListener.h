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
// That comes once for each visit: not when something covers the screen, at midnight, or on a way that leads back here, but
// also if the screen closes meanwhile, or its map or the account ends. A tab is left for another one, too. What belongs to
// drawing ends in disable().
class VisitListener {
 public:
  VisitListener();
  VisitListener(const VisitListener&) = delete;
  virtual void gone() = 0;

  // For the ground.
  void beginVisit();
  void noteHidden(bool forGood);
  void endIfOver();  // unless it shows again by now
  void end();
  static std::vector<VisitListener*> all();

 protected:
  ~VisitListener();

 private:
  bool isVisited_ = false;  // also while it is covered, and on a detour
  bool ends_ = false;
};

bool isCovered(UIScene screen);  // something hides it just now, and it will show again

// When visits end without a word of their screens.
struct Visits {
  static void endWithMap();      // of what is hidden: the next map is there by now
  static void endWithAccount();  // all: the player is still there
  static void end(UIScene screen);
  static void keepOnAllMaps(UIScene screen);

  // For the ground.
  static void endHidden();
  static inline bool areOver = true;               // of what hides now
  static void noteClosing(UIScene screen);         // it ends with it, or before the next one begins
  static void beginAnew(std::string_view screen);  // anew, where the player was about to leave
};

}  // namespace layer
