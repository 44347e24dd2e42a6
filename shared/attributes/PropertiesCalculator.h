#pragma once
#include <map>
#include <optional>
#include <string>

#include "core/List.h"
#include "host/PropertiesCalculatorHost.h"
#include "shared/artifacts/ArtifactManager.h"
#include "shared/attributes/GemTypes.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"

// What equipment, artifacts and gems would add, worked out from the tables alone for previews and hints. The
// true figures of a worn piece come from the server, see PropertiesManager.
namespace layer::PropertiesCalculator {

using Values = std::map<GrowthAttribute, double>;

double ofNewPiece(int64_t itemId, GrowthAttribute attribute);
double equipmentAttribute(const EquipmentRecord& piece, GrowthAttribute attribute);
Values valuesOf(
    const EquipmentRecord& piece,
    const List<GrowthAttribute>& attributes = {
        GrowthAttribute::Hp, GrowthAttribute::Attack, GrowthAttribute::Defence});

// The percentage that a refining grade gives, critical strikes for a weapon: "12.50%".
struct GradeValue {
  std::string name, text;
  double value = 0;
};
std::optional<GradeValue> refiningValue(int64_t itemId, int64_t grade, double lastValue = 0);
struct GradeStep {
  GradeValue now;
  double next = 0;
  std::string gain;
};
std::optional<GradeStep> nextRefining(int64_t itemId, int64_t grade);

// How far the potential of a piece can be raised.
Values mostPotential(
    const EquipmentRecord& piece,
    const List<GrowthAttribute>& attributes = {
        GrowthAttribute::Hp, GrowthAttribute::Attack, GrowthAttribute::Defence});

int64_t expAsFood(const EquipmentRecord& piece);  // gained by feeding it to another
int64_t expAsFood(int64_t equipmentId);

// From strengthening, and what so many levels more give; from refining, and what the next grade gives.
std::optional<EquipProps> ofStrengthening(const EquipmentRecord& piece);
std::optional<EquipProps> ofFurtherStrengthening(const EquipmentRecord& piece, int64_t levels = 0);
std::optional<EquipProps> ofRefining(const EquipmentRecord& piece);
std::optional<EquipProps> ofNextRefining(const EquipmentRecord& piece);

// The host's figures, the first with what was added to the potential.
PropertiesCalculatorHost::BaseValues equipmentBaseValues(
    int64_t itemId, int64_t level, int64_t breakLevel, int64_t grade, int64_t star,
    const EquipProps& potential = {});

double ofArtifact(const ArtifactRecord& artifact, GrowthAttribute attribute);
std::string prefixText(const ArtifactRecord& artifact);  // what its prefix gives, "3.50%"
double ofGem(int64_t gemType, int64_t gemItemId, int64_t level);

}  // namespace layer::PropertiesCalculator
