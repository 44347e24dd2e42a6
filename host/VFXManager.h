#pragma once
#include "host/Node.h"

// The host's effects.
namespace VFXManager {

// Plays on a node of a screen, or over everything. It ends when its node is destroyed.
Node Load(std::string_view path, Node under = {});
void LevelUp(std::string_view path);        // plays on the player's figure in the scene
void SetDepth(Node effect, int64_t chain);  // before the screens of that chain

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

}  // namespace VFXManager
