/*
 * Pages through the stage rows, sorted once by id: Move turns m_Index round the ends, and Caption
 * and Show read the row it points at.
 */
#include "game/debug/viewers/StageList.h"

#include "game/debug/kit/Stepper.h"
#include "game/player/Tables.h"

namespace game {

StageList StageList::OfMasterData() {
  StageList list;
  list.m_Pairs = SortedBy(OrEmpty(MasterData::Get()->mStoryMCTalkBackGroundConstData).Rows(), &One::id_);
  return list;
}

void StageList::Move(int step) {
  m_Index = WrappedIndex(m_Index, step, m_Pairs.size());
}

std::string StageList::Caption() const {
  // The place counts from 0, so the first of 12 reads (0/12).
  return Format("({0}/{1}) {2} : {3}", m_Index, m_Pairs.size(), Current().id_, Current().name_);
}

void StageList::Show(SeparateBg& bg, const SeparateBg::Loader& loader, ReserveFuncGroup& reserve) const {
  reserve.RemoveAll();
  bg.Clear();
  bg.LoadSky(loader, reserve, Current().sky_);
  bg.LoadLiveTop(loader, reserve, Current().top_);
  bg.LoadLiveBot(loader, reserve, Current().bot_);
}

}  // namespace game
