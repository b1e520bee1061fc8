using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Physics;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class SpriteBatchTests : EngineTest
{
    [Fact]
    public void Ranges_are_hidden_shown_and_used_again()
    {
        var batch = new SpriteBatch(new Material(Shader.Find("Sprite")));
        SpriteBatchEntry first = batch.AllocateSprite(4, 2), second = batch.AllocateSprite(3, 1);
        Assert.Equal((8, 9), (batch.MaxVertices, batch.Indices.Length));
        second.SetTriangles([0, 1, 2]);
        second.SetPositions([Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ]);
        second.Show();
        Assert.Equal([0, 0, 0, 0, 0, 0, 5, 6, 7], batch.Indices);
        Assert.Equal([Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ], batch.Vertices[5..].Select(vertex => vertex.Position));
        second.Hide();
        Assert.Equal(new int[9], batch.Indices);

        first.Show();
        batch.ReleaseSprite(first);
        batch.ReleaseSprite(first);
        new SpriteBatch(new Material(Shader.Find("Sprite"))).ReleaseSprite(second);
        Assert.Same(first, batch.AllocateSprite(4, 2));
        Assert.Equal((8, false), (batch.MaxVertices, first.Visible));
        Assert.NotSame(second, batch.AllocateSprite(1, 1));
        batch.Destroy();
    }

    [Fact]
    public void A_sheet_shows_one_tile()
    {
        var owner = new SceneObject("sheet");
        owner.SetActive(false);
        MeshRenderer renderer = owner.Add<MeshRenderer>();
        renderer.SharedMaterial = new Material(Shader.Find("Unlit"));
        owner.Add<TextureSheetCycler>().SheetRenderer = renderer;
        owner.SetActive(true);
        foreach ((long tile, float x, float y) in ((long, float, float)[])[(2, 0.5f, 0), (-3, 0, 0), (9, 0, 1)])
        {
            Assert.True(owner.Get<TextureSheetCycler>()!.ScriptGet("set_tile") is IScriptInvokable set && set.TryInvoke(out _, null, [tile]));
            Assert.Equal((tile, new Vector2(x, y)), (tile, renderer.Material!.MainTextureOffset));
        }
    }

    [Fact]
    public void A_picture_fills_its_place_undistorted()
    {
        RawImage image = new SceneObject("image", rectangle: true).Add<RawImage>();
        image.Texture = new Texture(new Picture(200, 100));
        foreach ((float aspect, Rect expected) in ((float, Rect)[])[(1, new Rect(0.25f, 0, 0.5f, 1)), (4, new Rect(0, 0.25f, 1, 0.5f)), (2, new Rect(0, 0, 1, 1)), (0, new Rect(0, 0, 1, 1))])
        {
            TextureUVScaler.FillAspectRatio(image, aspect);
            Assert.Equal((aspect, expected), (aspect, image.UVRect));
        }
        image.SetToDefault();
        Assert.Equal((null, default(Colour)), (image.Texture, image.Colour));
    }

    [Fact]
    public void A_way_knows_its_places()
    {
        SceneObject way = new("way"), a = new("a"), b = new("b"), c = new("c");
        foreach (SceneObject point in (SceneObject[])[a, b, c]) point.Transform.SetParent(way.Transform);
        WaypointPathPoint first = a.Add<WaypointPathPoint>(), last = c.Add<WaypointPathPoint>();
        a.Transform.EulerAngles = new Vector3(0, -90, 0);
        Engine.Run(frames: 1);
        Assert.Equal([first, last], way.Add<WaypointPath>().GetWaypoints());
        Assert.Equal((false, 270.0), (a.IsActive, (double)first.Rotation.y));
    }
}
