#pragma once

#include "sample/server/Player.h"

namespace sample {

int UnreadNews(const Player& me);

}  // namespace sample
