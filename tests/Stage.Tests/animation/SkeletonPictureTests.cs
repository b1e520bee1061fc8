/*
 * Checks what a skeleton shows: the angles, vertices, colours and materials that a view, a canvas
 * graphic or a bone follower has after whole frames. The constructor writes one small skeleton to
 * files, loads it into _view through Make and gives its material a texture, without which the
 * pieces stay invisible. Tests set animations on State, run frames and read Angle or Vertices. One
 * pixel is one unit here, so the arm's piece of 8 by 4 around [4, 0] reaches from 0 to 8 in X and
 * from -2 to 2 in Y, and Vertices[2] is its corner (8, 2).
 */
using System;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Skeletons;
using Stage.UI;
using Xunit;

namespace Stage.Tests.Skeletons;

public class SkeletonPictureTests : ContentTest
{
    private readonly SkeletonView _view;

    public SkeletonPictureTests()
    {
        Write("skin.json", """{ "data": "Material", "fields": { "shader": "Sprite" } }""");
        Write("arm.json", """
            { "data": "SkeletonData", "fields": {
              "defaultMix": 0.5, "pixelsPerUnit": 1,
              "pages": { "a": { "material": "skin", "size": [16, 16] } },
              "regions": { "arm": { "page": "a", "rect": [0, 0, 8, 4] } },
              "bones": [ { "name": "arm" }, { "name": "hand", "parent": "arm", "position": [10, 0] } ],
              "slots": [ { "name": "arm", "bone": "arm", "attachment": "arm" } ],
              "skins": { "default": { "arm": { "arm": { "position": [4, 0] } } } },
              "animations": {
                "raise": { "length": 1, "bones": { "arm": { "rotation": { "keys": [[0, 40]] } } } },
                "left": { "length": 1, "bones": { "arm": { "rotation": { "keys": [[0, 170]] } } } },
                "right": { "length": 1, "bones": { "arm": { "rotation": { "keys": [[0, -170]] } } } },
                "fade": { "length": 1, "slots": { "arm": { "alpha": { "keys": [[0, 0.5]] } } } }
              } } }
            """);
        _view = Make();
        _view.Skeleton!.Data.DefaultSkin!.Attachments.First().Region!.Page!.Material!.MainTexture = Texture.White;
    }

    private SkeletonState State => _view.State!;

    private float Angle => _view.Skeleton!.FindBone("arm")!.Rotation;

    private ReadOnlySpan<Vertex> Vertices => _view.SceneObject.Get<MeshFilter>()!.Mesh!.Vertices;

    [Fact]
    public void A_stop_after_some_time_counts_from_the_call()
    {
        State.SetAnimation(0, "raise", loop: true);
        Engine.Run(frames: 1 + 618);
        // The delay counts from this call, made at 10.3 s, and not from the start of the track,
        // where 2 s would long be over. The stop begins after 120 frames, and 6 more are half of
        // its mix of 0.2 s, which brings 40 down to 20.
        State.AddEmptyAnimation(0, 0.2f, delay: 2);
        Engine.Run(frames: 120);
        Assert.Equal(40, Angle, 0.01f);
        Engine.Run(frames: 6);
        Assert.Equal(20, Angle, 0.01f);
    }

    /// <summary>
    /// The start is due after 30 steps: 28 are too few and 32 enough. With nothing before it on the
    /// track there is no mix, so the angle is 40 at once.
    /// </summary>
    [Fact]
    public void A_delay_counts_on_a_track_that_never_played()
    {
        State.AddAnimation(0, "raise", loop: true, delay: 0.5f);
        Engine.Run(frames: 1 + 28);
        Assert.Equal(0, Angle);
        Engine.Run(frames: 4);
        Assert.Equal(40, Angle);
    }

    /// <summary>
    /// No frame runs between the last two calls, so 'left' is replaced before it shows. If it took
    /// part in the mix, its 170 degrees would pull the angle away from 40.
    /// </summary>
    [Fact]
    public void What_was_never_seen_doesn_t_fade_out()
    {
        State.SetAnimation(0, "raise", loop: true);
        Engine.Run(frames: 1);
        State.SetAnimation(0, "left", loop: true);
        State.SetAnimation(0, "raise", loop: true);
        Engine.Run(frames: 10);
        Assert.Equal(40, Angle, 0.01f);
    }

