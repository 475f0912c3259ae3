/*
 * Gives a figure its life on the hub's floor: it waits, then walks, strikes a pose or talks, and
 * waits again. Update moves the drawn figure on and then decides: with no show running Live drives
 * the states, otherwise only the figure with the card of the show performs. Figures keep out of
 * each other's way by reading m_Now and m_Destination of the rest, and a new talk starts only when
 * nobody else is talking, since they share one balloon. Faces and motions are looked up in tables,
 * with a default where nothing is found.
 */
#include "game/deck/hub/SDChara.h"

#include "engine/base/Number.h"
#include "engine/scene/Template.h"
#include "game/assets/data/MSpineBodyMotion.h"
#include "game/assets/data/MSpinePairMotion.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/card/data/MCard.h"
#include "game/deck/hub/HubBalloon.h"
#include "game/home/data/MMyPageCommon.h"
#include "game/home/data/MMyPageSDMessage.h"
#include "game/master/MasterData.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/story/data/MStoryExchangeData.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/Maths.h"
#include "game/util/Objects.h"

namespace game {

namespace {

constexpr float SCALE = 15, GIFT_SCALE = 20, GIFT_MARK_SCALE = 1.17f;
constexpr float STROLL = 70, HURRY = 150;  // units a second
constexpr float MIX = 0.2f, TALK_SECONDS = 5;
// Both ends can be drawn, so of 101 numbers 50 lead to a pose (0 to 49), 10 to a talk (50 to 59)
// and 41 to a walk.
constexpr int ACTS_UP_TO = 49, TALKS_UP_TO = 59;  // of 0 to 100; the rest walks
constexpr int TRIES = 4;
constexpr int OWN_FACE = -1;
constexpr int PAIRED_FACES_FROM = ConstData::Version_1_09_10;

// The tables name faces and motions with the words of the stories.
std::optional<int> NumberOf(const std::string& word) {
  // Has no value when the exchanged word does not read as a number; each caller brings its own
  // default.
  return ReadInt(OrEmpty(MasterData::Get()->mStoryExchangeData).Exchange(word));
}

// Must not be given an empty container, for which the upper bound would be -1. The result refers
// into the container, which has to outlive it.
const auto& AnyOf(const auto& things) {
  return things[Util::RandInt(0, static_cast<int>(things.size()) - 1)];
}

// The motion has the first say: one that is paired with a face brings that face, one that keeps
// its own is left alone, and only then does the face named by the pose count.
int FaceFor(int motion, const MMyPageCommon::One& pose) {
  const MasterData& tables = *MasterData::Get();
  const MSpinePairMotion& pairs = OrEmpty(tables.mSpinePairMotion);
  if (ConstData::ServerVersion >= PAIRED_FACES_FROM && pairs.IsFaceMotion(motion))
    return pairs.Exchange(motion);
  if (OrEmpty(tables.mSpineBodyMotion).IsKeepFaceAnimMotion(motion)) return OWN_FACE;
  return NumberOf(pose.face_id).value_or(OWN_FACE);
}

}  // namespace

SDChara::SDChara(Row<MCardOne> card, int sd_id, int index, Node* floor,
                 std::shared_ptr<SvrAssetManager> loader, bool isGift)
    : card_(std::move(card)), index(index), MyObj(Instantiate(LoadTemplate("Prefab/Hub/Walker"), floor)) {
  MyObj->SetName(Format("Chara_{0}", CardID()));
  mc.SetObject(std::move(loader), MyObj->Need("StoryMiniChara"), 0, 0);
  mc.SetChara(CharaID(), CharaID(), 0, sd_id, StoryMiniChara::MC_DIRECTION_S, 0, 0, true);
  mc.Load(sd_id, isGift ? GIFT_SCALE : SCALE);
  mc.SetDirection(0);
  mc.SetMoveSe("アスファルト");
  if (isGift) {
    particleSys_ =
        Instantiate(LoadTemplate("Prefab/Hub/GiftSparkles"), MyObj)->Need<ParticleSystem>("Particle System");
    // The performer for a gift starts out fully transparent.
    mc.SetAlpha(0);
    const Ref<Node> marks = mc.obj_->Need("CharaBase");  // stay above its head
    marks->SetLocalScale(marks->LocalScale() * GIFT_MARK_SCALE);
  }
  // Comes after the sparkles have been hung on, so that they are there when the layer is set.
  Util::SetLayer(*MyObj, floor->Layer());
  // A random length keeps the figures from all starting at once.
  SetWait(Util::RandFloat(5, 6));
}

SDChara::~SDChara() {
  // Released while the node that it was set up on still exists.
  mc.Release();
  Destroy(MyObj);
}

int SDChara::CardID() const {
  return card_ ? card_->card_id : 0;
}

int SDChara::CharaID() const {
  return card_ ? card_->chara_id : 0;
}

// Without a card it is the player's own avatar. With one, the chosen avatar counts if the table
// knows it, else the figure of the card itself.
int SDChara::FigureOf(const Row<MCardOne>& card, int avatar_id) {
  if (!card) return UserData::Get()->EquipPlayerAvatarSD();
  const auto avatar = MasterData::Find(&MasterData::mNonplayerAvatar, avatar_id);
  return avatar ? avatar->sd_id : card->sd_id;
}

void SDChara::PutOn(Tile tile) {
  // Both are set, so that a figure at rest claims just one tile and gives up a destination it had
  // before.
  m_Now = m_Destination = tile;
  const Vec2 place = HubFloor::GetSDPanelPos(tile);
  mc.SetPos(place.x, place.y);
}

void SDChara::SetWait(float seconds) {
  waitTime_ = seconds;
  state_ = SDState::WAIT;
}

void SDChara::MiniCharaEntry() {
  state_ = SDState::ACTION;
  mc.spine_->m_Spine->Play(SpineMotion::Body::start, false, MIX)
      .SetEyeAnim(false, false)
      .SetFace(SpineMotion::Face::f_default);
  mc.ResetActionFlag();
}

// --- Frame by frame ---

void SDChara::Update(float time, const Hub& hub, bool isEffectChara) {
  mc.Update(time, MIX);
  HubShow& show = hub.show;
  const bool isSpeech = show.EffectOnState == HubShow::SPEAK;
  // Dropped in each frame and set again by Live while the talk lasts, so a figure that a show
  // interrupts does not go on moving its mouth.
  if (!isSpeech) mc.isTalk_ = false;
  if (!show.IsRunning()) return Live(time, hub);
  if (!isSpeech) hub.balloon.Hide();
  if (CardID() != show.EffectCardId) return;
  // A gift is left to the extra figure, even if a walker has the same card. For a cake the
  // comparison picks exactly one of the two: the guest if there is one, else the walker.
  if (show.isGiftSet) {
    if (isEffectChara) UpdateGift(show);
  } else if (isEffectChara == show.isExistBirthdayExtraMC) {
    UpdateCake(time, hub, isEffectChara);
  }
}

void SDChara::Live(float time, const Hub& hub) {
  switch (state_) {
    case SDState::WAIT:
      // Stopped at zero, so that the exact comparison in the next line is sure to be met.
      waitTime_ = std::max(waitTime_ - time, 0.0f);
      if (waitTime_ == 0) ThinkNextAction(hub.walkers);
      break;
    case SDState::WALK:
      if (mc.isMoveFlag_) break;
      // Only on arrival; until then the figure claims both the tile it leaves and the one it goes
      // to.
      m_Now = m_Destination;
      SetWait(Util::RandFloat(1, 5));
      break;
    case SDState::ACTION:
      if (!mc.isActionFlag_) SetWait(Util::RandFloat(1, 3));
      break;
    case SDState::TALK:
      // State and timer stand still while the members are being arranged.
      if (hub.isArranging) return hub.balloon.Hide();
      mc.isTalk_ = true;
      // Say moves on from BEGIN, so the line is chosen once and not in every frame.
      if (LocalStep == TalkStep::BEGIN) Say(PlayRandomVoice(card_), hub.balloon);
      if (HasSpoken(time, hub.balloon)) SetWait(Util::RandFloat(1, 5));
  }
}

void SDChara::ThinkNextAction(const Walkers& walkers) {
  // The first thing that a figure does is to walk; chance decides from the second time on.
  if (!std::exchange(initMove, true)) return SetMove(walkers);
  const int chance = Util::RandInt(0, 100);
  if (chance <= ACTS_UP_TO) return SetAction();
  const bool isQuiet =
      std::ranges::none_of(walkers, [](const auto& other) { return other.second->state_ == SDState::TALK; });
  // A talk that cannot be had, for want of a card or because someone else is talking, turns into a
  // walk.
  if (chance > TALKS_UP_TO || !card_ || !isQuiet) return SetMove(walkers);
  state_ = SDState::TALK;
  LocalStep = TalkStep::BEGIN;
}

// --- Walking ---

bool SDChara::CheckMovablePanel(const Walkers& walkers, Tile tile) {
  // The figure itself is among the walkers, so its own tile counts as taken too.
  return std::ranges::none_of(walkers, [&](const auto& one) {
    return one.second->m_Now == tile || one.second->m_Destination == tile;
  });
}

void SDChara::SetMove(const Walkers& walkers) {
  const std::vector<Tile> ways = HubFloor::Ways(m_Now);
  // The draws are independent and may hit the same tile twice. After four misses the figure
  // strikes a pose, so a crowded floor does not hold up the frame.
  for (int tries = 0; tries < TRIES; ++tries) {
    const Tile target = AnyOf(ways);
    if (!HubFloor::Exists(target) || !CheckMovablePanel(walkers, target)) continue;
    m_Destination = target;
    state_ = SDState::WALK;
    return WalkTo(HubFloor::GetSDPanelPos(target), STROLL);
  }
  SetAction();
}

void SDChara::SetNowMovePos() {
  // Gives up the tile it was heading for, so that others can use it. Being in WALK, it falls back
  // into its usual round through Live on arrival. At 150 a way of 300 units takes 2 seconds, where
  // a stroll would take over 4.
  m_Destination = m_Now;
  state_ = SDState::WALK;
  WalkTo(HubFloor::GetSDPanelPos(m_Now), HURRY);
}

void SDChara::WalkTo(Vec2 place, float speed) {
  mc.SetMove(place.x, place.y, speed, false, StoryMiniChara::MOTION_TYPE_MOVE);
  mc.SetTurn(place);
  mc.SetExpressionFace(OWN_FACE);
}

// --- Doing something ---

void SDChara::Act(int motion_id) {
  mc.SetAction(motion_id, StoryMiniChara::MOTION_TYPE_DEFAULT_STAND, true, false, 0);
}

void SDChara::ShowOwnFace(int face_id) {
  // The flag is set only for a face that is named; OWN_FACE, being negative, leaves it as it was.
  if (face_id >= 0) mc.isFaceDafaultFlag = true;
  mc.SetExpressionFace(face_id);
}

void SDChara::SetAction() {
  state_ = SDState::ACTION;
  const auto poses = OrEmpty(MasterData::Get()->mMyPageCommon)
                         .GetList(CharaID(), CardID(), mc.nowCoordID_, UserData::Get()->PosterId);
  const Row<MMyPageCommon::One> pose = poses.empty() ? nullptr : AnyOf(poses);
  // Without a pose, or with a motion that does not translate into a number, the figure just
  // stands.
  const int motion =
      (pose ? NumberOf(pose->motion_id) : std::nullopt).value_or(StoryMiniChara::MOTION_TYPE_DEFAULT_STAND);
  Act(motion);
  ShowOwnFace(pose ? FaceFor(motion, *pose) : OWN_FACE);
}

// --- Speaking ---

SDChara::Line SDChara::LineOf(const MMyPageSDMessageOne& message) {
  // Zero stands for no face and no motion, and Say passes over both.
  return {message.message, NumberOf(message.face_id).value_or(0), NumberOf(message.motion_id).value_or(0)};
}

SDChara::Line SDChara::PlayRandomVoice(const Row<MCardOne>& card) {
  // Only picks a line; nothing is played here. The messages for this card and poster come first,
  // and the system voices for the hour in Japan step in when there are none.
  const MasterData& tables = *MasterData::Get();
  const int chara = card ? card->chara_id : 0;
  const auto messages =
      OrEmpty(tables.mMyPageSDMessage).GetList(chara, card ? card->card_id : 0, UserData::Get()->PosterId);
  if (!messages.empty()) return LineOf(*AnyOf(messages));
  const auto kinds = HubFloor::VoiceKinds(Util::JapaneseDate().Hour());
  const auto voice = OrEmpty(tables.mSystemVoice).Get(chara, AnyOf(kinds));
  // Without a voice the line is empty, which Say turns into a plain stand.
  return {voice ? voice->ReplaceText() : ""};
}

void SDChara::Say(const Line& line, HubBalloon& balloon) {
  LocalStep = TalkStep::SPEAK;
  // Set for an empty line as well: the figure then stands silent for the five seconds and still
  // counts as talking for the others.
  TalkTimer_ = TALK_SECONDS;
  if (line.text.empty()) {
    mc.SetExpressionFace(StoryMiniChara::FACE_TYPE_DEFAULT);
    Act(StoryMiniChara::MOTION_TYPE_DEFAULT_STAND);
    return balloon.Hide();
  }
  balloon.Show(card_ ? card_->Name() : "", line.text, Vec2(mc.nowPosition_));
  if (line.face_id > 0) mc.SetExpressionFace(line.face_id);
  if (line.motion_id > 0) Act(line.motion_id);
}

// To be called once a frame while speaking, and after isTalk_ has been set, because the last call
// clears it. True comes when the time is up, with face and balloon already put back.
bool SDChara::HasSpoken(float time, HubBalloon& balloon) {
  TalkTimer_ -= time;
  if (TalkTimer_ > 0) return false;
  LocalStep = TalkStep::END;
  mc.isTalk_ = false;
  mc.SetExpressionFace(StoryMiniChara::FACE_TYPE_DEFAULT);
  balloon.Hide();
  return true;
}

}  // namespace game
