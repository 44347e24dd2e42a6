#pragma once
#include "features/chat/NewChatManager.h"
#include "host/Node.h"
#include "host/Texts.h"
#include "schema/GuildStationManager.h"

// A line of those who hurt the boss most.
inline void drawRanked(Node row, const msg::CampRanked& one) {
  row.child("Rank").setText(one.m_rank);
  row.child("Name").setText(NewChatManager::safe(one.m_name));
  row.child("Damage").setText(ScriptCallHost::GetNumberString(one.m_damage));
}
