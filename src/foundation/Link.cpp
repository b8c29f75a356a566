#include "foundation/Link.h"

namespace kelpo {

void ThrowNullReference() { throw NullReference(); }

}  // namespace kelpo
