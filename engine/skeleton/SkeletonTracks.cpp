// How motions pass: tracks, entries, events, and the pose that follows from them.
#include <cmath>

#include "engine/animation/Keys.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"
#include "engine/skeleton/Skeleton.h"

namespace engine {
namespace {

using Kind = SkeletonTimeline::Kind;

constexpr float CLOSE = 1e-5f;  // sums of frame times miss a key by less than this
constexpr int MOST_HAPPENINGS =
    100000;  // in one call; a handler that always jumps back must not hang the game
constexpr int MOST_TRACKS = 64;

// The shorter way round.
float TurnTowards(float from, float to, float part) {
  // The remainder lies between -180 and 180. From 350 to 10 the difference is -340 and the way is
  // 20, so half of it gives 360, not 180.
  float way = std::remainder(to - from, 360.0f);
  // A full part returns `to` itself; from + way would give 370 in place of 10.
  return part >= 1 ? to : from + way * part;
}

Vec4 Blended(Kind kind, const Vec4& from, const Vec4& to, float part) {
  if (kind == Kind::TURN) return Vec4(TurnTowards(from.x, to.x, part), 0, 0, 0);
  return from + (to - from) * part;
}

// The part of a fade that is done: 0.1 played of a mix of 0.4 gives 0.25. A mix of zero counts as
// done and is not divided by.
float Faded(float played, float mix) {
  return mix > 0 && played < mix ? played / mix : 1;
}

}  // namespace

// --- Entries

float SkeletonEntry::Time() const {
  // A detached entry no longer moves, so it reports its end, whatever time it had reached.
  return m_Skeleton && !m_Skeleton->IsOver() ? m_Time : m_End;
}

void SkeletonEntry::JumpTo(float seconds) {
  // std::clamp lets NaN through, hence the test before it; NaN and infinities go to the start.
  m_Time = std::clamp(std::isfinite(seconds) ? seconds : 0, 0.0f, m_End);
  m_Completed = false;
  // Events up to and including the new time are passed over untold, even one at 0 after a jump to
  // 0. This relies on events sorted by time. m_Played stays, so a jump does not restart the fade.
  m_NextEvent = 0;
  if (!m_Skeleton) return;
  const std::vector<SkeletonEvent>& events = m_Motion->events;
  while (m_NextEvent < events.size() && events[m_NextEvent].seconds <= m_Time) ++m_NextEvent;
}

// The entry is not on a track yet. It keeps a bare pointer to a motion inside m_Data, which must
// live until Detach cuts the entry off.
SkeletonEntryPtr Skeleton::MakeEntry(int track, std::string_view motion, bool loops) {
  const SkeletonMotion* found = m_Data ? m_Data->FindMotion(motion) : nullptr;
  if (!found || track < 0 || track >= MOST_TRACKS) {
    LogOnce(LogLevel::WARNING, Format("The skeleton {0} has no motion {1} for track {2}",
                                      m_Data ? m_Data->name : "without data", motion, track));
    return nullptr;
  }
  auto entry = std::make_shared<SkeletonEntry>();
  entry->m_Skeleton = this;
  entry->m_Motion = found;
  entry->m_Name = found->name;
  entry->m_Track = track;
  entry->m_Loops = loops;
  entry->m_End = found->seconds;
  entry->m_Mix = m_Mix;
  return entry;
}

// --- Tracks

SkeletonEntryPtr Skeleton::Set(int track, std::string_view motion, bool loops) {
  // Made before the track is touched: a wrong name or track leaves what is playing and waiting as
  // it was.
  SkeletonEntryPtr entry = MakeEntry(track, motion, loops);
  if (!entry) return nullptr;
  Track& place = TrackAt(track);
  for (Waiting& waiting : place.queue) Detach(waiting.entry);
  place.queue.clear();
  Begin(place, entry);
  return entry;
}

SkeletonEntryPtr Skeleton::Queue(int track, std::string_view motion, bool loops, float delay) {
  SkeletonEntryPtr entry = MakeEntry(track, motion, loops);
  if (!entry) return nullptr;
  Track& place = TrackAt(track);
  const SkeletonEntryPtr& current = place.current;
  // Free means that nothing waits and the current motion, if there is one, has nothing left to
  // finish.
  bool isFree = place.queue.empty() && (!current || current->m_Completed || current->Stands());
  if (isFree && !(delay > 0)) {
    Begin(place, entry);
  } else {
    // The delay counts down only once the entry is due. Behind a running motion that is from its
    // next completion: a delay of 0.5 starts then, not at this call.
    place.queue.push_back({entry, std::max(delay, 0.0f), isFree});
  }
  return entry;
}

// Nothing is written to the pose, and Pose() skips a track without a current entry, so bones and
// slots stay as the motion left them.
void Skeleton::Clear(int track) {
  if (track < 0 || track >= static_cast<int>(m_Tracks.size())) return;
  Detach(m_Tracks[track].current);
  for (Waiting& waiting : m_Tracks[track].queue) Detach(waiting.entry);
  m_Tracks[track].queue.clear();
}

void Skeleton::ClearAll() {
  for (std::size_t i = 0; i < m_Tracks.size(); ++i) Clear(static_cast<int>(i));
}

SkeletonEntryPtr Skeleton::Current(int track) const {
  return track >= 0 && track < static_cast<int>(m_Tracks.size()) ? m_Tracks[track].current : nullptr;
}

// Growing may move the tracks in memory, so a Track reference taken earlier must not be used after
// a call that can land here. `track` must not be negative.
Skeleton::Track& Skeleton::TrackAt(int track) {
  if (track >= static_cast<int>(m_Tracks.size())) m_Tracks.resize(track + 1);
  return m_Tracks[track];
}

void Skeleton::Begin(Track& track, SkeletonEntryPtr entry) {
  // Leave reads the motion and the earlier values of the old entry, which Detach wipes, so it has
  // to come first. On an empty track there is nothing to fade from, and the new motion shows at
  // full strength at once.
  if (track.current) Leave(*track.current, *entry);
  Detach(track.current);
  track.current = std::move(entry);
}

// Takes the owner's own pointer and empties it. Callers may still hold the entry; it stays valid
// for them but is cut off from skeleton and motion.
void Skeleton::Detach(SkeletonEntryPtr& entry) {
  if (!entry) return;
  entry->m_Skeleton = nullptr;
  entry->m_Motion = nullptr;
  entry->m_Before.clear();
  entry.reset();
}

// --- Time

void Skeleton::Advance(float seconds) {
  if (!m_Data) return;
  const SkeletonDataPtr held = m_Data;  // a handler may change it
  // Negative, NaN or infinite times count as 0. What is already due still happens then, and the
  // pose is made anew.
  float left = seconds > 0 && std::isfinite(seconds) ? seconds : 0;
  for (int count = 0; count < MOST_HAPPENINGS; ++count) {
    bool happened = false;
    // One happening at a time, then again from the first track, because a handler may have changed
    // any of them.
    for (std::size_t i = 0; i < m_Tracks.size() && !happened; ++i) happened = Happen(i);
    // A handler may have ended the skeleton or taken its data away, and Pose() needs the data.
    if (IsOver() || !m_Data) return;
    if (happened) continue;
    if (left <= 0) break;
    // Time goes in steps that stop at the nearest happening of all tracks. With 0.5 left and an
    // event 0.2 ahead, the tracks move by 0.2, the event is told, and then the other 0.3 follows.
    float step = left;
    for (const Track& track : m_Tracks) step = std::min(step, NextHappening(track));
    for (Track& track : m_Tracks) Move(track, step);
    left -= step;
  }
  Pose();
}

// Infinity when nothing is ahead on this track, so that it does not shorten the step.
float Skeleton::NextHappening(const Track& track) const {
  float next = std::numeric_limits<float>::infinity();
  if (const SkeletonEntryPtr& entry = track.current; entry && !entry->m_Completed && entry->m_End > 0) {
    next = entry->m_End - entry->m_Time;
    if (entry->m_NextEvent < entry->m_Motion->events.size()) {
      next = std::min(next, entry->m_Motion->events[entry->m_NextEvent].seconds - entry->m_Time);
    }
  }
  if (!track.queue.empty() && track.queue.front().due) next = std::min(next, track.queue.front().delay);
  // A gap of zero or less, left by rounding, would stop time from moving on. Happen() allows the
  // same tolerance, so nothing is missed by it.
  return std::max(next, CLOSE);
}

void Skeleton::Move(Track& track, float seconds) {
  if (!track.queue.empty() && track.queue.front().due) track.queue.front().delay -= seconds;
  if (!track.current) return;
  SkeletonEntry& entry = *track.current;
  // Counts on after completion too, so that a short motion can still finish its fade.
  entry.m_Played += seconds;
  if (entry.m_Completed) return;
  entry.m_Time += seconds;
  // Snaps to the exact end, which Happen() compares with: with an end of 1, a sum of 0.999995
  // becomes 1.
  if (entry.m_Time > entry.m_End - CLOSE) entry.m_Time = entry.m_End;
}

// Does at most one thing and says whether it did. The order matters: events come before
// completion, completion before the queue, and the queue before another round.
bool Skeleton::Happen(std::size_t number) {
  Track& track = m_Tracks[number];
  SkeletonEntryPtr entry = track.current;
  if (entry && !entry->m_Completed) {
    const std::vector<SkeletonEvent>& events = entry->m_Motion->events;
    if (entry->m_NextEvent < events.size() && events[entry->m_NextEvent].seconds <= entry->m_Time + CLOSE) {
      // The index moves on before the handler runs, so the event is not told twice and a JumpTo
      // from the handler keeps its effect.
      TellEvent(entry, events[entry->m_NextEvent++]);
      return true;
    }
    if (entry->m_Time >= entry->m_End && !entry->Stands()) {
      // Completed is set before the handler is told, so a Queue() without delay from there can
      // begin at once if nothing waits. The handler may also make m_Tracks grow, so `track` must
      // not be touched after TellComplete.
      entry->m_Completed = true;
      if (!track.queue.empty()) track.queue.front().due = true;
      TellComplete(entry);
      return true;
    }
  }
  bool isFree = !entry || entry->Stands();
  if (!track.queue.empty() && isFree) track.queue.front().due = true;
  if (!track.queue.empty() && track.queue.front().due && track.queue.front().delay <= CLOSE) {
    SkeletonEntryPtr next = track.queue.front().entry;
    track.queue.erase(track.queue.begin());
    Begin(track, std::move(next));
    return true;
  }
  // Reached only when no waiting entry could take over, so a loop gives way at its end and
  // otherwise plays on while the delay runs. Unlike JumpTo(0), this tells an event at 0 again.
  // m_Played stays, or the fade would start over. An end of 0 is shut out, as it would complete
  // without time passing.
  if (entry && entry->m_Completed && entry->m_Loops && entry->m_End > 0) {
    entry->m_Time = 0;
    entry->m_NextEvent = 0;
    entry->m_Completed = false;
    return true;
  }
  return false;
}

void Skeleton::TellEvent(const SkeletonEntryPtr& entry, const SkeletonEvent& event) {
  if (!entry->m_OnEvent) return;
  // The handler shall see the bones where they stand at the event's time, not where the last
  // Advance left them. Without a handler this work is saved.
  Pose();
  SkeletonEntry::EventHandler handler = entry->m_OnEvent;  // it may set another one
  frame::Guard("the motion " + entry->Motion(), [&] { handler(*entry, event); });
}

void Skeleton::TellComplete(const SkeletonEntryPtr& entry) {
  if (!entry->m_OnComplete) return;
  Pose();
  SkeletonEntry::CompleteHandler handler = entry->m_OnComplete;
  frame::Guard("the motion " + entry->Motion(), [&] { handler(*entry); });
}

// --- The pose

void Skeleton::Pose() {
  // What the last motion moved goes back to the set-up pose, unless a running one moves it too.
  for (const Track& track : m_Tracks) {
    if (!track.current) continue;
    for (const SkeletonEntry::Before& before : track.current->m_Before) {
      Write(before.kind, before.target, SetUp(before.kind, before.target));
    }
  }
  // Later tracks write over earlier ones where both move the same thing.
  for (Track& track : m_Tracks) {
    if (!track.current) continue;
    SkeletonEntry& entry = *track.current;
    Apply(entry);
    float part = Faded(entry.m_Played, entry.m_Mix);
    if (part < 1) {
      for (const SkeletonEntry::Before& before : entry.m_Before) {
        // Read gives what Apply just wrote, or the set-up value if this motion does not move the
        // target. The fade runs from the earlier value to that: 0.05 played of a mix of 0.2 shows
        // a quarter of the way.
        Write(before.kind, before.target,
              Blended(before.kind, before.value, Read(before.kind, before.target), part));
      }
    } else {
      // The loop above has already put these back to the set-up pose, so they can be forgotten.
      entry.m_Before.clear();
    }
  }
  PlaceBones();
}

void Skeleton::Apply(const SkeletonEntry& entry) {
  for (const SkeletonTimeline& timeline : entry.m_Motion->timelines) {
    if (timeline.kind != Kind::REGION) {
      Write(timeline.kind, timeline.target, Keyed(timeline, entry.m_Time));
      continue;
    }
    std::size_t next = NextKey(timeline.keys, entry.m_Time);
    // The key before the next one holds, without blending. Ahead of the first key, the first one
    // holds already, so the timeline must have at least one.
    const SkeletonTimeline::Key& key = timeline.keys[next == 0 ? 0 : next - 1];
    m_Slots[timeline.target].picture = nullptr;
    m_Slots[timeline.target].region = m_Data->slots[timeline.target].FindRegion(key.region);
  }
  if (const std::vector<SkeletonOrderKey>& orders = entry.m_Motion->orders; !orders.empty()) {
    std::size_t next = NextKey(orders, entry.m_Time);
    m_Order = orders[next == 0 ? 0 : next - 1].slots;
  }
}

// Pictures and their order change at once; places, turns, sizes and colours fade.
void Skeleton::Leave(const SkeletonEntry& old, SkeletonEntry& next) {
  // How far the old motion had itself faded in. A change in the middle of a fade must start from
  // the mixed values on show, or the pose would jump.
  float part = Faded(old.m_Played, old.m_Mix);
  next.m_Before = old.m_Before;
  // What the old motion inherited was on its way to the set-up pose; those targets which it moves
  // itself are corrected below.
  for (SkeletonEntry::Before& before : next.m_Before) {
    before.value = Blended(before.kind, before.value, SetUp(before.kind, before.target), part);
  }
  for (const SkeletonTimeline& timeline : old.m_Motion->timelines) {
    if (timeline.kind == Kind::REGION) {
      ResetSlotRegion(timeline.target);
      continue;
    }
    Vec4 value = Keyed(timeline, old.m_Time);
    auto same = [&](const SkeletonEntry::Before& one) {
      return one.kind == timeline.kind && one.target == timeline.target;
    };
    auto place = std::find_if(next.m_Before.begin(), next.m_Before.end(), same);
    if (place == next.m_Before.end()) {
      next.m_Before.push_back({timeline.kind, timeline.target, value});
      continue;
    }
    // The value must come from the old entry, since the copy in `next` has already moved towards
    // the set-up pose. With 10 inherited, 30 keyed and a part of 0.5, this gives 20; the copy, at
    // 5 for a set-up of 0, would give 17.5.
    auto faded = std::find_if(old.m_Before.begin(), old.m_Before.end(), same);
    place->value = Blended(timeline.kind, faded->value, value, part);
  }
  if (!old.m_Motion->orders.empty()) ResetOrder();
}

// Keys are relative to the set-up pose, except colours, which stand as they are. A turn of 30 with
// a key of 15 gives 45; a scale of 2 with a key of 0.5 gives 1.
Vec4 Skeleton::Keyed(const SkeletonTimeline& timeline, float seconds) const {
  Vec4 value = ValueAt(timeline.keys, seconds);
  if (timeline.kind == Kind::COLOR) return value;
  Vec4 setUp = SetUp(timeline.kind, timeline.target);
  return timeline.kind == Kind::SCALE ? setUp * value : setUp + value;
}

// `target` counts slots for a colour and bones for the other kinds. The values come from the
// shared data; Read takes the same ones from the live skeleton.
Vec4 Skeleton::SetUp(Kind kind, int target) const {
  if (kind == Kind::COLOR) {
    const Color& color = m_Data->slots[target].color;
    return {color.r, color.g, color.b, color.a};
  }
  const BonePose& pose = m_Data->bones[target].pose;
  if (kind == Kind::TURN) return {pose.turn, 0, 0, 0};
  return kind == Kind::SCALE ? Vec4(pose.scale, 0, 0) : Vec4(pose.position, 0, 0);
}

Vec4 Skeleton::Read(Kind kind, int target) const {
  if (kind == Kind::COLOR) {
    const Color& color = m_Slots[target].color;
    return {color.r, color.g, color.b, color.a};
  }
  const BonePose& pose = m_Bones[target].pose;
  if (kind == Kind::TURN) return {pose.turn, 0, 0, 0};
  return kind == Kind::SCALE ? Vec4(pose.scale, 0, 0) : Vec4(pose.position, 0, 0);
}

void Skeleton::Write(Kind kind, int target, const Vec4& value) {
  switch (kind) {
    case Kind::COLOR:
      m_Slots[target].color = {value.x, value.y, value.z, value.w};
      break;
    case Kind::TURN:
      m_Bones[target].pose.turn = value.x;
      break;
    case Kind::SCALE:
      m_Bones[target].pose.scale = Vec2(value);
      break;
    case Kind::POSITION:
      m_Bones[target].pose.position = Vec2(value);
      break;
    // Regions do not fit in a Vec4; Apply sets them on the slot directly.
    case Kind::REGION:
      break;
  }
}

}  // namespace engine
