// Turns what one camera shows into few draw calls.
//
// Renderables add their meshes. These are sorted, brought into the camera's view, cut by rectangular masks,
// and then join an earlier batch with the same look unless they would come to lie below something drawn in
// between.
#pragma once

#include <bitset>
#include <deque>
#include <functional>

#include "engine/render/GraphicsDevice.h"
#include "engine/render/SceneParts.h"

namespace engine {

class Batcher final : public DrawList {
 public:
  // Where the camera draws, in the pixels of its target.
  void Begin(const SceneParts& scene, const Camera& camera, const PixelRect& view, const PixelRect& target);
  void AddPart(std::size_t index);
  // A veil is glass over the whole view with a blur of at least the given size. What lies behind a part that
  // covers the view is always left out.
  enum class Share { NOTHING, ALL, BEFORE_VEIL, BEHIND_VEIL };
  void Finish(Share share, float leastVeil);
  float VeilSize() const { return m_VeilSize; }  // of the one that ended or began its share; 0 for none
  bool CoversView() const { return m_CoversView; }
  // Adds all that decides its picture to a hash. False when that changes with time alone.
  bool AddLook(std::size_t& hash) const;
  bool IsEmpty() const { return m_BatchCount == 0; }
  void Draw(GraphicsDevice& device) const;
  void Forget();  // lets go of all textures

  void Add(const Mesh& mesh, const Matrix& toWorld, const TexturePtr& texture, const MaterialPtr& material,
           const Color& tint, Blend blend) override;

 private:
  struct Item {
    const Mesh* mesh;
    Matrix toView;
    TexturePtr texture;
    MaterialPtr material;
    Color tint;
    Blend blend;
    int mask;
    int stencil;
  };
  struct Rank {
    std::int64_t order;  // sorting order, then queue
    std::int32_t distance;
    std::int32_t item;  // hierarchy; a sorting group stands as −1 − its index
    std::int32_t place;
    bool operator<(const Rank& other) const;
  };
  // Which parts of the view a batch covers, as a coarse grid.
  struct Tiles {
    using Row = unsigned __int128;  // a bit for each column
    static constexpr int COLUMNS = 128, ROWS = 96;
    int left, right, bottom, top;
    Row Columns() const;
  };
  struct Batch {
    TexturePtr texture;
    MaterialPtr material;
    Blend blend;
    int stencil;
    bool readsBehind;
    float deviation;  // of the blur behind
    PixelRect area;
    std::vector<CardVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::array<Tiles::Row, Tiles::ROWS> covered;
  };
  struct ResolvedMask {
    bool isKnown = false;
    bool hidesAll = false;
    std::vector<Vec3> edges;                  // inside where the product with (x, y, w) is not negative
    std::vector<const StencilShape*> shapes;  // of picture masks
  };

  const ResolvedMask& Resolve(int mask);
  void ResolvePicture(const MaskScope& scope, ResolvedMask& resolved);
  static bool AddEdges(ResolvedMask& resolved, const Vec3 (&corners)[4], Vec3 inside);
  void CaptureSpriteMasks();
  bool IsCutByRect(const ScenePart& part);
  int StencilOf(const ScenePart& part);
  void SnapToPixels(Matrix& toView) const;
  void Order();
  void AppendOrdered(const std::vector<Rank>& ranks);
  void AddToBatch(const Item& item);
  void Transform(const Item& item, Vec2 offset, Vec2 scale);
  void EvenOutLine();
  // These are false when nothing is left.
  bool CutBy(const std::function<float(const CardVertex&)>& inside);  // keeps where that is not negative
  bool CutByMask(const Item& item);
  bool CutToPaint(const Item& item);
  void ShrinkToPaint(const Item& item);
  static bool IsOpaque(const Item& item);
  bool FillsView(const Item& item);
  bool IsVeil(const Item& item, float leastSize);
  bool IsSmall(const Item& item) const;
  static void NoteTextures(const Item& item, bool isSeen);
  Batch& BatchFor(const Item& item, const TexturePtr& texture, Blend blend, const Tiles& tiles,
                  bool readsBehind);
  Batch& NewBatch();

  const SceneParts* m_Scene = nullptr;
  const Camera* m_Camera = nullptr;
  Matrix m_ToView{1};
  Vec3 m_Eye{0}, m_Forward{0, 0, 1};
  PixelRect m_View;
  float m_DesignScale = 1;  // pixels of a design unit

  // Of the part that is adding.
  const ScenePart* m_Part = nullptr;
  float m_PartAlpha = 1;
  std::int32_t m_PartOrder = 0;
  std::int32_t m_PartDistance = 0;
  int m_PartMask = -1;
  int m_PartStencil = 0;
  float m_SnapScale = 0;
  StencilShape* m_Captured = nullptr;  // meshes go into a mask's shape

  std::vector<Item> m_Items;
  std::vector<Rank> m_Ranks;
  std::vector<std::vector<Rank>> m_GroupRanks;
  std::vector<char> m_GroupEntered;
  std::vector<std::int32_t> m_Ordered;

  std::vector<ResolvedMask> m_Masks;  // the last one is the sprite mask, when that is an upright rectangle
  std::deque<StencilShape> m_Shapes;
  std::vector<const StencilShape*> m_SpriteShapes;
  bool m_HasSpriteShapes = false;
  std::vector<Stencil> m_Stencils;

  std::vector<CardVertex> m_Vertices;  // of the item in hand
  std::vector<std::uint32_t> m_Indices;
  std::vector<Batch> m_Batches;  // the first m_BatchCount count; the others keep their memory
  std::size_t m_BatchCount = 0;
  bool m_CoversView = false;
  float m_VeilSize = 0;
};

}  // namespace engine
