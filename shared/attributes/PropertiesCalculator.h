#pragma once
#include <map>
#include <optional>
#include <string>

#include "core/List.h"
#include "host/PropertiesCalculatorHost.h"
#include "shared/artifacts/ArtifactManager.h"
#include "shared/attributes/GemTypes.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"

// What equipment, artifacts and gems add, worked out from the tables for previews and hints. The exact
// attributes of the player's own pieces come from the server (PropertiesManager).
namespace layer::PropertiesCalculator {

using Values = std::map<GrowthAttribute, double>;

double ofNewPiece(int64_t itemId, GrowthAttribute attribute);
double equipmentAttribute(const EquipmentRecord& piece, GrowthAttribute attribute);
Values valuesOf(
    const EquipmentRecord& piece,
    const List<GrowthAttribute>& attributes = {
        GrowthAttribute::Hp, GrowthAttribute::Attack, GrowthAttribute::Defence});

// What a refining grade gives, less `lastValue`: for a weapon, for example, 12.50% more critical strikes.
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

// The most that the potential of a piece can add.
Values mostPotential(
    const EquipmentRecord& piece,
    const List<GrowthAttribute>& attributes = {
        GrowthAttribute::Hp, GrowthAttribute::Attack, GrowthAttribute::Defence});

int64_t expAsFood(const EquipmentRecord& piece);  // the experience that another piece gains from it
int64_t expAsFood(int64_t equipmentId);

// What the levels of a piece add, and what further levels would; what its refining grade adds, and what the
// next grade would add to that.
std::optional<EquipProps> ofStrengthening(const EquipmentRecord& piece);
std::optional<EquipProps> ofFurtherStrengthening(const EquipmentRecord& piece, int64_t levels = 0);
std::optional<EquipProps> ofRefining(const EquipmentRecord& piece);
std::optional<EquipProps> ofNextRefining(const EquipmentRecord& piece);

// The attributes of such a piece as the host works them out, with what its potential adds.
PropertiesCalculatorHost::BaseValues equipmentBaseValues(
    int64_t itemId, int64_t level, int64_t breakLevel, int64_t grade, int64_t star,
    const EquipProps& potential = {});

double ofArtifact(const ArtifactRecord& artifact, GrowthAttribute attribute);
std::string prefixText(const ArtifactRecord& artifact);  // what its suit's prefix gives, such as "3.50%"
double ofGem(int64_t gemType, int64_t gemItemId, int64_t level);

}  // namespace layer::PropertiesCalculator