    [Fact]
    public void A_track_that_begins_again_while_it_fades_out_goes_on_from_what_is_seen()
    {
        State.SetAnimation(0, "raise", loop: true);
        Engine.Run(frames: 1);
        State.SetEmptyAnimation(0, 0.5f);
        Engine.Run(frames: 1 + 15);
        Assert.Equal(20, Angle, 0.01f);
        // The animation added next takes its mix from this entry and has to start from the 20
        // degrees on show. One frame is 1/30 of the mix and moves 40 degrees by about 1.3, hence
        // the tolerance of 2.
        State.SetEmptyAnimation(0, 0).MixDuration = 0.5f;
        State.AddAnimation(0, "raise", loop: true);
        Engine.Run(frames: 1);
        Assert.Equal(20, Angle, 2f);
    }

    /// <summary>
    /// From 170 to -170 it is 20 degrees by way of 180, where half of the mix stands; a plain mean
    /// of the two numbers would be 0. The sign at 180 is left open, so the absolute value is
    /// compared.
    /// </summary>
    [Fact]
    public void Turns_go_the_short_way()
    {
        State.SetAnimation(0, "left", loop: true);
        Engine.Run(frames: 1);
        State.SetAnimation(0, "right", loop: true);
        Engine.Run(frames: 1 + 15);
        Assert.Equal(180, MathF.Abs(Angle), 0.01f);
    }

    /// <summary>
    /// LateTurner mirrors the skeleton in AfterFrame, and the same frame must show it: the corner
    /// goes from 8 to -8 and the hand from 10 to -10. Mesh and follower therefore have to be
    /// brought up to date after AfterFrame.
    /// </summary>
    [Fact]
    public void Late_turns_belong_into_the_same_picture()
    {
        BoneFollower follower = Follow();
        Engine.Run(frames: 1);
        _view.SceneObject.Add<LateTurner>();
        Engine.Run(frames: 1);
        Assert.Equal((-8, new Vector3(-10, 0, 0)), (Vertices[2].Position.X, follower.Transform.Position));
    }

    [Fact]
    public void A_character_that_comes_late_in_a_frame_never_shows_its_setup_pose()
    {
        _view.SceneObject.Add<LateMaker>().Make = Make;
        Engine.Run(frames: 1);
        SkeletonView made = _view.SceneObject.Get<LateMaker>()!.Made!;
        // The setup pose would put this corner at a height of 2. The frame in which the view is
        // made adds no time, so one frame later the animation stands at 1/60 s.
        Assert.NotEqual(2, made.SceneObject.Get<MeshFilter>()!.Mesh!.Vertices[2].Position.Y, 0.01f);
        Engine.Run(frames: 1);
        Assert.Equal(1 / 60f, made.State!.GetCurrent(0)!.Time);
    }

    /// <summary>
    /// A point hung on the follower must land where the matrix of 'hand', the bone with index 1,
    /// puts it, mirrored or not. Its depth of 1 must survive, so mirroring may not turn the Z axis
    /// round.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void What_hangs_on_a_follower_is_seen_where_the_bone_would_have_it(float scaleX)
    {
        State.SetAnimation(0, "raise", loop: true);
        _view.Skeleton!.ScaleX = scaleX;
        Transform place = Follow().Transform;
        Engine.Run(frames: 1);
        Vector2 onBone = Vector2.Transform(new Vector2(3, 4), _view.Skeleton.BoneMatrices[1]);
        Assert.True(place.ToWorldPoint(new Vector3(3, 4, 1)).NearlyEquals(new Vector3(onBone, 1)));
    }

    /// <summary>
    /// The animated alpha of 0.5 becomes 128 of 255 and leaves the slot's red alone. Once the track
    /// is emptied, alpha returns to 255 and the red is still there.
    /// </summary>
    [Fact]
    public void A_tint_outlives_an_animation_that_fades()
    {
        _view.Skeleton!.FindSlot("arm")!.Colour = new Colour(1, 0, 0);
        State.SetAnimation(0, "fade", loop: true);
        Engine.Run(frames: 1);
        Assert.Equal(new Colour32(255, 0, 0, 128), Vertices[0].Colour);
        State.SetEmptyAnimation(0, 0);
        Engine.Run(frames: 2);
        Assert.Equal(new Colour32(255, 0, 0), Vertices[0].Colour);
    }

