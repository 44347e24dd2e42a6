#pragma once
#include <string>

#include "host/Downloads.h"
#include "screens/Screen.h"

// The download of the game's resources in the background, and what the player is given for it.
namespace layer::downloads {

inline constexpr int64_t megabyte = 1024 * 1024;
std::string inMegabytes(int64_t bytes, int64_t decimals);

inline constexpr std::string_view rewardTaken = "HasGetReward";  // an event

inline const Screen<> DownloadConfirmPanel{.path = "ui/DownloadAssetsPanel/DownloadConfirm"};
inline const Screen<> DownloadRewardPanel{.path = "ui/DownloadRewardPreview/DownloadRewardPreview"};

}  // namespace layer::downloads
