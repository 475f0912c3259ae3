// The whole pictures of the stories: of the main story, of each member and of events.
#include <algorithm>

#include "game/assets/data/Address.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/menu/gallery/GalleryScene.h"
#include "game/story/data/MStoryStillConstData.h"
#include "game/story/data/MStorySubEventData.h"

namespace game {
namespace {

using gallery::AlbumProgress;
using gallery::StillCategory;
using gallery::StillInfo;
using Stills = std::vector<StillInfo>;

// Taking the list by value means the erasing works on a copy. InitStill passes m_StillInfoList
// here three times, and that list has to stay whole because TapStill searches it later. The order
// of the stills that remain is kept.
Stills GetStillList(Stills stills, StillCategory category) {
  std::erase_if(stills, [=](const StillInfo& still) { return still.category() != category; });
  return stills;
}

Stills GetCharaStillList(Stills stills, int chara_id) {
  std::erase_if(stills, [=](const StillInfo& still) { return still.chara_id != chara_id; });
  return stills;
}

// Gives the first number of a section's label; the second is the size of the same list.
int Counted(const Stills& stills, const AlbumProgress& progress) {
  return static_cast<int>(
      std::ranges::count_if(stills, [&](const StillInfo& still) { return still.IsCounted(progress); }));
}

// Empty where the general notice has to do.
std::string HowToUnlock(const StillInfo& still) {
  // The stills of the main story and of the members have no hint of their own.
  if (still.category() != StillCategory::EVENT) return "";
  const auto story = MasterData::Get()->mStorySubEventData->GetEventTypeAndID(still.story_id3);
  if (!story) return "";
  // The bars are replaced after the titles have been filled in, so bars inside a title become line
  // breaks too, not just those of the template.
  return ReplaceAll(Format(MasterData::Texts().still_event(), story->storyMainTitle_, story->storySubTitle_),
                    "|", "\n");
}

}  // namespace

// --- The sections ---

void GalleryScene::InitStill() {
  m_StillExec = PictureExec::NONE;
  // Has to be filled before the sections are made, as they are cut out of it and a tapped cell
  // finds its still in it by id.
  m_StillInfoList = ListStills(*MasterData::Get()->mStoryStillConstData, PROGRESS);
  m_GalleryStill.Clear();
  CreateStillSection(STR_TABLE::GALL_LAVEL_MAIN(), GetStillList(m_StillInfoList, StillCategory::MAIN));
  CreateCharaSections(GetStillList(m_StillInfoList, StillCategory::CHARA));
  // The main story and the members keep their headings even without stills; events get one only if
  // there are some.
  if (const Stills events = GetStillList(m_StillInfoList, StillCategory::EVENT); !events.empty())
    CreateStillSection(MasterData::Texts().EVENT(), events);
  m_GalleryStill.ScrollToTop();
  BindListButtons(m_GalleryStill, m_StillExec);
}

void GalleryScene::CreateStillSection(const std::string& title, const Stills& stills) {
  m_GalleryStill.AddLabel(title, Counted(stills, PROGRESS), static_cast<int>(stills.size()));
  SetStillThumb(stills);
}

// Guests get no section, but their stills belong to the total.
void GalleryScene::CreateCharaSections(const Stills& stills) {
  std::vector<Row<MChara::One>> members = MasterData::Get()->mChara->GetSortIDList();
  // The clamp stops the resize from adding empty rows, which the next line would dereference, and
  // from taking a negative size: with 12 rows, a limit of 20 keeps 12 and a limit of -1 keeps
  // none. The cut comes before the filter, so the limit counts sorted rows and not opened members.
  members.resize(std::clamp(MasterData::Texts().main_chara_id_limit(), 0, static_cast<int>(members.size())));
  std::erase_if(members, [](const auto& member) { return !IsDetailOpenChara(member->chara_id); });

  // The count sums the listed members, while the size covers every still passed in. Two members
  // with 3 of 5 and 1 of 4, plus 2 stills of a guest, give 4 and 11.
  int count = 0;
  for (const auto& member : members) count += Counted(GetCharaStillList(stills, member->chara_id), PROGRESS);
  m_GalleryStill.AddLabel(STR_TABLE::GALL_LAVEL_CHARA(), count, static_cast<int>(stills.size()));
  for (const auto& member : members) {
    const Stills own = GetCharaStillList(stills, member->chara_id);
    m_GalleryStill.AddCharaLabel(member->name, Counted(own, PROGRESS), static_cast<int>(own.size()));
    SetStillThumb(own);
  }
}

// Cells and stills are walked in step, which relies on AddCells giving no more cells than it was
// asked for.
void GalleryScene::SetStillThumb(const Stills& stills) {
  auto still = stills.begin();
  for (const gallery::NodeStillOne& cell : m_GalleryStill.AddCells(static_cast<int>(stills.size()))) {
    // A locked still keeps its lock, and its thumbnail is not loaded.
    if (still->IsUnlocked(PROGRESS)) {
      cell.icon_lock->SetActive(false);
      LoadAddressableTexture(OwnLoader(), cell.icon_still, Address::StoryStillThumb(still->image_id));
    }
    // The handler keeps the id and not a reference, because the list passed in may be a temporary
    // one that is gone by the time of the tap.
    cell.Button->SetOnClick([this, id = still->still_id] { TapStill(id); });
    ++still;
  }
}

// --- Commands ---

void GalleryScene::TapStill(int still_id) {
  // A tap is dropped while a command is pending or running, since it would replace m_SelectedStill
  // under StillStep.
  if (m_StillExec != PictureExec::NONE) return;
  PlaySe(Se::CATEGORY_OK);
  // The result is dereferenced without a check: the id must be in m_StillInfoList, which holds
  // because the cells are made from parts of that list.
  m_SelectedStill = *std::ranges::find(m_StillInfoList, still_id, &StillInfo::still_id);
  m_StillExec = m_SelectedStill.IsUnlocked(PROGRESS) ? PictureExec::SHOW : PictureExec::DIALOG_GET;
}

Step GalleryScene::StillStep() {
  if (m_StillExec == PictureExec::SHOW) co_await ShowStill();
  if (m_StillExec == PictureExec::DIALOG_GET)
    co_await UnreleaseDialogStep(STR_TABLE::GALL_HEADING_UNRL_STILL(), HowToUnlock(m_SelectedStill));
  if (m_StillExec == PictureExec::DIALOG_INP) co_await UnimplementDialogStep();
  // Reset only after the picture or dialog has closed; this is what lets TapStill take the next
  // tap.
  m_StillExec = PictureExec::NONE;
}

// Each tap shows the next variant, and the one after the last closes.
Step GalleryScene::ShowStill() {
  const std::vector<int> variants = m_SelectedStill.UnlockedDiffs(PROGRESS);
  // The variants form a queue behind the base picture, which is loaded first. With variants 501
  // and 502, the first tap shows 501, the second 502, and the third closes.
  ShowDiffList.assign(variants.begin(), variants.end());
  m_Zoom.SetActive(true);
  m_ShowExec = ShowExec::NONE;
  LoadAddressableTexture(OwnLoader(), m_Zoom.BgImage, Address::StoryStill(m_SelectedStill.image_id));
  // The frame wait sits in the loop header so that it also runs after the continue.
  for (ShowExec exec; (exec = TakeShowExec()) != ShowExec::OK; co_await NextFrame()) {
    if (exec != ShowExec::CHANGE) continue;
    PlaySe(Se::CATEGORY_OK);
    // Reading the front needs a queue that is not empty, so CHANGE may come only while variants
    // are left.
    LoadAddressableTexture(OwnLoader(), m_Zoom.BgImage, Address::StoryStill(ShowDiffList.front()));
    ShowDiffList.pop_front();
  }
  PlaySe(Se::CANCEL);
  ShowDiffList.clear();
  ClearPicture(m_Zoom.BgImage);
  m_Zoom.SetActive(false);
}

}  // namespace game
