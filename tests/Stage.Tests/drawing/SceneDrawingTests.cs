using System.Numerics;
using Stage.Drawing;
using Stage.Platform;
using Xunit;

namespace Stage.Tests;

[Collection("Engine")]
public class SceneDrawingTests
{
    private static readonly Colour _red = new(1, 0, 0), _green = new(0, 1, 0), _blue = new(0, 0, 1), _white = Colour.White;

    [Fact]
    public void Behind_a_loading_screen_only_as_many_frames_are_drawn_as_the_display_shows() => WindowHost.Draw(16, 16, (engine, _) =>
    {
        int drawn = 0;
        engine.Steps.Add(FrameSlot.Draw, 0, () => drawn++);
        (((NullPlatform)engine.Platform).RefreshRate, engine.Assets.WaitsForLoads, engine.Hurries) = (11, false, true);
        engine.Run(frames: 59);
        Assert.Equal(9, drawn);
        engine.Hurries = false;
        engine.Run(frames: 11);
        Assert.Equal(20, drawn);
    });

    /// <summary>The view is 40 by 20 units large, with a unit to a pixel.</summary>
    [Fact]
    public void A_change_to_a_shared_material_shows_on_all_users_and_a_private_copy_shows_on_one() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        MakeCamera();
        var shared = new Material(Shader.Find("Unlit"));
        SpriteRenderer first = MakeSquare(-10, 0, shared), second = MakeSquare(10, 0, shared);

        first.Material!.Colour = _red;
        AssertSquares(_red, _white);
        shared.Colour = _blue;
        AssertSquares(_red, _blue);
        Assert.Same(shared, first.SharedMaterial);
        Material copy = first.Material;
        first.SceneObject.DestroyNow();
        Assert.False(copy.IsAlive);
        Assert.True(shared.IsAlive);

