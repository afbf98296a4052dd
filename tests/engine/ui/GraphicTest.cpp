/*
 * Looks at the meshes that graphics build: when they are built anew, how effects change them, and
 * what area an image covers. One test counts calls to BuildMesh from one picture to the next,
 * while the others read ShownMesh directly.
 */
#include "engine/Runtime.h"
#include "engine/assets/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

using namespace Engine;

namespace {

class CountingGraphic : public Graphic {
public:
    int builds = 0;

protected:
    void BuildMesh(Mesh& mesh) override { ++builds; }
};

class Mirror : public MeshEffect {
public:
    void ChangeMesh(Mesh& mesh) override
    {
        // ToTriangles turns the areas of the mesh into triangles, so that single vertices can be
        // moved.
        for (Vertex& vertex : mesh.ToTriangles())
            vertex.position.x = -vertex.position.x;
    }
};

class GraphicTest : public testing::Test {
protected:
    template <class T> Ref<T> Make() { return SceneObject::Create("graphic", canvas->Object())->Add<T>(); }

    Runtime runtime{{.manual = true}};
    Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
};

}

TEST_F(GraphicTest, BuildsItsMeshOnlyWhenItsLookChanges)
{
    auto graphic = Make<CountingGraphic>();
    // Taking a picture causes any build that is due. The count is never reset, so an unchanged
    // number means that the old mesh was used again.
    auto builds = [&] {
        runtime.TakePicture();
        return graphic->builds;
    };
    EXPECT_EQ(builds(), 1);
    // Alpha, position and scale are applied to the finished mesh and need no new one.
    graphic->SetAlpha(0.5f);
    graphic->GetTransform()->SetLocalPosition({5, 5, 0});
    graphic->GetTransform()->SetLocalScale({2, 2, 2});
    EXPECT_EQ(builds(), 1);

    RectOf(*graphic)->SetSizeDelta({50, 60});
    EXPECT_EQ(builds(), 2);
    graphic->SetColor(Colors::red);
    EXPECT_EQ(builds(), 3);
    // An added effect changes the look too, without any call to the graphic.
    graphic->Object()->Add<Gradient>();
    EXPECT_EQ(builds(), 4);
}

TEST_F(GraphicTest, LetsEffectsBendItsTriangles)
{
    auto image = Make<Image>();
    // With this pivot x runs from 0 to 100, and the mirror turns that into -100 to 0.
    RectOf(*image)->SetPivot({0, 0});
    image->SetColor(Colors::red);
    image->Object()->Add<Mirror>();
    image->Object()->Add<Gradient>()->SetColors(Colors::black, Colors::white);
    const Mesh& mesh = image->ShownMesh();
    EXPECT_TRUE(mesh.areas.empty());
    // One rectangle becomes two triangles of three vertices.
    ASSERT_EQ(mesh.triangles.size(), 6u);
    for (const Vertex& vertex : mesh.triangles) {
        EXPECT_TRUE(vertex.position.x > -100.01f && vertex.position.x <= 0);
        // The gradient is multiplied with red: black below gives 0, white above gives 255. The
        // vertices lie at the edges, so there is nothing between.
        EXPECT_EQ(vertex.color.r, vertex.position.y > 50 ? 255 : 0);
    }
}

TEST_F(GraphicTest, ImagesFillAndKeepTheirShape)
{
    Texture texture(40, 20);
    Sprite sprite("picture", &texture);
    auto image = Make<Image>();
    image->SetSprite(&sprite);
    sprite.keepsShape = true;
    // The picture is twice as wide as high. In a square of 100 units it keeps the full width and
    // gets a height of 50, from -25 to 25.
    EXPECT_EQ(image->ShownMesh().areas[0].area.rect, Rect(-50, -25, 100, 50));

    image->SetFill(FillMethod::Horizontal, true);
    image->SetFillAmount(0.25f);
    // A quarter of 100 units, filled from the right: x goes from 25 to 50. The picture is cut the
    // same way, from 0.75 to 1, not squeezed.
    EXPECT_EQ(image->ShownMesh().areas[0].area.rect, Rect(25, -25, 25, 50));
    EXPECT_EQ(image->ShownMesh().areas[0].paint.source, Rect(0.75f, 0, 0.25f, 1));

    image->SetNativeSize();
    EXPECT_EQ(RectOf(*image)->Size(), Vec2(40, 20));
}
