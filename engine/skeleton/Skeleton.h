// One posed skeleton with its motions. Figures and canvas parts are skeletons
// (engine/skeleton/SkeletonFigure.h); it also works alone.
//
// Motions play on numbered tracks; a higher track overrides a lower one in what it keys. A motion writes only
// what it keys, so what code sets elsewhere stays.
//
//   SkeletonEntryPtr entry = figure->Set(0, "walk", true);    // replaces at once, fading over in
//   MixSeconds() figure->Queue(0, "idle", true);                           // begins when the present pass of
//   "walk" ends figure->Set(1, "wink", false)->SetOnComplete([=](SkeletonEntry&) { ... });
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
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
  // Goes on from here and meets again what lies behind. A handler may call it.
  void JumpTo(float seconds);

  float MixSeconds() const { return m_Mix; }
  void SetMixSeconds(float seconds);  // also right after the call that began it; 0 is a hard cut

  // In order, as the time passes over them: events, then the completion, once a pass. Handlers may set, queue
  // and clear tracks of any skeleton and destroy the figure; nothing is told after that.
  void SetOnEvent(EventHandler handler) { m_OnEvent = std::move(handler); }
  void SetOnComplete(CompleteHandler handler) { m_OnComplete = std::move(handler); }

 private:
  friend class Skeleton;
  struct Fading {  // where the motion before it stood
    SkeletonTimeline::Kind kind;
    int target;
    Vec4 value;
  };

  Skeleton* m_Skeleton = nullptr;  // null once it was replaced or has gone
  const SkeletonMotion* m_Motion = nullptr;
  std::string m_Name;
  int m_Track = 0;
  bool m_Loops = false;
  float m_Time = 0, m_End = 0, m_Played = 0;
  float m_Mix = 0, m_Mixed = 0;
  std::size_t m_NextEvent = 0;
  int m_Jumps = 0;
  bool m_Completed = false;
  std::vector<Fading> m_Before;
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

  // --- Motions. An unknown one gives no entry and one log line; what played goes on.
  SkeletonEntryPtr Set(int track, std::string_view motion, bool loops);
  // After the last one of that track: at once on an empty track, at the end of a one-shot, when the present
  // pass of a loop ends; `delay` seconds later.
  SkeletonEntryPtr Queue(int track, std::string_view motion, bool loops, float delay = 0);
  void Clear(int track);  // leaves the last pose
  void ClearAll();
  SkeletonEntryPtr Current(int track) const;  // none on an empty track
  bool HasMotion(std::string_view name) const { return m_Data && m_Data->FindMotion(name); }
  float MixSeconds() const { return m_Mix; }  // for entries that don't say otherwise
  void SetMixSeconds(float seconds) { m_Mix = seconds; }

  // Moves all tracks by so much and poses, inside this call, whatever the time scale is. 0 applies the pose.
  void Advance(float seconds);
  float TimeScale() const { return m_TimeScale; }  // of the frame's own steps; 0 holds
  void SetTimeScale(float scale) { m_TimeScale = scale; }

  // --- The set-up pose: bones, slot colours, regions and their order. Materials stay.
  void Reset();
  void ResetWhatKeys(std::string_view motion);

  // --- Bones, by number (-1 is none and harmless). What a motion keys comes back with its next step.
  int FindBone(std::string_view name) const { return m_Data ? m_Data->FindBone(name) : -1; }
  BonePose GetBone(int bone) const;
  void SetBone(int bone, const BonePose& pose);
  void SetBoneScale(std::string_view name, float scale);
  // In the skeleton's space, in pixels.
  Vec2 BonePosition(int bone) const;
  // Stands in for the bone's own pose, without changing it, until it is taken back. Nodes that drive do this.
  void DriveBone(int bone, const BonePose& pose);
  void ReleaseBone(int bone);

  // --- Slots, by number (-1 is none and harmless).
  int FindSlot(std::string_view name) const { return m_Data ? m_Data->FindSlot(name) : -1; }
  Color SlotColor(int slot) const;
  void SetSlotColor(int slot, const Color& color);
  const std::string& SlotRegion(int slot) const;          // the shown region's name; empty for none
  void SetSlotRegion(int slot, std::string_view region);  // one of its own, or empty for none
  // Any picture in its size and by its pivot, a pixel of it a pixel of the skeleton, until the next region,
  // key or reset.
  void SetSlotPicture(int slot, PicturePtr picture);
  void SetSlotMaterial(int slot, MaterialPtr material);  // for this slot alone; none takes it back

  void SetSkin(std::string_view name);  // empty for none
  const std::string& Skin() const { return m_Skin; }

  // --- Materials: this figure's own in place of a sheet's. Its texture, if it has one, is drawn by the
  // regions.
  void ReplaceMaterial(const MaterialPtr& original, MaterialPtr own);
  MaterialPtr Replacement(const MaterialPtr& original) const;  // none when it is drawn as it is
  // The materials that are drawn now, own copies and originals, one for each sheet.
  std::vector<MaterialPtr> DrawnMaterials() const;

  const Color& Tint() const { return m_Tint; }
  void SetTint(const Color& tint) { m_Tint = tint; }
  float Alpha() const { return m_Tint.a; }
  void SetAlpha(float alpha) { m_Tint.a = alpha; }

 protected:
  virtual bool IsOver() const { return false; }  // nothing is told any more
  virtual void OnPosed() {}                      // bones stand where they will be drawn

  // One part of the mesh for each run of slots that a draw call can hold.
  struct Part {
    Mesh mesh;
    TexturePtr texture;
    MaterialPtr material;
    Blend blend;
  };
  void BuildParts(std::vector<Part>& parts, float unitsPerPixel) const;

 private:
  friend class SkeletonEntry;
  struct Bone;
  struct Slot;
  struct Track;

  SkeletonEntryPtr MakeEntry(int track, std::string_view motion, bool loops);
  void Begin(Track& track, SkeletonEntryPtr entry, float late);
  void Detach(SkeletonEntryPtr& entry);
  void Pose();
  void PlaceBones();
  void Tell(const SkeletonEntryPtr& entry);

  SkeletonDataPtr m_Data;
  std::vector<Bone> m_Bones;
  std::vector<Slot> m_Slots;
  std::vector<int> m_Order;
  std::vector<Track> m_Tracks;
  std::vector<std::pair<MaterialPtr, MaterialPtr>> m_Replaced;
  std::string m_Skin;
  Color m_Tint;
  float m_Mix = 0;
  float m_TimeScale = 1;
};

}  // namespace engine
