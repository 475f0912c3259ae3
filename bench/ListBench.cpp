/*
 * Measures a frame of LongList without drawing: what it allocates when the same items are
 * repainted, and how long it takes when the list scrolls.
 */
#include "game/Precompiled.h"

#include "bench/Bench.h"
#include "bench/LongList.h"
#include "engine/scene/Frame.h"

namespace game {

BENCH(list_unchanged_allocations, "allocations", 0) {
  frame::SetDrawing(false);
  LongList list;
  return bench::MostAllocations([&list] {
    list.Repaint();
    frame::Run(bench::FRAME);
  });
}

BENCH(list_scrolled, "ms", 0.1) {
  frame::SetDrawing(false);
  LongList list;
  return bench::Milliseconds([&list] {
    list.Scroll();
    frame::Run(bench::FRAME);
  });
}

}  // namespace game
