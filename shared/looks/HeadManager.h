#pragma once
#include <cstdint>
#include <optional>

#include "host/Node.h"
#include "shared/looks/DressCollection.h"

// The pictures that stand for players in lists, in the chat and beside their names.
namespace layer::HeadManager {

inline constexpr Gate gate{.functionId = 208, .switchId = 77};
extern DressCollection heads;

// Shows a head with its frame under `parent`; one that is there already changes. Without a headId it is the
// first head of the career, without the career's mark. Without a career it is the player's own, without a
// frameId the first frame. Without a scale the head fills its parent.
Node createHead(
    Node parent, int64_t headId = 0, std::optional<int64_t> career = {}, int64_t frameId = 0,
    std::optional<double> scale = {});
Node createSelfHead(Node parent, std::optional<double> scale = {});
Node createSelfHeadWithoutCareer(Node parent);

}  // namespace layer::HeadManager
