#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/FBManager.h"
#include "schema/MarryManager.h"

// Weddings.
namespace MarryManager {

enum State : int64_t { none = 0, cruise = 2, ceremony = 3 };
inline const msg::GS2U_WeddingCeremonyInfo& curWeddingInfo() { return notBuilt(); }
inline int64_t GetCurWeddingState() { return curWeddingInfo().m_state; }
inline bool isSelfLovers() { return notBuilt(); }  // it is the player's own
inline std::string GetMarryStrByType(int64_t /*kind*/) { return notBuilt(); }

// The verdict on an entry may be that guests need an invitation: the player can ask for one.
inline void AutoRequest(const msg::GS2U_RequestEnterMapResult&) { notBuilt(); }

inline void OpenSendInvitePanel(Callback<> /*back*/ = {}) { notBuilt(); }
inline void OpenRequestInvitePanel(Callback<> /*back*/ = {}) { notBuilt(); }
inline void OpenInviteCardPanel(const msg::Invited&, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace MarryManager
