// Fetches what a story shows and says, before its first line. A list for each division of stories, which is
// itself published, names it.
#include "game/story/StoryMaterials.h"

#include <algorithm>

#include "game/assets/FileName.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/figure/SpineControl.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/script/ConditionData.h"

namespace game {
namespace {

using Status = ServerAssetManager::RequestStatus;
using Lines = std::vector<std::string>;

constexpr int MOST_TRIES = 3;
constexpr float PAUSE = 0.1f;
constexpr int LAST_OPENING_STEP = Tutorial::Step::STORY_3;  // until then no other screen fetches anything

// Keeps the sequence in which lines first came. The search is linear, which suits lists as short
// as those of one story.
void AddOnce(Lines& lines, std::string line) {
  if (std::ranges::find(lines, line) == lines.end()) lines.push_back(std::move(line));
}

// Starts with three labels that are asked for whatever the story, then adds those of its
// materials. Several lines may share a label, and some have none, so repeats and empty ones are
// dropped.
Lines LabelsOf(const MStoryMaterialData& materials) {
  Lines labels = {"story_basic_effect_all", Address::Label::TutorialMiniChara, Address::Label::TutorialStory};
  for (const int category : {MAT_CAT_SUBEVENT, MAT_CAT_BG, MAT_CAT_STILL, MAT_CAT_MINI_STILL, MAT_CAT_HELP,
                             MAT_CAT_WU, MAT_CAT_MOVIE, MAT_CAT_VOICE, MAT_CAT_CONWU, MAT_CAT_BG_EFFECT}) {
    for (const auto& material : materials.GetCategory(category)) {
      if (std::string label = StoryMaterialLabel(*material); !label.empty())
        AddOnce(labels, std::move(label));
    }
  }
  if (UserData::Get()->m_TutorialStep <= LAST_OPENING_STEP) {
    AddOnce(labels, Address::Label::SpineMiniCharaBase);
    AddOnce(labels, Address::Label::SpineMiniCharaTex);
  }
  return labels;
}

// Stills are listed by number, and a name that is no number is passed over. For the other two
// categories the file name is already the address.
Lines PicturesOf(const MStoryMaterialData& materials) {
  Lines addresses;
  for (const auto& still : materials.GetCategory(MAT_CAT_STILL)) {
    if (const std::optional<int> id = engine::ReadInt(still->fileName_))
      AddOnce(addresses, Address::StoryStill(*id));
  }
  for (const int category : {MAT_CAT_MINI_STILL, MAT_CAT_CONWU}) {
    for (const auto& picture : materials.GetCategory(category)) AddOnce(addresses, picture->fileName_);
  }
  return addresses;
}

}  // namespace

// Turns a line of the list into the label to download, or an empty string if there is nothing to
// fetch. Most categories build it from the number; mini stills build it from the text, and the
// last two take a text of the line as it stands. Unlisted categories, such as 7, end in the
// default and fetch nothing.
std::string StoryMaterialLabel(const MStoryMaterialDataOne& material) {
  namespace Label = Address::Label;
  const std::int64_t label = material.label_();
  switch (material.category_) {
    case MAT_CAT_SUBEVENT:
      return label >= 0 ? Label::StorySubEvent(label) : "";
    case MAT_CAT_BG:
      return Label::StoryBg(label);
    case MAT_CAT_STILL:
      return Label::StoryBgEv(label);
    case MAT_CAT_MINI_STILL:
      return Label::StoryMs(material.labelStr_);
    case MAT_CAT_HELP:
      return Label::StoryMsHelp(label);
    case MAT_CAT_WU:
      return Label::StoryWu(label);
    case MAT_CAT_VOICE:
      return Label::StoryVoice(label);
    case MAT_CAT_MOVIE:
      return label == FileName::MovieInResourceLabel ? "" : Label::StoryMovie(label);
    case MAT_CAT_CONWU:
      return material.fileName_;
    case MAT_CAT_BG_EFFECT:
      return material.labelStr_;
    default:
      return "";
  }
}

// The steps depend on each other: the label of the list is fetched first, then the list is read,
// and only then is it known which labels the story needs. With is_load the pictures are also
// brought into memory before it returns.
engine::Step StorySubEvent::DownloadMaterialStep(bool is_load) {
  const auto index = MasterData::Get()->mStorySubEventData;
  if (!index || !index->ContainKey(storyType_, storyID_)) co_return;
  // A shared copy, also held by the waiting conditions below, so the loader outlives a release of
  // the member while this step is suspended.
  const std::shared_ptr<SvrAssetManager> loader = svrAssetManager_;

  const std::string list = Address::StoryCsvMaterial(divisionID_);
  co_await FetchLabels({list}, false);
  loader->RequestBinary(list);
  // Waits for the request to end in either way; a failure shows as missing bytes just after.
  co_await Until(
      [loader, list] { return loader->GetBinaryStatus(list) != SvrAssetManager::Status::REQUESTED; });
  const SvrAssetManager::BytesPtr bytes = loader->GetBinary(list);
  if (!bytes) {
    engine::LogError("The list {0} of what stories need cannot be read", list);
    co_await ConnectTimeOutDialogStep();
    co_return;
  }
  const auto materials = MStoryMaterialData::Create(storyID_, *bytes);

  co_await FetchLabels(LabelsOf(*materials), true);
  if (UserData::Get()->m_TutorialStep <= LAST_OPENING_STEP && !SpineControl::m_InitLoad)
    co_await SpineControl::TutorialInitLoad();
  // Set only now, when the labels of the story, those of its voices included, have been through
  // FetchLabels.
  conditionData_->isVoiceDownloaded_ = true;
  if (!is_load) co_return;

  const Lines pictures = PicturesOf(*materials);
  // All are requested before the wait, so they can load side by side. A picture that fails ends
  // its part of the wait too.
  for (const std::string& picture : pictures) loader->RequestTexture(picture);
  co_await Until([loader, pictures] {
    return std::ranges::none_of(pictures, [&](const std::string& picture) {
      return loader->GetTextureStatus(picture) == SvrAssetManager::Status::REQUESTED;
    });
  });
}

// Two more tries, then the player is told and sent to the title.
engine::Step StorySubEvent::FetchLabels(std::vector<std::string> labels, bool shows_gauge) {
  const std::shared_ptr<SvrAssetManager> loader = svrAssetManager_;
  // This check sets the status the loop goes by: UPDATE means something is still to be fetched. If
  // all is here already, the loop is not entered.
  co_await loader->CheckDownload(labels);
  for (int tries = 0; loader->m_RequestStatus() == Status::UPDATE; ++tries) {
    // Tries 0, 1 and 2 have each run a download by the time the count is 3.
    if (tries == MOST_TRIES) co_await ConnectTimeOutDialogStep();
    if (tries > 0) co_await NextFrame();
    // Runs as a routine of its own, so that the loop below can redraw the gauge in each frame
    // while it works.
    StartRoutine(loader->Download());
    while (loader->m_RequestStatus() != Status::FINISH) {
      if (shows_gauge) Root::Get()->UpdateDownloadWindow(*loader);
      co_await NextFrame();
    }
    co_await Seconds(PAUSE);
    // Asks again what is missing instead of trusting that the download finished; only this lets
    // the loop end.
    co_await loader->CheckDownload(labels);
  }
  if (shows_gauge) Root::Get()->HideDownloadWindow();
}

}  // namespace game
