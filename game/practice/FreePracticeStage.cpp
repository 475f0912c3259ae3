// The stage behind the views: the heroine and five members play the piece, each their own part.
#include "engine/base/Clock.h"
#include "game/battle/stage/ParadeParticle.h"
#include "game/figure/Rounds.h"
#include "game/master/MUtility.h"
#include "game/master/data/MChara.h"
#include "game/player/Tables.h"
#include "game/practice/FreePractice.h"
#include "game/practice/PracticeDeckDraft.h"
#include "game/practice/views/BaseView.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/ui/BandText.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// From 1; 0 for nobody.
int InstrumentOf(int chara_id) {
  const auto chara = MasterData::Find(&MasterData::mChara, chara_id);
  return chara ? chara->instruments : 0;
}

// The row is the instrument less one and column 0 is the member's own motion; the heroine takes
// column 1 of the first row. The clamp keeps odd values inside the list: instrument 3 gives row 2,
// 0 (nobody found) gives row 0, and a number beyond the list gives the last row.
std::string_view PlayingMotion(int chara_id) {
  const auto& motions = SpineMotion::Body::InstrumentsList;
  if (chara_id == 0) return motions[0][1];  // the heroine faces the others
  return motions[std::clamp<int>(InstrumentOf(chara_id), 1, motions.size()) - 1][0];
}

}  // namespace

Row<MFreePracticeMenu::One> FreePractice::MenuOf(int menuID) {
  return MasterData::Find(&MasterData::mFreePracticeMenu, menuID);
}

Row<MMainQuestBgm::One> FreePractice::MusicOf(int menuID) {
  // An unknown menu leads to a search for music 0 instead of a null access, so callers have just
  // the one result to check.
  const Row<MFreePracticeMenu::One> menu = MenuOf(menuID);
  return MasterData::Find(&MasterData::mMainQuestBgm, menu ? menu->BgmID : 0);
}

Step FreePractice::ReserveWait() {
  while (m_Reserve.Any()) co_await NextFrame();
}

// --- Figures ---

int FreePractice::GetDisplayingNonplayerAvatarID(int deckID, int avatarID) {
  const int chara_id = PracticeDeckDraft::CharaOf(avatarID),
            campaigns = PracticeDeckDraft::CampaignAvatarOf(chara_id);
  // The campaign's costume wins unless the player has cancelled it for this character in this very
  // deck; the same character may look different in another deck.
  return campaigns > 0 && !UserData::Get()->GetIsAvatarForceCanceledInFreePracticeDeck(deckID, chara_id)
             ? campaigns
             : avatarID;
}

std::vector<int> FreePractice::DisplayingActiveDeck() const {
  std::vector<int> deck = _freePracticeData->GetActiveDeck();
  // A short deck is filled up with 0, which stands for an empty place, so the index stays the
  // place on the stage.
  deck.resize(FreePracticeData::SlotCount);
  for (int& avatar_id : deck)
    avatar_id = GetDisplayingNonplayerAvatarID(_freePracticeData->ActiveDeckID, avatar_id);
  return deck;
}

