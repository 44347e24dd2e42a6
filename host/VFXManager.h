#pragma once
#include "host/Node.h"

// The host's effects.
namespace layer::VFXManager {

// Plays an effect on a node of a screen: at its origin, as large as the canvas asks for, and with the
// screen's camera and chain, so that it lies above the screen itself. Its scale() tells that size, from which
// the layer reckons others. A scrolling list clips it like all else in its rows. Without a node it plays above
// everything. It plays until it is destroyed, and begins anew when it shows again after it was hidden. Empty
// if it can't be loaded.
Node Load(std::string_view path, Node under = {});
void LevelUp(std::string_view path);  // on the player's figure in the scene
// Moves a node, with all below it, forward or back among the screens of its camera: it covers screens up to
// the chain `depth`, and nodes with a smaller depth.
void SetDepth(Node node, int64_t depth);

// Loads an effect that the caller then puts in its place and plays. Empty if there is none. A short name
// means an effect for screens.
Node LoadUIVFX(std::string_view path, bool isShortName = false);
void Play(Node effect, bool anew = true);
void AdaptCanvasScale(Node effect, double factor);
void SetScaleSizeInScript(Node effect, double factor);
bool IsEffect(Node node);
void RemoveImmediate(Node effect);

// From now on the host calls functions of that module, which is loaded already: playPathFindingVFX and
// stopPathFindingVFX when the player's figure begins and stops finding its way by itself, and setVFXPositon
// when the size of the view changes.
void SetScriptCallback(std::string_view modulePath);

}  // namespace layer::VFXManager
