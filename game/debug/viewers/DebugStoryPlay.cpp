// Plays any story of the index without a word to the server: nothing is marked as read, nothing is paid.
#include "game/assets/data/Address.h"
#include "game/debug/kit/DebugTool.h"
#include "game/debug/kit/EditList.h"
#include "game/debug/viewers/data/StoryShelves.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/data/MChara.h"
#include "game/player/Tables.h"
#include "game/quest/data/MCampaign.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MChapterTitle.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

// Node paths below m_CategoryLayer, which SetUp ties to their kinds. The last two lie in
// "OtherCategoryLayer", which "ExtraStoryButton" brings up.
constexpr struct {
  const char* path;
  int kind;
} KIND_BUTTONS[] = {
    {"MainStoryButton", StoryType::MAIN},
    {"CharaStoryButton", StoryType::CHARA},
    {"CardStoryButton", StoryType::CARD},
    {"EventStoryButton", StoryType::EVENT},
    {"OtherCategoryLayer/CampaignButton", StoryType::CANPAIGN},
    {"OtherCategoryLayer/WALKDateButton", StoryType::WALK},
};

// ShelfText and StoryText fill these by position, so the order of the fields matters. `expire`
// holds more than dates: the second name of a chapter on a shelf, both titles for a story.
struct RowText {
  std::string picture, id, name, expire, num;
};

// Made anew for each call from the tables that MasterData holds at that moment; the result only
// refers to them.
StoryShelves Shelves() {
  const MasterData& tables = *MasterData::Get();
  return {OrEmpty(tables.mStorySubEventData), OrEmpty(tables.mChapterTitle), OrEmpty(tables.mChara),
          OrEmpty(tables.mEventSchedule),     OrEmpty(tables.mEventList),    OrEmpty(tables.mCampaign)};
}

bool HasBanners(int kind) {
  return kind == StoryType::MAIN || kind == StoryType::EVENT || kind == StoryType::CANPAIGN;
}

// An empty path is how a row goes without a picture, as CreateScroll then loads nothing. The 0 of
// FirstCardOf ends up here.
std::string CardIconOf(int card_id) {
  return card_id != 0 ? Address::CardIcon(card_id, 1) : "";
}

std::string BannerOf(int thumbnail) {
  return thumbnail != 0 ? Address::StoryEventListThumbnail(thumbnail) : "";
}

RowText ShelfText(int kind, int id) {
  const StoryShelves all = Shelves();
  if (kind == StoryType::MAIN) {
    // No null check: the shelves of this kind are the keys of the chapter table itself.
    const Row<MChapterTitle::One> title = all.chapters.Get(id);
    return {Address::StoryListThumbnail(id + 1), "", title->chapter_name1, title->chapter_name2};
  }
  if (kind == StoryType::EVENT) {
    const Row<MEventSchedule::One> run = all.runs.Get(id);
    return {BannerOf(all.stories.GetThumbnailID(id)), "", run ? run->name : "",
            run ? run->event_start.ToDayString() : ""};
  }
  if (kind == StoryType::CANPAIGN) {
    const Row<MCampaign::One> campaign = all.campaigns.GetCampaign(id);
    // NO_CAMPAIGN heads the list of campaigns; with no row behind it, it shows as "PV".
    if (!campaign) return {.name = "PV"};
    return {BannerOf(all.stories.GetThumbnailCampaignID(id)), std::to_string(id), campaign->name,
            campaign->loginMinDate ? campaign->loginMinDate->ToString() : ""};
  }
  return {kind == StoryType::CARD ? CardIconOf(all.FirstCardOf(id)) : Address::MiniCharaIcon(id), "",
          all.charas.Get(id)->name};
}

RowText StoryText(int kind, int id) {
  const Row<MStorySubEventData::One> story = Shelves().stories.Get(kind, id);
  if (!story) return {};
  const bool hasTwoLines = kind == StoryType::EVENT || kind == StoryType::CANPAIGN;
  RowText text{"", story->id_, story->subEventName_,
               story->storyMainTitle_ + (hasTwoLines ? "\n" : " ") + story->storySubTitle_,
               std::to_string(story->idLong_)};
  if (kind == StoryType::CARD) text.picture = CardIconOf(story->cardID_);
  if (kind == StoryType::CHARA || kind == StoryType::WALK)
    text.picture = Address::MiniCharaIcon(story->charaID_);
  return text;
}

}  // namespace

// Leads from kinds to shelves to stories through one list, m_List. OpenKind fills it with shelves,
// a click there calls OpenShelf, and a click on a story only notes its id and sets m_MainExec,
// which MainStep serves with PlayStory.
class DebugStoryPlay : public DebugTool {
  enum class MainExec { NONE, CLOSE, PLAY };

  void SetUp() override;
  Step MainStep() override;
  void GoBack();
  void OpenKind(int kind);
  void OpenShelf(int shelf);
  void CreateScroll(std::string_view rowTemplate, const std::vector<int>& ids, RowText (*textOf)(int, int),
                    std::function<void(int id)> choose);
  Step PlayStory();

