// Where people stand on the stage, who stands before whom, and how they move about.

#include <algorithm>
#include <map>

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/story/cast/StoryCharacterManager.h"

namespace game {

using Manager = SubEvent::StoryCharacterManager;

namespace {

// Turns row sizes and place numbers into positions, decides who stands in front, and starts the
// moves. posNo_ of each character and formationCharaNum_ describe the row together and have to
// change together. A move that fits the present row starts directly; one that changes the row
// while others hold places becomes a sort request for the batch. Depth comes from the list of
// talkers first, then from the order of showing.
constexpr float FLOOR = -3, MIDDLE = 667;  // of a screen 1334 wide
constexpr float FREE_PLACE_OFFSET = -60;
constexpr auto OVERLAP = StoryCharacter::CharaEffect::EFFECT_OVERLAP;

struct Place {
  const char* word;  // by which the words of scripts may move it
  float x;
};
// By the number of places in the row and the one from the left.
const std::map<std::pair<int, int>, Place> PLACES{
    {{1, 1}, {"顔座標・中央Mobile", 667}},     {{2, 1}, {"顔座標・２人左Mobile", 367}},
    {{2, 2}, {"顔座標・２人右Mobile", 964}},   {{3, 1}, {"顔座標・３人左Mobile", 317}},
    {{3, 2}, {"顔座標・３人中央Mobile", 667}}, {{3, 3}, {"顔座標・３人右Mobile", 1017}},
    {{4, 1}, {"顔座標・４人外左Mobile", 217}}, {{4, 2}, {"顔座標・４人中左Mobile", 517}},
    {{4, 3}, {"顔座標・４人中右Mobile", 817}}, {{4, 4}, {"顔座標・４人外右Mobile", 1117}},
};

}  // namespace

Manager::Vec3 Manager::GetCharaPos(int formation, int index) const {
  // Both numbers are cut to what the stage now allows: with two people allowed, place 3 of 3
  // becomes 2 of 2, at 964 - 667 = 297.
  const auto found =
      PLACES.find({std::min(formation, max_chara_num_now), std::min(index, max_chara_num_now)});
  // Place 0, which FreePosNo gives for a full row, ends up here in the middle.
  if (found == PLACES.end()) return {0, FLOOR, 0};
  const Place& place = found->second;
  // The table counts from the left edge of the screen, the stage from its middle. A word that
  // yields no number falls back on the table.
  return {ReadFloat(scene_.Exchange(place.word)).value_or(place.x) - MIDDLE, FLOOR, 0};
}

int Manager::GetFormationNo(int pos) {
  constexpr int LAST_OF_ROWS[] = {1, 3, 6};  // one digit numbers the places of all rows in one run
  // The tens give the row, but a round number belongs to the ten before it: 32 gives 3, 30 gives
  // 2.
  if (pos > 10) return std::min(pos / 10 - (pos % 10 == 0), MAX_CHARA_NUM);
  for (int row = 0; row < 3; ++row) {
    // So 1 is a row of one, 2 and 3 a row of two, 4 to 6 a row of three, and 7 to 10 fall through
    // to four.
    if (pos <= LAST_OF_ROWS[row]) return row + 1;
  }
  return MAX_CHARA_NUM;
}

float Manager::GetFadeSec(CharaEffect effect) {
  constexpr float SLOW = 1, QUICK = 0.1f;
  if (effect == CharaEffect::EFFECT_NONE) return 0;
  // The tests go from the end of the enum towards its start, so they depend on the order of its
  // values.
  if (effect >= CharaEffect::EFFECT_SLIDE_LEFT_QUICK) return QUICK;
  if (effect >= CharaEffect::EFFECT_SLIDE_LEFT_SLOW) return SLOW;
  if (effect >= CharaEffect::EFFECT_SLIDE_LEFT) return StoryCharacter::DEFAULT_FADE_SEC;
  return effect >= CharaEffect::EFFECT_WHITE_SLOW ? SLOW : StoryCharacter::DEFAULT_FADE_SEC;
}

void Manager::SortChara(int formation) {
  // Never fewer places than people, whatever was asked for. It is set first because FreePosNo and
  // GetCharaPos below use it.
  formationCharaNum_ = std::max(formation, GetCharaNum());
  ForOnStage([this](StoryCharacter& chara) {
    // A negative number marks a free place, which no row may change.
    if (chara.posNo_ < 0) return;
    // The number is stored at once, so the next one searching finds it taken. When places 1 and 4
    // shrink to a row of two, 4 becomes 2.
    if (chara.posNo_ > formationCharaNum_) chara.posNo_ = FreePosNo();  // the row has become shorter
    chara.SetPos(GetCharaPos(formationCharaNum_, chara.posNo_), true);
  });
  SortCharaPriority();
}

int Manager::FreePosNo() const {
  for (int posNo = formationCharaNum_; posNo > 0; --posNo) {
    if (SearchPosSlot(posNo) < 0) return posNo;
  }
  return 0;
}

void Manager::SetAllBring(bool isFade) {
  ForOnStage([=](StoryCharacter& chara) { chara.SetBring(OVERLAP, isFade, GetFadeSec(OVERLAP)); });
}

void Manager::SetAllErase(bool isFade) {
  ForOnStage([=](StoryCharacter& chara) { chara.SetErase(OVERLAP, isFade, GetFadeSec(OVERLAP), false); });
}

// --- Depth: speakers stand in front, the latest first; then those who were shown last. ---

int Manager::CheckTalkNo(int charaId) const {
  const auto found = std::find(talkCharaIDList_.begin(), talkCharaIDList_.end(), charaId);
  // A later talker has a higher index, and -1 puts those who never talked behind all who did.
  return found == talkCharaIDList_.end() ? -1 : static_cast<int>(found - talkCharaIDList_.begin());
}

bool Manager::CheckPriority(const StoryCharacter& a, const StoryCharacter& b) const {
  const int aTalk = CheckTalkNo(a.charaID_), bTalk = CheckTalkNo(b.charaID_);
  if (aTalk != bTalk) return aTalk > bTalk;
  return a.indicationProcNo_ > b.indicationProcNo_;
}

bool Manager::IsReplaced(int slot) const {
  // Requests that replace nobody hold -1, which must not count as a match.
  return slot >= 0 && std::ranges::count(stackRequestData_, slot, &CharaRequestData::changeSlot_) > 0;
}

// Somebody whom the batch gives a new face stays, unless it names everybody.
int Manager::SearchLowestPriority() const {
  const auto isNamed = [this](int slot) {
    return std::ranges::count(stackRequestData_, storyCharaDict_[slot]->charaID_,
                              &CharaRequestData::charaID_) > 0;
  };
  int lowest = -1;
  for (int slot = 0; slot < SLOT_NUM; ++slot) {
    if (!storyCharaDict_[slot]->isUse_ || IsReplaced(slot)) continue;
    // Between a named and an unnamed character the unnamed one gives way, whatever their depth;
    // only between equals does the one further back go. Slots already given up are skipped above,
    // so each recorded replacement leads to another candidate.
    const bool isBehind =
        lowest < 0 ||
        (isNamed(lowest) != isNamed(slot) ? isNamed(lowest)
                                          : CheckPriority(*storyCharaDict_[lowest], *storyCharaDict_[slot]));
    if (isBehind) lowest = slot;
  }
  return lowest;
}

void Manager::SortCharaPriority() {
  std::vector<StoryCharacter*> people;
  ForOnStage([&](StoryCharacter& chara) { people.push_back(&chara); });
  // The arguments are swapped to sort from back to front, so the foremost is moved last.
  std::stable_sort(people.begin(), people.end(), [this](const StoryCharacter* a, const StoryCharacter* b) {
    return CheckPriority(*b, *a);
  });
  for (StoryCharacter* chara : people) {  // the later sibling lies in front
    if (chara->GetObject()) chara->GetObject()->SetIndex(SLOT_NUM - 1);
  }
}

// --- Moves ---

bool Manager::SetCenterMove(float sec) {
  if (GetCharaNum() != 1) return false;
  ForOnStage([&](StoryCharacter& chara) {
    chara.SetMove(sec, GetCharaPos(1, 1), MOVE_EFFECT::NORMAL, 1, 0, false);
    // Taken at once, while the picture is still on its way, so that searches already find place 1
    // occupied.
    chara.posNo_ = 1;
  });
  formationCharaNum_ = 1;
  return true;
}

void Manager::SetCharaMove(int charaId, const Move& move, bool isSkip) {
  StoryCharacter* chara = GetChara(charaId);
  if (!chara) return;
  const auto start = [&](Vec3 place) {
    chara->SetMove(move.sec, place, move.effect, move.count, move.value, isSkip);
  };
  const std::optional<int> pos = ReadInt(move.pos);
  if (!pos) {
    const std::vector<std::string> numbers = Split(move.pos, " ");
    const std::optional<float> x = ReadFloat(numbers[0]);
    const std::optional<float> y = numbers.size() > 1 ? ReadFloat(numbers[1]) : std::nullopt;
    if (!x || !y) return;
    // Outside the row: SortChara leaves it alone, and it does not count among the others below.
    chara->posNo_ = -1;
    // The text "100 200" leads to x 100 and y 140.
    return start({*x, *y + FREE_PLACE_OFFSET, 0});
  }
  // Here 43 means place 3 in a row of four. A single digit has no row and is ignored, unlike in
  // GetFormationNo.
  const int formation = std::min(*pos / 10, max_chara_num_now), posNo = *pos % 10;
  if (formation < 1 || posNo < 1) return;

  const int standing =
      Search([&](const StoryCharacter& other) { return other.charaID_ != charaId && other.posNo_ == posNo; });
  const bool hasOthers = Search([&](const StoryCharacter& other) {
                           return other.charaID_ != charaId && other.posNo_ > 0 && other.posNo_ != posNo;
                         }) >= 0;
  // Set before the sort is requested, since SortChara places people by this number.
  chara->posNo_ = posNo;
  if (formation != formationCharaNum_ && hasOthers) {  // everybody needs another place
    RequestSort(formation);
    // Added after RequestSort, which may first end another batch. It only names the slot that
    // gives way; -1 means nobody stood there.
    stackRequestData_.emplace_back().changeSlot_ = standing;
    return;
  }
  formationCharaNum_ = formation;
  start(GetCharaPos(formation, posNo));
  if (standing < 0) return;
  storyCharaDict_[standing]->SetErase(OVERLAP, !isSkip, StoryCharacter::DEFAULT_FADE_SEC, false);
  // The slot stays in use so that the fade can be seen; when skipping there is none, and it is
  // released at once.
  m_Leaving.push_back(standing);
  if (isSkip) ReleaseLeaving();
}

bool Manager::SetCharaJump(int charaId, int count, float interval, float sec, float height) {
  // Reaches every slot with this id, and does nothing when there is none; the search then returns
  // false.
  ForChara(charaId, [=](StoryCharacter& chara) { chara.SetJump(count, interval, sec, height); });
  return SearchCharaID(charaId) >= 0;
}

bool Manager::SetCharaSlide(int charaId, int count, float width, float sec) {
  ForChara(charaId, [=](StoryCharacter& chara) { chara.SetSlide(count, width, sec); });
  return SearchCharaID(charaId) >= 0;
}

bool Manager::SetCharaPendulum(int charaId, int count, float sec, float angle) {
  ForChara(charaId, [=](StoryCharacter& chara) { chara.SetPendulum(count, sec, angle); });
  return SearchCharaID(charaId) >= 0;
}

}  // namespace game
