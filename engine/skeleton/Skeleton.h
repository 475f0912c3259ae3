// One posed skeleton with its motions. Figures and canvas parts are skeletons
// (engine/skeleton/SkeletonFigure.h); it also works alone.
//
// Motions play on numbered tracks; a higher track overrides a lower one in what it keys. A motion writes only
// what it keys, so what code sets elsewhere stays.
//
//   figure->Set(0, "walk", true);                // replaces at once, fading over in MixSeconds()
//   figure->Queue(0, "idle", true);              // begins when the present pass of "walk" ends
//   if (SkeletonEntryPtr wink = figure->Set(3, "wink", false)) wink->SetOnComplete(...);
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Callable.h"
#include "engine/render/Renderable.h"
#include "engine/skeleton/SkeletonData.h"

namespace engine {

class Skeleton;

// One playing of a motion. It outlives its playing and its figure, and then reads as ended.
class SkeletonEntry {
 public:
  using EventHandler = Callable<void(SkeletonEntry&, const SkeletonEvent&)>;
  using CompleteHandler = Callable<void(SkeletonEntry&)>;

  const std::string& Motion() const { return m_Name; }
  int Track() const { return m_Track; }
  bool Loops() const { return m_Loops; }
  void SetLoops(bool loops) { m_Loops = loops; }
  float End() const { return m_End; }  // the motion's length, in seconds
  // In the motion. A one-shot stops exactly at its end, holds the pose and stays current; a loop wraps and
  // never ends.
  float Time() const;
  bool HasEnded() const { return End() <= Time(); }
  float Played() const { return m_Played; }  // since it began, over all passes
  // Goes on from here, and meets again what lies between here and the place that it left.
  void JumpTo(float seconds);

  float MixSeconds() const { return m_Mix; }
  void SetMixSeconds(float seconds) {
    m_Mix = seconds;
  }  // also after the call that began it; 0 is a hard cut

  // Told in the order of time: events, then the completion, once a pass. The bones stand at that moment.
  // Handlers may set, queue and clear tracks of any skeleton and destroy the figure; then nothing more is
  // told.
  void SetOnEvent(EventHandler handler) { m_OnEvent = std::move(handler); }
  void SetOnComplete(CompleteHandler handler) { m_OnComplete = std::move(handler); }

 private:
  friend class Skeleton;

  // A value of the motion before this one, from which it fades over.
  struct Before {
    SkeletonTimeline::Kind kind;
    int target;
    Vec4 value;
  };

  bool Stands() const { return m_Loops && m_End <= 0; }  // a single picture: never over, and in nobody's way

  const Skeleton* m_Skeleton = nullptr;  // null once it was replaced or has gone
  const SkeletonMotion* m_Motion = nullptr;
  std::string m_Name;
  int m_Track = 0;
  bool m_Loops = false;
  bool m_Completed = false;  // this pass
  float m_Time = 0, m_End = 0, m_Played = 0;
  float m_Mix = 0;
  std::size_t m_NextEvent = 0;
  std::vector<Before> m_Before;
  EventHandler m_OnEvent;
  CompleteHandler m_OnComplete;
};
using SkeletonEntryPtr = std::shared_ptr<SkeletonEntry>;

class Skeleton {
 public:
  Skeleton();
  virtual ~Skeleton();
  Skeleton(const Skeleton&) = delete;
  Skeleton& operator=(const Skeleton&) = delete;

  const SkeletonDataPtr& GetData() const { return m_Data; }
  void SetData(SkeletonDataPtr data);  // in its set-up pose, with empty tracks

  // --- Motions. An unknown one gives no entry and a log line; what played goes on.
  SkeletonEntryPtr Set(int track, std::string_view motion, bool loops);
  // Behind what that track plays: at once on an empty track, at the end of a one-shot, when the present pass
  // of a loop ends; or `delay` seconds later than that.
  SkeletonEntryPtr Queue(int track, std::string_view motion, bool loops, float delay = 0);
  void Clear(int track);  // leaves the last pose
  void ClearAll();
  SkeletonEntryPtr Current(int track) const;  // none on an empty track
  bool HasMotion(std::string_view name) const { return m_Data && m_Data->FindMotion(name); }
  float MixSeconds() const { return m_Mix; }  // what new entries begin with
  void SetMixSeconds(float seconds) { m_Mix = seconds; }

  // Moves all tracks by so much and poses, inside this call, whatever the time scale is. 0 applies the pose.
  void Advance(float seconds);
  float TimeScale() const { return m_TimeScale; }  // of the steps that the frame makes; 0 holds
  void SetTimeScale(float scale) { m_TimeScale = scale; }

  // --- The set-up pose: bones, slot colours, regions and their order. Materials and tracks stay.
  void Reset();
  void ResetWhatKeys(std::string_view motion);  // only what that motion moves

