#pragma once

// The settings that the player made on the device.
namespace layer::GameSettingManager {

bool HideNotice();   // no running texts at the top
bool HideFlowers();  // no notices about flowers that players have given

bool RejectStrangerChat();  // the chat shows only what friends write
bool AutoAcceptTeam();      // invitations to a team are accepted by themselves
bool RefuseGuild();         // invitations to a guild are refused by themselves

bool AutomaticResurrection();  // the engine revives the player's figure by itself

enum class Setting { hidesNotices, hidesFlowers, rejectsStrangers, acceptsTeams, refusesGuilds, revives };
void Set(Setting setting, bool on);  // the player has changed a setting

}  // namespace layer::GameSettingManager
