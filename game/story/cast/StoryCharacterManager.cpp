/*
 * Brings the people of a story on stage, changes their faces, moves them and takes them off, in
 * batches of one kind. Requests gather in stackRequestData_; Update starts the batch once
 * stackFlame_ has run out and then leads it through the steps 0, 10 and 20 of procIdx_, each
 * waiting for fades to end. A request of another kind, or one made during a batch, first forces
 * that batch to its end. Each request's changeSlot_ names the slot to be emptied, and formation_
 * is the size of the row that an arriving batch will need, against formationCharaNum_ for the
 * present one.
 */
#include "game/story/cast/StoryCharacterManager.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <set>

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/scene/Template.h"
#include "game/story/script/StoryTree.h"
#include "game/util/Objects.h"
#include "game/util/Util.h"

namespace game {

using Manager = SubEvent::StoryCharacterManager;

namespace {

constexpr float FADE = StoryCharacter::DEFAULT_FADE_SEC;
constexpr auto OVERLAP = StoryCharacter::CharaEffect::EFFECT_OVERLAP;
constexpr float FREE_PLACE_OFFSET = -60;

// Eight hexadecimal digits: alpha, blue, green, red.
Color BrightnessOf(const std::string& text) {
  // "FF8040FF" gives red 1, green 64/255, blue 128/255 and alpha 1. Empty text sets no limit. All
  // eight digits are needed: "FFFFFF" leaves alpha at 0. Text with other characters or too large a
  // number gives CLEAR.
  if (text.empty()) return WHITE;
  char* end = nullptr;
  const unsigned long long value = std::strtoull(text.c_str(), &end, 16);
  if (*end != '\0' || value > 0xFFFFFFFF) return CLEAR;
  const auto channel = [value](int shift) { return static_cast<float>(value >> shift & 0xFF) / 255; };
  return {channel(0), channel(8), channel(16), channel(24)};
}

}  // namespace

Manager::StoryCharacterManager(SubEvent& scene) : scene_(scene) {
  const Ref<Node> parent = scene.Need("CharaCanvas/QuakeTarget/RectMask");
  const Ref<Node> cast = parent ? Instantiate(LoadTemplate("Prefab/Story/Cast"), parent) : nullptr;
  if (cast) Util::SetLayer(*cast, parent->Layer());
  for (int slot = 0; slot < SLOT_NUM; ++slot) {
    storyCharaDict_[slot] = std::make_unique<StoryCharacter>();
    // If the prefab or its parent is missing, the slot still gets a character, only without a
    // node. SetNewFace then returns at once, and loops over the slots need no test for null.
    const Ref<Node> place = cast ? cast->Need(Format("NewStoryChara{0:00}", slot + 1)) : nullptr;
    storyCharaDict_[slot]->SetGameObject(&scene, place);
  }
}

void Manager::Update() {
  if (procFlag_) {
    if (stackRequestType_ == TYPE_SORT)
      ProcSort();
    else if (stackRequestType_ == TYPE_DEL)
      ProcDel();
    else
      ProcAdd();
  } else if (stackRequestType_ != TYPE_NONE) {
    // The first step runs in the frame after procFlag_ is set. With stackFlame_ at 1 one frame
    // counts down, the next sets the flag and the third begins the work; until then requests of
    // the same kind can join.
    if (stackFlame_ < 1)
      procFlag_ = true, procIdx_ = 0;
    else
      --stackFlame_;
  }
  for (const auto& chara : storyCharaDict_) chara->Update();
  // Comes after the characters' own updates, so that a slot whose fade has just ended is emptied
  // in the same frame.
  ReleaseLeaving();
}

void Manager::Release() {
  EndStack();
  for (const auto& chara : storyCharaDict_) chara->SetUnuse();
  m_Leaving.clear();
  formationCharaNum_ = 0;
  max_chara_num_now = DEFAULT_CHARA_NUM;
  talkCharaID_.clear();
  talkCharaIDList_.clear();
  stackRequestCloseEyeCharaID.clear();
}

// --- Requests ---

Manager::CharaEffect Manager::EffectOf(const std::string& word) {
  static const std::map<std::string_view, CharaEffect> WORDS{
      {"", CharaEffect::EFFECT_OVERLAP},
      {"ホワイト", CharaEffect::EFFECT_WHITE},
      {"ブラック", CharaEffect::EFFECT_BLACK},
      {"オーバーラップ", CharaEffect::EFFECT_OVERLAP},
      {"なし", CharaEffect::EFFECT_NONE},
      {"遅ホワイト", CharaEffect::EFFECT_WHITE_SLOW},
      {"遅ブラック", CharaEffect::EFFECT_BLACK_SLOW},
      {"遅オーバーラップ", CharaEffect::EFFECT_OVERLAP_SLOW},
      {"左スライド", CharaEffect::EFFECT_SLIDE_LEFT},
      {"右スライド", CharaEffect::EFFECT_SLIDE_RIGHT},
      {"上スライド", CharaEffect::EFFECT_SLIDE_UP},
      {"下スライド", CharaEffect::EFFECT_SLIDE_DOWN},
      {"遅左スライド", CharaEffect::EFFECT_SLIDE_LEFT_SLOW},
      {"遅右スライド", CharaEffect::EFFECT_SLIDE_RIGHT_SLOW},
      {"遅上スライド", CharaEffect::EFFECT_SLIDE_UP_SLOW},
      {"遅下スライド", CharaEffect::EFFECT_SLIDE_DOWN_SLOW},
      {"速左スライド", CharaEffect::EFFECT_SLIDE_LEFT_QUICK},
      {"速右スライド", CharaEffect::EFFECT_SLIDE_RIGHT_QUICK},
      {"速上スライド", CharaEffect::EFFECT_SLIDE_UP_QUICK},
      {"速下スライド", CharaEffect::EFFECT_SLIDE_DOWN_QUICK},
  };
  const auto found = WORDS.find(word);
  // An unknown word gives white, while an empty one is in the table and gives an overlap.
  return found == WORDS.end() ? CharaEffect::EFFECT_WHITE : found->second;
}

void Manager::Begin(ProcType type) {
  // A waiting batch of the same kind is simply extended. Otherwise the old batch is completed,
  // which also empties the list, so that requests of two kinds never mix.
  if (procFlag_ || (stackRequestType_ != TYPE_NONE && stackRequestType_ != type)) CompulsionStackProc();
  stackRequestType_ = type;
  procIdx_ = 0;
}

void Manager::RequestAddFace(const std::string& faceId, const std::string& effect,
                             const std::string& brightness, const std::string& scale,
                             const std::string& pos) {
  Begin(TYPE_ADD);
  stackFlame_ = 0;
  CharaRequestData request;
  request.procID_ = scene_.procID_;
  request.faceID_ = faceId;
  request.charaID_ = StoryCharacter::GetCharaID(faceId);
  request.effect_ = EffectOf(effect);
  request.brightness_ = BrightnessOf(brightness);
  // A percentage: "120" becomes 1.2, and text that is no number leaves the size at 1.
  request.scale_ = ReadFloat(scale).value_or(100) / 100;
  // A single number names a place in the row by its last digit, so "32" means place 2. Two numbers
  // are a free place, marked by -1: "100 20" stands at x 100, y -40.
  if (const std::optional<int> place = ReadInt(pos)) {
    request.pos_ = *place;
  } else if (!pos.empty()) {
    const std::vector<std::string> numbers = Split(pos, " ");
    request.pos_ = -1;
    request.posVec2_ = {Util::ParseFloat(numbers[0]),
                        FREE_PLACE_OFFSET + (numbers.size() > 1 ? Util::ParseFloat(numbers[1]) : 0)};
  }
  stackRequestData_.push_back(std::move(request));
}

void Manager::RequestDelChara(int charaId, const std::string& effect) {
  if (SearchCharaID(charaId) < 0) return;
  Begin(TYPE_DEL);
  stackFlame_ = 1;
  CharaRequestData request;
  request.charaID_ = charaId;
  request.effect_ = EffectOf(effect);
  // Searched again, because Begin may have completed a batch that removed this person or gave them
  // another slot. At -1 the request is passed over later.
  request.changeSlot_ = SearchCharaID(charaId);
  stackRequestData_.push_back(std::move(request));
}

void Manager::RequestAllDelFace(const std::string& effect) {
  if (GetCharaNum() == 0) return;
  Begin(TYPE_DEL);
  stackFlame_ = 0;
  // The slots are read after Begin, so people brought in by a batch that it has just completed
  // leave as well.
  for (int slot = 0; slot < SLOT_NUM; ++slot) {
    if (!storyCharaDict_[slot]->isUse_) continue;
    CharaRequestData request;
    request.effect_ = EffectOf(effect);
    request.changeSlot_ = slot;
    stackRequestData_.push_back(std::move(request));
  }
}

void Manager::RequestSort(int formation) {
  if (GetCharaNum() == 0) return;
  Begin(TYPE_SORT);
  // Set after Begin, since completing the former batch can reset this number to 0 in ReleaseSlots.
  formationCharaNum_ = formation;
}

bool Manager::CheckRequest(ProcType type) const {
  if (procFlag_ || CheckAllJump() || CheckAllMove()) return false;
  if (!m_Leaving.empty() && type != TYPE_DEL) return false;  // they still take up their places
  // People may be added while a sort waits; Begin then completes the sort first. Removal joins
  // only other removals, and a sort needs an empty queue.
  switch (type) {
    case TYPE_ADD:
    case TYPE_CHANGE:
      return stackRequestType_ != TYPE_DEL;
    case TYPE_DEL:
      return stackRequestType_ == TYPE_NONE || stackRequestType_ == TYPE_DEL;
    default:
      return stackRequestType_ == TYPE_NONE;
  }
}

void Manager::CompulsionStackProc() {
  switch (stackRequestType_) {
    case TYPE_ADD:
    case TYPE_CHANGE:
      // At step 0 no slots have been assigned and no pictures made, so FinishAdd would have
      // nothing to complete.
      if (procIdx_ == 0) StartAdd();
      return FinishAdd();
    case TYPE_DEL:
      return FinishDel();
    case TYPE_SORT:
      ReleaseSlots();
      SortChara(formationCharaNum_);
      // The sort may be broken off while people are faded out, so they are made visible again
      // without a fade.
      SetAllBring(false);
      return EndStack();
    default:
      return EndStack();
  }
}

void Manager::EndStack() {
  stackRequestType_ = TYPE_NONE;
  stackRequestData_.clear();
  procFlag_ = false;
  procIdx_ = 0;
}

// --- People come, or change their faces ---

void Manager::ProcAdd() {
  if (procIdx_ == 0) {
    StartAdd();
    // Skipping is looked at in this step only; an arrival that has begun its fades runs to its end
    // unless another request forces it.
    if (scene_.CheckSkip() || scene_.CheckHighSpeedAuto()) return FinishAdd();
    if (sortFlag_) {
      // When the row changes, people fade out first and are moved in the next step, so that nobody
      // is seen jumping to a new place.
      SetAllErase(true);
    } else {
      for (const CharaRequestData& request : stackRequestData_) {
        StoryCharacter* chara = GetChara(request.charaID_);
        // Someone named twice in the batch is started once, as bringFlag_ is up after the first
        // time. The cross flag keeps SetBring from calling off the erase just begun.
        if (!chara || !chara->isSetNewFlag_ || chara->bringFlag_) continue;
        const float seconds = GetFadeSec(request.effect_);
        chara->SetErase(OVERLAP, true, seconds, true);
        chara->SetBring(request.effect_, true, seconds);
      }
    }
    procIdx_ = 10;
  } else if (procIdx_ == 10) {
    if (CheckAllErase() || CheckAllBring()) return;
    ReleaseSlots();
    if (sortFlag_) {
      SortChara(formation_);
      // Somebody alone on stage comes with the effect that was asked for. With more people they
      // come together, and the loop below takes only those not yet coming.
      if (GetCharaNum() > 1) SetAllBring(true);
      for (const CharaRequestData& request : stackRequestData_) {
        StoryCharacter* chara = GetChara(request.charaID_);
        if (chara && !chara->bringFlag_) {
          chara->SetBring(request.effect_, true, GetFadeSec(request.effect_));
        }
      }
    }
    procIdx_ = 20;
  } else if (!CheckAllBring()) {
    FinishAdd();
  }
}

void Manager::StartAdd() {
  // The order counts: too many newcomers would spoil the places worked out in AssignSlots, and
  // CreateNewChara needs its changeSlot_ and formation_.
  DropExcess();
  AssignSlots();
  for (const CharaRequestData& request : stackRequestData_) {
    // Someone whose own slot is given up to another in this batch gets no new face.
    if (!IsReplaced(SearchCharaID(request.charaID_))) CreateNewChara(request);
    if (request.changeSlot_ >= 0) storyCharaDict_[request.changeSlot_]->SetErase(OVERLAP, true, FADE, false);
  }
  SortCharaPriority();
  CloseEyesOfNewFaces();
}

// Whatever is still on its way arrives.
void Manager::FinishAdd() {
  // After step 10 of ProcAdd this finds nothing left to empty, because changeSlot_ is then -1.
  // When a batch is forced to its end, the work is done here.
  ReleaseSlots();
  if (sortFlag_) SortChara(formation_);
  ForOnStage([](StoryCharacter& chara) { chara.FrontForBack(); });
  SetAllBring(false);
  CloseEyesOfNewFaces();
  stackRequestCloseEyeCharaID.clear();
  EndStack();
}

// Who stands in the place that a request names gives way, unless the batch sends them elsewhere.
int Manager::SearchReplacedSlot(const CharaRequestData& request) const {
  const int posNo = request.pos_ > 0 ? request.pos_ % 10 : 0;
  const int slot = posNo > 0 ? SearchPosSlot(posNo) : -1;
  const bool stays = slot >= 0 && !IsSentAway(*storyCharaDict_[slot]);
  return stays && storyCharaDict_[slot]->charaID_ != request.charaID_ ? slot : -1;
}

bool Manager::IsSentAway(const StoryCharacter& chara) const {
  return std::ranges::any_of(stackRequestData_, [&](const CharaRequestData& request) {
    // 0 is no wish for a place. A free place counts as leaving the row, since -1 % 10 is -1 in C++
    // and matches no numbered place.
    return request.charaID_ == chara.charaID_ && request.pos_ != 0 && request.pos_ % 10 != chara.posNo_;
  });
}

// Of more new people than the stage can hold, those come who have talked, and then those named last.
void Manager::DropExcess() {
  std::map<int, std::pair<int, int>> newcomers;
  for (const CharaRequestData& request : stackRequestData_) {
    if (SearchCharaID(request.charaID_) < 0)
      newcomers[request.charaID_] = {CheckTalkNo(request.charaID_), request.procID_};
  }
  while (static_cast<int>(newcomers.size()) > std::max(max_chara_num_now, 1)) {
    // Pairs compare by talk number first and by procID_ second: of (0, 5), (0, 7) and (2, 4), the
    // first goes. People already on stage are not counted here, and at least one newcomer is kept.
    const auto least = std::ranges::min_element(newcomers, {}, [](const auto& one) { return one.second; });
    std::erase_if(stackRequestData_,
                  [&](const CharaRequestData& request) { return request.charaID_ == least->first; });
    newcomers.erase(least);
  }
}

// Who gives way to whom, and how many places the row will have.
void Manager::AssignSlots() {
  int freed = 0;  // places left by those who take somebody else's
  for (CharaRequestData& request : stackRequestData_) {
    // A pass of its own, because the number of freed places must be complete before the newcomers
    // below are counted.
    request.changeSlot_ = SearchReplacedSlot(request);
    if (request.changeSlot_ >= 0 && SearchCharaID(request.charaID_) >= 0) ++freed;
  }
  int count = GetCharaNum();
  bool isMoved = false;
  std::set<int> newcomers;
  formation_ = formationCharaNum_;
  for (CharaRequestData& request : stackRequestData_) {
    const int own = SearchCharaID(request.charaID_);
    const int posNo = request.pos_ > 0 ? request.pos_ % 10 : 0;
    if (own >= 0) storyCharaDict_[own]->indicationProcNo_ = request.procID_;
    // Each newcomer counts once, however many requests name them. With room for three and two on
    // stage, the first without a wish raises the count to 3, and the second takes the place of
    // whoever has the lowest priority.
    if (own < 0 && newcomers.insert(request.charaID_).second && request.changeSlot_ < 0) {
      if (freed > 0)
        --freed;
      else if (count >= max_chara_num_now)
        request.changeSlot_ = SearchLowestPriority();
      else
        ++count;
    }
    if (posNo > 0) {
      const int wanted = std::min(GetFormationNo(request.pos_), max_chara_num_now);
      // With one person at most, the row may also shrink to the size asked for: 3 becomes 1. With
      // more it can only grow, so nobody loses their place.
      formation_ = count <= 1 ? wanted : std::max(formation_, wanted);
      isMoved = isMoved || (own >= 0 && storyCharaDict_[own]->posNo_ != posNo);
    } else if (own < 0 && request.pos_ == 0) {
      formation_ = std::max(formation_, count);
    }
  }
  sortFlag_ = isMoved || formation_ != formationCharaNum_;
}

void Manager::CreateNewChara(const CharaRequestData& request) {
  int slot = SearchCharaID(request.charaID_);
  const bool isNew = slot < 0;
  if (isNew) slot = SearchUnuseSlot();
  if (slot < 0) {  // more than eight come and go at once
    if (scene_.mainStoryData_) scene_.mainStoryData_->Warn("no slot is free for the face " + request.faceID_);
    return;
  }
  StoryCharacter& chara = *storyCharaDict_[slot];
  // Must be found before SetNewFace. That marks the slot as used, and the place left in it by its
  // last occupant would then look taken.
  const int blank = isNew ? BlankPosNo(request) : chara.posNo_;
  if (isNew && request.pos_ == 0 && blank > formation_) {  // the others have taken the whole row
    formation_ = blank;
    sortFlag_ = true;
  }
  chara.SetNewFace(request.faceID_);
  chara.posNo_ = request.pos_ > 0 ? request.pos_ % 10 : request.pos_ < 0 ? -1 : blank;
  // A free place takes effect at once, even for someone already on stage. Those who change to a
  // numbered place are moved by SortChara instead, after they have faded out.
  if (request.pos_ < 0)
    chara.SetPos({request.posVec2_, -10}, true);
  else if (isNew)
    chara.SetPos(GetCharaPos(formation_, chara.posNo_), true);
  chara.indicationProcNo_ = request.procID_;
  chara.SetBrightnessFront(request.brightness_);
  chara.SetScale(request.scale_);
  // Starts unseen, since SetBring does nothing for an opaque picture. The flag is down when the
  // face was already there, which then keeps its colour.
  if (chara.isSetNewFlag_) chara.SetColorFront(WHITE.WithAlpha(0));
}

// The place of whoever gives way, if it stays free.
int Manager::BlankPosNo(const CharaRequestData& request) const {
  const int left = request.changeSlot_ >= 0 ? storyCharaDict_[request.changeSlot_]->posNo_ : 0;
  if (left > 0 && IsBlank(left)) return left;
  for (int posNo = 1; posNo <= max_chara_num_now; ++posNo) {
    if (IsBlank(posNo)) return posNo;
  }
  return 0;
}

// Nobody will stand there when the batch is done.
bool Manager::IsBlank(int posNo) const {
  // If the one at place 1 is sent to place 2, then 2 is taken by the request and 1 becomes free
  // for a newcomer. Requests of people who give way themselves do not count.
  const bool isAskedFor = std::ranges::any_of(stackRequestData_, [&](const CharaRequestData& request) {
    return request.pos_ % 10 == posNo && !IsReplaced(SearchCharaID(request.charaID_));
  });
  if (isAskedFor) return false;
  for (int slot = 0; slot < SLOT_NUM; ++slot) {
    const StoryCharacter& chara = *storyCharaDict_[slot];
    if (chara.isUse_ && chara.posNo_ == posNo && !IsReplaced(slot) && !IsSentAway(chara)) return false;
  }
  return true;
}

void Manager::ReleaseLeaving() {
  std::erase_if(m_Leaving, [this](int slot) {
    if (storyCharaDict_[slot]->eraseFlag_) return false;
    storyCharaDict_[slot]->SetUnuse();
    return true;
  });
}

void Manager::ReleaseSlots() {
  for (CharaRequestData& request : stackRequestData_) {
    if (request.changeSlot_ < 0) continue;
    storyCharaDict_[request.changeSlot_]->SetUnuse();
    // Also struck from the leaving list, or ReleaseLeaving could later clear away whoever has
    // taken the slot since.
    std::erase(m_Leaving, request.changeSlot_);
    request.changeSlot_ = -1;
  }
  // An empty stage has no row, so the next to come decide its size afresh.
  if (GetCharaNum() == 0) formationCharaNum_ = 0;
}

// --- People go, or change their places ---

void Manager::ProcDel() {
  // Looked at in each step, so a skip also cuts short a fade that is already running.
  if (scene_.CheckSkip() || scene_.CheckHighSpeedAuto()) return FinishDel();
  if (procIdx_ == 0) {
    for (const CharaRequestData& request : stackRequestData_) {
      if (request.changeSlot_ < 0) continue;
      StoryCharacter& chara = *storyCharaDict_[request.changeSlot_];
      chara.SetErase(request.effect_, true, GetFadeSec(request.effect_), false);
    }
    procIdx_ = 10;
  } else if (!CheckAllErase()) {
    FinishDel();
  }
}

void Manager::FinishDel() {
  ReleaseSlots();
  EndStack();
}

void Manager::ProcSort() {
  if (procIdx_ == 0) {
    SetAllErase(true);
    procIdx_ = 10;
  } else if (procIdx_ == 10) {
    // Places change only after the fade-out has ended; the last step then keeps the batch open
    // until everyone is back.
    if (CheckAllErase()) return;
    ReleaseSlots();
    SortChara(formationCharaNum_);
    SetAllBring(true);
    procIdx_ = 20;
  } else if (!CheckAllBring()) {
    EndStack();
  }
}

// --- Who is on stage ---

int Manager::SearchUnuseSlot() const {
  for (int slot = 0; slot < SLOT_NUM; ++slot) {
    if (!storyCharaDict_[slot]->isUse_) return slot;
  }
  return -1;
}

int Manager::SearchPosSlot(int posNo) const {
  return Search([posNo](const StoryCharacter& chara) { return chara.posNo_ == posNo; });
}

int Manager::SearchCharaID(int charaId) const {
  return Search([charaId](const StoryCharacter& chara) { return chara.charaID_ == charaId; });
}

bool Manager::Any(bool StoryCharacter::* flag) const {
  return Search([flag](const StoryCharacter& chara) { return chara.*flag; }) >= 0;
}

int Manager::GetCharaNum() const {
  std::vector<int> seen;
  ForOnStage([&](const StoryCharacter& chara) {
    // Counts people and not slots: the same character in two slots is one.
    if (std::find(seen.begin(), seen.end(), chara.charaID_) == seen.end()) seen.push_back(chara.charaID_);
  });
  return static_cast<int>(seen.size());
}

int Manager::GetCharaID() const {
  const int slot = Search([](const StoryCharacter&) { return true; });
  return slot < 0 ? -1 : storyCharaDict_[slot]->charaID_;
}

StoryCharacter* Manager::GetChara(int charaId) const {
  const int slot = SearchCharaID(charaId);
  return slot < 0 ? nullptr : storyCharaDict_[slot].get();
}

}  // namespace game
