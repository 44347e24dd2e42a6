#pragma once
#include <cstdint>

#include "CommonClass/Screen.h"
#include "core/List.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/CouplingManager.h"

// Where couples meet, marry and live.
namespace CouplingManager {

inline bool IsOpen() { return notBuilt(); }
inline int64_t CoupleNPCMap() { return notBuilt(); }
inline bool IsInYueLaoScene() { return notBuilt(); }  // the player is there
inline bool IsInWeddingScene() { return notBuilt(); }

// Walks to its place on that map, from wherever the player is.
enum Event : int64_t { Dating = 1, ProposeAMarriage, LoveTree, LoveLock, OrderFuture, Wedding, ArtiNPC };
inline void GoYueLaoGongWithEvent(Event) { notBuilt(); }

inline const List<msg::BookedWedding>& RecordList() { return notBuilt(); }
inline void RequestMarryRecord() { notBuilt(); }  // asks for them

inline bool TotalRed() { return notBuilt(); }
inline bool WillTiQing() { return notBuilt(); }  // somebody waits for a proposal
inline bool InvitationRed() { return notBuilt(); }
inline bool MyWeddingRecordRedpoint() { return notBuilt(); }

// The screens. Most open on one of their pages.
struct CouplePage {
  int64_t index = 1;
  Callback<> back = {};
};
inline const Screen<Callback<>> OpenPanel{.path = "Couple/CouplingMainPanel", .chain = 1000};
inline const Screen<Callback<>> OpenWeddingDocument{
    .path = "Couple/WeddingDocument", .chain = 1002, .layer = 1};
inline const Screen<Callback<>> OpenMyRecInvitation{
    .path = "Couple/MyRecInvitation", .chain = 1002, .layer = 1};
inline const Screen<CouplePage> CPRank{.path = "CoupleRank/CPRank", .chain = 1002, .layer = 1};
inline const Screen<CouplePage> OpenCPRecoder{
    .path = "ui/MarryPanel/MarryRecoderListPanel", .chain = 1002, .layer = 1};
inline const Screen<CouplePage> MyWedding{.path = "Couple/MyWedding", .chain = 1002, .layer = 1};
inline const Screen<CouplePage> OpenLoveTaskPanel{.path = "Couple/LoveTaskPanel", .chain = 1002, .layer = 1};

inline void OpenCPRank(CouplePage = {}) { notBuilt(); }     // asks for the player's own rank first
inline void OpenMyWedding(CouplePage = {}) { notBuilt(); }  // its red dot goes
inline void openGuide(int64_t /*step*/) { notBuilt(); }     // 1 to 6: from the first date to life as a couple

}  // namespace CouplingManager