  MainExec m_MainExec = MainExec::NONE;
  // 0 while no list is open, which is how GoBack tells the lists from the categories.
  int m_StoryType = 0;  // of the open list
  bool m_IsShelfOpen = false;
  // A subEventID_, looked up together with m_StoryType.
  int m_StoryID = 0;
  Ref<Node> m_CategoryLayer, m_OtherCategoryLayer;
  Ref<EditList> m_List;
};

ENGINE_COMPONENT(DebugStoryPlay);

void DebugStoryPlay::SetUp() {
  DebugTool::SetUp();
  m_CategoryLayer = m_Canvas->Need("CategoryLayer");
  m_OtherCategoryLayer = m_CategoryLayer->Need("OtherCategoryLayer");
  m_List = m_Canvas->Need<EditList>("ScrollLayer");
  m_UIObj->Need<UIOCommonButton>("CloseButton")->SetOnClick([this] { GoBack(); });
  m_CategoryLayer->Need<UIOCommonButton>("ExtraStoryButton")->SetOnClick([this] {
    m_OtherCategoryLayer->SetActive(true);
  });
  for (const auto& [path, kind] : KIND_BUTTONS)
    m_CategoryLayer->Need<UIOCommonButton>(path)->SetOnClick([this, kind] { OpenKind(kind); });
}

Step DebugStoryPlay::MainStep() {
  return ServeCommands(m_MainExec, [this] { return PlayStory(); });
}

// One level at a time: from stories to shelves, from shelves to the categories, then the extra
// categories away, then the tool closed. OpenKind leaves m_OtherCategoryLayer alone, so the way
// back from a WALK list ends at the extra categories. While a command is pending, nothing happens.
void DebugStoryPlay::GoBack() {
  if (m_MainExec != MainExec::NONE) return;
  if (m_StoryType != 0) {
    OpenKind(m_IsShelfOpen ? m_StoryType : 0);
  } else if (m_OtherCategoryLayer->Active()) {
    m_OtherCategoryLayer->SetActive(false);
  } else {
    m_MainExec = MainExec::CLOSE;
  }
}

// 0 closes the list. While one is open, only the way back leads to another kind.
void DebugStoryPlay::OpenKind(int kind) {
  // Set before CreateScroll, whose rows pass m_StoryType on to their text function.
  m_StoryType = kind;
  m_IsShelfOpen = false;
  for (const Ref<UIOCommonButton>& button : m_CategoryLayer->GetAllBelow<UIOCommonButton>())
    button->SetDisable(kind != 0);
  m_List->GetNode()->SetActive(kind != 0);
  if (kind == 0) return m_List->Clear();
  CreateScroll(HasBanners(kind) ? EditRow::BANNER_TEMPLATE : EditRow::TEMPLATE, Shelves().Shelves(kind),
               ShelfText, [this](int shelf) { OpenShelf(shelf); });
}

void DebugStoryPlay::OpenShelf(int shelf) {
  m_IsShelfOpen = true;
  CreateScroll("Prefab/Debug/StoryRow", Shelves().StoriesOn(m_StoryType, shelf), StoryText,
               [this](int story) {
                 m_StoryID = story;
                 m_MainExec = MainExec::PLAY;
               });
}

// One row for each id. The callback holds its own copies of `ids`, `textOf` and `choose`, since
// the callers pass temporaries that are gone once the list is up.
void DebugStoryPlay::CreateScroll(std::string_view rowTemplate, const std::vector<int>& ids,
                                  RowText (*textOf)(int, int), std::function<void(int)> choose) {
  m_List->Show<EditRow>(rowTemplate, ids.size(), [=, this](EditRow& row, int item) {
    const RowText text = textOf(m_StoryType, ids[item]);
    row.id->SetText(text.id);
    row.name->SetText(text.name);
    row.expire->SetText(text.expire);
    row.num->SetText(text.num);
    // Comes before the check, as a row without a path would otherwise keep the picture it had.
    ClearPicture(row.picture);
    if (!text.picture.empty()) LoadAddressableTexture(OwnLoader(), row.picture, text.picture);
    row.button->SetOnClick([choose, id = ids[item]] { choose(id); });
  });
}

// Hosts the chosen story as a sub scene. SetStory comes first, so that BeforeConnect and the run
// have a story to work on; each later step is awaited before the next, and the screen fades in
// over 0.33 seconds at the end.
Step DebugStoryPlay::PlayStory() {
  constexpr float FADE_TIME = 0.33f;
  const SubEvent::Arguments arguments{"2", "0", "0", "0", "0"};
  const Ref<StorySubEvent> host = CreateSubScene<StorySubEvent>();
  host->SetStory(m_StoryType, m_StoryID, arguments,
                 {.isDebug = true, .isSimpleTest = true, .isConnect = false});
  co_await host->BeforeConnect(false, true);
  co_await DriveSubScene(host);
  co_await Root::Get()->FadeIn(FADE_TIME);
}

}  // namespace game
