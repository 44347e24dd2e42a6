#pragma once
#include <string>

#include "features/ladder/LadderManager.h"
#include "host/Node.h"

// Those who fight on the ladder, as its screens show them.
namespace layer::LadderManager {

msg::KingPlayer playerOf(const msg::KingFighter& fighter);  // as far as it tells
bool isOwn(const msg::KingPlayer& player);
std::string winRate(int64_t fights, int64_t wins);  // "45%"

// Head, name, server and share of fights won; an empty place says so.
void showFighter(Node node, const msg::KingPlayer& player);

// The names of both, as lists of pairs have them.
std::string nameOf(const msg::KingPlayer& player);

// Two face to face, in an effect that has a place on either side: the player stands on the right.
enum class FighterDetail { name, record };  // the record with it
// On an effect that has places for both; where it can't load, in a line of text.
void showFaceToFace(
    Node effect, const msg::KingPlayer& own, const msg::KingPlayer& rival, FighterDetail tells);

}  // namespace layer::LadderManager
