#pragma once
#include <cstdint>

#include "core/handler.h"
#include "core/notBuilt.h"
#include "host/Callback.h"

// The daily screens: what there is to do each day, and what was missed.
namespace DailyTaskMainManager {

enum PanelEnum : int64_t { asLeft, DailyTask, RetrieveResources };
// Also the way back of whoever leaves them.
inline void OpenPanel(const Callback<>& /*back*/ = {}, int64_t /*tab*/ = asLeft) { notBuilt(); }
inline void ClosePanel() { notBuilt(); }  // and their leave
inline bool CheckRedPoint() { return notBuilt(); }

// The red dot of a tab may have changed; the event names it.
inline constexpr std::string_view redPointChanged = "UpdataDalyTaskAllRed";
inline void redPointMayChange(PanelEnum tab) { iochandler::onmsg(redPointChanged, int64_t{tab}); }

}  // namespace DailyTaskMainManager
