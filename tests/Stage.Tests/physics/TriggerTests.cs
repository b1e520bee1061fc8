using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Physics;
using Xunit;

namespace Stage.Tests.Physics;

public class TriggerTests : EngineTest
{
    private readonly List<string> _told = [];

    [Fact]
    public void Both_objects_are_told_who_comes_and_goes()
    {
        BoxCollider zone = Add("zone", 0), walker = Add("walker", 5);
        zone.IsTrigger = true;
        Add("wall", 5.5f);
        string[] entered = ["zone + walker", "walker + zone"], left = ["zone - walker", "walker - zone"];
        (string What, Action Happens, string[] Told)[] steps =
        [
            ("far away", () => { }, []),
            ("walks in", () => walker.Transform.Position = new Vector3(0.9f, 0, 0), entered),
            ("stays", () => walker.Transform.Position = Vector3.Zero, []),
            ("the zone turns", () => zone.Transform.EulerAngles = new Vector3(0, 45, 0), []),
            ("it is wider now", () => walker.Transform.Position = new Vector3(1.2f, 0, 0), []),
            ("but not at its corners", () => walker.Transform.Position = new Vector3(0.95f, 0, 0.95f), left),
            ("walks in again", () => walker.Transform.Position = Vector3.Zero, entered),
            ("is no trigger any more", () => zone.IsTrigger = false, left),
            ("is one again", () => zone.IsTrigger = true, entered),
            ("switched off", () => walker.Enabled = false, left),
            ("switched on", () => walker.Enabled = true, entered),
            ("its object rests", () => walker.SceneObject.SetActive(false), left),
            ("and wakes", () => walker.SceneObject.SetActive(true), entered),
            ("destroyed", () => walker.SceneObject.DestroyNow(), left),
        ];
        foreach ((string what, Action happens, string[] told) in steps)
        {
            happens();
            Engine.Run(frames: 2);
            _told.Sort();
            Array.Sort(told);
            Assert.True(_told.ToArray().AsSpan().SequenceEqual(told), $"{what}: {string.Join(", ", _told)}");
            _told.Clear();
        }
    }

    [Fact]
    public void Hooks_may_switch_off_what_comes_next()
    {
        BoxCollider zone = Add("zone", 0);
        zone.IsTrigger = true;
        Add("first", 0);
        Add("second", 0);
        zone.SceneObject.Get<Witness>()!.Entered = () => zone.Enabled = false;
        Engine.Run(frames: 5);
        Assert.Equal(["zone + first", "zone - first", "first - zone", "first + zone"], _told);
    }

    [Fact]
    public void Bodies_move_their_objects()
    {
        SceneObject moved = Engine.Scenes.Create("body");
        RigidBody2D flat = moved.Add<RigidBody2D>();
        moved.Transform.Position = new Vector3(1, 2, 3);
        (flat.Position, flat.Rotation) = (new Vector2(4, 5), -2);
        Assert.Equal((new Vector3(4, 5, 3), -2f), (moved.Transform.Position, MathF.Round(flat.Rotation, 3)));
        flat.Rotation = 725;
        Assert.Equal((725, 5), (MathF.Round(flat.Rotation, 3), MathF.Round(moved.Transform.EulerAngles.Z, 3)));
        RigidBody body = moved.Add<RigidBody>();
        moved.DestroyNow();
        body.Position = Vector3.One;
        Assert.Equal((Vector3.Zero, 0), (body.Position, flat.Rotation));
    }

    private BoxCollider Add(string name, float x)
    {
        SceneObject added = Engine.Scenes.Create(name);
        added.Transform.Position = new Vector3(x, 0, 0);
        added.Add<Witness>().Told = _told;
        return added.Add<BoxCollider>();
    }

    private sealed class Witness : ScriptBehaviour
    {
        public List<string> Told { get; set; } = [];

        public Action? Entered { get; set; }

        protected override void WhenTriggerEntered(Collider other)
        {
            Told.Add($"{Name} + {other.Name}");
            Entered?.Invoke();
        }

        protected override void WhenTriggerLeft(Collider other) => Told.Add($"{Name} - {other.Name}");
    }
}
