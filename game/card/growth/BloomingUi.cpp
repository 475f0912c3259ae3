/*
 * Runs the panel on which the number of blooming steps is chosen, and the mascot's watering
 * animation. SetStar stores the card's count and the added steps; ButtonUpdate and isItemUse then
 * answer from these two numbers, so SetStar has to come first. The buttons call functions handed
 * in by the scene, which does the counting and feeds the result back through the setters.
 */
#include "game/card/growth/BloomingUi.h"

#include "engine/particles/ParticleSystem.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIHelper.h"

namespace game::growth {
namespace {

constexpr float FIRST_REPEAT = 0.5f, REPEAT = 0.02f;
enum Petal { OPEN, BUD, NEXT };

}  // namespace

BloomingUi::AwakeItem::AwakeItem(Node& row)
    : obj(&row),
      ItemTex(row.Need<RawImage>("icon_001_devitem")),
      txt_AwakeItem(row.Need<Label>("txt_AwakeItem")),
      txt_NeedNum(row.Need<Label>("txt_NeedNum")),
      txt_ItemNum1(row.Need<Label>("txt_ItemNum_1")),
      txt_ItemAfterNum_1(row.Need<Label>("txt_ItemAfterNum_1")) {}

void BloomingUi::AwakeItem::SetItemNum(int NeedNum, int Num) const {
  txt_NeedNum->SetText(std::to_string(NeedNum));
  // Hands over the held count and the price, in this order, the reverse of this method's own
  // parameters.
  ShowHeld(*txt_ItemNum1, *txt_ItemAfterNum_1, Num, NeedNum);
}

BloomingUi::BloomingUi(Node& tf_)
    : ObjBase(tf_),
      awakeItems{AwakeItem(*tf_.Need("ItemDev_Blooming/AwakeItem")),
                 AwakeItem(*tf_.Need("ItemDev_Blooming/AwakeRareItem"))},
      AwakeBt(tf_.Need<UIOCommonButton>("btn_Awake/button_001_normal")),
      AwakeGrayBt(tf_.Need<UIOCommonButton>("btn_AwakeGray/button_001_normal")),
      NeedBpNum(*tf_.Need("NeedBP")),
      m_Setting(tf_.Need("ItemDev_Blooming/AwakeSetting")),
      btn_plus(m_Setting->Need<UIOCommonButton>("btn_plus/button_034_normal")),
      btn_minus(m_Setting->Need<UIOCommonButton>("btn_minus/button_035_normal")) {}

void BloomingUi::SetBtnPlus(BoolFunc func) {
  m_OnPlus = std::move(func);
  // The handler captures this panel, so the panel must stay at its address once bound. The answer
  // of the function is kept in plus_flag, which the scene passes on to the figures and clears.
  btn_plus->SetOnKeepHold([this] { plus_flag = m_OnPlus(); }, FIRST_REPEAT, REPEAT);
}

void BloomingUi::SetBtnMinus(SimpleFunc func) {
  btn_minus->SetOnKeepHold(std::move(func), FIRST_REPEAT, REPEAT);
}

void BloomingUi::SetStar(int LimitNum, int AddNum) {
  StarBeforeNum = LimitNum;
  StarAddNum = AddNum;
  for (int n = 1; n <= LIMIT_STAR_NUM; ++n) {
    // With LimitNum 2 and AddNum 3, stars 1 and 2 are reached, 3 to 5 are next, and 6 onwards stay
    // buds.
    const bool isReached = n <= LimitNum, isNext = !isReached && n <= LimitNum + AddNum;
    const Ref<Node> star = m_Setting->Need(Format("AwakingStar/icon_00{0}_on", n));
    star->Get<ImageControl>()->Change(isReached ? 0 : 1);
    star->Need("star_001_1")->SetActive(isNext);
    m_Setting->Need<ImageControl>(Format("Flower/Petal{0}", n))
        ->Change(isReached ? OPEN
                 : isNext  ? NEXT
                           : BUD);
  }
}

void BloomingUi::SetReady(bool isReady) {
  // The two buttons share one place in turn: exactly one of them is switched on.
  AwakeBt->GetNode()->SetActive(isReady);
  AwakeGrayBt->GetNode()->SetActive(!isReady);
}

void BloomingUi::ButtonUpdate() {
  // Tests for equality, so it counts on the caller to keep the sum from passing LIMIT_STAR_NUM.
  btn_plus->SetDisable(StarBeforeNum + StarAddNum == LIMIT_STAR_NUM);
  btn_minus->SetDisable(StarAddNum < 1);
}

Step BloomingUi::OpenPetals(int from, int to) {
  constexpr float APART = 0.2f;
  // Held in a local: past its first wait the routine uses just locals and parameters, not the
  // panel's members.
  const Ref<Node> setting = m_Setting;
  setting->Need<ParticleSystem>("Flower/Drift")->Play();
  setting->Need<Animator>("Flower/Heart")->Play("Swell", 0);
  // From 2 to 4 plays numbers 3 and 4, since the node names count from 1.
  for (int n = from + 1; n <= std::min(to, LIMIT_STAR_NUM); ++n) {
    setting->Need<Animator>(Format("AwakingStar/icon_00{0}_on", n))->Play("Star", 0);
    setting->Need<Animator>(Format("Flower/Petal{0}", n))->Play("Petal", 0);
    co_await Seconds(APART);
  }
}

VoskObject::VoskObject(Node& node) : obj(&node), BloomingAnim(node.Need<Animator>("vosk/vosk_front")) {
  BloomingAnim->GetNode()->SetActive(false);
}

Step VoskObject::PlayBloomingEff() {
  // Stays visible when this ends; PlayBloomingEffEnd plays the way out and hides it again.
  BloomingAnim->GetNode()->SetActive(true);
  co_await UIHelper::WaitAnimation(BloomingAnim, "voskDefault");
}

Step VoskObject::PlayBloomingEffEnd() {
  const Ref<Animator> front = BloomingAnim;
  co_await UIHelper::WaitAnimation(front, "voskOut");
  front->GetNode()->SetActive(false);
}

}  // namespace game::growth