    /// <summary>
    /// A piece whose material has no texture keeps its vertices with an alpha of 0, and shows in
    /// the first frame after the texture has come.
    /// </summary>
    [Fact]
    public void Pieces_are_seen_when_their_texture_has_come()
    {
        Material material = _view.Skeleton!.Data.DefaultSkin!.Attachments.First().Region!.Page!.Material!;
        material.MainTexture = null;
        Engine.Run(frames: 1);
        Assert.Equal(0, Vertices[0].Colour.A);
        material.MainTexture = Texture.White;
        Engine.Run(frames: 1);
        Assert.Equal(255, Vertices[0].Colour.A);
    }

    /// <summary>
    /// Tinter makes the renderer create its own copy of the material while the shared one has no
    /// texture. That copy must outlast the arm's absence, keep its green and still take over the
    /// texture the shared one gets later; the shared colour stays white.
    /// </summary>
    [Fact]
    public void A_tint_stays_on_clothes_that_get_their_texture_late_and_come_and_go()
    {
        Material shared = _view.Skeleton!.Data.DefaultSkin!.Attachments.First().Region!.Page!.Material!;
        shared.MainTexture = null;
        Slot arm = _view.Skeleton.FindSlot("arm")!;
        arm.AttachmentName = null;
        Engine.Run(frames: 1);
        var tinter = _view.SceneObject.Add<Tinter>();
        arm.AttachmentName = "arm";
        Engine.Run(frames: 1);
        arm.AttachmentName = null;
        Engine.Run(frames: 1);
        shared.MainTexture = Texture.Black;
        arm.AttachmentName = "arm";
        Engine.Run(frames: 1);
        MeshRenderer renderer = _view.SceneObject.Get<MeshRenderer>()!;
        Assert.Equal((new Colour(0, 1, 0), Texture.Black, 255), (renderer.MaterialOf(0)!.Colour, renderer.MaterialOf(0)!.MainTexture, Vertices[0].Colour.A));
        Assert.Same(tinter.Tinted, renderer.Material);
        Assert.Equal(Colour.White, shared.Colour);

        // The renderer's own material decides what is seen: taking the texture from the copy alone
        // hides the piece.
        renderer.Material!.MainTexture = null;
        Engine.Run(frames: 1);
        Assert.Equal(0, Vertices[0].Colour.A);
    }

    [Fact]
    public void A_character_in_a_canvas_moves_and_waits_for_its_textures_like_any_other()
    {
        SceneObject canvas = Engine.Scenes.Create("canvas", rectangle: true);
        canvas.Add<Canvas>();
        SceneObject place = Engine.Scenes.Create("hero", rectangle: true);
        place.Transform.SetParent(canvas.Transform, keepWorld: false);
        var graphic = place.Add<SkeletonGraphic>();
        (graphic.Data, graphic.UnitSize, graphic.Colour) = (_view.Data, 10, new Colour(0, 1, 0));
        graphic.Initialize();
        graphic.State!.SetAnimation(0, "raise", loop: true);
        State.SetAnimation(0, "raise", loop: true);
        Engine.Run(frames: 2);
        GraphicVertex corner = graphic.Mesh.Vertices[2];
        Assert.True(corner.Position.NearlyEquals(Vertices[2].Position * 10));
        Assert.Equal((new Colour32(0, 255, 0), Vertices[2].UV, Texture.White), (corner.Colour, corner.UV, graphic.Mesh.Runs.Single().Page));

        Material material = _view.Skeleton!.Data.DefaultSkin!.Attachments.First().Region!.Page!.Material!;
        material.MainTexture = null;
        Engine.Run(frames: 1);
        // The graphic leaves the whole run out when its texture is missing, where the view keeps
        // vertices with an alpha of 0.
        Assert.Empty(graphic.Mesh.Runs);
        place.DestroyNow();
        Assert.Equal((null, false), (graphic.Skeleton, graphic.IsValid));
    }

