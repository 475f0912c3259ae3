/*
 * Runs a practice lesson, in which chosen items give a card experience. The buttons leave requests
 * in mainExec_, and PracticeStep checks the conditions before LessonStep sends the items to the
 * server. Animation, gauge and dialogs then play from the reply, while the card and UserData are
 * brought up to date between and after them. The practice panel holds the choice throughout, and
 * PracticeStep resets it at the end.
 */
#include "engine/base/Clock.h"
#include "engine/particles/ParticleSystem.h"
#include "game/card/growth/CardBasePrefab.h"
#include "game/card/growth/CardScene.h"
#include "game/card/growth/PracticeDialog.h"
#include "game/frame/Common.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/player/Tutorial.h"
#include "game/practice/data/MPracticeInfo.h"
#include "game/server/ReplyLists.h"
#include "game/server/calls/CardCalls.h"
#include "game/util/ConstData.h"

namespace game {

using growth::MiniChara;
using growth::Pupil;
namespace Motion = growth::Motion;
namespace TutorialStep = Tutorial::Step;

namespace {

// Compared with eft in the reply and passed to GetExp, and GREAT_SUCCESS is also sent to force the
// result, so the values are tied to the server and the master data.
constexpr int SUCCESS = 1, GREAT_SUCCESS = 2;
constexpr int VOICE_LESSON = 104;

// Somebody on a crutch does not jump.
int CheerOf(int chara_id) {
  return chara_id == VeldSpine::CRUTCH_CHARA ? Motion::START : Motion::CHEER;
}

// The scales that the character plays meanwhile.
std::string LessonSound(int chara_id) {
  // The character's own scl_no comes first, unless it is blank. Otherwise instrument 4 gives
  // SCL_NUM[4] = 7 and so "SCL007". An unknown character, or an instrument such as 14 outside the
  // table, falls back to index 0 and "SCL001".
  constexpr int SCL_NUM[] = {1, 1, 3, 5, 7, 17, 21, 19, 23, 9, 13, 11, 15, 25};  // by instrument
  const Row<MChara::One> chara = MasterData::Get()->mChara->Get(chara_id);
  if (chara && !engine::TrimBlanks(chara->scl_no).empty()) return chara->scl_no;
  const bool isKnown = chara && chara->instruments >= 0 && chara->instruments < std::ssize(SCL_NUM);
  return Format("SCL{0:000}", SCL_NUM[isKnown ? chara->instruments : 0]);
}

DBConnect::GrowCardsSend SendItemSet(const growth::PracticeUi& panel, int card_slot) {
  DBConnect::GrowCardsSend send{
      .baseSlotID = card_slot, .spendMoney = panel.GetItemCost(), .gainExp = panel.GetItemExp()};
  // Kinds with nothing chosen are left out: uses of 2, 0 and 1 send two entries.
  for (int index = 0; index < LessonChoice::KINDS; ++index) {
    if (panel.GetUseNum(index) > 0)
      send.spendItems.push_back({panel.itemDev[index].item_id, panel.GetUseNum(index)});
  }
  return send;
}

PracticeDialog::Values ValuesOf(const HaveCard& card) {
  return {card.Level, card.Melody(), card.Rhythm(), card.Harmony()};
}

}  // namespace

// --- Choosing ---

void CardScene::InitPractice() {
  growth::PracticeUi& panel = cardBasePrefab->practice;
  const int step = UserData::Get()->m_TutorialStep;
  panel.Init(m_Reserve, *m_CardSvrAssetMgr);
  panel.SetItemButton(Request(MainExec::PRACTICE_UPDATE),
                      step == TutorialStep::PRACTICE_SELECT || step == TutorialStep::PRACTICE_RESULT_START);
  // A disabled button sends the same request, so that PracticeStep can tell the player why no
  // lesson starts.
  panel.StartBt->SetOnClick(Request(MainExec::ITEM_USE)).SetOnDisableClick(Request(MainExec::ITEM_USE));
  if (ConstData::AppMode_DebugOn()) panel.StartBt->SetOnHold(Request(MainExec::ITEM_USE_DBG), true, 1);
  panel.Reset->SetOnDisableClick(Request(MainExec::PRACTICE_RESET_ERROR)).SetOnClick([this] {
    cardBasePrefab->practice.ResetStatus();
    mainExec_ = MainExec::PRACTICE_RESET;
  });
  SetPracticeStartButton();
}

bool CardScene::CheckPractice() const {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  // Without a card the chosen items alone decide.
  return cardBasePrefab->practice.isItemUse() && (!card || card->Level < card->MaxLevel());
}

void CardScene::SetPracticeStartButton() {
  cardBasePrefab->practice.SetDisableStartBt(!CheckPractice());
}

void CardScene::UpdatePractice() {
  growth::CardBasePrefab& base = *cardBasePrefab;
  // Call this after any change to the chosen items: the preview, the next level and the start
  // button all follow from them.
  base.leftUi.PreviewLesson(base.practice.GetItemExp());
  base.leftUi.CardThumbnail.NextLvDraw(base.practice.isItemUse());
  ItemSelectEffect(false);
  SetPracticeStartButton();
}

// --- The lesson ---

Step CardScene::PracticeStep(bool forcesEffect) {
  UserData& user = *UserData::Get();
  growth::PracticeUi& panel = cardBasePrefab->practice;
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  const int cost = panel.GetItemCost();
  // The disabled start button leads here too, so the conditions of CheckPractice are tested again
  // one by one, each with its own message.
  if (card && card->Level >= card->MaxLevel()) {
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::PRACTICE_CONTENT_ERROR2());
    co_return;
  }
  if (!panel.isItemUse()) {
    co_await NormalDialogStep(STR_TABLE::PRACTICE_HEADING_ERROR1(), STR_TABLE::PRACTICE_CONTENT_ERROR1());
    co_return;
  }

