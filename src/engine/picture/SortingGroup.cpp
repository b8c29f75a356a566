#include "engine/picture/SortingGroup.h"

#include "engine/picture/Painter.h"
#include "engine/stage/Stage.h"

namespace kelpo {

void SortingGroup::OnEnable() { Owner().Stage().The<Painter>().Add(*this); }
void SortingGroup::OnDisable() { Owner().Stage().The<Painter>().Remove(*this); }

}  // namespace kelpo
