#include "features/rooms/FightRoom.h"

#include "core/notBuilt.h"

FightRoom::FightRoom(Told told) : told_(told) {}

const FightRoom* FightRoom::of(int64_t /*mapAi*/) { return notBuilt(); }
const FightRoom* FightRoom::inviting() { return notBuilt(); }

Found<msg::GS2U_RoomShortInfo> FightRoom::room() const { return notBuilt(); }
bool FightRoom::isReady(int64_t /*playerId*/) const { return notBuilt(); }
SquardManager::Invitation& FightRoom::invitation() const { return notBuilt(); }
void FightRoom::leave() const { notBuilt(); }

void FightRoom::hear(const msg::GS2U_RoomShortInfo& /*news*/) const { notBuilt(); }
void FightRoom::hear(const msg::GS2U_AddRoomPlayer& /*news*/) const { notBuilt(); }
void FightRoom::hear(const msg::GS2U_PlayerQuitRoom& /*news*/) const { notBuilt(); }
void FightRoom::hear(const msg::GS2U_RoomPlayerStateList& /*news*/) const { notBuilt(); }
void FightRoom::hear(const msg::GS2U_KickRoomPlayerResult& /*news*/) const { notBuilt(); }
void FightRoom::hear(const msg::GS2U_DisbandRoom& /*news*/) const { notBuilt(); }
void FightRoom::hear(const msg::GS2U_CreateRoomResult& /*reply*/) const { notBuilt(); }
void FightRoom::hear(const msg::GS2U_JoinRoomResult& /*reply*/) const { notBuilt(); }
