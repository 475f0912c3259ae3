/*
 * Builds small figures from shared skeleton templates and dresses them. CreateCostume looks the id
 * up in the master tables, BodyOf picks the skeleton, the constructor places the nodes, and
 * VeldSpine gets its first motion and its textures. The templates come from m_SpineSvrAssetMgr,
 * which WarmUp empties and refills, so the warm-up has to finish before figures are made that
 * should be seen. A figure lasts as long as its Pointer, unless Release is called earlier.
 */
#include "game/figure/SpineControl.h"

#include "game/assets/data/Address.h"
#include "game/assets/data/MMiniCharaList.h"
#include "game/assets/data/MMiniCharaListMain.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/util/ClassExtensions.h"
#include "game/util/Objects.h"

namespace game {

namespace {

using BaseType = VeldSpine::BaseType;

constexpr int COSTUME_WITH_OWN_SHEETS = 9017;  // also for those without a wardrobe
constexpr int WAWA = 2080;

struct Body {
  BaseType type;
  std::string address;
};

// The heroine may wear wide sleeves, which only one skeleton has.
bool HasWideSleeves(int sd_id, int costume) {
  const MasterData* tables = MasterData::Get();
  // An id found in mChara is another character, so only ids outside that table go on. The avatar
  // row is then matched by the costume, not by the id of the figure.
  if (!tables || !tables->mPlayerAvatar || MasterData::Find(&MasterData::mChara, sd_id)) return false;
  const Row<MPlayerAvatar::One> avatar =
      tables->mPlayerAvatar->First([=](const MPlayerAvatar::One& one) { return one.sd_id == costume; });
  return avatar && avatar->tovrin_flag;
}

Body BodyOf(int sd_id, int costume, bool isMain, const Row<MMiniCharaList::One>& extra) {
  using Type = MMiniCharaList::Type;
  // The two special ids come before any table. For a main figure the type in the extra table is
  // ignored, and an id without an extra row counts as NORMAL.
  if (sd_id == VeldSpine::CRUTCH_CHARA) return {BaseType::CRUTCH, Address::SpineMiniCharaBase9};
  if (sd_id == VeldSpine::FURISODE_CHARA || (isMain && HasWideSleeves(sd_id, costume))) {
    return {BaseType::FURISODE, Address::SpineMiniCharaBase17};
  }
  const int type = isMain || !extra ? Type::NORMAL : extra->type;
  switch (type) {
    case Type::CHILD:
      // Shares its skeleton with the default body; the type alone differs, and
      // VeldSpine::UpdateMotion shrinks the figure by it.
      return {BaseType::CHILD, Address::SpineMiniCharaBase};
    case Type::CAT:
      return {BaseType::CAT, Address::SpineMiniCharaBaseCat};
    case Type::STANDALONE:
      return {BaseType::STANDALONE, Address::SpineMiniCharaBaseStandAlone(sd_id)};
    default:
      return {BaseType::DEFAULT, Address::SpineMiniCharaBase};
  }
}

std::vector<int> WithOwnSkeleton() {
  std::vector<int> found;
  const MasterData* tables = MasterData::Get();
  if (!tables || !tables->mMiniCharaList) return found;
  for (const Row<MMiniCharaList::One>& one : tables->mMiniCharaList->Rows()) {
    if (one->type == MMiniCharaList::Type::STANDALONE) found.push_back(one->sd_id);
  }
  return found;
}

}  // namespace

// It is made in the open and then moved: below a hidden parent its skeleton would not wake up.
SpineControl::SpineControl(const TemplatePtr& base, Node* parent)
    : m_Transform(base ? Instantiate(base) : Node::Create("SpineBase")) {
  if (parent) {
    m_Transform->SetParent(parent);
    ClassExtensions::SetLayer(m_Transform, parent->Layer(), true);  // seen by whoever sees its place
  }
  // If the template is missing or has no Spine node, an empty one stands in, so m_Spine is set
  // until Release and callers need not check it.
  Ref<Node> figure = m_Transform->Find("Spine");
  if (!figure) figure = Node::Create("Spine", m_Transform);
  m_Spine = figure->GetOrAdd<VeldSpine>();
}

SpineControl::Pointer SpineControl::CreateCostume(Node* parent, int sd_id, int costume, float clippingLeft,
                                                  float clippingRight) {
  const bool isMain = MasterData::Find(&MasterData::mMiniCharaListMain, sd_id) != nullptr;
  const Row<MMiniCharaList::One> extra = MasterData::Find(&MasterData::mMiniCharaList, sd_id);
  const Body body = BodyOf(sd_id, costume, isMain, extra);
  const bool hasOwnBody = sd_id == VeldSpine::CRUTCH_CHARA || sd_id == VeldSpine::FURISODE_CHARA;
  // An id in neither table has already been given the default body above. With this replacement it
  // ends in the last branch below and wears the sheets of DEFAULT_BODY_ID, unless the costume has
  // its own.
  if (!hasOwnBody && !isMain && !extra) sd_id = VeldSpine::DEFAULT_BODY_ID;

  SvrAssetManager& loader = *Root::Get()->m_SpineSvrAssetMgr;
  const Pointer control(new SpineControl(loader.GetGameObject(body.address), parent));
  VeldSpine& figure = *control->m_Spine;
  figure.Init(sd_id, body.type, body.address);
  if (hasOwnBody || isMain || costume == COSTUME_WITH_OWN_SHEETS) {
    figure.StartLoadTexture(loader, Address::SpineMiniCharaTex3(sd_id, costume),
                            Address::SpineMiniCharaTex4(sd_id, costume));
  } else if (body.type == BaseType::STANDALONE) {
    figure.SetMainTexture(nullptr);
  } else if (body.type == BaseType::CAT) {
    figure.StartLoadTexture(loader, Address::SpineMiniCharaMobTex(sd_id));
  } else {
    figure.StartLoadTexture(loader, Address::SpineMiniCharaMobTex3(sd_id),
                            Address::SpineMiniCharaMobTex4(sd_id));
  }
  figure.SetClippingX(clippingLeft, clippingRight);
  return control;
}

void SpineControl::Release() {
  if (m_Spine) m_Spine->Release();
  // Clearing both members makes a second call harmless, such as the destructor's after an explicit
  // Release.
  m_Spine = nullptr;
  if (m_Transform) Util::DestroyGameObject(m_Transform);
  m_Transform = nullptr;
}

// --- The warm-up ---

Step SpineControl::InitLoad() {
  std::vector<std::string> bases = {Address::SpineMiniCharaBase, Address::SpineMiniCharaBase9,
                                    Address::SpineMiniCharaBase17, Address::SpineMiniCharaBaseCat};
  // A skeleton in the first list is drawn ahead of time only if an id here leads BodyOf to it, so
  // the two lists have to grow together.
  std::vector<int> figures = {0, VeldSpine::CRUTCH_CHARA, VeldSpine::FURISODE_CHARA, WAWA};
  for (const int sd_id : WithOwnSkeleton()) {
    bases.push_back(Address::SpineMiniCharaBaseStandAlone(sd_id));
    figures.push_back(sd_id);
  }
  // The lists are handed over by value, because WarmUp goes on over many frames after this
  // function has returned.
  return WarmUp(std::move(bases), std::move(figures));
}

Step SpineControl::TutorialInitLoad() {
  return WarmUp({Address::SpineMiniCharaBase}, {0});
}

// Loads the skeletons, and shows each of them once where nobody sees it: the first drawing costs the most.
Step SpineControl::WarmUp(std::vector<std::string> bases, std::vector<int> figures) {
  Root* root = Root::Get();
  // The templates are released first, so that ResetAnimation finds the skeletons nobody else holds
  // already gone and can drop what was remembered about them.
  root->m_SpineSvrAssetMgr->Release();
  VeldSpine::ResetAnimation();
  ReserveFuncGroup reserve;
  for (const std::string& base : bases) {
    reserve.Add(root->m_SpineSvrAssetMgr->ReserveLoadGameObject(base, [](const TemplatePtr&) {}));
  }
  while (reserve.Any()) {
    // This group is local, so it has to be driven here; the reserve of the root further down is
    // only waited for.
    reserve.Check();
    co_await NextFrame();
  }
  std::vector<Pointer> made;
  // Made only after all templates are loaded, as a figure made earlier would get an empty node
  // instead of a skeleton.
  for (const int sd_id : figures) made.push_back(Create(nullptr, sd_id));
  for (const Pointer& control : made) control->m_Spine->SetAlpha(0);
  while (root->m_Reserve.Any()) co_await NextFrame();
  // Dropping the last pointers releases the figures, while the templates stay with the loader. The
  // flag is set only after that, so it never reports a warm-up that is still running.
  made.clear();
  m_InitLoad = true;
}

}  // namespace game
