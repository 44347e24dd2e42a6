#pragma once
#include <cstdint>
#include <string>

namespace layer {

// The attributes that gems and artifacts raise, in the order of the gem types. The growth tables have a
// column of the same name for each.
enum class GrowthAttribute { none, Attack, Defence, Hp, Fire, Cold, Thunder, DefFire, DefCold, DefThunder };

namespace GemTypes {

std::string attributeText(int64_t gemType);  // "Attack"
std::string gemName(int64_t gemType);        // "Attack gem"
GrowthAttribute attributeOfGem(int64_t gemType);

}  // namespace GemTypes
}  // namespace layer
