using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Physics;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

[Collection("Engine")]
public class ShadowTests
{
    private static readonly Colour _black = new(0, 0, 0), _white = new(1, 1, 1);

    /// <summary>Seen from above, left of the middle and right of it.</summary>
    [Fact]
    public void Shadows_lie_on_the_ground_and_are_drawn_together() => WindowHost.Draw(32, 16, (engine, display) =>
    {
        Camera camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.Clear, camera.Background) = (true, 1, CameraClear.Colour, _white);
        (camera.Transform.Position, camera.Transform.EulerAngles) = (new Vector3(0, 10, 0), new Vector3(90, 0, 0));
        BoxCollider ground = new SceneObject("Ground").Add<BoxCollider>();
        ground.Size = new Vector3(10, 1, 10);
        ground.Transform.Position = new Vector3(0, -0.5f, 0);
        var material = new Material(Shader.Find("Unlit")) { Colour = _black };
        SceneObject left = AddShadow(-1, material), right = AddShadow(1, material);

        Look(_black, _black, 1);
        right.Transform.Position = new Vector3(20, 1, 0);
        Look(_black, _white, 1);
        left.SetActive(false);
        right.Transform.Position = new Vector3(1, 3, 0);
        Look(_white, _black, 1);
        right.DestroyNow();
        Look(_white, _white, 0);

        void Look(Colour atLeft, Colour atRight, int calls)
        {
            engine.Run(frames: 1);
            Picture seen = display.Capture();
            seen.AssertPixel(8, 8, atLeft);
            seen.AssertPixel(24, 8, atRight);
            Assert.Equal(calls, display.Device.Counts.DrawCalls);
        }
    });

    private static SceneObject AddShadow(float x, Material material)
    {
        var owner = new SceneObject("Shadow");
        owner.Add<MeshFilter>().Shape = MeshShape.Quad;
        owner.Add<MeshRenderer>().SharedMaterial = material;
        (owner.Transform.Position, owner.Transform.EulerAngles) = (new Vector3(x, 1, 0), new Vector3(90, 0, 0));
        owner.Add<BasicShadow>();
        return owner;
    }
}
