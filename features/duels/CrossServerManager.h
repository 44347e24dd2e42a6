#pragma once
#include "config/Table.h"
#include "config/UISceneChainDef.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/CrossServerManager.h"
#include "schema/SquardManager.h"
#include "screens/Screen.h"

// Fights between servers, to which players gather in rooms.
namespace CrossServerManager {

inline bool isOpenFinghtOrTriplePanel() { return notBuilt(); }  // a room of one shows
inline int64_t fightsLeft() { return notBuilt(); }
inline void openPanel(Callback<> /*back*/ = {}) { notBuilt(); }
// Who was called into a room may not know it.
inline Found<msg::GS2U_GetCroFightRingRet> season() { return notBuilt(); }

// Buys further fights for today, and tells how many it were once the server has agreed.
enum class Challenges : int64_t { ring = 1, duel = 3 };
inline void buyChallenges(Challenges /*of*/, int64_t /*count*/, Callback<int64_t> /*bought*/) { notBuilt(); }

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
