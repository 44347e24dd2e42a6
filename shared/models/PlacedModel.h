#pragma once
#include <optional>
#include <string>

#include "core/List.h"
#include "host/Pattern.h"

namespace layer {

// A 3D model, and how a showcase places it. What is left out stays as the engine has it.
struct PlacedModel {
  Pattern what = {};
  std::optional<Vector3> position = {}, rotation = {};
  std::optional<double> scale = {};
  std::string_view clip = "show_1";
  std::string sound = {};
  bool speaks = false;  // says its line, unless a guide is speaking
};

void putInPlace(Node model, const PlacedModel& shown);

// As tables list it: {id, size, x, y, z, rotation x, y, z}. Numbers may be missing at the end. Empty: none.
std::optional<PlacedModel> placedModel(const List<int64_t>& row);

// The model, placed by the global setting of that name: {size in hundredths, x, y, z, rotation x, y, z}.
// Empty if there is no such setting.
std::optional<PlacedModel> placedModel(int64_t modelId, std::string_view setup);

// How the tables of pets, mounts and the like place a model on the screen for a new star.
template <class Row>
Vector3 starPosition(const Row& row) {
  return {row.StarUIPositionX, row.StarUIPositionY, row.StarUIPositionZ};
}
template <class Row>
Vector3 starRotation(const Row& row) {
  return {row.StarUIRotationX, row.StarUIRotationY, row.StarUIRotationZ};
}

}  // namespace layer
