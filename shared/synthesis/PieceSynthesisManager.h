#pragma once
#include "config/Chains.h"
#include "schema/PieceSynthesisManager.h"
#include "screens/Screen.h"

// Makes an item of its pieces, right in the bag.
namespace layer::PieceSynthesisManager {

bool canSynthesize(int64_t pieceId);
int64_t productsOfPieces(int64_t pieceId);  // how many the player's pieces make
// Whether the product has no room in its bag, as the player then reads. Also true if the pieces make nothing.
bool bagIsFullAndSays(int64_t pieceId);
int64_t synthesisKind(int64_t pieceId);      // 1: the item is made; 2: it is also used at once
std::string synthesisText(int64_t pieceId);  // the kind in words
void synthesize(int64_t pieceId, int64_t products);

// Asks how many to make.
struct PieceSynthesisVisit {
  int64_t pieceId = 0;
  Callback<> leave = {}, back = {};
};
inline const Screen<PieceSynthesisVisit> PieceSynthesisPanel{
    .path = "ui/Common/BatchSynthesisItemPanel", .chain = Chains::itemUseScreens, .layer = 2, .later = true};

}  // namespace layer::PieceSynthesisManager
