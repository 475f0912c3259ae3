/*
 * Checks the materials and shaders under "content" by drawing with them, and the rules for
 * material values and shader text without drawing. The fixture makes that folder known to the
 * resources before a test and forgets it afterwards. Faults that show only while drawing are
 * caught through the log.
 */
#include <filesystem>

#include <gmock/gmock.h>

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/render/ShaderSource.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

// Collects errors as long as it lives.
class Errors {
 public:
  // The log keeps a function that points to this object, so the destructor must take it away
  // before the lines are gone.
  Errors() {
    ListenToLog([this](LogLevel level, std::string_view line) {
      if (level == LogLevel::ERROR) lines.emplace_back(line);
    });
  }
  ~Errors() { ListenToLog(nullptr); }
  std::vector<std::string> lines;
};

// The path is relative: the tests have to run from the folder that holds "content".
class ShippedMaterials : public testing::Test {
 protected:
  void SetUp() override { resources::AddRoot("content"); }
  void TearDown() override { resources::ClearRoots(); }
};

TEST_F(ShippedMaterials, AreSound) {
  Stage stage;
  const Errors errors;
  int count = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("content")) {
    // Materials are loaded by their path below the root without the ending, so "a/b.material.xml"
    // becomes "a/b". Shaders go by their bare file name, whatever their folder.
    const std::string path = std::filesystem::relative(entry.path(), "content").string();
    MaterialPtr material;
    if (path.ends_with(".material.xml"))
      material = LoadMaterial(path.substr(0, path.size() - std::string_view(".material.xml").size()));
    else if (path.ends_with(".glsl"))
      material = Material::Create(entry.path().stem().string());
    else
      continue;
    ASSERT_TRUE(material) << path;
    Stage::AddArea(stage.canvas, {0, 0, 10, 10}, RED)->SetMaterial(material);
    ++count;
  }
  stage.Draw();  // compiles them
  // Without this a wrong or empty folder would pass, as the loop would have tested nothing.
  EXPECT_GT(count, 10);
  EXPECT_THAT(errors.lines, testing::IsEmpty());
}

TEST_F(ShippedMaterials, TurnShapesNotRectanglesIntoSilhouettes) {
  Stage stage;
  // Both halves of the picture are red, but the right one is clear. The material must take the
  // colour from the image and the shape from the picture's alpha.
  const Ref<Image> image =
      Stage::AddArea(stage.canvas, {-100, -50, 200, 100}, PALE,
                     Texture::Create({2, 1, {255, 0, 0, 255, 255, 0, 0, 0}}, TextureFilter::SHARP));
  image->SetMaterial(LoadMaterial("uioTool\\GachaEffect\\Spine/mat/SkeletonFillMask"));
  stage.Draw();
  EXPECT_EQ(stage.At(667 - 50, 375), PALE);
  EXPECT_EQ(stage.At(667 + 50, 375), BLACK);
  image->SetMaterial(nullptr);
  stage.Draw();
  EXPECT_EQ(stage.At(667 - 50, 375), RED);
}

// Every other column is black: left out pixels would leave stripes.
TEST_F(ShippedMaterials, FiguresAreSmoothHoweverLargeTheyWereAtFirst) {
  constexpr int SIDE = 300;
  Pixels columns{SIDE, SIDE, std::vector<std::uint8_t>(SIDE * SIDE * 4, 255)};
  // Eight bytes are two pixels, of which the first turns black and keeps its alpha. The columns
  // line up only because SIDE is even; with an odd one the pattern would shift from row to row.
  for (std::size_t i = 0; i < columns.bytes.size(); i += 8) std::fill_n(&columns.bytes[i], 3, 0);
  Stage stage;
  const Ref<Image> figure =
      Stage::AddArea(stage.canvas, {0, 0, SIDE, SIDE}, PALE, Texture::Create(std::move(columns)));
  figure->SetMaterial(Material::Create("Figure"));
  stage.Draw();
  EXPECT_EQ(stage.At(667 + 101, 375 + 10), PALE);
  // Now three columns fall on one pixel. Picking one of them would give black and white in turn;
  // two grey neighbours prove that they were averaged.
  figure->GetNode()->SetSizeDelta(Vec2(SIDE / 3));
  stage.Draw();
  EXPECT_EQ(stage.At(667 + 150, 375 + 150), (Shade{128, 128, 128}));
  EXPECT_EQ(stage.At(667 + 151, 375 + 150), (Shade{128, 128, 128}));
}

TEST(Materials, CopiesKeepTheValuesOfTheirMoment) {
  const MaterialPtr first = Material::Create("Glass");
  first->Set("_Factor", 2);
  const MaterialPtr copy = first->Copy();
  first->Set("_Factor", 3.0f);
  EXPECT_EQ(copy->GetFloat("_Factor"), 2);
  EXPECT_FALSE(copy->Has("_Unknown"));
  // A name the shader does not declare is passed over, and reading it gives 0.
  copy->Set("_Unknown", 1);
  EXPECT_EQ(copy->GetInt("_Unknown"), 0);
}

TEST(Shaders, FaultsNameTheirLine) {
  const std::pair<const char*, const char*> cases[] = {
      {"vec4 Paint() { return Main(); }", ""},
      {"property vec4 _A = 1 2 3 4;\nproperty texture _B = clear;\nvec4 Paint()", ""},
      {"\nproperty float;\nvec4 Paint()", "2:"},
      {"property vec4 _A = 1 2;\nvec4 Paint()", "1:"},
      {"property int _A = x;\nvec4 Paint()", "1:"},
      {"property float _MainTex = 1;\nvec4 Paint()", "1:"},
      {"void Paint() {}", "1:"},
  };
  for (const auto& [text, start] : cases) {
    std::vector<std::string> faults;
    ReadShader("test", text, faults);
    EXPECT_EQ(faults.empty(), !*start) << text;
    if (!faults.empty()) EXPECT_TRUE(faults[0].starts_with(start)) << faults[0];
  }
}

}  // namespace
}  // namespace engine
