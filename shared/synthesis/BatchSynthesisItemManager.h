#pragma once
#include "config/UISceneChainDef.h"
#include "schema/BatchSynthesisItemManager.h"
#include "screens/Screen.h"

// Pieces that make an item right in the bag.
namespace layer::BatchSynthesisItemManager {

bool canSynthesize(int64_t pieceId);
int64_t productsOfPieces(int64_t pieceId);
bool bagIsFull(int64_t pieceId);             // where the product would lie, which is said; or there is none
int64_t synthesisKind(int64_t pieceId);      // 1 it is made; 2 also used at once
std::string synthesisText(int64_t pieceId);  // that in words
void synthesize(int64_t pieceId, int64_t products);

// Asks how many to make.
struct Pieces {
  int64_t pieceId = 0;
  Callback<> leave = {}, back = {};
};
inline const Screen<Pieces> BatchSynthesisItemPanel{
    .path = "ui/Common/BatchSynthesisItemPanel",
    .chain = UISceneChainDef::BatchUseItemChain,
    .layer = 2,
    .later = true};

}  // namespace layer::BatchSynthesisItemManager
