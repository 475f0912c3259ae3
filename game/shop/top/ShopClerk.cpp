/*
 * Runs the clerk's figure, balloon and voice. Load, Move and Say ask IsPresent themselves, so
 * callers need not. Load fetches the figure and the first Move notes where it rests; from then on
 * Update carries the place and opacity of the animated rectangle over to it.
 */
#include "game/shop/top/ShopClerk.h"

#include "game/assets/Sound.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/ui/UIHelper.h"
#include "game/util/Maths.h"

namespace game {
namespace {

constexpr int OpenChara = 1101, CHARA_ID = 20;
constexpr char FIGURE[] = "002001000";
constexpr int GOOD_CUSTOMER = 5000, BEST_CUSTOMER = 10000;  // have paid more than this

}  // namespace

bool ShopClerk::IsPresent() {
  return UserData::Get()->IsClearMap(OpenChara);
}

ShopClerk::ShopClerk(const Node& canvas, std::shared_ptr<SvrAssetManager> loader)
    : m_CharaRect(canvas.Need("CharaRect")),
      MessageObj(canvas.Need("SafeLeftButtom")),
      StoryWuAnim(m_CharaRect->Need<Animator>("WuFade")),
      RightFukidasi(MessageObj->Need<Animator>("CharaLine")),
      MessageText(MessageObj->Need<Label>("CharaLine/txt_CharaLine")) {
  StoryCharacter_.SetGameObject(std::move(loader), m_CharaRect->Need("NewStoryChara"));
  MessageObj->SetActive(false);
}

Step ShopClerk::Load() {
  m_CharaRect->SetActive(IsPresent());
  if (!IsPresent()) co_return;
  co_await StoryCharacter_.LoadWU(FIGURE, 0.0f);
  MessageObj->SetActive(true);
}

void ShopClerk::ListenToTaps() {
  const auto chat = [this] { Say(ShopCommon); };
  MessageObj->Need<UIOCommonButton>("CharaLine/window_024")->SetOnClick(chat);
  m_CharaRect->Need<UIOCommonButton>("CharaButton")->SetOnClick(chat);
}

Step ShopClerk::Move(std::string state) {
  if (!IsPresent()) co_return;
  // Noted once, before the first animation. Read again on a later Move, it would include the shift
  // that Update has added, and the figure would drift.
  if (!m_RestX) m_RestX = StoryCharacter_.GetPos().x;
  // The balloon starts together with the figure, but only the figure's animation is waited for.
  RightFukidasi->Play(state, 0);
  co_await UIHelper::WaitAnimation(StoryWuAnim, state);
}

// The figure colours itself, so it follows an empty rectangle whose depth stands for its opacity.
void ShopClerk::Update() {
  // Stays empty until a Move with the clerk present, so there is nothing to update before.
  if (!m_RestX) return;
  const Vec3 lead = StoryWuAnim->GetNode()->LocalPosition();
  StoryCharacter_.SetPosX(*m_RestX + lead.x);
  StoryCharacter_.SetColorFront(1, 1, 1, Util::Normalize255(lead.z));
  StoryCharacter_.Update();
  StoryCharacter_.SetVoice(Sound::Get()->GetVoiceAudioSource(0));
}

void ShopClerk::Say(const Lines& lines) {
  if (!IsPresent()) return;
  // The list must hold at least one type; for an empty one the range would run from 0 to -1.
  const int type = lines[Util::RandInt(0, static_cast<int>(lines.size()) - 1)];
  const Row<MSystemVoice::One> voice = MasterData::Get()->mSystemVoice->Get(CHARA_ID, type);
  if (voice) Sound::Get()->LoadAndPlayVoice(Root::Get()->m_RootSvrAssetMgr, voice->address(), false);
  // Without a row for the type there is no voice, and the balloon is emptied rather than left with
  // the last line.
  MessageText->SetText(voice ? voice->ReplaceText() : "");
}

void ShopClerk::SetBuyVoice() {
  const int paid = UserData::Get()->paidTotal;
  // A copy, so the additions do not pile up in the shared list. Having paid 7000 adds 169 to the
  // choice, and 12000 adds both 169 and 170; exactly 5000 adds nothing.
  Lines lines = ShopBuy;
  if (paid > GOOD_CUSTOMER) lines.push_back(ShopOtokuisama.front());
  if (paid > BEST_CUSTOMER) lines.push_back(ShopOtokuisama.back());
  Say(lines);
}

}  // namespace game
