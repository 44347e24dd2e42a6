#pragma once
#include "config/Chains.h"
#include "schema/PieceSynthesisManager.h"
#include "screens/Screen.h"

// Pieces that make an item right in the bag.
namespace layer::PieceSynthesisManager {

bool canSynthesize(int64_t pieceId);
int64_t productsOfPieces(int64_t pieceId);
bool bagIsFull(int64_t pieceId);             // where the product would lie, which is said; or there is none
int64_t synthesisKind(int64_t pieceId);      // 1 it is made; 2 also used at once
std::string synthesisText(int64_t pieceId);  // that in words
void synthesize(int64_t pieceId, int64_t products);

// Asks how many to make.
struct PieceSynthesisVisit {
  int64_t pieceId = 0;
  Callback<> leave = {}, back = {};
};
inline const Screen<PieceSynthesisVisit> PieceSynthesisPanel{
    .path = "ui/Common/BatchSynthesisItemPanel", .chain = Chains::itemUseScreens, .layer = 2, .later = true};

}  // namespace layer::PieceSynthesisManager
