#pragma once
#include "host/Node.h"

// The host's effects.
namespace layer::VFXManager {

// Plays on a node of a screen: at its origin, as large as the canvas asks for, and with the screen's camera and chain,
// so that it stands over the screen itself. A list that scrolls clips it, as it does all else in its rows. Without a
// node it plays over everything. It ends when it is destroyed. Empty when it can't be loaded.
Node Load(std::string_view path, Node under = {});
void LevelUp(std::string_view path);  // plays on the player's figure in the scene
// Any node, with all below it, among the screens of its camera: over those up to that chain, and over what has a
// smaller depth.
void SetDepth(Node node, int64_t depth);

// One that its maker puts in its place and then plays. Empty when there is none; a short name stands for an
// effect of screens.
Node LoadUIVFX(std::string_view path, bool isShortName = false);
void Play(Node effect, bool anew = true);
void AdaptCanvasScale(Node effect, double factor);
void SetScaleSizeInScript(Node effect, double factor);
bool IsEffect(Node node);
void RemoveImmediate(Node effect);

// The module, which is loaded, that the host calls while the player's figure finds its way by itself:
// playPathFindingVFX and stopPathFindingVFX, and setVFXPositon when the view has another size.
void SetScriptCallback(std::string_view modulePath);

}  // namespace layer::VFXManager
