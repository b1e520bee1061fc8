/*
 * Checks skeleton files from their text to the mesh that comes out of them. The constructor writes
 * a material for the pages to refer to and makes a view; each test then writes a skeleton, loads
 * it through Show, runs a frame and reads the mesh back through Corners. One file is full of
 * mistakes around a part that still has to play, the other bends a mesh between two bones.
 */
using System;
using System.Linq;
using Stage.Drawing;
using Stage.Skeletons;
using Xunit;

namespace Stage.Tests.Skeletons;

public class SkeletonFileTests : ContentTest
{
    private readonly SkeletonView _view;

    public SkeletonFileTests()
    {
        _view = Engine.Scenes.Create("hero").Add<SkeletonView>();
        Write("first.json", """{ "data": "Material", "fields": { "shader": "Sprite" } }""");
    }

    /// <summary>The corners in whole pixels.</summary>
    private string Corners => string.Join(' ', _view.SceneObject.Get<MeshFilter>()!.Mesh!.Vertices.ToArray()
        .Select(vertex => $"{(int)MathF.Round(vertex.Position.X)},{(int)MathF.Round(vertex.Position.Y)}"));

    [Fact]
    public void What_is_wrong_in_a_file_is_said_once_and_the_rest_plays()
    {
        // Only the sleeve on the arm is whole. The shoe's skin entry belongs to a slot already
        // reported for its missing bone, so it brings no second message.
        Write("bad.json", """
            { "data": "SkeletonData", "fields": {
                "pixelsPerUnit": 1,
                "bones": { "leg": { "parent": "hip" }, "arm": {} },
                "slots": { "shoe": { "bone": "foot" }, "sleeve": { "bone": "arm" }, "patch": { "bone": "arm", "attachment": "heart" } },
                "pages": { "first": { "material": "first", "size": [16, 16], "regions": { "sleeve": [0, 0, 8, 4] } } },
                "skins": { "default": {
                    "shoe": { "shoe": { "region": "sleeve" } }, "hat": { "hat": {} },
                    "sleeve": { "sleeve": {}, "torn": { "region": "sleeve", "points": [[0, 0]], "triangles": [0, 1, 2] }, "lost": {} } } },
                "animations": { "nod": { "curves": { "head:rotation": { "keys": [[0, 1]] }, "arm:x": { "keys": [[0, 6]] } } } } } }
            """);
        Show("bad");
        _view.State!.Set(0, "nod", loop: true);
        Engine.Run(frames: 1);
        // The region is 8 by 4 around its middle and the animation moves the arm to x = 6, so it
        // reaches from 2 to 10 and from -2 to 2. Four corners also mean that nothing broken was
        // drawn.
        Assert.Equal("2,-2 2,2 10,2 10,-2", Corners);
        Assert.Equal(
            ["leg: no bone 'hip' comes before it", "shoe: there is no bone 'foot'", "default: there is no slot 'hat'",
                "sleeve/torn: its triangles need three of its points each", "sleeve/lost: no page has a region 'lost'",
                "patch: the slot 'patch' has no attachment 'heart'", "nod: there is no 'head:rotation' to be moved"],
            TakeLog().Select(text => text["Skeleton 'bad', ".Length..^1]));
    }

    [Fact]
    public void Meshes_bend_with_their_bones()
    {
        // Points count in the region's pixels and are set around its middle, so with the
        // attachment at 8 they lie at 0, 8 and 16 along the root. The first has no weights and
        // follows the slot's bone. Weights are shares: 1 and 1 make halves, and a lone 3 is the
        // whole.
        Write("tail.json", """
            { "data": "SkeletonData", "fields": {
                "pixelsPerUnit": 1,
                "bones": { "root": { "rotation": 90 }, "tip": { "parent": "root", "at": [8, 0] } },
                "slots": { "tail": { "bone": "root" } },
                "pages": { "first": { "material": "first", "size": [16, 16], "regions": { "tail": [0, 0, 16, 4] } } },
                "skins": { "default": { "tail": { "tail": { "at": [8, 0],
                    "points": [[0, 2], [8, 2, { "root": 1, "tip": 1 }], [16, 2, { "tip": 3 }]], "triangles": [0, 1, 2] } } } },
                "animations": { "wag": { "curves": { "tip:rotation": { "keys": [[0, 90]] }, "tip:x": { "keys": [[0, 4]] } } } } } }
            """);
        Show("tail");
        Engine.Run(frames: 1);
        // The root is turned by 90 degrees, so the row that runs along its x axis stands upright.
        Assert.Equal("0,0 0,8 0,16", Corners);
        _view.State!.Set(0, "wag", loop: true);
        Engine.Run(frames: 1);
        // The keys add to the rest pose: the tip moves to 8 + 4 = 12 and points left. The last
        // point goes with it to (-8, 12). The middle one is halfway between (0, 8) by the root and
        // (0, 12) by the tip.
        Assert.Equal("0,0 0,10 -8,12", Corners);
    }

    /// <summary>
    /// Waits for the load to finish, so the view has its data, and with it a state, before a test
    /// asks for one.
    /// </summary>
    private void Show(string file) => _view.Data = Engine.Assets.Load<SkeletonData>(file).Wait();
}
