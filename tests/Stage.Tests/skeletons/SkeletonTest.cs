using System;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Skeletons;

namespace Stage.Tests.Skeletons;

/// <summary>A test with a skeleton of an arm and a hand, each ten pixels long. One pixel is one unit.</summary>
public abstract class SkeletonTest : ContentTest
{
    private const string File = """
        { "data": "SkeletonData", "fields": {
            "pixelsPerUnit": 1, "mix": 0.5,
            "bones": { "arm": {}, "hand": { "parent": "arm", "at": [10, 0] } },
            "slots": { "sleeve": { "bone": "arm" }, "glove": { "bone": "hand" }, "ring": { "bone": "hand", "attachment": "" } },
            "pages": {
                "first": { "material": "first", "size": [16, 16], "regions": { "sleeve": [0, 0, 8, 4], "ring": [8, 0, 2, 2] } },
                "second": { "material": "second", "size": [8, 8], "regions": { "glove": [0, 0, 4, 4], "mitten": [4, 4, 4, 4] } } },
            "skins": {
                "default": { "ring": { "ring": {} } },
                "coat": { "sleeve": { "sleeve": { "at": [4, 0] } } },
                "warm": { "glove": { "glove": { "region": "mitten" } } },
                "thin": { "glove": { "glove": {}, "fist": { "region": "glove", "scale": [0.5, 0.5] } } } },
            "animations": { MORE
                "raise": { "length": 1, "curves": { "arm:rotation": { "keys": [[0, 40]] } } },
                "turn": { "length": 1, "curves": { "arm:rotation": { "keys": [[0, 0, 90, 90], [1, 90, 90, 90]] } },
                    "events": [ { "time": 0.5, "method": "Note", "text": "half" } ] } } } }
        """;

    protected SkeletonTest(string moreAnimations = "")
    {
        Write("arm.json", File.Replace("MORE", moreAnimations));
        Write("first.json", """{ "data": "Material", "fields": { "shader": "Sprite" } }""");
        Write("second.json", """{ "data": "Material", "fields": { "shader": "Sprite" } }""");
        Data = Engine.Assets.Load<SkeletonData>("arm").Wait()!;
        foreach (Skin skin in Data.Skins)
        {
            foreach (Attachment attachment in skin.Attachments) attachment.Page.Material!.MainTexture = Texture.White;
        }

        View = Engine.Scenes.Create("hero").Add<SkeletonView>();
        View.Data = Data;
        View.Initialize();
    }

    protected SkeletonData Data { get; }

    protected SkeletonView View { get; }

    protected SkeletonState State => View.State!;

    /// <summary>How far the arm is turned, as it is seen.</summary>
    protected float Angle => MathF.Round(MathF.Atan2(View.Skeleton!.Places[0].M12, View.Skeleton.Places[0].M11) * 180 / MathF.PI, 2);

    protected Mesh Mesh => View.SceneObject.Get<MeshFilter>()!.Mesh!;

    /// <summary>The corners in whole pixels.</summary>
    protected string Corners => string.Join(' ', Mesh.Vertices.ToArray().Select(vertex => $"{(int)MathF.Round(vertex.Position.X)},{(int)MathF.Round(vertex.Position.Y)}"));

    protected void Wear(params string[] names)
    {
        var skin = new Skin("Compound");
        foreach (string name in names) skin.Add(View.Skeleton!.FindSkin(name)!);
        View.Skeleton!.Skin = skin;
    }
}
