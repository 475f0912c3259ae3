/*
 * Lists the cases on offer, lays out a banner for each and fills in the texts of the chosen one.
 * InitGachaSelect builds the list on entry; UpdateGachaIDAndGoods refreshes it later and replaces
 * the banners only if the cases have changed or a case to open on is given. gachaIDs_,
 * gachaBanners and selectedGachaIDIndex_ count the same places, so they must stay in step.
 * UpdateIndex takes over the position of the banner list, and OnChangeSelectedGachaIDIndex then
 * renews texts, backgrounds, buttons and amounts.
 */
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Template.h"
#include "game/assets/data/Address.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/Gacha3.h"
#include "game/gacha/data/MGachaOmake.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/NumberScroll.h"
#include "game/util/Clocks.h"

namespace game {

using namespace recruit;

namespace {

constexpr int INIT_GACHA_ID = DailyScout::JEWEL_CASE;

bool IsAtStep(int step) {
  return UserData::Get()->m_TutorialStep == step;
}

// The mark for new draws leaves the footer.
void MarkGoodsAsSeen() {
  UserData* user = UserData::Get();
  for (const auto& [id, goods] : MasterData::Get()->mGachaGoods->GetAll()) {
    if (goods->IsValid()) user->AddScoutCheckFlag({id});
  }
  user->SaveScoutCheckFlag();
}

// Only two cases can carry the daily mark. The jewel case needs, besides its unused draw, a pass
// that pays for it.
bool HasFreeDraw(int gacha_id) {
  const UserData& user = *UserData::Get();
  if (gacha_id == DailyScout::NORMAL_CASE) return user.checkGachaInfo(DailyScout::NORMALSCOUT);
  return gacha_id == DailyScout::JEWEL_CASE && user.checkGachaInfo(DailyScout::JEWELSCOUT) &&
         PassPaysFor(*FindGoods(DailyScout::JEWELSCOUT));
}

bool HasBonusSteps(int gacha_id) {
  const MasterData& tables = *MasterData::Get();
  return tables.mGachaOmake &&
         std::ranges::any_of(tables.mGachaOmake->GetByGachaCase(gacha_id, *tables.mGachaGoods),
                             [](const auto& bonus) { return bonus->step_order > 0; });
}

}  // namespace

// --- The list ---

int Gacha3::InitGachaSelect() {
  UserData::Get()->GachaResetCnt();
  UpdateDiaDisp();
  // Must be set before FirstCaseWanted, which reads it.
  isTutorialGachaMode_ = IsAtStep(Tutorial::Step::GACHA_2);
  jumpGachaId = FirstCaseWanted();
  const int first = UpdateGachaIDAndGoods(jumpGachaId);
  gachaSelectExec_ = GachaSelectExec::NONE;
  return first;
}

// The first run comes first, then the target of a mission, then the case asked for in GachaId,
// then the first case of the offer. INIT_GACHA_ID is left when nothing is listed.
int Gacha3::FirstCaseWanted() {
  // Taken out at once, so the wish is used up even when the first run or a mission overrides it.
  const int asked = std::exchange(GachaId, -1);
  if (isTutorialGachaMode_) return INIT_GACHA_ID;
  const Row<MMission::One> mission = JumpData::MissionOne();
  if (JumpData::MissionPoint() == MMission::Transition::SCOUT_SLOT && mission && mission->trnstn_val >= 1)
    return mission->trnstn_val;
  if (asked >= 1) return asked;
  // The list has not been built yet at this point, and FirstCase needs it.
  UpdateGachaIDAndGachaGoodsList();
  return FirstCase(gachaIDs_).value_or(INIT_GACHA_ID);
}

void Gacha3::UpdateGachaIDAndGachaGoodsList() {
  Offer offer = ListOffer(Util::JapaneseDate());
  gachaGoodsIDs_ = std::move(offer.goods);
  // An offer without an end date leaves the earlier one in place for DateLine.
  if (offer.comebackEnd) CB_Time = offer.comebackEnd;
  gachaIDs_.clear();
  for (const auto& [gacha_id, goods] : gachaGoodsIDs_) gachaIDs_.push_back(gacha_id);
}

// Without an argument the player stays on the same case. If cases 5, 7 and 9 are listed with 9 on
// show and 7 drops out, jumpGachaId is 9, its banner is found at place 1, and the index goes from
// 2 to 1. The result is -1 when the banners were kept or the case is not listed.
int Gacha3::UpdateGachaIDAndGoods(int InitGachaId) {
  // Read before the list is replaced, since the index still points into the old one.
  if (InitGachaId < 0) jumpGachaId = CaseOnShow();  // where the player stays while others change places
  UpdateGachaIDAndGachaGoodsList();
  MarkGoodsAsSeen();
  int first = -1;
  if (InitGachaId >= 0 || !std::ranges::equal(gachaIDs_, gachaBanners, {}, {}, &GachaBanner::gachaID)) {
    ReleaseScrollGachaBanners();
    first = CreateBannerObject();
    selectedGachaIDIndex_ = isInitIndex;
  }
  UpdateBannerLabel();
  SetDailyFreeAnim(true);
  // Runs even when the banners stay, because goods and amounts can change under the same cases.
  OnChangeSelectedGachaIDIndex();
  return first;
}

int Gacha3::CaseOnShow() const {
  return selectedGachaIDIndex_ < std::ssize(gachaIDs_) ? gachaIDs_[selectedGachaIDIndex_] : 0;
}

// --- Banners ---

int Gacha3::CreateBannerObject() {
  constexpr int BLANK_ENDS = 2;
  int first = -1;
  for (int place = 0; place < std::ssize(gachaIDs_); ++place) {
    const Row<MGachaCase::One> row = FindCase(gachaIDs_[place]);
    if (!row) LogWarning("No table knows the case {0}", gachaIDs_[place]);
    gachaBanners.emplace_back(*Instantiate(CopyBaseGachaBana, BannerParent), gachaIDs_[place]);
    Pictures()(gachaBanners.back().banner, row ? Address::BannerSc(row->icon) : "");
    // The handler remembers the place and not the case, so banners can't be reused once the order
    // of the cases has changed.
    gachaBanners.back().button->SetDragDistance(true).SetOnClick([this, place] {
      if (!IsAtStep(Tutorial::Step::PRE_GACHA_2) && !IsAtStep(Tutorial::Step::GACHA_2))
        BannerScrollRectEx->SetPushTagPos(place);
    });
    if (gachaIDs_[place] == jumpGachaId) first = place;
  }
  // Where the case has left the list, the next one takes its place.
  const int last = std::max(static_cast<int>(gachaIDs_.size()) - 1, 0);
  // If case 9 at place 2 has gone and only two cases remain, min(2, 1) opens the new last one. An
  // empty list gives 0.
  isInitIndex = first >= 0 ? first : std::min(selectedGachaIDIndex_, last);
  // From here BannerIndex answers with isInitIndex, until isInit is set again and the scroll
  // position counts.
  isInit = false;
  BannerScrollRectEx->SetNodeNum(static_cast<int>(gachaIDs_.size()) + BLANK_ENDS);
  BannerScrollRectEx->InitScrollRectEx(isInitIndex);
  BannerScrollRectEx->SetIndexPos(isInitIndex);
  return first;
}

void Gacha3::ReleaseScrollGachaBanners() {
  for (const GachaBanner& banner : std::exchange(gachaBanners, {})) Destroy(banner.obj);
}

void Gacha3::UpdateBannerLabel() {
  for (GachaBanner& banner : gachaBanners) banner.SetDaily(HasFreeDraw(banner.gachaID));
}

void Gacha3::SetDailyFreeAnim(bool plays) {
  for (const GachaBanner& banner : gachaBanners) {
    const Ref<Animator> mark = banner.DailyFree->Get<Animator>();
    mark->SetEnabled(plays);
    mark->Play("Loop");
  }
}

int Gacha3::BannerIndex() {
  return isInit ? BannerScrollRectEx->GetIndex() : isInitIndex;
}

void Gacha3::FollowBanners() {
  const int nowIndex = BannerIndex();
  for (int place = 0; place < std::ssize(gachaBanners); ++place)
    gachaBanners[place].SetChosen(place == nowIndex);
  // PreIndex is renewed even while the sound is off, so switching it on does not bring a late tick
  // for an earlier move.
  if (std::exchange(PreIndex, nowIndex) != nowIndex && isIndexChangeSoundFlag) PlaySe(Se::COUNT);
}

void Gacha3::UpdateIndex() {
  // The scroll position can lie past the last case and is cut back to it. With no cases this gives
  // -1, and nothing changes.
  const int index = std::min(BannerIndex(), static_cast<int>(gachaIDs_.size()) - 1);
  if (index < 0 || index == selectedGachaIDIndex_) return;
  selectedGachaIDIndex_ = index;
  OnChangeSelectedGachaIDIndex();
}

// --- The case on show ---

void Gacha3::OnChangeSelectedGachaIDIndex() {
  UpdateLogoAndMovieAndDescription();
  UpdateGachaGoodsButtonGachaGoodsIDs();
  UpdateDiaDisp();
}

void Gacha3::UpdateLogoAndMovieAndDescription() {
  const Row<MGachaCase::One> row = FindCase(CaseOnShow());
  const Row<Goods> first = MasterData::Get()->mGachaGoods->GetOne(CaseOnShow());
  const std::string line = row ? DateLine(*row) : "", description = row ? row->description : "";
  Pictures()(logoRawImage_, row ? Address::BannerScLogo(row->icon) : "");
  SetGachaBg();
  mainArea->SetLimitTime(TrimBlanks(line));
  mainArea->ButtonActive(first && !first->InfoURL(MasterData::Texts().gacha_info_url_release()).empty());
  mainArea->SetInfoText(description);
  Need("UICanvas/RectMask/Gacha/GachaTop/MainArea/Card")->SetActive(row != nullptr);
  mainArea->SetBonusButtonActive(HasBonusSteps(CaseOnShow()));
  provideButton_->GetNode()->SetActive(row && row->type != MGachaGoods::Type::FRIEND);

  // One of the two text blocks is on show, depending on whether there is a date line, and the
  // description is written to that one alone.
  withDateDescriptionRect_->SetActive(!line.empty());
  withoutDateDescriptionRect_->SetActive(line.empty());
  withDateDescriptionRect_->Need<Label>("Date")->SetText(line);
  (line.empty() ? withoutDateDescriptionRect_ : withDateDescriptionRect_)
      ->Need<Label>("Description")
      ->SetText(description);
}

// For the comeback campaign, judged by the first goods of the case, the line is made from CB_Time
// with two digits for the minutes: month 3, day 9, 14 hours and 5 minutes give "3/9 14:05止".
// Without CB_Time it is empty.
std::string Gacha3::DateLine(const MGachaCase::One& row) const {
  const auto all = MasterData::Get()->mGachaGoods->GetList(row.id);
  if (!all.empty() && all.front()->campaign_id == COMEBACK_CAMPAIGN) {
    if (!CB_Time) return {};
    return Format("{0}/{1} {2}:{3:00}止", CB_Time->Month(), CB_Time->Day(), CB_Time->Hour(),
                  CB_Time->Minute());
  }
  // The first goods that are within their dates and have a text of their own speak for the case;
  // otherwise its general text is used.
  const auto dated = std::ranges::find_if(all, [now = Util::JapaneseDate()](const Row<Goods>& goods) {
    return !goods->date_description.empty() && Date::BetweenDate(now, goods->start_date, goods->end_date);
  });
  return dated == all.end() ? row.date_description : (*dated)->date_description;
}

void Gacha3::UpdateDiaDisp() {
  const UserData& user = *UserData::Get();
  const std::vector<int> goods = gachaGoodsIDs_.Get(CaseOnShow());
  // The first goods decide the currency. A friend point case renews only that label and leaves the
  // two jewel labels as they are.
  if (!goods.empty() && FindGoods(goods.front())->IsFP(user.Purse()))
    return friendPointText_->SetText(std::to_string(user.friendPoint));
  paidDiaText_->SetText(std::to_string(user.payment));
  freeDiaText_->SetText(std::to_string(user.mc));
}

}  // namespace game
