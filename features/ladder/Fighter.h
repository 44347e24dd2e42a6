#pragma once
#include <string>

#include "features/ladder/LadderManager.h"
#include "host/Node.h"

// How the ladder's screens show fighters.
namespace layer::LadderManager {

msg::KingPlayer playerOf(const msg::KingFighter& fighter);  // some fields stay empty
bool isOwn(const msg::KingPlayer& player);                  // it is the player
std::string winRate(int64_t fights, int64_t wins);          // "45%"

// Shows head, name, server and how many percent of their fights they have won. An
// empty place says that it is one.
void showFighter(Node node, const msg::KingPlayer& player);

// For lists of pairs; an empty place has a text of its own.
std::string nameOf(const msg::KingPlayer& player);

enum class FighterDetail { name, record };  // record: also rank, grade, battle value and win rate
// Shows both in an effect, the player on the right. If the effect can't load, a line of text names them.
void showFaceToFace(
    Node effect, const msg::KingPlayer& own, const msg::KingPlayer& rival, FighterDetail tells);

}  // namespace layer::LadderManager