void FreePractice::LoadSpineChara() {
  constexpr float SCALE = 0.2f, INTERVAL_X = 2.56f, OFFSET_X = -6.4f, OFFSET_Y = 0.25f, OFFSET_Z = 1,
                  MIX = 0.2f;
  constexpr float DRAWN_SMALLER = 2.8f;  // what our skeletons need to fill that place
  // Figures that are already there are kept as they are. After a change of the deck,
  // ReleaseSpineArea has to come first, or the old members stay on stage.
  if (!_charaSpineList.empty()) return;
  const float fit = Util::ScreenScaleNormalize().y;
  std::vector<int> avatars = DisplayingActiveDeck();
  // The heroine takes place 0 and pushes the members to 1 to 5; KeepTime and the node names rely
  // on this order.
  avatars.insert(avatars.begin(), UserData::Get()->m_EquipPlayerAvatar());
  for (int place = 0; place < std::ssize(avatars); ++place) {
    BaseSpineUnit unit(_charaLayer);
    unit.Create(avatars[place], place == 0);
    // The figures start fully transparent and are not seen until SetSpineAlpha raises them.
    unit.SpineCtrl->m_Spine->Play(PlayingMotion(unit.CharaID), true, MIX).SetAlpha(0);
    Node& figure = *unit.SpineCtrl->m_Transform;
    figure.SetName(Format("Chara{0}", place));
    // The row is centred: with fit 1, place 0 stands at -6.4 and place 5 at 2.56 * 5 - 6.4 = 6.4.
    figure.SetLocalPosition({fit * (INTERVAL_X * static_cast<float>(place) + OFFSET_X), OFFSET_Y, OFFSET_Z});
    // The root lets the size grow more slowly than the spacing: with fit 1.44 the gaps widen by
    // 1.44 but the figures only by 1.2.
    figure.SetLocalScale(SCALE * DRAWN_SMALLER * std::sqrt(fit));
    // An empty place still gets a figure, only a hidden one, so that list index and place stay the
    // same.
    figure.SetActive(place == 0 || avatars[place] > 0);
    _charaSpineList.push_back(std::move(unit.SpineCtrl));
  }
}

void FreePractice::SetSpineAlpha(float alpha) {
  for (const SpineControl::Pointer& figure : _charaSpineList) figure->m_Spine->SetAlpha(alpha);
}

// --- Scenery ---

Step FreePractice::SetLiveBg() {
  constexpr int DEFAULT_LIVE_BG = 74;
  const auto& stages = OrEmpty(MasterData::Get()->mStoryMCTalkBackGroundConstData);
  const Row<MFreePracticeMenu::One> menu = MenuOf(_freePracticeData->MenuID);
  // A menu without a known background falls back to the default stage, so the id compared below is
  // the one really shown.
  const int id = menu && stages.getElem(menu->LiveBgID) ? menu->LiveBgID : DEFAULT_LIVE_BG;
  const auto stage = stages.getElem(id);
  if (!stage || id == _currentBgID) co_return;
  // The parts are exchanged in the dark. This step does not fade in again; that is left to whoever
  // awaits it.
  if (!Root::Get()->IsFade()) co_await Root::Get()->FadeOut();
  _separateBg->LoadSky(OwnLoader(), m_Reserve, stage->sky_);
  _separateBg->LoadLiveTop(OwnLoader(), m_Reserve, stage->top_);
  _separateBg->LoadLiveBot(OwnLoader(), m_Reserve, stage->bot_);
  co_await ReserveWait();
  // Noted only after the loads are through, so the id names a background that is completely there.
  _currentBgID = id;
}

// --- Music ---

Step FreePractice::LoadHarmonyMake() {
  const Row<MMainQuestBgm::One> music = MusicOf(_freePracticeData->MenuID);
  if (_harmonyMake || !music || music->hms_id < 1) co_return;
  // The member is set before the load is awaited, so PlayHarmonyMake can find the stems and wait
  // for m_IsLoaded. The local pointer keeps them alive if StopHarmonyMake empties the member
  // meanwhile.
  const std::shared_ptr<HarmonyMake> stems = _harmonyMake = std::make_shared<HarmonyMake>();
  co_await stems->LoadFreePractice(music->hms_id);
}

Step FreePractice::PlayHarmonyMake() {
  constexpr float LEAD = 0.2f;  // seconds, for all stems to start on one sample
  constexpr int BASE_PART = 0;
  const std::shared_ptr<HarmonyMake> stems = _harmonyMake;
  // If the music already runs, as when Process gives way to End, the figures are only brought back
  // onto the beat. Without stems the flag is not touched, so a later call can still start them.
  if (!stems || std::exchange(_isPlayingHarmonyMake, true)) co_return KeepTime();
  while (!stems->m_IsLoaded) co_await NextFrame();
  // The base part always plays, and each member adds the part of their instrument. An empty place
  // adds 0, which is the base part again.
  HarmonyMake::Parts parts{BASE_PART};
  for (const int chara_id : _freePracticeData->GetDeckCharaByDeckID(_freePracticeData->ActiveDeckID))
    parts.push_back(InstrumentOf(chara_id));
  // Silence first, then the fade-in, then Play: started in another order, the stems could be heard
  // at full volume for a moment.
  stems->Volume(0);
  stems->FadeInSelect(this, parts, UserData::Get()->config.bgm_volume_rate(), MUSIC_FADE);
  co_await Sound::Get()->FadeOutBgm(MUSIC_FADE);
  stems->Play(LEAD);
  // The stems sound only after the lead, so the figures are timed once it has passed.
  co_await Seconds(LEAD);
  KeepTime();
}

