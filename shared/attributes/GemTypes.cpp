/*
 * Translates the number of a gem type into the attribute it raises and into display texts.
 * `attributeOfGem` checks the range, and `text` asks it first, so the table is indexed only with a
 * type that has a row.
 */
#include "shared/attributes/GemTypes.h"

#include "core/Module.h"
#include "host/Items.h"
#include "host/Texts.h"

namespace layer {
namespace GemTypes {
namespace {

struct Texts {
  std::string_view attribute, gem;
};
// The rows follow the order of `GrowthAttribute`: type 4 is Fire and `texts[4]`. The empty row
// stands at `none`.
constexpr Texts texts[] = {
    {},
    {"Text2", "GemTypeName1"},
    {"Text3", "GemTypeName2"},
    {"Text1", "GemTypeName3"},
    {"AttributeName19", "GemTypeName6"},
    {"AttributeName20", "GemTypeName4"},
    {"AttributeName21", "GemTypeName8"},
    {"AttributeName22", "GemTypeName7"},
    {"AttributeName23", "GemTypeName5"},
    {"AttributeName24", "GemTypeName9"},
};

std::string text(int64_t gemType, std::string_view Texts::* key) {
  GrowthAttribute growth = attributeOfGem(gemType);
  return growth == GrowthAttribute::none ? "" : ScriptCallHost::GetStringByName(texts[gemType].*key);
}

}  // namespace

std::string attributeText(int64_t gemType) { return text(gemType, &Texts::attribute); }
std::string gemName(int64_t gemType) { return text(gemType, &Texts::gem); }
GrowthAttribute attributeOfGem(int64_t gemType) {
  // With ten rows, 1 to 9 are valid; 0, negative numbers and 10 give `none`.
  return gemType > 0 && gemType < std::ssize(texts) ? GrowthAttribute(gemType) : GrowthAttribute::none;
}

}  // namespace GemTypes

namespace PropertyString = GemTypes;  // its name outside the layer
MODULE("manager/PropertyString", PropertyString)

}  // namespace layer
