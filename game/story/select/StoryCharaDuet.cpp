/*
 * Runs the event for two on the selection screen: SetDuetData stores the event in duetOne, and
 * with that set Drive calls StartDuet instead of building the plain list. StartDuet loads the
 * background, asks the server how far everybody has come and makes the figures in the same order,
 * so a place in nodeOneList_ and the same place in charaIDDict_ mean one character. A tap leads to
 * SelectItemStep, which offers the last story to read or passes on to GiveStep for presents. After
 * new stories GiveStep asks the server again and poses the figures anew.
 */
#include "engine/base/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/assets/data/MSpineBodyMotion.h"
#include "game/character/CharaGiftDialog.h"
#include "game/event/data/MEventDuet.h"
#include "game/event/data/MEventDuetStory.h"
#include "game/figure/SpineControl.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/server/ReplyLists.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/select/StoryCharaSelect.h"
#include "game/story/stage/StoryBg.h"
#include "game/ui/UIOCommonButton.h"

namespace game {
namespace {

using namespace SpineMotion;

constexpr int WAVE = 22;             // the only motion that goes on until it is ended
constexpr float MOTION_TIME = 3;     // seconds, for all who have read everything
constexpr float FIGURE_FADE = 0.1f;  // seconds
constexpr int ERROR_HEIGHT = 300;

std::string MotionName(int motion) {
  return MasterData::Get()->mSpineBodyMotion->GetMotionName(motion);
}

}  // namespace

// Has to run before Drive. duetOne and infoStr_ are stored first because the lines below read
// them: ShowWords takes its text from infoStr_, and both loops take the item ids from duetOne. The
// event must name at least two items, one for each of the fixed places Item_1 and Item_2.
void StoryCharaSelect::SetDuetData(std::string title, std::string info, Row<MEventDuetOne> duet) {
  duetOne = std::move(duet);
  infoStr_ = std::move(info);
  ShowWords(title);
  const Ref<Node> items = Need("UICanvas/Window/Item");
  items->SetActive(true);
  for (int i = 0; i < 2; ++i) {
    const Ref<Node> item = items->Need(Format("Item_{0}", i + 1));
    item->Need<Label>("txt_Have")->SetText(MasterData::Texts().common_have());
    LoadAddressableItemIcon(svrAssetManager_, item->Need<RawImage>("item"),
                            duetOne->duet_item_list[static_cast<std::size_t>(i)]);
  }
  UpdateItemNum();
}

// The counts come from UserData and not from the server, so whoever changes the player's items
// must write them there before calling this.
void StoryCharaSelect::UpdateItemNum() {
  for (int i = 0; i < 2; ++i) {
    const int count = UserData::Get()->HaveItemNum(duetOne->duet_item_list[static_cast<std::size_t>(i)]);
    Need<Label>(Format("UICanvas/Window/Item/Item_{0}/txt_Num", i + 1))->SetText(std::to_string(count));
  }
}

// --- How far everybody is ---

Step StoryCharaSelect::UpdateCharaDict() {
  const JSON2Object reply = co_await Checked(DBConnect::Get()->GetDuetCharaList(duetOne->event_id));
  // Cleared only after the reply has come, so the former states stay readable while the request is
  // under way. Entries keep the order of the reply, which later decides who stands where.
  charaIDDict_.Clear();
  for (const JSON2Object& chara : ReadObjects(reply, "charas")) {
    const int id = chara.getInt("id");
    charaIDDict_.PutIfAbsent(id, {chara.getInt("state"), MEventDuet::GetSpineMotion(*duetOne, id)});
  }
}

// The last story is the first in the character's list whose last_episode is above zero. The result
// is null when no story is marked so, and callers have to test for that.
Row<MEventDuetStoryOne> StoryCharaSelect::LastStory(int chara_id) const {
  for (const auto& story :
       OrEmpty(MasterData::Get()->mEventDuetStory).GetCharaStoryList(duetOne->event_id, chara_id)) {
    if (story->last_episode > 0) return story;
  }
  return nullptr;
}

// Compares for equality: if the last story is episode 5, state 5 counts as finished and state 4
// does not. A character without a last story never counts as finished.
bool StoryCharaSelect::HasToldAll(int chara_id, int state) const {
  const auto last = LastStory(chara_id);
  return last && last->episode == state;
}

// The further somebody has come, the higher up. Places follow the server's list.
void StoryCharaSelect::Stand(std::size_t place, bool isMoving) {
  static constexpr std::array HEIGHTS{21, 50, 77};
  const auto& [chara_id, partner] = charaIDDict_.At(place);
  // States beyond 2 share the top step. Measured from the middle height of 50, state 0 stands at
  // -29, state 1 at 0, and state 2 or more at 27.
  const auto height = static_cast<std::size_t>(std::clamp(partner.state, 0, 2));
  nodeOneList_[place].one->SetLocalY(static_cast<float>(HEIGHTS[height] - HEIGHTS[1]));
  VeldSpine& figure = *nodeOneList_[place].figure->m_Spine;
  figure.Play(Body::idle, true, 0).SetEyeAnim(false, true);
  // A time scale of 0 holds the idle motion still, and 1 lets it run. Anyone with at least one
  // episode read smiles.
  figure.SetFace(partner.state > 0 ? Face::egao : Face::f_default).TimeScale(isMoving ? 1.0f : 0.0f);
  figure.SetShadowActive(false);
}

void StoryCharaSelect::UpdateCharaPosition(bool isMoving) {
  // The dictionary is filled anew after presents while the figures stay, so the shorter of the two
  // bounds the loop.
  const std::size_t count = std::min(nodeOneList_.size(), charaIDDict_.Count());
  for (std::size_t place = 0; place < count; ++place) Stand(place, isMoving);
}

// --- The screen opens ---

Step StoryCharaSelect::StartDuet() {
  const int help = duetOne->duet_tutorial;
  const Ref<UIOCommonButton> button =
      Need<UIOCommonButton>("UICanvas/Window/Btn_HowtoPlay/button_042_normal");
  button->GetNode()->Parent()->SetActive(help > 0);
  button->SetOnClick([this] { m_MainExec = MainExec::HOW_TO_PLAY; });
  const auto& places = MasterData::Get()->mStoryTalkBackGroundConstData;
  const Ref<StoryBg> place = Need<StoryBg>("UICanvas/StoryBG");
  // An image id that belongs to a known place is loaded by that place's key; any other id is
  // loaded as a plain picture.
  if (const auto key = places->GetKeyFromImageId(duetOne->duet_background))
    co_await place->Load(svrAssetManager_, *key, StoryBg::SEASON_SPAU);
  else
    co_await place->LoadPicture(svrAssetManager_, duetOne->duet_background);
  // With no picture the background node is switched off.
  place->GetNode()->SetActive(place->HasPicture());

  // The order matters: the dictionary gives the list of characters, CreateScroll makes a figure
  // for each in that order, and only then can UpdateCharaPosition set their heights. They stand
  // still while the screen fades in, since CharaMotionStep decides who moves first.
  co_await UpdateCharaDict();
  std::vector<int> charas;
  for (const auto& [chara_id, partner] : charaIDDict_) charas.push_back(chara_id);
  CreateScroll(charas, 3);
  UpdateCharaPosition(false);
  Need<Animator>("UICanvas")->Play("In", 0);
  co_await Root::Get()->FadeIn();
  co_await CharaMotionStep();

  int& step = UserData::Get()->m_OneTimeDuetEventStep;
  // The guide is skipped when the event has none, when the player has already been through it, or
  // when the player went back during the opening motions.
  if (help < 1 || step == Tutorial::OneTimeStep::END || m_MainExec == MainExec::BACK) co_return;
  co_await HowToPlayStep(help);
  co_await SetTutorialStep(Tutorial::DUET_EVENT, UserData::CheckOneTimeTutorialNext(step));
}

// Those who have told everything begin; the others stand still until that is over, or the player goes on.
Step StoryCharaSelect::CharaMotionStep() {
  // Places are collected rather than ids, as both lists are read by place below.
  std::vector<std::size_t> finished;
  for (std::size_t place = 0; place < nodeOneList_.size(); ++place) {
    const auto& [chara_id, partner] = charaIDDict_.At(place);
    if (HasToldAll(chara_id, partner.state)) finished.push_back(place);
  }
  // If nobody has finished, there is no pause and all start to move at once.
  if (!finished.empty()) {
    co_await Seconds(0.5f);
    for (const std::size_t place : finished) {
      const int motion = charaIDDict_.At(place).second.motion;
      nodeOneList_[place]
          .figure->m_Spine->Play(MotionName(motion), motion == WAVE, 0.2f)
          .SetFace(Face::egao)
          .TimeScale(1);
    }
    // Drive's own loop has not begun yet, so the way back must be asked for here. A tap on a
    // figure also ends the wait; its value stays in m_MainExec, and Drive serves it afterwards.
    for (float time = 0; time <= MOTION_TIME && m_MainExec == MainExec::NONE; time += clock::FrameSeconds()) {
      if (IsBack()) m_MainExec = MainExec::BACK;
      co_await NextFrame();
    }
  }
  // Puts everyone into the idle motion, including those who were still waving or dancing.
  UpdateCharaPosition(true);
}

// --- A present ---

Step StoryCharaSelect::SelectItemStep() {
  const Partner partner = charaIDDict_.Get(selectCharaID_);
  if (!LastStory(selectCharaID_)) co_return;
  if (HasToldAll(selectCharaID_, partner.state)) {
    const MUtility& texts = MasterData::Texts();
    // CANCEL is set before the question, so only the callback for yes can turn it into STORY.
    // Drive leaves the screen on STORY and goes on with the selection on CANCEL.
    m_StoryExec = StoryExec::CANCEL;
    co_await YesNoDialogStep(
        {texts.common_confirmation(),
         std::string_view(Format(texts.duet_confirmation(), duetOne->duet_item_name))},
        [this] { m_StoryExec = StoryExec::STORY; }, texts.duet_story(), STR_TABLE::SYS_TXT_CANCEL());
    co_return;
  }
  // The two counts are added, so one item of either kind is enough: 0 and 3 open the gift dialog,
  // 0 and 0 bring the error message.
  int held = 0;
  for (const int item_id : duetOne->duet_item_list) held += UserData::Get()->HaveItemNum(item_id);
  if (held > 0) co_return co_await GiveStep(partner.state);
  co_await SimpleDialogStep(STR_TABLE::GIFT_HEADING_ERROR1(), {STR_TABLE::GIFT_CONTENT_ERROR1()},
                            DialogType::NORMAL, ERROR_HEIGHT);
}

Step StoryCharaSelect::GiveStep(int state) {
  const Ref<CharaGiftDialog> dialog = CreateSubScene<CharaGiftDialog>();
  dialog->SetDuetChara(selectCharaID_, state);
  dialog->gIFTDIALOG_TYPE = CharaGiftDialog::GIFTDIALOG_TYPE::ITEM_SELECT;
  dialog->SetMode(CharaGiftDialog::GiftDialogMode::DUET);
  co_await dialog->Drive();
  // Both results are copied out before the dialog is released, as it may not be read after that.
  const auto stories = dialog->unlock_stories;
  const auto items = dialog->use_items;
  ReleaseSubScene(dialog);
  // UserData has to be up to date before UpdateItemNum, which reads the counts from there.
  for (const auto& [item_id, count] : items) UserData::Get()->SetItem(item_id, count);
  UpdateItemNum();
  // Without a new story nobody's state needs asking for, and the figures stay as they are.
  if (stories.IsEmpty()) co_return;

  co_await FadeCharaSpine(1, 0);
  for (const auto& [type, ids] : stories) {
    for (const int id : ids) co_await StoryStep(type, id);
  }
  // This happens while the figures are at alpha 0, so nobody is seen jumping to a new height. They
  // fade in standing still, the chosen one shows its motion if it has now finished, and then all
  // move again.
  co_await UpdateCharaDict();
  UpdateCharaPosition(false);
  Root::Get()->FadeActive(false);
  co_await FadeCharaSpine(0, 1);
  co_await PlaySpineChara(selectCharaID_);
  UpdateCharaPosition(true);
}

// Does nothing, and takes no time, for a character who has not read everything.
Step StoryCharaSelect::PlaySpineChara(int chara_id) {
  for (std::size_t place = 0; place < std::min(nodeOneList_.size(), charaIDDict_.Count()); ++place) {
    const auto [id, partner] = charaIDDict_.At(place);
    if (id != chara_id || !HasToldAll(id, partner.state)) continue;
    // A shared pointer of its own keeps the figure alive across the waits below.
    const Figure figure = nodeOneList_[place].figure;
    const bool isLoop = partner.motion == WAVE;
    co_await Seconds(0.3f);
    figure->m_Spine->Play(MotionName(partner.motion), isLoop, 0.2f).SetFace(Face::egao).TimeScale(1);
    // WAVE is looped and would never report its end, so it gets a fixed two seconds. Other motions
    // are waited for until they have played through.
    if (isLoop)
      co_await Seconds(2);
    else
      co_await Until([figure] { return figure->m_Spine->IsPlayEnd(); });
    co_await Seconds(0.5f);
  }
}

Step StoryCharaSelect::FadeCharaSpine(float from, float to) {
  const Ref<CanvasGroup> group = Need<CanvasGroup>("UICanvas/Window/FixScroll");
  for (float time = 0;; time += clock::FrameSeconds()) {
    // The share of time is capped at 1, so the last round sets exactly the target even if a frame
    // ran long. Going from 1 to 0, the alpha is 0.5 after 0.05 seconds.
    const float alpha = from + (to - from) * std::min(time / FIGURE_FADE, 1.0f);
    for (const One& one : nodeOneList_) one.figure->m_Spine->SetAlpha(alpha);
    group->SetAlpha(alpha);
    if (time >= FIGURE_FADE) co_return;
    co_await NextFrame();
  }
}

}  // namespace game
