#pragma once
#include <cstdint>
#include <string_view>

#include "host/Node.h"

// Cells of heroes, mounts and others, filled and put under the parent. One that is there already changes.
namespace Prefabs {

Node addFullHero(Node grid, int64_t heroId, int64_t stars, int64_t awakenLevel);
Node addFullMount(Node grid, int64_t mountId, int64_t stars, int64_t awakenLevel);
Node addFetterMount(Node grid, int64_t mountId, int64_t stars, bool isInBattle);  // of a bond
Node addBuff(Node parent, int64_t buffId);
Node addResultName(Node parent, std::string_view name, int64_t battleValue);  // who took part in a fight

void setHeroUnCharacter(Node cell, int64_t heroId, std::string_view name);  // without quality and stars
void setSex(Node image, int64_t sex);  // 0 a man, 1 a woman; 2 shows nothing

}  // namespace Prefabs
