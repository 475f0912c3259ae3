#pragma once

#include "sample/server/Calls.h"

namespace sample {

int UnreadNews(const Call& call);
void ForgetEventNews(Player& me);  // the other pages say what she has read

}  // namespace sample
