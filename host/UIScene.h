#pragma once
#include <memory>

#include "host/Node.h"

namespace layer {

struct Pattern;
class SceneScript;

// A screen that the host has opened: the root of its tree. The layer puts some screens into others. If the
// tree around such a screen is destroyed first, that closes it, too.
class UIScene : public Node {
 public:
  using Node::Node;

  int64_t chain() const;
  SceneScript* script() const;  // nullptr: no module belongs to the screen

  void moveBack() const;                      // behind the other screens of its chain
  void setCanHide(bool canHide) const;        // false: HideTopScene and HideAllUIScene leave it alone
  void setPersistent(bool persistent) const;  // it stays open when the map changes

  Node createPattern(const Pattern& what, Node origin) const;  // empty when the host has no such model
  void releasePattern(Node model) const;
  // The platform on which a model stands. `showType` tells for what it is shown: from 1 on a feature's own
  // screen, from 101 on something just won, from 201 on a preview, from 301 on the rest.
  Node createFootPlatform(int64_t showType, Node under) const;
  static bool canTurnFootPlatform(int64_t showType);

  // Calls that run later, and are dropped when the screen closes. A tag serves to cancel them.
  void delayCall(double seconds, Callback<> call, std::string_view tag = {}) const;
  void postCall(int64_t frames, Callback<> call, std::string_view tag = {}) const;
  void cancelCall(std::string_view tag) const;
};

// The steps of a screen: awake and start come once, enable and disable each time it shows and hides,
// secondUpdate once a second while it shows. onEscKeyDown is the device's back key: the foremost screen hears
// it, and if it has no use for it, the next one that isn't covered.
enum class SceneStep {
  awake,
  start,
  enable,
  update,
  lateUpdate,
  secondUpdate,
  disable,
  destroy,
  onEscKeyDown
};

// The layer's part of a screen, which the host drives. run() may close its own screen, so the host deletes
// the script and the nodes only in the next frame, after `destroy`. All are gone before main() returns.
class SceneScript {
 public:
  virtual ~SceneScript() = default;
  virtual bool run(SceneStep step, double dt) noexcept = 0;  // for onEscKeyDown: true if the key was used
};

// The host calls it for each screen that it opens, with the screen's module path. nullptr: no screen has that
// path; the back key then closes the screen.
std::unique_ptr<SceneScript> makeSceneScript(std::string_view path, UIScene scene);

}  // namespace layer
