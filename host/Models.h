#pragma once
#include "host/Pattern.h"

namespace layer {

// Figures and models that don't belong to a screen. Whoever has one made gives it back.
namespace GameSceneManager {

// It is out of sight until it gets a parent. Empty if the host has no such model.
Node CreatePattern(const Pattern& what, int64_t layer);
void DestoryPattern(Node figure);

}  // namespace GameSceneManager

namespace ScriptCallHost {

int64_t GetModelId(Node figure);  // the id of the row in Model that it shows
Node LoadModelFromFile(int64_t modelId);
Node LoadModelFromPool(std::string_view path);
void UnloadModel(Node model);

// Plays clips of a model one after the other, and repeats the last one. Without any, the model repeats its
// own.
void PlayClips(Node model, const List<std::string>& clips, bool plays = true);
void TurnInWorld(Node model, Vector3 degrees);  // its rotation in the scene, whatever that of its parents is

}  // namespace ScriptCallHost

namespace UIManager {

double GetCanvasScaleFactor();

}  // namespace UIManager
}  // namespace layer
