#pragma once
#include <optional>
#include <string>

#include "core/List.h"
#include "host/Pattern.h"

namespace layer {

// A 3D model as a showcase places it. What isn't given stays as the host has it.
struct PlacedModel {
  Pattern what = {};
  std::optional<Vector3> position = {}, rotation = {};
  std::optional<double> scale = {};
  std::string_view clip = "show_1";
  std::string sound = {};
  bool speaks = false;  // unless somebody talks in a guide
};

void putInPlace(Node model, const PlacedModel& shown);  // one that the host has made

// As that row of the setup lists it: {size in hundredths, x, y, z, turn x, y, z}. Nothing without one.
std::optional<PlacedModel> placedModel(int64_t modelId, std::string_view setup);

// As the rows of what grows place it.
template <class Row>
Vector3 starPosition(const Row& row) {
  return {row.StarUIPositionX, row.StarUIPositionY, row.StarUIPositionZ};
}
template <class Row>
Vector3 starRotation(const Row& row) {
  return {row.StarUIRotationX, row.StarUIRotationY, row.StarUIRotationZ};
}

}  // namespace layer
