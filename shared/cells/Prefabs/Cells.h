#pragma once
#include <cstdint>
#include <string_view>

#include "host/Node.h"

namespace layer {

struct WayBack;

// Adds cells for heroes, mounts and others to a parent, and fills them.
namespace Prefabs {

// These three add a cell once; the next call for the same parent changes it.
Node addHeroCell(Node grid, int64_t heroId, int64_t stars, int64_t awakenLevel);
Node addMountCell(Node grid, int64_t mountId, int64_t stars, int64_t awakenLevel);
void addWayToMounts(Node parent, const WayBack& way);  // for players without a mount: where to get one

// Each call of these adds another cell.
Node addBondMount(Node grid, int64_t mountId, int64_t stars, bool isInBattle);  // one of the mounts of a bond
Node addBuff(Node parent, int64_t buffId);
Node addChatEmotion(Node parent, int64_t emotionId);
void addResultName(Node parent, std::string_view name, int64_t battleValue);  // somebody who was in a fight

void showPlainHero(Node cell, int64_t heroId, std::string_view name);  // without quality and stars
void fillHeroStars(Node strip, int64_t stars);
void fillMountStars(Node strip, Node secondStrip, int64_t stars);  // the first strip has room for five
void setSex(Node image, int64_t sex);                      // of shared/player/Sex.h; untold shows nothing
void setVIP(Node image, int64_t level, double scale = 1);  // low levels don't show (VIPLevel_UIShow)

}  // namespace Prefabs
}  // namespace layer
