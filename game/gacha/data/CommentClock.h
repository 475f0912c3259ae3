// The time of the sentence that a new card of the highest rarity says before it shows: how large it stands,
// how misted its glass is, and when it is over.
#pragma once

namespace game {

struct CommentClock {
  static constexpr float MOVIETIME_SMOKE_IN = 0.5f, MOVIETIME_VOICE_START = 1, MOVIETIME_SMOKE_OUT = 0.9f,
                         MOVIETIME_VOICEEND_WAIT = 1.5f, MOVIETIME_COMMENT_FADEIN = 2,
                         MOVIETIME_COMMENT_FADEOUT = 1.5f, MOVIETIME_COMMENTEND_MIN = 5,
                         MOVIETIME_COMMENTEND_MAX = 13.5f;
  static constexpr float MOVIECOMMENT_SCALE_START = 0.9f, MOVIECOMMENT_SCALE_MIDDLE = 1,
                         MOVIECOMMENT_SCALE_UP = 0.1f;

  float time = 0;
  float wait = 0;  // since the voice has ended and the sentence has stood long enough
  float scale = MOVIECOMMENT_SCALE_START;

  static constexpr float GetCommentScale(float scale, float time) {
    constexpr float CREEP = 0.0001f;  // a frame
    if (time < MOVIETIME_COMMENTEND_MIN)
      return MOVIECOMMENT_SCALE_START + MOVIECOMMENT_SCALE_UP * time / MOVIETIME_COMMENTEND_MIN;
    if (time >= MOVIETIME_COMMENTEND_MAX) return scale + CREEP;
    return MOVIECOMMENT_SCALE_MIDDLE + MOVIECOMMENT_SCALE_UP * (time - MOVIETIME_COMMENTEND_MIN) /
                                           (MOVIETIME_COMMENTEND_MAX - MOVIETIME_COMMENTEND_MIN);
  }
  // The glass clears at first and clouds again at the end.
  static constexpr float GetFactorRate(float updatetime, float waittime) {
    if (updatetime < MOVIETIME_COMMENT_FADEIN) return 1 - updatetime / MOVIETIME_COMMENT_FADEIN;
    return waittime > 0 ? waittime / MOVIETIME_COMMENT_FADEOUT : 0;
  }

  void Grow() { scale = GetCommentScale(scale, time); }
  void Pass(float seconds, bool hasSpoken) {
    if (hasSpoken && time >= MOVIETIME_COMMENTEND_MIN - MOVIETIME_VOICEEND_WAIT) wait += seconds;
    time += seconds;
  }
  bool IsOver() const { return wait >= MOVIETIME_VOICEEND_WAIT; }
};

}  // namespace game
