#pragma once
#include <memory>

#include "host/Node.h"

namespace layer {

struct Pattern;
class SceneScript;

// A screen that the host has opened: the root of its tree. The layer hangs some into other screens. There the tree
// may die before the screen is closed, which closes it, too.
class UIScene : public Node {
 public:
  using Node::Node;

  int64_t chain() const;
  SceneScript* script() const;  // nothing for a screen without a module

  void moveBack() const;  // behind the other screens of its chain
  void setCanHide(bool canHide) const;
  void setPersistent(bool persistent) const;  // it stays when the scene changes

  Node createPattern(const Pattern& what, Node origin) const;  // empty when the host has no such model
  void releasePattern(Node model) const;
  // What a model stands on, by what it is shown for.
  Node createFootPlatform(int64_t showType, Node under) const;
  static bool canTurnFootPlatform(int64_t showType);

  // Calls that end with the screen. A tag names them for taking them back.
  void delayCall(double seconds, Callback<> call, std::string_view tag = {}) const;
  void postCall(int64_t frames, Callback<> call, std::string_view tag = {}) const;
  void cancelCall(std::string_view tag) const;
};

// awake and start come once, enable and disable each time the screen shows and hides, secondUpdate
// once a second while it shows.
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

// The module of a screen, as the host drives it. It may close its own screen, so it is deleted in the next frame,
// after its destroy; all are gone before main() returns.
class SceneScript {
 public:
  virtual ~SceneScript() = default;
  virtual bool run(SceneStep step, double dt) noexcept = 0;  // onEscKeyDown: the key was used
};

// What the layer gives the host for a module path. Nothing when no screen has that module: the back key then
// closes the screen.
std::unique_ptr<SceneScript> makeSceneScript(std::string_view path, UIScene scene);

}  // namespace layer
