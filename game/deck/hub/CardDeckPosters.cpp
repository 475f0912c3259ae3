/*
 * Hangs the player's poster on the easel, enlarges it on a tap and lets another be chosen while
 * the members are arranged. Button callbacks only leave a note, in mainExec_, sDExec,
 * m_SelectedPosterId or m_IsPosterClosed, and the steps poll these once a frame, so a step has to
 * reset the last two before it starts to wait. A choice goes round from list to confirmation until
 * a poster is taken or the list is closed. InitPosterList has to come before PosterListStep,
 * because the rows index the list that it filters and sorts.
 */
#include "game/deck/hub/CardDeckMenu.h"

#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/home/data/MPoster.h"
#include "game/master/MasterData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game {

namespace {

constexpr int IN_ROW = 4;
constexpr char LIST[] = "FrontCanvas/Safe/gallery_still";

// Null while the tutorial seals the posters, whatever the id, so a result may be used unchecked
// only for ids that InitPosterList has let through.
Row<MPoster::One> PosterOf(int id) {
  return Tutorial::SealPoster() ? nullptr : MasterData::Find(&MasterData::mPoster, id);
}

const SubScene::AssetLoader& CardLoader() {
  return Root::Get()->m_CardSvrAssetMgr;
}

std::string VoiceAddress(int voice_id) {
  return MasterData::Get()->mSystemVoice->IsSystemVoice(voice_id) ? Address::SystemVoice(voice_id)
                                                                  : Address::StoryVoice(voice_id);
}

}  // namespace

// --- The easel ---

void CardDeckMenu::BindPosters() {
  m_Easel = Need("BgCanvas/Poster/Easel");
  m_Easel->SetActive(!Tutorial::SealPoster());
  m_Easel->Need<Button>("Button")->SetOnClick([this] {
    // A request is filed only into an empty slot; a tap that comes while another command is under
    // way is dropped.
    if (mainExec_ == MainExec::NONE) mainExec_ = MainExec::POSTER_EXPAND;
    // Its red mark stands here while the members are arranged.
    if (mainExec_ == MainExec::CHARA && sDExec == SDExec::NONE) sDExec = SDExec::POSTER_LIST;
  });
  // The enlarged picture and the list share this flag, and each resets it before waiting.
  const auto close = [this] { m_IsPosterClosed = true; };
  Need<Button>("PosterCanvas/Poster/Button")->SetOnClick(close);
  Need(LIST)->Need<Button>("window_011/Close")->SetOnClick(close);
}

void CardDeckMenu::LoadPosterImage() {
  const Ref<RawImage> image = m_Easel->Need<RawImage>("PosterImage");
  // Cleared even when no poster is found, so that no former picture stays on the easel.
  ClearPicture(image);
  if (const auto poster = PosterOf(UserData::Get()->PosterId))
    LoadAddressableTexture(CardLoader(), image, Address::StoryStillThumb(poster->thumb_id));
}

// The arrange button carries the mark whenever there is something new. The easel takes it up only
// while arranging, since a tap there opens the list only then.
void CardDeckMenu::ShowPosterMarks(bool isArranging) {
  const bool isNew = UserData::Get()->isExistNewPoster();
  m_Easel->Need("new")->SetActive(isNew && isArranging);
  m_Buttons[ARRANGE].button->Need("Button/new")->SetActive(isNew);
}

Step CardDeckMenu::PosterExpandStep() {
  const auto poster = PosterOf(UserData::Get()->PosterId);
  if (!poster) co_return;
  bHoldCharaAciton = true;
  const Ref<Node> view = Need("PosterCanvas/Poster");
  // Reset before the load is reserved, because the load itself may set it.
  m_IsPosterClosed = false;
  const auto show = [this, view, poster](const TexturePtr& picture) {
    // A poster with a voice speaks in place of the opening sound.
    if (poster->voice_id < 1) PlaySe(Se::OPEN);
    if (poster->voice_id > 0)
      Sound::Get()->LoadAndPlayVoice(OwnLoader(), VoiceAddress(poster->voice_id), false);
    view->Need<RawImage>("Image")->SetTexture(picture);
    view->SetActive(true);
  };
  // The second callback closes without ever showing the view. The wait below then ends at once,
  // and the closing sound is left out because the view is not active.
  m_Reserve.Add(CardLoader()->ReserveLoadTexture(Address::StoryStill(poster->still_id), show,
                                                 [this] { m_IsPosterClosed = true; }));
  co_await NextFrame();
  // Asked only after one frame, so that a picture which is there by then opens without the
  // connecting sign.
  Root::Get()->SetConnectingEffect(m_Reserve.Any());
  while (m_Reserve.Any()) co_await NextFrame();
  Root::Get()->SetConnectingEffect(false);
  while (!m_IsPosterClosed && !Util::IsPressEscape()) co_await NextFrame();

  Sound::Get()->StopVoice();
  if (view->Active()) PlaySe(Se::CLOSE);
  view->SetActive(false);
  bHoldCharaAciton = false;
}

// --- Another poster ---

// The server hears of it together with the deck.
Step CardDeckMenu::PosterChoiceStep() {
  PlaySe(Se::CATEGORY_OK);
  co_await InitPosterList();
  // Zero lets the first opening start at the top. In later rounds the id of the declined poster is
  // still set, which tells PosterListStep to keep the scroll place.
  m_SelectedPosterId = 0;
  for (bool isSure = false; !isSure;) {
    co_await PosterListStep();
    // Done after the list has closed, so that the marks can still be seen while the player looks
    // through it.
    co_await ClearNewPosterFlags();
    const int poster = m_SelectedPosterId;
    if (poster < 1) break;
    co_await SimplePosterDialogStep(CardLoader(), poster, [&] { isSure = true; });
    if (isSure) UserData::Get()->SetPosterId(poster);
  }
  // Needed on every way out, since the marks may be gone even when no poster was taken.
  LoadPosterImage();
  ShowPosterMarks(true);
}

