using System;
using System.Collections.Generic;
using System.Numerics;
using Xunit;

namespace Stage.Tests.Scenes;

public class LifeTests : EngineTest
{
    [Fact]
    public void Parents_wake_first_and_can_keep_their_children_asleep()
    {
        SceneObject template = Tree("top", "top/a", "top/a/b", "top/c");
        template.SetActive(false);
        SceneObject copy = template.Copy();
        On(copy, "a", Hooks.WhenEnabled, () => copy.Transform.Find("a/b")!.SceneObject.SetActive(false));
        copy.SetActive(true);
        Assert.Equal("top.wake top.enable a.wake a.enable c.wake c.enable", Calls());

        copy.Transform.Find("a")!.SceneObject.SetActive(false);
        copy.Transform.Find("a/b")!.SceneObject.SetActive(true);
        copy.Transform.Find("a")!.SceneObject.SetActive(true);
        Assert.Equal("a.disable a.enable b.wake b.enable", Calls());
    }

    [Fact]
    public void Destroying_disables_all_and_then_goes_from_parents_to_children()
    {
        SceneObject top = Tree("top", "top/a", "top/a/b", "top/c").Copy();
        SceneObject a = top.Transform.Find("a")!.SceneObject, b = a.Transform.Find("b")!.SceneObject;
        b.Transform.Position = new Vector3(0, 7, 0);
        var seen = new List<string>();
        On(top, "a", Hooks.WhenDestroyed, () =>
        {
            seen.Add($"{top.IsAlive} {a.IsAlive} {b.IsAlive}");
            b.Transform.SetParent(null);
        });
        Calls();

        top.Destroy();
        Assert.True(top.IsAlive);
        Engine.Run(frames: 1);
        Assert.Equal("top.disable a.disable b.disable c.disable top.destroy a.destroy b.enable c.destroy", Calls());
        Assert.Equal(["False True True"], seen);
        Assert.Equal((false, true, new Vector3(0, 7, 0)), (a.IsAlive, b.IsAlive, b.Transform.Position));
    }

    [Fact]
    public void Destroying_what_is_being_destroyed_changes_nothing()
    {
        SceneObject top = Tree("top", "top/a").Copy(), a = top.Transform.Find("a")!.SceneObject;
        On(top, "a", Hooks.WhenDisabled, a.DestroyNow);
        On(top, "a", Hooks.WhenDestroyed, () =>
        {
            a.Transform.DestroyNow();
            a.Get<Recorder>()!.DestroyNow();
            a.DestroyNow();
            top.DestroyNow();
        });
        Calls();
        top.DestroyNow();
        Assert.Equal("top.disable a.disable a.destroy top.destroy", Calls());

        SceneObject other = Engine.Scenes.Create("other");
        other.Transform.DestroyNow();
        Assert.True(other.Transform.IsAlive);
        Assert.Equal(["The transform of 'other' lives as long as its object: destroy that."], TakeLog());
    }

    [Fact]
    public void Whoever_waits_for_the_end_of_an_object_hears_of_it_even_where_nothing_woke()
    {
        SceneObject top = Engine.Scenes.Create("top"), child = Engine.Scenes.Create("child");
        child.SetActive(false);
        child.Transform.SetParent(top.Transform);
        var heard = new List<bool>();
        child.Destroyed += () => heard.Add(child.IsAlive);
        top.DestroyNow();
        child.Destroyed += () => heard.Add(child.IsAlive);
        child.DestroyNow();
        Assert.Equal([true], heard);
    }

