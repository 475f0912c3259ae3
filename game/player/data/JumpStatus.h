// Where a screen asks to go when it ends.
#pragma once

namespace game {

struct JumpStatus {
  static constexpr int NONE = 0, JUMP_STORY = 1, JUMP_CARD = 2, JUMP_GACHA = 3, JUMP_MENU = 4,
                       JUMP_MISSION = 5, JUMP_PRESENTBOX = 6, JUMP_NEWS = 7, JUMP_USER = 8, JUMP_WORK = 9,
                       JUMP_CHARA = 10, JUMP_QUEST = 11, JUMP_DEBUG = 12, JUMP_MYPAGESETTING = 13,
                       JUMP_SHOPTOP = 14, JUMP_DIASHOP = 15, JUMP_MYPAGE = 99;
};

}  // namespace game
