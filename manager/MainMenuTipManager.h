#pragma once

// The hints on the buttons of the main menu.
namespace MainMenuTipManager {

void setSkillTag(bool shows);
bool skillTag();

// The groups of activities and dungeons: whether anything waits in them that has no button there.
bool CheakActiveBtnRed();
bool CheakFBRed();

}  // namespace MainMenuTipManager
