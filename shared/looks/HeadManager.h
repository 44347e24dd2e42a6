#pragma once
#include <cstdint>
#include <optional>

#include "host/Node.h"
#include "shared/looks/DressCollection.h"

// The heads that players choose for themselves.
namespace layer::HeadManager {

inline constexpr Gate gate{.functionId = 208, .switchId = 77};
extern DressCollection heads;

// One that is there already changes. Without a career it is the player's own, without a scale it fits.
Node createHead(
    Node parent, int64_t headId = 0, std::optional<int64_t> career = {}, int64_t frameId = 0,
    std::optional<double> scale = {});
Node createSelfHead(Node parent, std::optional<double> scale = {});
Node createSelfHeadWithoutCareer(Node parent);

}  // namespace layer::HeadManager