  // Taps stay blocked from here to the last line, over all the waits between.
  InputMask->SetActive(true);
  // The guided tap has done its work: the step moves on and the lifted button returns to the panel
  // before the lesson starts.
  if (user.m_TutorialStep == TutorialStep::PRACTICE_RESULT_START) {
    user.TutorialNext();
    PutBack();
    tutorialBlack_.SetActive(false);
  }
  co_await NextFrame();
  if (user.money < cost) {
    // An empty item list makes the dialog show its coin window. The chosen items stay chosen, as
    // ResetStatus belongs to the other branch.
    co_await CardSceneCheckDialog({}, cost, false);
  } else {
    PlaySe(Se::CATEGORY_OK);
    SetCommonFilter(true);
    m_Common->SetCommonActive(false);
    panel.IsPlusButton = false;
    if (card) co_await LessonStep(card, forcesEffect);
    // The scene is being left for another one, so there is nothing to restore here.
    if (m_CommonStatus >= 1) co_return;
    panel.ResetStatus();
    setStatus(true);
    UpdatePractice();
    SetCommonFilter(false);
  }
  if (user.m_TutorialStep == TutorialStep::PRACTICE_HOWTO) co_await TutorialStep_PracticeHowTo();
  m_Common->SetCommonActive(true);
  InputMask->SetActive(false);
}

Step CardScene::LessonStep(std::shared_ptr<HaveCard> card, bool forcesEffect) {
  UserData& user = *UserData::Get();
  growth::CardBasePrefab& base = *cardBasePrefab;
  MiniChara &heroine = base.miniCharaZone.leftChara_, &member = base.miniCharaZone.rightChara_;
  setStatus(true);
  base.leftUi.SetDummyStatus(card->Level, card->Level, -1);
  // Has to be read before AddCardExp below, as the result dialog compares the two states.
  const PracticeDialog::Values before = ValuesOf(*card);
  ItemSelectEffect(true);
  member.SetInstrumentsMotion(true);
  heroine.SetMotion(Motion::IDLE);

  DBConnect* connect = DBConnect::Get();
  const DBConnect::GrowCardsSend send = SendItemSet(base.practice, selectPracticeCardSlot_);
  Step call = Tutorial::PracticeCard() ? connect->Tutorial_AddFreeGem(send, Tutorial::CHANNEL_MAIN,
                                                                      TutorialStep::PRE_GACHA_2_STORY)
                                       : connect->GrowCard(send, forcesEffect ? GREAT_SUCCESS : 0);
  // Nothing of the card, the items or the money has been changed yet, so a failed call can simply
  // return.
  if (!co_await GrowthCall(std::move(call))) co_return;
  const PracticeResponseData reply = PracticeResponse(connect->m_ResponseJson);
  const bool isGreat = reply.eft == GREAT_SUCCESS;
  // The gain is worked out here from the experience sent, the result and whether an event is on,
  // and is never below 0.
  const int exp = std::max(0, MasterData::Get()->mPracticeInfo->GetExp(
                                  send.gainExp, isGreat ? GREAT_SUCCESS : SUCCESS, reply.evt != 0));

  const std::string scales = LessonSound(card->chara_id());
  Sound::Get()->LoadAndPlaySe(OwnLoader(), scales, true);
  co_await SuccessStep(isGreat);
  co_await Sound::Get()->FadeOutSe(scales, 1);
  int bf_lv = 0, af_lv = 0;
  // The levels are needed ahead of the gauge, since a rise decides on the blooming effect and the
  // blinking.
  card->ResultAddCardExp(exp, bf_lv, af_lv, card->Level, card->Exp);
  if (af_lv > bf_lv) SetBloomingEffect();
  React(isGreat, af_lv > bf_lv);
  co_await GaugeStep(bf_lv, exp, isGreat);

  if (af_lv > bf_lv) CreateCardLvup();
  PlayVoice(VOICE_LESSON);
  // From here on the card holds its new values, which ValuesOf reads for the result dialog.
  card->AddCardExp(exp, bf_lv, af_lv);
  for (const auto& [id, count] : reply.items) user.SetItem(id, count);
  member.SetMotion(Motion::BOW, false, 1);
  heroine.SetMotion(Motion::BOW_GIRL, false, 1);
  co_await Seconds(1);

  const Ref<PracticeDialog> dialog = CreateSubScene<PracticeDialog>();
  dialog->SetInitResultDialog();
  dialog->SetResultParam(before, ValuesOf(*card));
  co_await DriveSubScene(dialog);
  co_await CashBackStep(reply.returnItems);

  user.AddCharaStatus(card->chara_id(), true);
  user.UpdateCardStatus(*card);
  user.SetMoney(reply.mny);
  m_Common->SetUpdate(true);
  EndBloomingEffect();
  base.miniCharaZone.SetMotion(Motion::IDLE, MiniChara::FACE_DEFAULT, true);
}

