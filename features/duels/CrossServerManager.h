#pragma once
#include "config/UISceneChainDef.h"
#include "core/notBuilt.h"
#include "schema/SquardManager.h"
#include "screens/Screen.h"

// Fights between servers, to which players gather in rooms.
namespace CrossServerManager {

inline bool isOpenFinghtOrTriplePanel() { return notBuilt(); }  // a room of one shows
inline int64_t fightsLeft() { return notBuilt(); }

// Another player in a room: 1 of the duels in teams, 2 of the trial.
struct Member {
  msg::RoomPlayer player = {};
  int64_t kind = 1;
};
inline const Screen<Member> Chat_Operation{
    .path = "ui/CrossServerPanel/Chat_Operation", .chain = UISceneChainDef::QilingChain + 2, .layer = 1};

inline const Screen<> InviPanel{
    .path = "ui/CrossServerPanel/AnswerInviPanel",
    .name = "InviPanel",
    .chain = UISceneChainDef::RewardsChain};

// A fight that was left, by its map's AI code.
inline const Screen<int64_t> ReEnterComfirm{
    .path = "ui/CrossServerPanel/ReEnterComfirm", .chain = UISceneChainDef::QilingChain + 1, .layer = 1};

}  // namespace CrossServerManager
