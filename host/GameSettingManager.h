#pragma once

// The settings that the player made on the device.
namespace GameSettingManager {

bool HideNotice();   // no marquee
bool HideFlowers();  // no notices of flowers that others gave

}  // namespace GameSettingManager