void FreePractice::KeepTime() {
  const Row<MMainQuestBgm::One> music = MusicOf(_freePracticeData->MenuID);
  if (!music || !_harmonyMake) return;
  const float pace = music->Pace();
  // The motion runs at the pace of the music, so the position has to be scaled by it too: at pace
  // 1.25, 8 seconds into the piece are 10 seconds of motion.
  for (int place = 0; place < std::ssize(_charaSpineList); ++place)
    PlayAlong(_charaSpineList[place]->m_Spine->TimeScale(pace), pace * _harmonyMake->Position(), place);
}

// Uses _harmonyMake without a check, so the caller has to make sure that there is one.
Step FreePractice::FadeOutHarmonyMake() {
  _harmonyMake->FadeOut(this, MUSIC_FADE);
  co_await Sound::Get()->ChangeFadeOutBgm(Sound::Address::MYPAGE);
}

Step FreePractice::StopHarmonyMake() {
  if (!_harmonyMake) co_return;
  co_await FadeOutHarmonyMake();
  // Flag and member are cleared together. LoadHarmonyMake does nothing while stems are held, and
  // PlayHarmonyMake only keeps time while the flag is set, so either one left over would keep the
  // next piece from starting.
  _isPlayingHarmonyMake = false;
  std::exchange(_harmonyMake, nullptr)->Release();
}

// --- Effects ---

Step FreePractice::PlayRandomEffect() {
  // Never ends by itself; whoever starts it has to stop it. Each frame takes one branch: drop the
  // effect outside Process and End, forget a finished one, move a living one on, or draw for a new
  // one. So there is one effect at most, and the pauses between them vary.
  for (;; co_await NextFrame()) {
    if (_viewType != ViewType::Process && _viewType != ViewType::End) {
      if (_effect) std::exchange(_effect, nullptr)->Release();
    } else if (_effect && _effect->IsReleased()) {
      _effect = nullptr;
    } else if (_effect) {
      _effect->Update(clock::FrameSeconds(), 1, true);
    } else if (Util::Rand100() == 0) {
      const Row<MMainQuestBgm::One> music = MusicOf(_freePracticeData->MenuID);
      const int attr = music ? music->attr : 1;
      // Without music the first look is used; an attribute other than 1 or 2 gets the third.
      const TemplatePtr& look = attr == 1   ? FinaleAttackAttr1BaseObj
                                : attr == 2 ? FinaleAttackAttr2BaseObj
                                            : FinaleAttackAttr3BaseObj;
      _effect = std::make_unique<ParadeParticle>(Instantiate(look, _effectLayer));
    }
  }
}

Step FreePractice::PlayBandText() {
  constexpr float SPEED = 0.75f;
  // The result is read from _snapshot, which has to be filled before this step starts.
  const bool isGreat = _snapshot.ResultEffect == FreePracticeSnapshot::GREAT_SUCCESS;
  const MUtility& texts = MasterData::Texts();
  const Ref<BandText> band = BandText::Create(_bandTextRectTf);
  // The new band takes over the layer of its parent, so that the same cameras draw both.
  Util::SetLayer(*band->GetNode(), _bandTextRectTf->Layer());
  band->SetText(isGreat ? texts.voluntary_practice_result1() : texts.voluntary_practice_result0());
  Sound::Get()->LoadAndPlaySe(OwnLoader(), isGreat ? Se::PRACTICE_2 : Se::PRACTICE_1, false);
  band->Play(SPEED);
  while (!band->m_IsFinished) co_await NextFrame();
  Util::DestroyGameObject(band->GetNode());
}

}  // namespace game
