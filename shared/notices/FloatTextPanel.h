#pragma once
#include "config/UISceneChainDef.h"
#include "screens/Screen.h"
#include "shared/notices/NoticeQueue.h"

// Short texts that rise one after the other from a place of the caller's choice.
namespace Prefabs {

struct FloatText {
  std::string content;
  double endY = 0;  // how high it rises
  int64_t frameCount = 30;
};
inline NoticeQueue<FloatText> FloatTextData;
inline const Screen<Vector3> FloatTextPanel{
    .path = "ui/Common/FloatTextPanel", .chain = UISceneChainDef::CommonFightMsgChain, .layer = 1};

}  // namespace Prefabs
