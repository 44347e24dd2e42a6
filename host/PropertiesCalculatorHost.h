#pragma once
#include <cstdint>
#include <map>
#include <optional>

namespace layer {

// What a piece of equipment adds to the three attributes that every piece has.
struct EquipProps {
  double Hp = 0, Attack = 0, Defence = 0;
  bool operator==(const EquipProps&) const = default;
};

// What the host works out about equipment.
namespace PropertiesCalculatorHost {

// The value of each attribute: 2 hit points, 14 attack, 15 defence...
using BaseValues = std::map<int64_t, double>;
BaseValues GetEquipBaseValues(
    int64_t itemId, int64_t level, int64_t breakLevel, int64_t refining, int64_t star);
std::optional<EquipProps> GetEquipStarProps(
    int64_t itemId, int64_t refining, int64_t breakLevel, int64_t star, int64_t level);

}  // namespace PropertiesCalculatorHost
}  // namespace layer
