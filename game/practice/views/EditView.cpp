/*
 * Runs the screen where a deck is chosen and filled for one practice menu. Init starts a fresh
 * draft and builds the figures, Update keeps the stamina and the start button current, and taps
 * either change the draft or ask the parent for the next step. Two pages of figures take part in
 * turning: the second carries the coming deck while the first still shows the old one. Both exits
 * go through StoreDecks, which sends the changes and ends editing until the next Init.
 */
#include "game/practice/views/EditView.h"

#include "engine/base/Clock.h"
#include "game/assets/ItemLooks.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/master/MUtility.h"
#include "game/player/Tables.h"
#include "game/practice/data/PracticeRules.h"
#include "game/server/DBConnect.h"
#include "game/ui/Gauge.h"
#include "game/ui/ImageControl.h"
#include "game/ui/RewardIcon.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"

namespace game {
namespace {

// Members count from 0 and sit at slot + 1 on a page, which leaves place 0 to the heroine.
constexpr int HEROINES_SLOT = -1;
constexpr char LEFT_ARROW[] = "Window/ArrowL", RIGHT_ARROW[] = "Window/ArrowR";

std::string DeckButton(int deckID) {
  return Format("Window/Decks/Deck{0}", deckID);
}

// Cancel and Start store the decks at the tap, so they must not be heard while the screen serves something
// else.
void SetExitsOpen(Node& root, bool isOpen) {
  root.Need<CanvasGroup>("Window/Exits")->SetCatchesTouches(isOpen);
}

}  // namespace

FreePractice::EditView::EditView(FreePractice& parent, Node& root)
    : BaseView(parent, root),
      _figureScreen(*root.Need("Window"), parent._3DCamera),
      _pageChangeAnimator(root.Need<Animator>("Window/Stage")),
      _swipeEventTrigger(root.Need<EventTrigger>("Window/Stage")),
      _startButton(root.Need<UIOCommonButton>("Window/Exits/Start")) {
  AnimatorList = {root.Need<Animator>("Window")};
  // Runs up to and including SlotCount, as the heroine takes a place besides the members.
  for (int slot = 0; slot <= FreePracticeData::SlotCount; ++slot) {
    _spineUnitList1.emplace_back(*root.Need(Format("Window/Stage/Page1/Chara{0}", slot)));
    _spineUnitList2.emplace_back(*root.Need(Format("Window/Stage/Page2/Chara{0}", slot)));
  }
}

// --- Coming and going ---

void FreePractice::EditView::Init() {
  _menu = MenuOf(Parent._selectedMenuID);
  Draft = PracticeDeckDraft();
  // Arms StoreDecks again, which works once per Init.
  _isEditing = true;
  _isStartButtonPressed = false;
  SetText("Window/Title/Name", _menu->Name);
  SetText("Window/Title/NeedTime", Util::SecondToHMMSS(_menu->RequiredTime));
  InitMusic();
  SetText("Window/Drops/Title", MasterData::Texts().drop_item());
  _dropItemDataList = OrEmpty(MasterData::Get()->mFreePracticeReward).GetRewardList(_menu->RewardTable);

  BindButtons();
  // The active deck must be settled before the figures are built.
  SelectDeck(Draft.ActiveDeckID);
  InitSpine();
  _pageChangeAnimator->Play("Default", 0);
  _figureScreen.Open();
  Update();
}

void FreePractice::EditView::InitMusic() {
  const Row<MMainQuestBgm::One> music = MusicOf(_menu->ID);
  Show("Window/Music", music != nullptr);
  if (!music) return;
  const auto owned = UserData::Get()->GetBattleBgm(music->bgm_id);
  // Music the player does not own yet shows as 0 experience.
  const int exp = owned ? owned->m_Exp : 0;
  const float ratio = Util::NormalizeValue(static_cast<float>(exp), static_cast<float>(music->max_exp));
  // Attributes count from 1, the images from 0.
  Transform->Need<ImageControl>("Window/Title/Attr")->Change(music->attr - 1);
  SetText("Window/Music/Title", MasterData::Texts().free_program());
  SetText("Window/Music/Name", music->Name19());
  SetText("Window/Music/ExpTitle", MasterData::Texts().completeness());
  SetText("Window/Music/Count", std::to_string(exp));
  Show("Window/Music/Count", ratio < 1);
  Show("Window/Music/Max", ratio >= 1);
  Transform->Need<Gauge>("Window/Music/Gauge")->SetValue(ratio);
}

void FreePractice::EditView::BindButtons() {
  for (int id = 1; id <= FreePracticeData::DeckCount; ++id) {
    Transform->Need<UIOCommonButton>(DeckButton(id))->SetOnClick([this, id] {
      // These buttons lie outside the exits and keep their handlers after StoreDecks; a deck
      // chosen then would miss the save.
      if (!_isEditing) return;
      PlaySe(Se::TAB);
      SelectDeck(id);
      InitSpine();
    });
  }
  // The arrows get no sound here, because TurnPage plays the one it is handed.
  for (const Ref<UIOCommonButton>& arrow :
       {Bind(LEFT_ARROW, MainExec::EditPagePrevClick), Bind(RIGHT_ARROW, MainExec::EditPageNextClick)})
    arrow->SetParentEventTrigger(_swipeEventTrigger).SetDragDistance(true);
  _slideArea.Listen(*_swipeEventTrigger, [this](bool isLeft) {
    Ask(isLeft ? MainExec::EditPageNextSwipe : MainExec::EditPagePrevSwipe);
  });

  Bind("Window/Auto", MainExec::EditAutomaticBuild, Se::DECISION);
  SetCaption("Window/Auto", MasterData::Texts().free_practice31());
  SetCaption("Window/Exits/Start", MasterData::Texts().free_practice23());
  Transform->Need<UIOCommonButton>("Window/Exits/Cancel")->SetOnClick([this] {
    PlaySe(Se::CANCEL);
    // Cancel gives up the practice, not the edits: the decks are stored all the same.
    StoreDecks();
    Ask(Parent.GetBackMainExec());
  });
  _startButton->SetOnClick([this] { Start(); }).SetOnDisableClick([this] {
    PlaySe(Se::CANCEL);
    // If both stamina and members are lacking, stamina is dealt with first.
    Ask(UserData::Get()->stamina < _menu->Stamina ? MainExec::StaminaHeal : MainExec::ErrorMemberNotEnough);
  });
}

void FreePractice::EditView::Update() {
  // There is no menu before the first Init. After Start the figures stand still, or the cost would
  // be taken off once more from stamina already paid.
  if (!_menu || _isStartButtonPressed) return;
  // 20 stamina and a cost of 30 give -10, shown in red with the start button disabled.
  const int lp = UserData::Get()->stamina, after = lp - _menu->Stamina;
  SetText("Window/LP/Before", std::to_string(lp));
  SetText("Window/LP/After", std::to_string(after));
  Transform->Need<Label>("Window/LP/After")
      ->SetColor(after < 0 ? ConstData::COLOR_RED : ConstData::COLOR_WHITE);
  _startButton->SetDisable(after < 0 || !Draft.IsComplete());
}

// Replaces the common version because the icons have to load between Init and the animation.
Step FreePractice::EditView::FadeIn() {
  if (IsActive()) co_return;
  SetActive(true);
  Init();
  SetExitsOpen(*Transform, false);
  AnimatorList.front()->Play("Out", 1);  // unseen until the icons are there
  co_await LoadItemIcon();
  // Runs beside the animation and has no end of its own; FadeOut or Term must stop it.
  _dropItemFade = Parent.StartRoutine(PlayDropItemFade());
  co_await PlayAnimation("In", false);
  SetExitsOpen(*Transform, true);
}

Step FreePractice::EditView::FadeOut() {
  Parent._attrEffectCamera->GetNode()->SetActive(false);
  // After Start the whole screen fades instead of this window, whose animators are then put back
  // to their default state. Leaving by another way plays the window's own animation.
  if (IsActive() && _isStartButtonPressed) {
    co_await Root::Get()->FadeOut();
    for (const Ref<Animator>& animator : AnimatorList) animator->Play("Default", 0);
  } else if (IsActive()) {
    _dropItemFade.Stop();
    co_await PlayAnimation("Out", true);
  }
  SetActive(false);
  Term();  // also when the list of members had hidden it
}

void FreePractice::EditView::Term() {
  // Stopped first, since the fade reads the drop list that is cleared below.
  _dropItemFade.Stop();
  _figureScreen.Close();
  TermSpine();
  _dropItemDataList.clear();
  // With the list empty, this only makes every icon place invisible.
  ShowDrops(0, 0);
}

// --- Decks ---

void FreePractice::EditView::SelectDeck(int deckID) {
  Draft.ActiveDeckID = deckID;
  // The button of the active deck is disabled, so tapping it cannot rebuild the same page.
  for (int id = 1; id <= FreePracticeData::DeckCount; ++id)
    Transform->Need<UIOCommonButton>(DeckButton(id))->SetDisable(id == deckID);
}

void FreePractice::EditView::InitSpine(Page& page, int deckID) {
  InitUnit(page.front(), HEROINES_SLOT, UserData::Get()->m_EquipPlayerAvatar());
  const PracticeDeckDraft::Deck deck = Draft.Shown(deckID);
  // The page needs one place more than the deck has slots.
  for (int slot = 0; slot < std::ssize(deck); ++slot)
    InitUnit(page[slot + 1], slot, GetDisplayingNonplayerAvatarID(deckID, deck[slot]));
}

void FreePractice::EditView::InitUnit(EditSpineUnit& unit, int slot, int avatar_id) {
  // The heroine always counts as present; a member's slot is vacant when its avatar is 0 or less.
  const bool isHeroine = slot == HEROINES_SLOT, isFilled = isHeroine || avatar_id > 0;
  // Done for vacant slots too, or the figure of the deck shown before would remain.
  unit.Term();
  if (isFilled) {
    unit.Create(avatar_id, isHeroine);
    unit.SpineCtrl->m_Spine->Play(SpineMotion::Body::idle, true, 0);
  }
  unit.root->Need("Vacant")->SetActive(!isFilled);
  // Set anew at each call, because the handler carries the avatar shown at that moment.
  unit.root->Need<UIOCommonButton>("Change")
      ->SetParentEventTrigger(_swipeEventTrigger)
      .SetDragDistance(true)
      .SetOnClick([this, slot, avatar_id] {
        PlaySe(Se::DECISION);
        // The parent's choice of slot and avatar is filled in before the request that will need
        // it.
        Parent._selectedSlotIndex = slot;
        Parent._previousAvatarID = avatar_id;
        Ask(slot == HEROINES_SLOT ? MainExec::EditHeroineAvatar : MainExec::EditMemberAvatar);
      });

  std::string text;
  if (isFilled && !isHeroine) {
    const MUtility& texts = MasterData::Texts();
    int level = 0, exp = 0, maxLevel = 0;
    // Relies on Create having set CharaID above.
    Practice.GetCharaStatus(unit.CharaID, level, exp, maxLevel);
    text = Format("<color=#FDF6C7>{0}</color>\n{1}", texts.free_practice9(),
                  Format(texts.SYS_FMT_RATE(), level, maxLevel));
  }
  // The heroine and vacant places get an empty text, which wipes an earlier level.
  unit.root->Need<Label>("LvText/txt_5")->SetText(text);
}

void FreePractice::EditView::TermSpine() {
  for (Page* page : {&_spineUnitList1, &_spineUnitList2}) std::ranges::for_each(*page, &EditSpineUnit::Term);
}

Step FreePractice::EditView::SetSpinePrevPage(const char* effect) {
  return TurnPage(FreePracticeData::GetPrevDeckID(Draft.ActiveDeckID), "Right", effect);
}

Step FreePractice::EditView::SetSpineNextPage(const char* effect) {
  return TurnPage(FreePracticeData::GetNextDeckID(Draft.ActiveDeckID), "Left", effect);
}

// The stage moves right for the previous deck and left for the next. The exits stay closed
// meanwhile, so the decks cannot be stored in the middle of a turn.
Step FreePractice::EditView::TurnPage(int deckID, std::string state, const char* effect) {
  SetExitsOpen(*Transform, false);
  // Built before the animation starts, so the incoming page is already filled when it moves.
  InitSpine(_spineUnitList2, deckID);
  SelectDeck(deckID);
  PlaySe(effect);
  co_await UIHelper::WaitAnimation(_pageChangeAnimator, state);
  // Both pages are emptied, the first is built for the new deck and the stage is reset. No frame
  // passes in between, so the exchange is not seen.
  TermSpine();
  InitSpine();
  _pageChangeAnimator->Play("Default", 0);
  SetExitsOpen(*Transform, true);
}

void FreePractice::EditView::StoreDecks() {
  // Only the first call after Init gets past this, so the changes cannot be sent twice.
  if (!std::exchange(_isEditing, false)) return;
  // Arrows and swipes are cut off as well, since another page turn would change the active deck
  // after it was saved.
  for (const char* arrow : {LEFT_ARROW, RIGHT_ARROW}) Transform->Need<UIOCommonButton>(arrow)->SetOnClick({});
  _swipeEventTrigger->Clear();
  SetExitsOpen(*Transform, false);
  // Nothing is sent when the draft has no changes. The routine is started on the parent, as this
  // view may be hidden before the answer comes.
  if (PracticeDeckDraft::Changes changes = Draft.Save(); !changes.IsEmpty())
    Parent.StartRoutine(SendFreePracticeDeck(std::move(changes)));
}

// Takes the changes by value, because the coroutine goes on after its caller has returned.
Step FreePractice::EditView::SendFreePracticeDeck(PracticeDeckDraft::Changes changes) {
  IsSendingDeck = true;
  co_await Checked(
      Connecting(DBConnect::Get()->UpdateFreePracticeDecks(changes.activeDeckID, changes.decks)));
  IsSendingDeck = false;
}

void FreePractice::EditView::Start() {
  constexpr int FIRST_CALL = 107, LAST_CALL = 108;  // kinds of voices
  PlaySe(Se::DECISION);
  // Stored before the date check, so the edits survive even if the menu has ended while the screen
  // was open.
  StoreDecks();
  if (!_menu->IsImplemented()) return Ask(MainExec::ErrorMenuOver);
  // Stops Update and makes FadeOut darken the whole screen; not set when the menu is over.
  _isStartButtonPressed = true;
  // One random member of the active deck speaks. The button works only with a complete draft, so
  // the slot drawn should hold someone.
  const int chara_id = PracticeDeckDraft::CharaOf(
      Draft.Shown(Draft.ActiveDeckID)[Util::RandInt(0, FreePracticeData::SlotCount - 1)]);
  // A character without this voice starts in silence.
  if (const auto voice =
          OrEmpty(MasterData::Get()->mSystemVoice).Get(chara_id, Util::RandInt(FIRST_CALL, LAST_CALL)))
    Sound::Get()->LoadAndPlayVoice(Parent.OwnLoader(), voice->address(), false);
  Ask(MainExec::Start);
}

// --- What it may bring ---

Step FreePractice::EditView::LoadItemIcon() {
  for (const auto& drop : _dropItemDataList) {
    const std::string address = ItemType::GetIconAddress(drop->RewardType, drop->RewardID);
    // Rewards without an icon address are passed over. The callback is empty because the loads
    // only have to be finished before the drops are shown.
    if (!address.empty())
      Parent.m_Reserve.Add(Parent.OwnLoader()->ReserveLoadTexture(address, [](const TexturePtr&) {}));
  }
  return Parent.ReserveWait();
}

Step FreePractice::EditView::PlayDropItemFade() {
  for (float seconds = 0;; seconds += clock::FrameSeconds()) {
    // The page follows from the time alone, so no page counter has to be kept.
    const auto [page, alpha] = PracticeRules::DropPageAt(seconds, _dropItemDataList.size());
    ShowDrops(page, alpha);
    co_await NextFrame();
  }
}

void FreePractice::EditView::ShowDrops(int page, float alpha) {
  for (int place = 0; place < PracticeRules::DROPS_ON_A_PAGE; ++place) {
    // "Items" must have a child for each place on a page, each with a CanvasGroup and a
    // RewardIcon.
    Node& node = *Transform->Need("Window/Drops/Items")->Child(place);
    // Page 1, place 2 is drop 8. With 8 drops that page shows 6 and 7, and its other places turn
    // invisible.
    const std::size_t index = page * PracticeRules::DROPS_ON_A_PAGE + place;
    const bool isThere = index < _dropItemDataList.size();
    node.Get<CanvasGroup>()->SetAlpha(isThere ? alpha : 0);
    if (!isThere) continue;
    const MFreePracticeReward::One& drop = *_dropItemDataList[index];
    node.Get<RewardIcon>()->Show(Parent.OwnLoader(), drop.RewardType, drop.RewardID, drop.RewardNum);
  }
}

}  // namespace game