  // --- Bones, by number; -1 is none and harmless. What a motion keys comes back with its next step.
  int FindBone(std::string_view name) const { return m_Data ? m_Data->FindBone(name) : -1; }
  BonePose GetBone(int bone) const;
  void SetBone(int bone, const BonePose& pose);
  // Stands in for the bone's own pose, without changing it, until it is released. Nodes that drive bones do
  // this.
  void DriveBone(int bone, const BonePose& pose);
  void ReleaseBone(int bone);
  Vec2 BonePosition(int bone) const;  // in the skeleton's space, in pixels

  // --- Slots, by number; -1 is none and harmless.
  int FindSlot(std::string_view name) const { return m_Data ? m_Data->FindSlot(name) : -1; }
  Color SlotColor(int slot) const;
  void SetSlotColor(int slot, const Color& color);
  std::string SlotRegion(int slot) const;  // the shown region's name; empty for none
  // Any picture, by its own size and pivot, until the next region, key or reset.
  void SetSlotPicture(int slot, PicturePtr picture);
  void SetSlotMaterial(int slot, MaterialPtr material);  // for this slot alone; none takes it back

  const std::string& Skin() const { return m_Skin; }
  void SetSkin(std::string_view name);  // empty for none

  // --- Materials: this figure's own in place of a sheet's. Regions are drawn from its texture if it has one.
  void ReplaceMaterial(const MaterialPtr& original, MaterialPtr own);  // none takes it back
  MaterialPtr DrawnMaterial(const MaterialPtr& original) const;

  const Color& Tint() const { return m_Tint; }
  void SetTint(const Color& tint) { m_Tint = tint; }
  float Alpha() const { return m_Tint.a; }
  void SetAlpha(float alpha) { m_Tint.a = alpha; }

 protected:
  // Slots that one draw call can hold.
  struct Part {
    Mesh mesh;
    TexturePtr texture;
    MaterialPtr material;
    Blend blend = Blend::NORMAL;
  };

  virtual bool IsOver() const { return false; }  // nothing is told any more
  virtual void OnPlacing() {}  // bones are about to be placed: the last moment to drive them
  virtual void OnPlaced() {}
  void PlaceBones();
  // Keeps the meshes of `parts` for reuse; `count` of them are to be drawn.
  std::size_t BuildParts(std::vector<Part>& parts, float unitsPerPixel) const;

  // The way from a bone's own space to the skeleton's.
  struct BonePlace {
    Vec2 x{1, 0}, y{0, 1}, position{0};
    BonePlace Of(const BonePose& pose) const;  // of something that hangs on it
    Vec2 Apply(Vec2 point) const { return position + x * point.x + y * point.y; }
  };
  const BonePlace& PlaceOf(int bone) const;
  bool Has(int bone) const { return bone >= 0 && bone < static_cast<int>(m_Bones.size()); }

 private:
  friend class SkeletonEntry;

  struct Bone {
    BonePose pose;
    BonePose driven;
    bool isDriven = false;
    BonePlace place;
  };
  struct Slot {
    Color color;
    int region = -1;
    PicturePtr picture;
    MaterialPtr material;
  };
  struct Waiting {
    SkeletonEntryPtr entry;
    float delay;
    bool due = false;  // what it waits behind is over; only the delay remains
  };
  struct Track {
    SkeletonEntryPtr current;
    std::vector<Waiting> queue;
  };

  SkeletonEntryPtr MakeEntry(int track, std::string_view motion, bool loops);
  Track& TrackAt(int track);
  void Begin(Track& track, SkeletonEntryPtr entry);
  static void Detach(SkeletonEntryPtr& entry);

  // Advance goes from one happening to the next.
  float NextHappening(const Track& track) const;
  void Move(Track& track, float seconds);
  bool Happen(std::size_t track);  // one thing that is due; false when nothing is
  void TellEvent(const SkeletonEntryPtr& entry, const SkeletonEvent& event);
  void TellComplete(const SkeletonEntryPtr& entry);

  void Pose();
  void Apply(const SkeletonEntry& entry);
  void Write(SkeletonTimeline::Kind kind, int target, const Vec4& value);
  Vec4 Read(SkeletonTimeline::Kind kind, int target) const;
  Vec4 SetUp(SkeletonTimeline::Kind kind, int target) const;
  Vec4 Keyed(const SkeletonTimeline& timeline, float seconds) const;
  void Leave(const SkeletonEntry& old, SkeletonEntry& next);
  void ResetSlot(int slot);
  void ResetSlotRegion(int slot);
  void ResetOrder();

  const SkeletonRegion* ShownRegion(int slot) const;
  static void AddQuad(Mesh& mesh, const BonePlace& place, Vec2 least, Vec2 most, const Rect& texture,
                      std::uint32_t color, float unitsPerPixel);

  SkeletonDataPtr m_Data;
  std::vector<Bone> m_Bones;
  std::vector<Slot> m_Slots;
  std::vector<int> m_Order;  // slots, back to front
  std::vector<Track> m_Tracks;
  std::vector<std::pair<MaterialPtr, MaterialPtr>> m_Replaced;
  std::string m_Skin;
  Color m_Tint;
  float m_Mix = 0;
  float m_TimeScale = 1;
};

}  // namespace engine