    /// <summary>
    /// Adopted materials are handed out as they are, while others are copied when Materials is
    /// read: own stays the same object and shared doesn't. Destroying the renderer spares what it
    /// adopted.
    /// </summary>
    [Fact]
    public void Adopted_materials_are_given_back_and_outlive_their_renderer()
    {
        var renderer = Engine.Scenes.Create("card").Add<SpriteRenderer>();
        Material own = new(Shader.Find("Sprite")), shared = new(own);
        renderer.Adopt([own]);
        renderer.Materials = [.. renderer.Materials, shared];
        Assert.Equal((own, false), (renderer.Materials[0], ReferenceEquals(shared, renderer.Materials[1])));
        renderer.SceneObject.DestroyNow();
        Assert.True(own.IsAlive);
    }

    [Fact]
    public void Replacements_are_the_renderers_own()
    {
        MeshRenderer renderer = _view.SceneObject.Get<MeshRenderer>()!;
        Material original = _view.Skeleton!.Data.DefaultSkin!.Attachments.First().Region!.Page!.Material!, other = new(original);
        _view.Replacements[original] = other;
        // A replacement counts at once, before a frame has run, and is handed out itself and not
        // as a copy. It still belongs to the caller, so it must outlive the view.
        Assert.Same(other, renderer.Material);
        _view.SceneObject.DestroyNow();
        Assert.True(other.IsAlive);
    }

    [Fact]
    public void A_destroyed_replacement_gives_way_to_the_original()
    {
        Engine.Run(frames: 1);
        MeshRenderer renderer = _view.SceneObject.Get<MeshRenderer>()!;
        Material original = renderer.SharedMaterial!, other = new(original);
        _view.Replacements[original] = other;
        Engine.Run(frames: 1);
        other.DestroyNow();
        Engine.Run(frames: 1);
        Assert.Same(original, renderer.SharedMaterial);
    }

    /// <summary>
    /// Writes to an entry whose view is gone are dropped, and reads give default values instead of
    /// throwing.
    /// </summary>
    [Fact]
    public void Entries_of_a_destroyed_view_read_as_nothing()
    {
        TrackEntry entry = State.SetAnimation(0, "raise", loop: true);
        _view.SceneObject.DestroyNow();
        (entry.Alpha, entry.Loop) = (3, true);
        Assert.Equal((0, false, null), (entry.Alpha, entry.Loop, entry.Animation));
    }

    private sealed class Tinter : ScriptBehaviour
    {
        public Material? Tinted { get; private set; }

        protected override void WhenStarted()
        {
            Tinted = SceneObject.Get<Renderer>()!.Materials[0]!;
            Tinted.Colour = new Colour(0, 1, 0);
        }
    }

    /// <summary>
    /// The follower sits on an object of its own, outside the skeleton's, so its place comes from
    /// the bone 'hand' alone, which rests 10 units from the arm.
    /// </summary>
    private BoneFollower Follow()
    {
        var follower = Engine.Scenes.Create("ring").Add<BoneFollower>();
        (follower.View, follower.BoneName) = (_view, "hand");
        return follower;
    }

    private SkeletonView Make()
    {
        var view = Engine.Scenes.Create("hero").Add<SkeletonView>();
        view.Data = Engine.Assets.Load<SkeletonData>("arm").Wait();
        view.Initialize();
        return view;
    }

    /// <summary>Turns after all updates, as billboards do.</summary>
    private sealed class LateTurner : ScriptBehaviour
    {
        protected override void AfterFrame() => SceneObject.Get<SkeletonView>()!.Skeleton!.ScaleX = -1;
    }

    private sealed class LateMaker : ScriptBehaviour
    {
        public Func<SkeletonView>? Make { get; set; }

        public SkeletonView? Made { get; private set; }

        protected override void AfterFrame()
        {
            if (Made is not null) return;
            Made = Make!();
            // The animation takes its mix from the empty one before it. With 0 it has full
            // strength in its first frame; the default mix of 0.5 s would begin at the setup pose.
            Made.State!.SetEmptyAnimation(0, 0);
            Made.State.AddAnimation(0, "raise", loop: true);
        }
    }
}
