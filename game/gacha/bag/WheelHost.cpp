/*
 * Gives one figure its motions, its facing and its voice lines, the lines being looked up by
 * CharaID. Idling and instruments both go through PlayMotion. SetDirection has to come before
 * PlayInstrumentsMotion, because the facing selects the motion and a later turn does not choose it
 * again.
 */
#include "game/gacha/bag/WheelHost.h"

#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/assets/data/SpineMotion.h"
#include "game/event/data/MBingoMiniCharaVoice.h"
#include "game/figure/VeldSpine.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/util/Objects.h"

namespace game {

namespace {

using namespace SpineMotion;

// The member pointer selects the lookup, so greeting and joy share the rest. A missing table or an
// id of 0 or less means silence.
void PlaySystemVoice(const std::shared_ptr<SvrAssetManager>& loader,
                     int (MBingoMiniCharaVoice::*which)(int) const, int chara_id) {
  const auto& voices = MasterData::Get()->mBingoMiniCharaVoice;
  const int voice_id = voices ? (*voices.*which)(chara_id) : 0;
  if (voice_id > 0) Sound::Get()->LoadAndPlayVoice(loader, Address::SystemVoice(voice_id), false);
}

}  // namespace

WheelHost::WheelHost(engine::Node* parent, int chara_id, int sd_id, int layer)
    : Spine(SpineControl::CreateCostume(parent, chara_id, sd_id)), CharaID(chara_id), SDID(sd_id) {
  Util::SetLayer(*Spine->m_Transform, layer);
}

void WheelHost::PlayMotion(std::string_view body, std::string_view face, bool eyeAnim, bool loop,
                           float mix) const {
  Spine->m_Spine->Play(body, loop, mix).SetFace(face).SetEyeAnim(eyeAnim, false);
}

void WheelHost::PlayIdle() const {
  PlayMotion(Body::idle, Face::f_default, true, true);
}

void WheelHost::PlayInstrumentsMotion() const {
  const Row<MCharaOne> character = MasterData::Find(&MasterData::mChara, CharaID);
  // Instruments count from 1 in the data: 1 becomes index 0, while 0 or an unknown character
  // becomes -1 and leads to idling, as does a number beyond the list.
  const int instrument = character ? character->instruments - 1 : -1;
  if (instrument < 0 || instrument >= std::ssize(Body::InstrumentsList)) return PlayIdle();
  // Each instrument has one motion per facing: index 0 for unturned, 1 for left.
  PlayMotion(Body::InstrumentsList[instrument][isFaceLeft], Face::f_default, true, true);
}

void WheelHost::SetDirection(bool left) {
  isFaceLeft = left;
  Spine->m_Transform->SetLocalAngles({0, left ? 180 : 0, 0});
}

void WheelHost::SayGreeting(const std::shared_ptr<SvrAssetManager>& loader) const {
  PlaySystemVoice(loader, &MBingoMiniCharaVoice::GetRoulette, CharaID);
}

void WheelHost::SayJoy(const std::shared_ptr<SvrAssetManager>& loader) const {
  PlaySystemVoice(loader, &MBingoMiniCharaVoice::GetItem, CharaID);
}

}  // namespace game
