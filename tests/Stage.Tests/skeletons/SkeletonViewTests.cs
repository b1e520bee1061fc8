using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Skeletons;
using Xunit;

namespace Stage.Tests.Skeletons;

public class SkeletonViewTests() : SkeletonTest("""
    "swap": { "length": 1, "curves": { "sleeve:a": { "keys": [[0, 0.5]] } },
        "attachments": { "ring": [[0.5, "ring"]] }, "order": [[0.5, { "sleeve": 5 }]] },
    """)
{
    private MeshRenderer Renderer => View.SceneObject.Get<MeshRenderer>()!;

    [Fact]
    public void Skins_are_worn_together_and_the_later_one_wins()
    {
        Engine.Run(frames: 1);
        Assert.Equal(0, Mesh.VertexCount);
        Wear("coat", "thin", "warm");
        Engine.Run(frames: 1);
        Assert.Equal("0,-2 0,2 8,2 8,-2 8,-2 8,2 12,2 12,-2", Corners);
        Assert.Equal((new Vector2(0.5f, 0.5f), Vector2.One), (Mesh.Vertices[4].UV, Mesh.Vertices[6].UV));
        Assert.Equal(["first", "second"], Renderer.SharedMaterials.Select(material => material!.Name));
        Assert.Equal(["coat", "warm", "thin"], Data.Skins.Skip(1).Select(skin => skin.Name));
        Assert.Equal(["first", "second", "second"], View.Skeleton!.Skin!.Attachments.Select(attachment => attachment.Page.Material!.Name));
    }

    [Fact]
    public void A_replaced_material_shows_with_the_next_rebuild()
    {
        int rebuilds = 0;
        View.Rebuilt += _ => rebuilds++;
        Wear("coat", "warm");
        Engine.Run(frames: 2);
        Material original = Renderer.SharedMaterials[1]!, other = new(original);
        View.Replacements[original] = other;
        Engine.Run(frames: 1);
        Assert.Equal((3, other), (rebuilds, Renderer.SharedMaterials[1]));
        other.DestroyNow();
        Engine.Run(frames: 1);
        Assert.Equal(original, Renderer.SharedMaterials[1]);
    }

    [Fact]
    public void Pieces_of_a_page_are_seen_when_its_texture_has_come()
    {
        Wear("coat", "warm");
        Material late = Data.FindSkin("warm")!.Attachments.First().Page.Material!;
        late.MainTexture = null;
        Engine.Run(frames: 1);
        Assert.Equal((255, 0), (Mesh.Vertices[0].Colour.A, Mesh.Vertices[4].Colour.A));
        late.MainTexture = Texture.White;
        Engine.Run(frames: 1);
        Assert.Equal(255, Mesh.Vertices[4].Colour.A);
    }

    [Fact]
    public void Late_changes_belong_into_the_same_picture()
    {
        Wear("coat");
        SceneObject ring = Engine.Scenes.Create("ring");
        ring.Transform.SetParent(View.Transform);
        ring.Add<BoneFollower>().BoneName = "hand";
        Engine.Run(frames: 1);
        Assert.Equal(new Vector3(10, 0, 0), ring.Transform.Position);
        View.SceneObject.Add<LateTurner>();
        Engine.Run(frames: 1);
        Assert.Equal("0,-2 0,2 -8,2 -8,-2", Corners);
        Assert.Equal((new Vector3(-10, 0, 0), new Colour32(255, 0, 0)), (ring.Transform.Position, Mesh.Vertices[0].Colour));
    }

    [Fact]
    public void Animations_change_pictures_colours_and_the_order_and_a_setup_brings_them_back()
    {
        Wear("coat", "thin");
        View.Skeleton!.FindSlot("glove")!.Colour = Colour.Black;
        State.Set(0, "swap", loop: false);
        Engine.Run(frames: 1);
        Assert.Equal(new Colour32(255, 255, 255, 128), Mesh.Vertices[0].Colour);
        Engine.Run(frames: 30);
        Assert.Equal("8,-2 8,2 12,2 12,-2 9,-1 9,1 11,1 11,-1 0,-2 0,2 8,2 8,-2", Corners);
        Assert.Equal(["second", "first"], Renderer.SharedMaterials.Select(material => material!.Name));
        State.SetEmpty(0, 0);
        View.Skeleton.ResetPose();
        Engine.Run(frames: 1);
        Assert.Equal("0,-2 0,2 8,2 8,-2 8,-2 8,2 12,2 12,-2", Corners);
        Assert.Equal(new Colour32(255, 255, 255), Mesh.Vertices[4].Colour);
    }

    /// <summary>Somebody who turns after all updates, as billboards do.</summary>
    private sealed class LateTurner : ScriptBehaviour
    {
        protected override void AfterFrame()
        {
            SkeletonView view = SceneObject.Get<SkeletonView>()!;
            view.Skeleton!.ScaleX = -1;
            view.Skeleton.FindSlot("sleeve")!.Colour = new Colour(1, 0, 0);
        }
    }
}
