// The chapter's title, the name of a place, and who appears for the first time.
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/master/MasterData.h"
#include "game/master/data/MSchoolTable.h"
#include "game/master/data/MSubjectData.h"
#include "game/player/JumpData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/SubEventParts.h"
#include "game/story/data/MChapterTitle.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/select/StoryCharaSelect.h"
#include "game/ui/UIHelper.h"

namespace game {
namespace {

constexpr float CHAPTER_FADE_TIME = 0.5f;  // seconds
constexpr const char* GRADES[] = {"１年", "２年", "３年"};

template <class Table>
auto RowOf(const Table& table, int id) {
  return table ? table->Get(id) : nullptr;
}

// "school subject grade", as far as it is known.
std::string Affiliation(const MStoryCharaDataOne& chara) {
  const MasterData& master = *MasterData::Get();
  const auto school = RowOf(master.mSchoolTable, chara.school_);
  if (!school) return {};
  std::string text = school->name;
  const auto subject = RowOf(master.mSubjectData, chara.schoolSubject_);
  if (subject) text += " " + subject->name;
  if (chara.schoolGrade_ >= 1 && chara.schoolGrade_ <= 3)
    text.append(subject ? "" : " ").append(GRADES[chara.schoolGrade_ - 1]);
  return text;
}

}  // namespace

SubEvent::Titles::Titles(SubEvent& scene) {
  const Ref<Node> titles = scene.Need("FrontCanvas/EffectSpine");
  chapter = titles->Need<engine::Animator>("StartSpine");
  place = titles->Need<engine::Animator>("LocationName");
  newFace = titles->Need<engine::Animator>("NewFace");
}

// From one alpha to another; without a part it only waits. The reader's pace counts unless it is a true time.
engine::Step SubEvent::FadeTitle(Ref<engine::CanvasGroup> part, float from, float to, float seconds,
                                 bool isHurried) {
  for (float time = 0; time < seconds; time += GetTime(1, isHurried)) {
    if (part) part->SetAlpha(glm::mix(from, to, time / seconds));
    co_await NextFrame();
  }
  if (part) part->SetAlpha(to);
}

engine::Step SubEvent::StartEffect(int title_id) {
  const auto title = RowOf(MasterData::Get()->mChapterTitle, title_id);
  if (title_id < 0 || !title) co_return;
  const std::string address = Format("chapter_{0}", title_id);
  m_SoundSvrAssetMgr->RequestTexture(address);
  while (m_SoundSvrAssetMgr->GetTextureStatus(address) == SeverAsset::Status::REQUESTED) co_await NextFrame();

  const Ref<engine::Animator> chapter = m_Titles->chapter;
  const engine::TexturePtr picture = m_SoundSvrAssetMgr->GetTexture(address);
  chapter->Need<engine::RawImage>("Picture")->SetTexture(picture ? picture : clearTexture_);
  chapter->Need<engine::Label>("CardNameText")->SetText(title->chapter_name1);
  chapter->Need<engine::Label>("TitleText")->SetText(title->chapter_name2);
  chapter->Get<engine::CanvasGroup>()->SetAlpha(1);  // the title before has faded
  chapter->GetNode()->SetActive(true);
  co_await UIHelper::WaitAnimation(chapter, "Show");
  co_await FadeTitle(chapter->Get<engine::CanvasGroup>(), 1, 0, CHAPTER_FADE_TIME, false);
  chapter->GetNode()->SetActive(false);
}

void SubEvent::StartLocationName(std::string_view name) {
  if (name.empty()) return;
  m_Titles->place->Need<engine::Label>("Name/Label")->SetText(std::string(name));
  m_Titles->place->GetNode()->SetActive(true);
  m_Titles->place->Play("Show", 0);
}

engine::Step SubEvent::StartNewFace(int chara_id) {
  const Ref<engine::Animator> card = m_Titles->newFace;
  const Ref<engine::CanvasGroup> all = card->Get<engine::CanvasGroup>();
  const Ref<engine::CanvasGroup> school = card->Need<engine::CanvasGroup>("School");
  const Ref<engine::CanvasGroup> name = card->Need<engine::CanvasGroup>("Name");
  if (const auto chara = RowOf(MasterData::Get()->mStoryCharaData, chara_id)) {
    card->Need<engine::Label>("School/Text")->SetText(Affiliation(*chara));
    card->Need<engine::Label>("Name/Text")
        ->SetText(Format("{0}　{1}", chara->familyName_, chara->firstName_));
    card->Need<engine::Label>("Name/Reading")
        ->SetText(Format("{0}　　{1}", chara->rubyFamilyName_, chara->rubyFirstName_));
    all->SetAlpha(1);
    school->SetAlpha(0);
    name->SetAlpha(0);
    card->GetNode()->SetActive(true);
    card->Play("Show", 0);
  }
  co_await FadeTitle(nullptr, 0, 0, 1, true);
  co_await FadeTitle(school, 0, 1, 0.5f, true);
  co_await FadeTitle(name, 0, 1, 0.5f, true);
  co_await FadeTitle(nullptr, 0, 0, 1, true);
  co_await FadeTitle(all, 1, 0, 0.8f, true);
  card->GetNode()->SetActive(false);
}

// --- Who comes along ---

engine::Step SubEvent::StoryCharaSelectStep(std::string title, std::string info) {
  const std::string flag = Exchange("同行可能フラグ");
  std::vector<int> charas;
  for (const auto& [chara, values] : parent_->conditionData_->tempCharaDict_) {
    const std::string* value = values.Find(flag);
    if (value && *value != "0" && *value != "なし") charas.push_back(chara);
  }
  std::ranges::sort(charas);
  const Ref<StoryCharaSelect> picker = CreateSubScene<StoryCharaSelect>();
  picker->SetData(std::move(title), std::move(info), std::move(charas));
  const JumpData::Mission jump = JumpData::PutAside();
  co_await picker->Drive();
  JumpData::TakeUp(jump);
  selectCharaID_ = picker->selectCharaID_;
  ReleaseSubScene(picker);
}

}  // namespace game