CardScene::PracticeResponseData CardScene::PracticeResponse(const JSON2Object& reply) {
  // The values are filled in by position, so this order must match the fields of
  // PracticeResponseData.
  PracticeResponseData data{reply.getInt("mny"), reply.getInt("cdlv"), reply.getInt("cdexp"),
                            reply.getInt("eft"), reply.getInt("evt")};
  for (const JSON2Object& item : ReadObjects(reply, "items"))
    data.items.emplace_back(item.getInt("id"), item.getInt("qty"));
  for (const JSON2Object& item : ReadObjects(reply, "returnitems"))
    data.returnItems.push_back({item.getInt("type"), item.getInt("itid"), item.getInt("itqty")});
  return data;
}

Step CardScene::SuccessStep(bool isGreat) {
  const Ref<ParticleSystem> notes =
      eff_parent->Need<ParticleSystem>(isGreat ? "ef_live_004" : "ef_mc_mark07_0");
  // Together the waits take two seconds before the result is announced, and the notes sound for
  // the middle one.
  co_await Seconds(0.5f);
  notes->GetNode()->SetPosition(cardBasePrefab->miniCharaZone.tapButton_->Position());
  notes->Play();
  co_await Seconds(1);
  notes->Stop();
  co_await Seconds(0.5f);
  co_await EffectAnimPlay(isGreat ? "大成功" : "成功",
                          isGreat ? EffectSEType::PRACTICE2 : EffectSEType::PRACTICE1);
}

void CardScene::React(bool isGreat, bool blinks) {
  growth::MiniCharaZone& zone = cardBasePrefab->miniCharaZone;
  // A great success moves both characters alike; otherwise each has a motion of its own, and only
  // the right one is told to blink.
  if (isGreat) return zone.SetMotion(CheerOf(zone.rightChara_.chara_id), MiniChara::FACE_SMILE, blinks);
  zone.rightChara_.SetMotion(Motion::WIN, false, 0, MiniChara::FACE_SMILE, MiniChara::EMO_NONE, blinks);
  zone.leftChara_.SetMotion(Motion::CLAP, true, 0, MiniChara::FACE_SMILE);
}

// Every frame is reckoned from the level before the lesson; the card itself gets the experience afterwards.
Step CardScene::GaugeStep(int level, int exp, bool isGreat) {
  constexpr float SPEED = 0.5f;
  growth::CardBasePrefab& base = *cardBasePrefab;
  const growth::MiniChara& member = base.miniCharaZone.rightChara_;
  // Must be the motion that React gives to the right character, since IsEndMtn is asked about it
  // below.
  const int motion = isGreat ? CheerOf(member.chara_id) : Motion::WIN;
  int seen = level;
  bool hasRisen = false;
  for (float time = 0;; time = std::min(1.0f, time + clock::FrameSeconds() * SPEED)) {
    // The gauge starts fast and slows down over two seconds. With 100 experience, time 0.5 gives 2
    // * 0.5 - 0.25 = 0.75 and so 75. The last pass takes exp itself, free of rounding.
    const int part = time < 1 ? ToInt((2 * time - time * time) * static_cast<float>(exp)) : exp;
    const int reached = base.leftUi.SetDummyStatus(level, level, part);
    hasRisen = hasRisen || reached > seen;
    seen = reached;
    // A rise is remembered until the current motion has ended. Several levels gained meanwhile
    // give one more cheer, not a motion that keeps restarting.
    if (hasRisen && member.IsEndMtn(motion)) {
      React(isGreat, false);
      hasRisen = false;
    }
    if (time >= 1) co_return;
    co_await NextFrame();
  }
}

void CardScene::CreateCardLvup() {
  LeftSafeAnim->Need<Animator>("Lv/icon_000_txt_levelup")->Play("In", 0);
}

Step CardScene::CashBackStep(RewardListDialog::Rewards items) {
  // Without returned items no dialog appears.
  if (items.empty()) co_return;
  const Ref<RewardListDialog> list = CreateSubScene<RewardListDialog>();
  list->SetTitle(MasterData::Texts().practice_item_cash_back());
  list->SetInfo(MasterData::Texts().practice_item_cash_back_info());
  list->SetRewardList(items);
  co_await DriveSubScene(list);
}

}  // namespace game
