/*
 * Plays a small skeleton of two bones from files and checks its angles, slots, events, meshes and
 * log. The constructor only writes the files; View loads the skeleton at its first use, and State
 * plays animations on numbered tracks. Tests set or queue animations, run frames of 1/60 s and
 * read a bone through Angle or the mesh through the view's object. A start's first frame adds no
 * time, so 7 frames make 6 steps. The animation 'turn' gives no length and passes in 1 s, the time
 * of its last key, while its angle grows evenly to 90.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Skeletons;
using Xunit;

namespace Stage.Tests.Skeletons;

public class SkeletonTests : ContentTest
{
    /// <summary>An arm of two bones, with a hand in either of two skins and a sleeve that bends.</summary>
    private const string Arm = """
        { "data": "SkeletonData", "fields": {
          "defaultMix": 0.5,
          "pages": { "a": { "material": "skin", "size": [64, 64] }, "b": { "material": "cloth", "size": [32, 32] } },
          "regions": { "hand": { "page": "a", "rect": [0, 0, 16, 32] }, "glove": { "page": "b", "rect": [0, 0, 32, 32] }, "sleeve": { "page": "b", "rect": [0, 0, 32, 16] } },
          "bones": [ { "name": "upper", "position": [1, 0] }, { "name": "lower", "parent": "upper", "position": [2, 0] } ],
          "slots": [ { "name": "sleeve", "bone": "upper", "attachment": "sleeve" }, { "name": "hand", "bone": "lower", "attachment": "hand" } ],
          "skins": {
            "default": { "sleeve": { "sleeve": { "points": [
                { "at": [1, 0] }, { "at": [3, 0], "uv": [1, 0], "weights": { "upper": 1, "lower": 1 } }, { "at": [3, 1], "uv": [1, 1], "weights": { "lower": 2 } } ],
              "triangles": [0, 1, 2] } } },
            "bare": { "hand": { "hand": { "position": [1, 0] } } },
            "gloved": { "hand": { "hand": { "region": "glove" } } }
          },
          "animations": {
            "raise": { "length": 1, "bones": { "upper": { "rotation": { "keys": [[0, 40]] } } } },
            "turn": { "bones": { "lower": { "rotation": { "keys": [[0, 0, 90, 90], [1, 90, 90, 90]] } } }, "events": [ { "time": 0, "method": "Note", "text": "0" }, { "time": 0.5, "method": "Note", "text": "half" } ] },
            "vanish": { "length": 1, "slots": { "hand": { "alpha": { "keys": [[0, 0]] } } } },
            "hide": { "length": 1, "slots": { "hand": { "attachments": [ { "time": 0.5 } ], "alpha": { "keys": [[0, 0]] } } }, "order": [ { "time": 0, "front": ["sleeve"] } ] }
          } } }
        """;

    private readonly List<string> _notes = [];

    /// <summary>
    /// Made at the first use and kept, so the files are there by then. A test that doesn't ask for
    /// it, such as the one with the broken skeleton, gets no second view and no messages from it.
    /// </summary>
    private SkeletonView View => field ??= MakeView("arm");

    private SkeletonState State => View.State!;

    public SkeletonTests()
    {
        Write("skin.json", """{ "data": "Material", "fields": { "shader": "Sprite" } }""");
        Write("cloth.json", """{ "data": "Material", "fields": { "shader": "Sprite" } }""");
        Write("arm.json", Arm);
    }

    [Fact]
    public void The_first_animation_mixes_in_over_an_empty_one()
    {
        // The animation queued next takes this mix instead of the default of 0.5 s. Six steps are
        // half of 0.2 s and give 20 of 40 degrees. After the later stop, three steps take off a
        // quarter and leave 30.
        State.SetEmptyAnimation(0, 0).MixDuration = 0.2f;
        State.AddAnimation(0, "raise", loop: true);
        Engine.Run(frames: 7);
        Assert.Equal(20, Angle("upper"), 0.01f);
        Engine.Run(frames: 6);
        Assert.Equal(40, Angle("upper"), 0.01f);
        State.SetEmptyAnimation(0, 0.2f);
        Engine.Run(frames: 4);
        Assert.Equal(30, Angle("upper"), 0.01f);
        Engine.Run(frames: 60);
        Assert.Equal(0, Angle("upper"));
    }

    [Fact]
    public void What_waits_on_a_track_starts_in_its_time()
    {
        TrackEntry turn = State.SetAnimation(0, "turn", loop: true);
        Engine.Run(frames: 1 + 90);
        Assert.Equal((0.5f, 45), (MathF.Round(turn.Time, 3), MathF.Round(Angle("lower"), 2)));
        // The present pass ends after another half second; the mix that follows a stop is over by then.
        TrackEntry stop = State.AddEmptyAnimation(0, 0.2f), next = State.AddAnimation(0, "raise", loop: false, delay: 1);
        // The stop starts so that its mix ends with the pass: 0.5 - 0.2 = 0.3 s, or 18 frames. The
        // delay of the next entry counts from the call and is over after 60 frames; 59 have run
        // when the stop is checked for the second time.
        Engine.Run(frames: 17);
        Assert.Same(turn, State.GetCurrent(0));
        Engine.Run(frames: 2);
        Assert.Same(stop, State.GetCurrent(0));
        Engine.Run(frames: 40);
        Assert.Same(stop, State.GetCurrent(0));
        Engine.Run(frames: 2);
        Assert.Equal((next, 0.2f, stop.Next), (State.GetCurrent(0), next.MixDuration, next));
        // An unknown name throws and leaves the track as it was, with its current entry.
        var error = Assert.Throws<ArgumentException>(() => State.SetAnimation(0, "rise", loop: true));
        Assert.Contains("'rise'", error.Message, StringComparison.Ordinal);
        Assert.Same(next, State.GetCurrent(0));
    }

    /// <summary>
    /// Track 3 plays although 1 and 2 are empty, and its alpha halves its effect: at 2.5 s 'turn'
    /// stands at 45 degrees and shows 22.5. Two passes and a half bring three pairs of events, the
    /// last one due exactly at 2.5 s.
    /// </summary>
    [Fact]
    public void Tracks_cover_each_other_and_events_come_once_a_pass()
    {
        View.SceneObject.Add<Notes>().List = _notes;
        State.SetAnimation(0, "raise", loop: true);
        TrackEntry turn = State.SetAnimation(3, "turn", loop: true);
        turn.Alpha = 0.5f;
        Engine.Run(frames: 1 + 150);
        Assert.Equal((40, 22.5f), (Angle("upper"), MathF.Round(Angle("lower"), 2)));
        Assert.Equal(["0", "half", "0", "half", "0", "half"], _notes);
        // Without the loop the present pass runs to its end at 1 s and stays there, which shows 90
        // * 0.5 = 45 degrees.
        turn.Loop = false;
        Engine.Run(frames: 120);
        Assert.Equal((1, 45), (turn.Time, MathF.Round(Angle("lower"), 2)));

        State.SetAnimation(1, "hide", loop: false);
        Slot hand = View.Skeleton!.FindSlot("hand")!;
        Engine.Run(frames: 2);
        Assert.Equal((0, "hand"), (hand.Colour.A, hand.AttachmentName));
        // The hand was clear from the first key on, but loses its attachment only at 0.5 s, which
        // 31 steps pass. Emptying the track gives back both.
        Engine.Run(frames: 30);
        Assert.Null(hand.AttachmentName);
        State.SetEmptyAnimation(1, 0);
        Engine.Run(frames: 1);
        Assert.Equal((1, "hand"), (hand.Colour.A, hand.AttachmentName));
    }

    [Fact]
    public void Skins_are_put_together_and_materials_replaced()
    {
        Skeleton skeleton = View.Skeleton!;
        int rebuilt = 0;
        View.Rebuilt += _ => rebuilt++;
        Engine.Run(frames: 1);
        MeshRenderer renderer = View.SceneObject.Get<MeshRenderer>()!;
        Mesh mesh = View.SceneObject.Get<MeshFilter>()!.Mesh!;
        // No skin is chosen yet and the default one has nothing for the hand, so the sleeve's
        // triangle is alone.
        Assert.Equal((3, 1, 1), (mesh.VertexCount, mesh.PartCount, rebuilt));

        var both = new Skin("both");
        both.Add(skeleton.Data.FindSkin("gloved")!);
        // Both skins fill the same slot under the same name, and the one added later wins: the
        // hand of 'bare', which brings in the material 'skin'.
        both.Add(skeleton.Data.FindSkin("bare")!);
        skeleton.Skin = both;
        Engine.Run(frames: 1);
        Assert.Equal(["cloth", "skin"], renderer.SharedMaterials.Select(material => material!.Name));
        // Half a region of 16 by 32 pixels to each side of its place.
        Assert.Equal(new Vector3(3 + 1 - 0.08f, -0.16f, 0), mesh.Vertices[3].Position);
        Assert.Equal(new Vector2(0, 0.5f), mesh.Vertices[4].UV);

        var glow = new Material(Shader.Find("Sprite")) { Name = "glow" };
        View.Replacements[renderer.SharedMaterials[1]!] = glow;
        Engine.Run(frames: 1);
        Assert.Same(glow, renderer.SharedMaterials[1]);
        skeleton.Skin = skeleton.Data.FindSkin("gloved");
        Engine.Run(frames: 1);
        // The glove lies on the sleeve's page, so 3 + 4 = 7 vertices share one material. When the
        // hand goes afterwards, the renderer must keep the material copy that the caller already
        // holds.
        Assert.Equal((1, 7), (renderer.SharedMaterials.Length, mesh.VertexCount));
        Material own = renderer.Material!;
        skeleton.FindSlot("hand")!.AttachmentName = null;
        Engine.Run(frames: 1);
        Assert.Equal((3, own), (mesh.VertexCount, renderer.Material));
        Assert.Equal(["default", "bare", "gloved"], skeleton.Data.Skins.Select(skin => skin.Name));
    }

    /// <summary>
    /// Points are given in the space of the setup pose. The first stays with 'upper'; the second
    /// lies on the pivot of 'lower' at (3, 0); the third is (0, 1) away from it and turns to (-1,
    /// 0), so it lands on (2, 0). Weights count by their share, so a lone 2 is the whole. ScaleX
    /// then mirrors X.
    /// </summary>
    [Fact]
    public void Meshes_bend_with_their_bones_and_characters_turn_around()
    {
        View.Skeleton!.FindBone("lower")!.Rotation = 90;
        View.Skeleton.ScaleX = -1;
        Engine.Run(frames: 1);
        ReadOnlySpan<Vertex> vertices = View.SceneObject.Get<MeshFilter>()!.Mesh!.Vertices;
        Assert.Equal([new(-1, 0, 0), new(-3, 0, 0), new Vector3(-2, 0, 0)], vertices.ToArray().Select(vertex => Round(vertex.Position)));
    }

    [Fact]
    public void A_follower_goes_with_its_bone_or_drives_it()
    {
        View.Transform.Position = new Vector3(10, 0, 0);
        var follower = Engine.Scenes.Create("hat").Add<BoneFollower>();
        (follower.View, follower.BoneName) = (View, "lower");
        State.SetAnimation(0, "turn", loop: false);
        Engine.Run(frames: 1 + 60);
        Assert.Equal((new Vector3(13, 0, 0), 90), (Round(follower.Transform.Position), MathF.Round(follower.Transform.EulerAngles.Z)));

        (follower.DrivesPosition, follower.DrivesRotation) = (true, true);
        (follower.Transform.Position, follower.Transform.Rotation) = (new Vector3(11, 2, 0), Quaternion.Identity);
        // Driving overrides the animation: the follower at (11, 2) is (0, 2) away from 'upper',
        // which stands at 11 in the world, and the bone takes on that place and the follower's
        // rotation of 0 instead of 90.
        Engine.Run(frames: 1);
        Assert.Equal((new Vector2(0, 2), 0), (follower.Bone!.Position, follower.Bone.Rotation));
        follower.DrivesScale = true;
        follower.Transform.LocalScale = new Vector3(2, 3, 1);
        Engine.Run(frames: 1);
        Assert.Equal(new Vector2(2, 3), follower.Bone.Scale);
        (follower.DrivesPosition, follower.DrivesRotation, follower.DrivesScale) = (false, false, false);
        // With driving switched off, this brings back the setup values at once, without a frame.
        follower.ResetBone();
        Assert.Equal((new Vector2(2, 0), Vector2.One), (follower.Bone.Position, follower.Bone.Scale));
    }

    [Fact]
    public void Playing_allocates_nothing()
    {
        var follower = Engine.Scenes.Create("hat").Add<BoneFollower>();
        (follower.View, follower.BoneName) = (View, "lower");
        State.SetAnimation(0, "raise", loop: true);
        State.SetAnimation(1, "vanish", loop: true).Alpha = 0.5f;
        // Parts of the skeleton come and go, as the lids of eyes do.
        View.Skeleton!.Skin = View.Data!.FindSkin("gloved");
        State.SetAnimation(2, "hide", loop: true);
        // 'hide' takes the hand off after 0.5 s and the next pass brings it back, so 100 frames
        // hold changes of the mesh both ways. The first 100 let buffers reach their size before
        // the count begins.
        Engine.Run(frames: 100);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Engine.Run(frames: 100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void What_is_wrong_in_a_file_is_reported_and_the_rest_plays()
    {
        // Each replacement breaks one thing: the sleeve's bone, the bone in 'turn', the slot
        // brought to the front, the hand's region, which now reaches to 60 + 16 = 76 of 64 pixels,
        // and the size of page 'b'.
        Write("broken.json", Arm.Replace("\"bone\": \"upper\"", "\"bone\": \"uper\"").Replace("\"lower\": { \"rotation\"", "\"tail\": { \"rotation\"")
            .Replace("[\"sleeve\"]", "[\"sleve\"]").Replace("[0, 0, 16, 32]", "[60, 0, 16, 32]").Replace(", \"size\": [32, 32]", ""));
        SkeletonView view = MakeView("broken");
        var follower = Engine.Scenes.Create("hat").Add<BoneFollower>();
        (follower.View, follower.BoneName) = (view, "head");
        view.State!.SetAnimation(0, "raise", loop: true);
        view.Skeleton!.Skin = view.Data!.FindSkin("bare");
        Engine.Run(frames: 2);
        Assert.Equal(40, view.Skeleton.FindBone("upper")!.Rotation);
        // The sleeve is left out with its missing bone, while the hand keeps its 4 vertices
        // although its region was reported. Two frames have run, yet each message comes once.
        Assert.Equal(4, view.SceneObject.Get<MeshFilter>()!.Mesh!.VertexCount);
        Assert.Equal(
            [
                "Skeleton 'broken': the slot 'sleeve' is on the bone 'uper', which isn't there.",
                "Skeleton 'broken': the page 'b' has no size.",
                "Skeleton 'broken': the region 'hand' reaches beyond its page 'a'.",
                "Skeleton 'broken': the animation 'turn' moves the bone 'tail', which isn't there.",
                "Skeleton 'broken': the animation 'hide' brings the slot 'sleve' to the front, which isn't there.",
                "'hat' follows the bone 'head', which the skeleton 'broken' doesn't have.",
            ], TakeLog());
    }

    /// <summary>
    /// After 15 steps the default mix of 0.5 s is half done. Mixing each animation with the setup
    /// alpha of 1 would let the hand show through; as both say 0, it has to stay at 0.
    /// </summary>
    [Fact]
    public void What_two_animations_hide_stays_hidden_between_them()
    {
        State.SetAnimation(0, "vanish", loop: true);
        Engine.Run(frames: 1);
        State.SetAnimation(0, "hide", loop: true);
        Engine.Run(frames: 16);
        Assert.Equal(0, View.Skeleton!.FindSlot("hand")!.Colour.A, 0.001f);
    }

    /// <summary>
    /// The event at 0 starts the animation anew from within its own call. The new entry tells its
    /// events in the next frame, so three frames bring three notes instead of an endless round in
    /// the first.
    /// </summary>
    [Fact]
    public void An_event_can_begin_its_animation_again()
    {
        var notes = View.SceneObject.Add<Notes>();
        notes.WhenNoted = () => State.SetAnimation(0, "turn", loop: true);
        State.SetAnimation(0, "turn", loop: true);
        Engine.Run(frames: 3);
        Assert.Equal(["0", "0", "0"], notes.List);
    }

    /// <summary>
    /// The copy has a skeleton of its own and doesn't take over the animation, so its bone rests at
    /// 0. Destroying it must leave the first view's mesh alone.
    /// </summary>
    [Fact]
    public void A_copy_moves_by_itself()
    {
        State.SetAnimation(0, "raise", loop: true);
        Engine.Run(frames: 1);
        SkeletonView copy = View.SceneObject.Copy().Get<SkeletonView>()!;
        Engine.Run(frames: 1);
        Assert.Equal((0, 40), (copy.Skeleton!.FindBone("upper")!.Rotation, Angle("upper")));
        copy.SceneObject.DestroyNow();
        Engine.Run(frames: 1);
        Assert.Equal((3, null, false), (View.SceneObject.Get<MeshFilter>()!.Mesh!.VertexCount, copy.Skeleton, copy.IsValid));
    }

    /// <summary>A halt of the machine may end one animation and begin the next in the same frame.</summary>
    [Fact]
    public void What_a_frame_leaves_behind_goes_on_by_that_frame_alone()
    {
        TrackEntry turn = State.SetAnimation(0, "turn", loop: true), raise = State.AddAnimation(0, "raise", loop: true);
        Engine.Run(frames: 1 + 48);
        // With the usual 1/60 s this makes a frame of 0.3 s, from 0.8 to 1.1 s. The queued
        // animation starts where the pass ends and gets only the 0.1 s beyond it, while 'turn'
        // loops on to 0.1 as it mixes out.
        Platform.Skip(0.3 - 1 / 60.0);
        Engine.Run(frames: 1);
        Assert.Equal((0.1f, 0.1f), (MathF.Round(turn.Time, 3), MathF.Round(raise.Time, 3)));
    }

    /// <summary>
    /// Takes away the small errors that turning leaves, so that places can be compared exactly.
    /// </summary>
    private static Vector3 Round(Vector3 place) => new(MathF.Round(place.X, 3), MathF.Round(place.Y, 3), MathF.Round(place.Z, 3));

    private float Angle(string bone) => View.Skeleton!.FindBone(bone)!.Rotation;

    private SkeletonView MakeView(string address)
    {
        var view = Engine.Scenes.Create(address).Add<SkeletonView>();
        view.Data = Engine.Assets.Load<SkeletonData>(address).Wait();
        // Initialised here because tests use Skeleton and State before the first frame.
        view.Initialize();
        return view;
    }

    private sealed class Notes : ScriptBehaviour
    {
        public List<string> List = [];

        public Action? WhenNoted { get; set; }

        /// <summary>
        /// The skeleton's events name this as their 'method', so the name here and in the data must
        /// agree. The text is listed before the callback runs, which may start another animation.
        /// </summary>
        public void Note(string text)
        {
            List.Add(text);
            WhenNoted?.Invoke();
        }
    }
}
