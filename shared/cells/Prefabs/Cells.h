#pragma once
#include <cstdint>
#include <string_view>

#include "host/Node.h"

namespace layer {

struct WayBack;

// Cells of heroes, mounts and others, filled and put under the parent.
namespace Prefabs {

// One that is there already changes.
Node addHeroCell(Node grid, int64_t heroId, int64_t stars, int64_t awakenLevel);
Node addMountCell(Node grid, int64_t mountId, int64_t stars, int64_t awakenLevel);
void addWayToMounts(Node parent, const WayBack& way);  // for who lacks a mount: the manors' draw has some

// Each call adds another one.
Node addBondMount(Node grid, int64_t mountId, int64_t stars, bool isInBattle);  // of a bond
Node addBuff(Node parent, int64_t buffId);
Node addChatEmotion(Node parent, int64_t emotionId);
void addResultName(Node parent, std::string_view name, int64_t battleValue);  // who took part in a fight

void showPlainHero(Node cell, int64_t heroId, std::string_view name);  // without quality and stars
void fillHeroStars(Node strip, int64_t stars);
void fillMountStars(Node strip, Node secondStrip, int64_t stars);  // five stand on the first
void setSex(Node image, int64_t sex);                              // 0 a man, 1 a woman; 2 shows nothing
void setVIP(Node image, int64_t level, double scale = 1);  // nothing below the level from which it shows

}  // namespace Prefabs
}  // namespace layer
