#pragma once

#include "sample/server/Calls.h"

namespace sample {

int UnreadNews(const Call& call);

}  // namespace sample
