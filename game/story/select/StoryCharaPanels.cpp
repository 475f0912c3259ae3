/*
 * Opens the two panels that lie over the selection: the question whether it is to be this one, and
 * the profile. Each step calls ShowPanel, which clears m_MainExec, then waits frame by frame until
 * a button writes its answer there or Escape is pressed, and ends with ClosePanel. selectCharaID_
 * must be set beforehand, as the name, the profile and the figure all depend on it. DialogStep
 * leaves its answer in m_MainExec for Drive to test.
 */
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "game/assets/data/MSpineBodyMotion.h"
#include "game/assets/data/MSpineFaceMotion.h"
#include "game/figure/SpineControl.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MSchoolTable.h"
#include "game/story/select/StoryCharaSelect.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

constexpr float CHECK_SIZE = 36, PROFILE_SIZE = 48;  // of the figures
constexpr int BOW = 1, BOW_GIRL = 2, EYES_SHUT = 6;
constexpr int CURTSEYS = 19;         // who has a bow of her own
constexpr int LONGEST_ANSWER = 160;  // frames

// Takes the table as a pointer to a member of MasterData, so one function serves both body and
// face motions. An unknown id gives an empty name.
template <class Table>
std::string MotionName(std::shared_ptr<Table> MasterData::* table, int id) {
  const auto motion = MasterData::Find(table, id);
  return motion ? motion->motionName : std::string();
}

}  // namespace

// Over the header, too: the way back waits until the panel has closed.
Ref<Node> StoryCharaSelect::ShowPanel(const char* name) {
  // The largest depth is read before either camera is moved. If it is 12, the blur gets 12 and the
  // panel 13, so the panel is drawn after the blur and stays sharp.
  const float front = Util::LargestCameraDepth();
  Need<Camera>("Front/BlurCamera")->SetDepth(front);
  Need<Camera>("Front/UICamera")->SetDepth(front + 1);
  Need("Front")->SetActive(true);
  const Ref<Node> panel = Need("Front/Canvas")->Need(name);
  panel->SetActive(true);
  Need<Animator>("Front")->Play("In", 0);
  PlaySe(Se::MENU);
  panel->Need<Animator>("")->Play("In", 0);
  // A value left from before must not be taken for the answer to this panel.
  m_MainExec = MainExec::NONE;
  return panel;
}

Step StoryCharaSelect::ClosePanel(Ref<Node> panel) {
  Need<Animator>("Front")->Play("Out", 0);
  // The panel may be switched off only after its closing animation, which would otherwise be cut
  // short.
  co_await UIHelper::WaitAnimation(panel->Need<Animator>(""), "Out");
  panel->SetActive(false);
  Need("Front")->SetActive(false);
}

// The caller owns the figure and must hold it until the panel has closed; both steps do so with a
// local variable. The layer is taken from the place, so that the figure is drawn together with the
// panel around it.
StoryCharaSelect::Figure StoryCharaSelect::Portrait(Node& panel, float size) const {
  const Ref<Node> place = panel.Need("MiniChara");
  const Figure figure = SpineControl::Create(place, selectCharaID_, 0);
  figure->m_Transform->SetLocalScale(size);
  Util::SetLayer(*figure->m_Transform, place->Layer());
  return figure;
}

// --- Is it to be this one ---

Step StoryCharaSelect::DialogStep() {
  const Ref<Node> panel = ShowPanel("partner_check");
  panel->Need<Label>("txt_Info")
      ->SetText(Format(STR_TABLE::EVEST_CHARASEL_FMT_DECISION(), NameOf(selectCharaID_)));
  panel->Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick([this] { m_MainExec = MainExec::OK; });
  panel->Need<UIOCommonButton>("Btn_Cancel/button_038_normal")->SetOnClick([this] {
    m_MainExec = MainExec::CANCEL;
  });
  const Figure figure = Portrait(*panel, CHECK_SIZE);
  // Only these two values end the wait; anything else that reaches m_MainExec meanwhile is passed
  // over.
  while (m_MainExec != MainExec::OK && m_MainExec != MainExec::CANCEL) {
    co_await NextFrame();
    if (Util::IsPressEscape()) m_MainExec = MainExec::CANCEL;
  }
  // The buttons stay alive during the bow and the closing, and could write another value. The
  // answer is therefore kept here and put back into m_MainExec at the end.
  const MainExec answer = m_MainExec;
  PlaySe(answer == MainExec::OK ? Se::CHOICE : Se::CANCEL);
  if (answer == MainExec::OK) {
    const int bow = selectCharaID_ == CURTSEYS ? BOW_GIRL : BOW;
    figure->m_Spine->Play(MotionName(&MasterData::mSpineBodyMotion, bow), false, 0.2f)
        .SetFace(MotionName(&MasterData::mSpineFaceMotion, EYES_SHUT));
    // The count of frames limits the wait, so a motion that does not report its end cannot keep
    // the panel open.
    for (int frame = 0; frame < LONGEST_ANSWER && !figure->m_Spine->IsPlayEnd(); ++frame)
      co_await NextFrame();
  }
  co_await ClosePanel(panel);
  m_MainExec = answer;
}

// --- Who is it ---

void StoryCharaSelect::FillProfile(Node& panel) const {
  const auto chara = MasterData::Find(&MasterData::mChara, selectCharaID_);
  if (!chara) return;
  const auto write = [&](const char* part, const std::string& text) {
    panel.Need<Label>(part)->SetText(text);
  };
  write("CharaName/txt_charaName", chara->name);
  write("CharaName/txt_charaName_ruby", chara->kana);
  write("CV/txt_CV", "CV." + chara->voice_actor);
  write("region/txt_region", chara->birthplace);
  const auto school = MasterData::Find(&MasterData::mSchoolTable, chara->school_id);
  if (school) write("school/txt_school", school->name);
  const Ref<ImageControl> badge = panel.Need<ImageControl>("bg_school");
  // The school id serves as index of the badge picture. An id below zero or past the last picture
  // shows picture 0.
  const bool isKnown = chara->school_id >= 0 && chara->school_id < badge->GetMaxIndex();
  badge->Change(isKnown ? chara->school_id : 0);
  write("inst/txt_inst", chara->instrument);
  // The last two digits are the day and the two before them the month; higher digits are dropped.
  // So 1225 is written as 12月25日, and 20011225 gives the same.
  write("birthday/txt_birthday", Format("{0}月{1}日", chara->birthday / 100 % 100, chara->birthday % 100));
  write("zodiac/txt_zodiac", chara->zodiac);
  write("blood_type/txt_blood_type", chara->blood_type);
  write("height/txt_height", std::to_string(chara->height) + "cm");
  write("hobby/txt_hobby", chara->hobby);
  write("skill/txt_skill", chara->sp);
}

// This step brings no choice: Drive clears m_MainExec after it and the selection goes on, whether
// the button or Escape closed the panel.
Step StoryCharaSelect::ProfileStep() {
  const Ref<Node> panel = ShowPanel("partner_profile");
  FillProfile(*panel);
  panel->Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick([this] {
    m_MainExec = MainExec::CLOSE;
  });
  const Figure figure = Portrait(*panel, PROFILE_SIZE);
  while (m_MainExec != MainExec::CLOSE && !Util::IsPressEscape()) co_await NextFrame();
  PlaySe(Se::CHOICE);
  co_await ClosePanel(panel);
}

}  // namespace game
