#pragma once
#include "host/Pattern.h"

namespace layer {

// Figures and models outside the screens' own. Whoever asks for one hands it back.
namespace GameSceneManager {

// Out of sight until it has a parent. Empty when the host has no such model.
Node CreatePattern(const Pattern& what, int64_t layer);
void DestoryPattern(Node figure);

}  // namespace GameSceneManager

namespace ScriptCallHost {

int64_t GetModelId(Node figure);  // which row of Model it shows
Node LoadModelFromFile(int64_t modelId);
Node LoadModelFromPool(std::string_view path);
void UnloadModel(Node model);

// The clips of a model: the last one goes on and on. Without any, the model repeats its own.
void PlayClips(Node model, const List<std::string>& clips, bool plays = true);
void TurnInWorld(Node model, Vector3 degrees);  // whatever its parents' rotation

}  // namespace ScriptCallHost

namespace UIManager {

double GetCanvasScaleFactor();

}  // namespace UIManager
}  // namespace layer