Step CardDeckMenu::InitPosterList() {
  UserData* user = UserData::Get();
  if (!user->m_IsLoadOpenPosterList)
    user->LoadOpenPosterDB(co_await Checked(Connecting(DBConnect::Get()->GetPosterList())));
  m_OpenPosterList = user->GetOpenPosterList();
  // FillPosterRow and the sort below read PosterOf(id) without a check, so ids that have no row
  // must go first.
  std::erase_if(m_OpenPosterList, [](int id) { return !PosterOf(id); });
  // False sorts before true, which puts the poster in use first; sort_id follows, and the id
  // settles ties. With 7 in use, the keys (false, 5, 7) and (true, 1, 3) put 7 ahead of 3 in spite
  // of its higher sort_id.
  std::ranges::sort(m_OpenPosterList, {},
                    [&](int id) { return std::tuple(id != user->PosterId, PosterOf(id)->sort_id, id); });
}

void CardDeckMenu::FillPosterRow(PosterRow& row, int number) {
  const UserData* user = UserData::Get();
  for (int column = 0; column < IN_ROW; ++column) {
    // With nine posters, row 2 starts at place 8: its first cell is shown, and places 9 to 11 are
    // hidden.
    const std::size_t place = number * IN_ROW + column;
    const Ref<Node> cell = row.node->Child(column);
    cell->SetActive(place < m_OpenPosterList.size());
    if (!cell->Active()) continue;
    const int id = m_OpenPosterList[place];
    // The exchange stores the new id and compares the old one, so a thumbnail is loaded only when
    // the cell changes its poster. The name and marks below are set each time, as a mark can
    // change while the poster stays.
    if (std::exchange(row.posters[column], id) != id) {
      const Ref<RawImage> image = cell->Need<RawImage>("icon_still");
      ClearPicture(image);
      LoadAddressableTexture(CardLoader(), image, Address::StoryStillThumb(PosterOf(id)->thumb_id));
    }
    cell->Need<Label>("txt_Name")->SetText(PosterOf(id)->name);
    cell->Need("setting")->SetActive(id == user->PosterId);
    cell->Need("new")->SetActive(user->IsNewOpenedPoster(id));
    cell->Get<UIOCommonButton>()->SetDragDistance(true).SetOnClick([this, id] {
      // The first tap counts. The id stays set while the window closes, so a second tap in that
      // time cannot swap the poster.
      if (m_SelectedPosterId > 0) return;
      m_SelectedPosterId = id;
      PlaySe(Se::CATEGORY_OK);
    });
  }
}

Step CardDeckMenu::PosterListStep() {
  const Ref<Node> list = Need(LIST), blur = Need("Fade");
  const Ref<Animator> window = list->Need<Animator>("window_011");
  list->SetActive(true);
  blur->SetActive(true);
  window->Need("txt_noPoster")->SetActive(m_OpenPosterList.empty());
  // Must be read before Show sets up the scroll view and before the id is reset below.
  const float place = m_SelectedPosterId > 0 ? m_PosterChangeScroll.Place() : 0;  // back from one not taken
  // The number of rows is rounded up: nine posters give 12 / 4 = 3 rows, eight give 11 / 4 = 2.
  m_PosterChangeScroll.Show(window->Need("ScrollV/ScrollV"), m_NodeStillList,
                            (m_OpenPosterList.size() + IN_ROW - 1) / IN_ROW,
                            [this](PosterRow& row, int number) { FillPosterRow(row, number); });
  m_PosterChangeScroll.GoOnAt(place);
  // An id left from a declined poster would end the loop below at once and make the cells ignore
  // taps.
  m_SelectedPosterId = 0;
  m_IsPosterClosed = false;
  PlaySe(Se::OPEN);
  co_await UIHelper::WaitAnimation(window, "In");
  while (m_SelectedPosterId < 1 && !m_IsPosterClosed && m_CommonStatus < 1) {
    SDExec request = SDExec::NONE;
    TakeCommonRequest(request, SDExec::BACK, SDExec::ADD_DIA, SDExec::HEAL_STAMINA);
    // The id is still zero here, so PosterChoiceStep takes this for a list closed without a
    // choice.
    if (request == SDExec::BACK) break;
    if (request == SDExec::ADD_DIA) co_await BuyDialog();
    if (request == SDExec::HEAL_STAMINA) co_await HealStaminaStep();
    co_await NextFrame();
  }
  if (m_IsPosterClosed) PlaySe(Se::CLOSE);
  blur->Get<Animator>()->Play("Out");
  co_await UIHelper::WaitAnimation(window, "Out");
  // Both stay active until the closing animation has run, else it could not be seen.
  blur->SetActive(false);
  list->SetActive(false);
  m_Common->InitPushState();
}

Step CardDeckMenu::ClearNewPosterFlags() {
  if (!UserData::Get()->isExistNewPoster()) co_return;
  // The marks kept here are cleared only once the server call has come back.
  co_await Checked(DBConnect::Get()->ClearAllPosterNewFlags());
  UserData::Get()->ClearAllNewPosterFlags();
}

}  // namespace game