    [Fact]
    public void The_dead_read_defaults_and_drop_writes()
    {
        SceneObject dead = Engine.Scenes.Create("dead", rectangle: true), child = Engine.Scenes.Create("child");
        child.Transform.SetParent(dead.Transform);
        (dead.Layer, dead.Transform.Position) = (3, Vector3.One);
        var component = dead.Add<Recorder>();
        var rectangle = (RectTransform)dead.Transform;
        var keys = new Dictionary<object, int> { [dead] = 1, [component] = 2 };
        dead.DestroyNow();

        Assert.True(dead == null && component == null && child == null && dead != child);
        Assert.Equal((1, 2), (keys[dead!], keys[component!]));
        (dead!.Name, dead.Layer, component!.Enabled) = ("x", 4, true);
        (dead.Transform.Position, rectangle.SizeDelta) = (Vector3.One, Vector2.One);
        dead.SetActive(true);
        Assert.Equal(("", 0, false, false), (dead.Name, dead.Layer, dead.IsActive, component.Enabled));
        Assert.Equal((Vector3.Zero, Vector3.Zero, Vector2.Zero), (dead.Transform.Position, component.Transform.Position, rectangle.Size));
        Assert.True(dead.Scene is null && dead.Transform.Parent is null && dead.Get<Recorder>() is null && component.SceneObject == null);
        Assert.Empty(dead.Transform.Children);

        var free = new Recorder();
        free.Enabled = false;
        Assert.Equal(("", Vector3.Zero), (free.Name, free.Transform.Position));
    }

    [Fact]
    public void A_component_made_in_an_update_starts_in_the_next_frame_and_the_destroyed_see_the_late_update()
    {
        var seen = new List<string>();
        SceneObject? made = null;
        var doomed = Engine.Scenes.Create("doomed");
        doomed.Transform.Position = Vector3.One;
        Engine.Scenes.Create("driver").Add<Driver>().Frame = () =>
        {
            if (Time.Frame != 5) return;
            made = Engine.Scenes.Create("made");
            made.Add<Driver>().Frame = () => seen.Add($"update {Time.Frame}");
            made.Get<Driver>()!.Started = () => seen.Add($"start {Time.Frame}");
            doomed.Destroy();
        };
        Engine.Scenes.Find("driver")!.Get<Driver>()!.After = () => seen.Add($"{Time.Frame} {doomed.IsAlive} {doomed.Transform.Position.X}");
        Engine.Run(frames: 4);
        seen.Clear();
        Engine.Run(frames: 2);
        Assert.Equal(["5 True 1", "start 6", "update 6", "6 False 0"], seen);
    }

    /// <summary>Makes a template of objects that record their hooks.</summary>
    private static SceneObject Tree(string top, params string[] paths)
    {
        SceneObject root = SceneObject.CreateTemplate(top);
        root.Add<Recorder>();
        foreach (string path in paths)
        {
            string[] names = path.Split('/');
            Transform parent = names.Length == 2 ? root.Transform : root.Transform.Find(string.Join('/', names[1..^1]))!;
            SceneObject.CreateTemplate(names[^1], parent: parent.SceneObject).Add<Recorder>();
        }

        return root;
    }

    private static void On(SceneObject top, string path, Hooks hook, Action action) =>
        top.Transform.Find(path)!.SceneObject.Get<Recorder>()!.Reactions[hook] = action;

    private static string Calls()
    {
        string text = string.Join(' ', Recorder.Calls);
        Recorder.Calls.Clear();
        return text;
    }

    public override void Dispose()
    {
        base.Dispose();
        Recorder.Calls.Clear();
    }

    private sealed class Recorder : ScriptBehaviour
    {
        public static List<string> Calls { get; } = [];

        public Dictionary<Hooks, Action> Reactions { get; } = [];

        protected override void WhenWoken() => Note("wake", Hooks.WhenWoken);

        protected override void WhenEnabled() => Note("enable", Hooks.WhenEnabled);

        protected override void WhenDisabled() => Note("disable", Hooks.WhenDisabled);

        protected override void WhenDestroyed() => Note("destroy", Hooks.WhenDestroyed);

        private void Note(string text, Hooks hook)
        {
            Calls.Add($"{Name.Replace("(Clone)", "")}.{text}");
            if (Reactions.Remove(hook, out Action? reaction)) reaction();
        }
    }

    private sealed class Driver : ScriptBehaviour
    {
        [Authored(false)]
        public Action? Started, Frame, After;

        protected override void WhenStarted() => Started?.Invoke();

        protected override void EachFrame() => Frame?.Invoke();

        protected override void AfterFrame() => After?.Invoke();
    }
}