        void AssertSquares(Colour left, Colour right)
        {
            engine.Run(1);
            Picture seen = display.Capture();
            seen.AssertPixel(10, 10, left);
            seen.AssertPixel(30, 10, right);
            seen.AssertPixel(20, 10, Colour.Black);
        }
    });

    /// <summary>Each row puts two squares over each other; the red one is named first.</summary>
    [Fact]
    public void Queue_goes_before_sorting_order_and_that_before_distance() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        MakeCamera();
        (int Queue, int Order, float Z)[][] rows =
        [
            [(3000, 0, 5), (3000, 0, 6)],   // near before far
            [(3000, 1, 6), (3000, 0, 5)],
            [(3001, 0, 6), (3000, 1, 5)],
            [(3000, 0, 5), (2000, 5, 4)],   // what is solid hides what lies behind it
        ];
        Colour[] expected = [_red, _red, _red, _green];
        for (int i = 0; i < rows.Length; i++)
        {
            for (int j = 0; j < 2; j++)
            {
                (int queue, int order, float z) = rows[i][j];
                SpriteRenderer square = MakeSquare(i * 10 - 15, z, new Material(Shader.Find("Sprite")) { Queue = queue, Colour = j == 0 ? _red : _green });
                square.SortingOrder = order;
            }
        }

        engine.Run(1);
        Picture seen = display.Capture();
        for (int i = 0; i < rows.Length; i++) seen.AssertPixel(i * 10 + 5, 10, expected[i]);
    });

    [Fact]
    public void Overlays_lie_above_the_scene_and_are_cut_by_rectangles_and_masks() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        MakeCamera();
        MakeSquare(-10, 0, new Material(Shader.Find("Sprite")) { Colour = _green });
        var material = new Material(Shader.Find("Sprite"));
        Mesh all = MakeQuad(new Rect(0, 0, 40, 20), _white), middle = MakeQuad(new Rect(5, 5, 20, 10), _red);
        engine.Steps.Add(FrameSlot.Layout, 0, () =>
        {
            engine.Drawn.ShowAbove(new DrawnMesh(middle, material) { MaskStep = MaskStep.BeginUnseen });
            engine.Drawn.ShowAbove(new DrawnMesh(all, material) { MaskLevel = 1, Clip = new Rect(0, 0, 12, 20) });
            engine.Drawn.ShowAbove(new DrawnMesh(middle, material) { MaskStep = MaskStep.End });
            engine.Drawn.ShowAbove(new DrawnMesh(all, material) { Clip = new Rect(30, 0, 5, 5), Texture = Texture.White });
        });
        engine.Run(2);

        Picture seen = display.Capture();
        seen.AssertPixel(8, 10, _white);
        seen.AssertPixel(13, 10, _green);
        seen.AssertPixel(8, 3, Colour.Black);
        seen.AssertPixel(32, 3, _white);
        seen.AssertPixel(32, 6, Colour.Black);
    });

    /// <summary>As pools of shapes are made: a far vertex for what isn't shown, in a mesh that is written anew for each picture.</summary>
    [Fact]
    public void A_mesh_can_be_drawn_for_one_frame_and_keep_vertices_far_away() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        Camera camera = MakeCamera();
        MakeSquare(-10, 3, new Material(Shader.Find("Sprite")) { Colour = _green });
        Mesh mesh = MakeQuad(new Rect(-4, -4, 8, 8), _red);
        mesh.SetVertices([.. mesh.Vertices, new Vertex(new Vector3(999999), _red, Vector2.Zero)]);
        mesh.SetIndices([0, 1, 2, 0, 2, 3, 4, 4, 4]);
        Assert.Equal(new Bounds(Vector3.Zero, new Vector3(8, 8, 0)), mesh.Bounds);

        var material = new Material(Shader.Find("Sprite"));
        camera.Layers = 1 << 3 | 1;
        Draw(-10, 3);
        Draw(10, 4);
        engine.Run(1);
        Picture seen = display.Capture();
        seen.AssertPixel(10, 10, _red);
        seen.AssertPixel(30, 10, Colour.Black);
        engine.Run(1);
        display.Capture().AssertPixel(10, 10, _green);

        // Indices without their vertices show nothing.
        Draw(-10, 3);
        mesh.Rewrite(2);
        engine.Run(1);
        display.Capture().AssertPixel(10, 10, _green);

        void Draw(float x, int layer) => mesh.Draw(Matrix4x4.CreateTranslation(x, 0, 0), material, layer);
    });

    [Fact]
    public void Neighbours_with_the_same_material_and_texture_share_a_call() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        MakeCamera();
        Material first = new(Shader.Find("Sprite")), second = new(Shader.Find("Sprite"));
        for (int i = 0; i < 50; i++) MakeSquare(i % 40 - 20, i, i < 30 ? first : second);
        for (int i = 0; i < 5; i++)
        {
            MeshRenderer cube = new SceneObject("Cube").Add<MeshRenderer>();
            cube.SceneObject.Add<MeshFilter>().Shape = MeshShape.Cube;
            (cube.SharedMaterial, cube.Transform.Position) = (first, new Vector3(i, 0, 60 + i));
        }

        engine.Run(1);
        Assert.Equal(3, display.Device.Counts.DrawCalls);
    });

    internal static Camera MakeCamera()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize) = (true, 10);
        camera.Transform.Position = new Vector3(0, 0, -10);
        camera.SceneObject.Tag = "MainCamera";
        return camera;
    }

    /// <summary>White, and 8 units wide.</summary>
    internal static SpriteRenderer MakeSquare(float x, float z, Material material)
    {
        var square = new SceneObject("Square").Add<SpriteRenderer>();
        square.Sprite = new Sprite { Texture = Texture.White, Rect = new Rect(0, 0, 1, 1), PixelsPerUnit = 0.125f };
        square.SharedMaterial = material;
        square.Transform.Position = new Vector3(x, 0, z);
        return square;
    }

    private static Mesh MakeQuad(Rect area, Colour32 colour)
    {
        var mesh = new Mesh();
        mesh.SetVertices(
        [
            new Vertex(new Vector3(area.X, area.Y, 0), colour, Vector2.Zero),
            new Vertex(new Vector3(area.X, area.Max.Y, 0), colour, Vector2.Zero),
            new Vertex(new Vector3(area.Max, 0), colour, Vector2.Zero),
            new Vertex(new Vector3(area.Max.X, area.Y, 0), colour, Vector2.Zero),
        ]);
        mesh.SetIndices([0, 1, 2, 0, 2, 3]);
        return mesh;
    }
}
