/*
 * Both screen functions only call notBuilt(), whatever piece or buttons come in.
 */
#include "core/notBuilt.h"
#include "ui/DeepHolyPanel/DeepHolyMrg.h"

namespace DeepHolyMrg {

void OpenAttrPanel() { notBuilt(); }
void ShowTips(const DeepHolyPiece&, const List<TipsButton>&, bool, bool) { notBuilt(); }

}  // namespace DeepHolyMrg
