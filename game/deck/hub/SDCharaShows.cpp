/*
 * Takes a figure through the thanks for a present, a step at a time. UpdateGift and UpdateCake
 * look at EffectOnState in the shared HubShow, begin a motion, a walk or a speech, and set the
 * state that a later call waits in until the figure is done. Both expect START at the beginning
 * and finish by setting END. The gift is received on the spot; for the cake the figure walks to
 * the front, eats, cheers, speaks and then goes back.
 */
#include "game/deck/hub/SDChara.h"

#include "game/frame/ScreenParts.h"
#include "game/home/data/MMyPageSDMessage.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/player/Tables.h"

namespace game {

namespace {

using Actor = StoryMiniChara;

constexpr int DELIGHT = 10;  // an emotion icon
constexpr int GIFT_TO_DRINK = 7001, GIFT_TO_EAT = 7002;
constexpr float BEFORE_THE_FLOOR = 20;
constexpr float COMING = 150, LEAVING = 200;  // units a second

// In front of everybody else.
Vec2 CakePlace() {
  return {0, HubFloor::GetSDPanelPos({0, HubFloor::SD_PANEL_NUM_Y - 1}).y - BEFORE_THE_FLOOR};
}

// 7002 is eaten. 7001 is drunk whether or not the item table has it, and so is an item the table
// lacks; the rest of the known items get the gift motion.
int MotionFor(int item_id) {
  if (item_id == GIFT_TO_EAT) return Actor::MOTION_TYPE_ONIGIRI;
  const bool isKnown = MasterData::Find(&MasterData::mItem, item_id) != nullptr;
  return item_id == GIFT_TO_DRINK || !isKnown ? Actor::MOTION_TYPE_DRINK : Actor::MOTION_TYPE_GIFT;
}

}  // namespace

void SDChara::Rejoice(int motion_id) {
  mc.SetEmocon(DELIGHT, true);
  Act(motion_id);
  ShowOwnFace(Actor::FACE_TYPE_HAPPY);
}

void SDChara::CalmDown() {
  mc.SetExpressionFace(Actor::FACE_TYPE_DEFAULT);
  mc.EraseEmocon();
}

void SDChara::UpdateGift(HubShow& show) {
  int& state = show.EffectOnState;
  if (state == HubShow::START) {
    mc.SetAlpha(1);
    MiniCharaEntry();
    state = HubShow::ARRIVE;
  } else if (state == HubShow::ARRIVE && mc.spine_->m_Spine->IsPlayEnd()) {
    Rejoice(MotionFor(show.EffectItemId));
    state = HubShow::THANK;
  } else if (state == HubShow::THANK && !mc.isActionFlag_) {
    particleSys_->Play();
    PlaySe(Se::LVUP);
    Act(Actor::MOTION_TYPE_HAPPY);
    state = HubShow::LEAVE;
  } else if (state == HubShow::LEAVE && !mc.isActionFlag_) {
    particleSys_->Stop();
    CalmDown();
    state = HubShow::END;
  }
}

void SDChara::UpdateCake(float time, const Hub& hub, bool isExtra) {
  int& state = hub.show.EffectOnState;
  if (state == HubShow::START) {
    WalkTo(CakePlace(), COMING);
    state = HubShow::ARRIVE;
  } else if (state == HubShow::ARRIVE && !mc.isMoveFlag_) {
    Rejoice(Actor::MOTION_TYPE_CAKE);
    state = HubShow::EAT;
  } else if (state == HubShow::EAT && !mc.isActionFlag_) {
    Act(Actor::MOTION_TYPE_HAPPY);
    state = HubShow::CHEER;
  } else if (state == HubShow::CHEER && !mc.isActionFlag_) {
    CalmDown();
    // SpeakOfCake chooses and says its line only at BEGIN, so a step left from earlier talk would
    // leave the cake without its words.
    LocalStep = TalkStep::BEGIN;
    state = HubShow::SPEAK;
  } else if (state == HubShow::SPEAK) {
    SpeakOfCake(time, hub);
  } else if (state == HubShow::THANK && isExtra) {
    // Only the extra guest walks out, level with the cake, to the x it came in from. A member of
    // the deck falls through to the next branch from THANK and is put back on its tile without a
    // walk.
    WalkTo({hub.show.InitGiftPosX, CakePlace().y}, LEAVING);
    state = HubShow::LEAVE;
  } else if (state == HubShow::THANK || state == HubShow::END ||
             (state == HubShow::LEAVE && !mc.isMoveFlag_)) {
    mc.EraseEmocon();
    if (!isExtra) SetNowMovePos();
    state = HubShow::END;
  }
}

void SDChara::SpeakOfCake(float time, const Hub& hub) {
  mc.isTalk_ = true;
  if (LocalStep == TalkStep::BEGIN) {
    const auto message =
        OrEmpty(MasterData::Get()->mMyPageSDMessage).GetBirthdayMessage(CharaID(), hub.show.GivenCakeNum);
    const Line line = message ? LineOf(*message) : Line();
    Say(line, hub.balloon);
    // With no message for this character and number of cakes the line is empty, and no talking
    // time may be left on the timer.
    if (line.text.empty()) TalkTimer_ = 0;
  }
  if (HasSpoken(time, hub.balloon)) hub.show.EffectOnState = HubShow::THANK;
}

}  // namespace game
