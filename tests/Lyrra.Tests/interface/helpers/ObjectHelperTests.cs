using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Engine;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class ObjectHelperTests : EngineTest
{
    private readonly SceneObject _root;

    public ObjectHelperTests()
    {
        _root = new SceneObject("R");
        SceneObject a = Add(_root, "A");
        Add(a, "A1");
        Add(a, "A2");
        Add(_root, "B");
    }

    [Fact]
    public void Walks_leave_out_what_is_inactive()
    {
        Rows.AreEqual(
            ("R A B A1 A2", Names(_root.BreadthFirstTraversal(true))), ("R A A1 A2 B", Names(_root.DepthFirstPreTraversal(true))),
            ("B A2 A1 A R", Names(_root.DepthFirstPostTraversal(true))), ("A B", Names(_root.GetChildren())),
            ("R A A1 A2 B R A A1 A2 B", Names(_root.GetAllGameObjectsInHierarchy(_root.GetAllGameObjectsInHierarchy()))));

        _root.SetActive(false);
        Find("A2").SetActive(false);
        Rows.AreEqual(("B A1 A R", Names(_root.DepthFirstPostTraversal(false))), ("R A B A1", Names(_root.BreadthFirstTraversal(false))));
        Find("A1").SetActive(false);
        Assert.Equal("B A R", Names(_root.DepthFirstPostTraversal(false)));

        Find("A1").Add<Camera>().Depth = 1;
        _root.Add<Camera>().Depth = 2;
        Rows.AreEqual(
            ("1 2", _root.DepthFirstPostTraversal<Camera>(true).Select(camera => camera.Depth)),
            ("2", _root.DepthFirstPostTraversal<Camera>(true, camera => camera.Depth > 1).Select(camera => camera.Depth)));
    }

    [Fact]
    public void The_nearest_child_of_a_name_is_found()
    {
        SceneObject deep = Add(Find("A1"), "X"), near = Add(Find("B"), "X");
        Camera camera = deep.Add<Camera>();
        near.SetActive(false);
        Rows.AreEqual(
            (near, _root.GetNamedChild("X")), (camera, _root.GetNamedChild<Camera>("X")), (null, _root.GetNamedChild("R")),
            (null, _root.GetNamedChild("x")), (near, _root.GetOrCreateChild("X")), (camera, _root.Transform.FindComponent<Camera>()),
            (deep, UIHelperExtensions.Find(_root.Transform, "X")), (Find("B"), Utility.GetNamedChildSubstring(_root, "B")),
            (null, Utility.GetNamedChildSubstring(_root, "1")), ("R/A/A1/X", deep.Transform.ScenePath()),
            (null, camera.FindInAncestors<Camera>()), (_root.Transform, deep.Transform.GetHighestParentInHierarchy()));

        SceneObject made = near.GetOrCreateChild("new");
        Rows.AreEqual((near.Transform, made.Transform.Parent), (made, near.GetOrCreateChild("new")), (Vector3.Zero, made.Transform.LocalPosition));
        _root.DestroyNow();
        Rows.AreEqual(
            (null, _root.GetNamedChild("X")), (null, _root.FindComponent<Camera>()), (null, _root.FindInAncestors<Camera>()),
            (null, _root.GetOrAddComponent<Camera>()), (false, Utility.IsChild(_root.Transform, _root.Transform)));
    }

    [Fact]
    public void Switching_on_keeps_a_choice_that_was_made()
    {
        foreach (string name in new[] { "A", "B", "A1", "A2" }) Find(name).SetActive(false);
        Utility.SetActive(_root, true);
        Assert.True(Find("A2").IsActive && Find("B").IsActive);

        Find("A").SetActive(false);
        Find("A2").SetActive(false);
        Utility.SetActive(_root, false);
        Utility.SetActive(_root, true);
        Utility.SetActive(null, true);
        Rows.AreEqual((false, Find("A").IsActive), (true, Find("B").IsActive), (false, Find("A2").IsActive));
    }

    [Fact]
    public void Children_go_at_the_end_of_the_frame_or_at_once()
    {
        SceneObject a = Find("A");
        a.DestroyAllChildren();
        Assert.Equal("A1 A2", Names(a.GetChildren()));
        Engine.Run(frames: 1);
        Assert.Equal("", Names(a.GetChildren()));

        // A child that takes its neighbour along.
        SceneObject first = Add(a, "1"), second = Add(a, "2");
        first.Destroyed += second.DestroyNow;
        a.Transform.DestroyAllChildren(true);
        Assert.Equal((0, false), (a.Transform.Children.Count, second.IsAlive));

        int calls = 0;
        Action<int> safe = a.MakeSafeCallback<SceneObject, int>((_, number) => calls += number);
        safe(2);
        a.DestroyNow();
        safe(3);
        Assert.Equal(2, calls);
    }

    [Fact]
    public void Layers_that_do_not_exist_change_nothing()
    {
        _root.SetLayer("UI", true);
        Find("A").SetLayer(-1, true);
        Find("A").SetLayer(32, true);
        Find("A").SetLayer("nowhere", true);
        _root.SetLayer(3, false);
        Assert.Equal("3 5 5 5 5", string.Join(' ', _root.DepthFirstPreTraversal(true).Select(at => at.Layer)));
    }

    [Theory]
    [InlineData(93_784, 9, "1d 2h 3m 4s")]
    [InlineData(300, 9, "5m ")]
    [InlineData(59.1, 9, "1m ")]
    [InlineData(0.2, 9, "1s")]
    [InlineData(-5, 9, "")]
    [InlineData(86_400 + 307, 2, "1d 5m ")]
    [InlineData(86_400 + 307, 0, "1d ")]
    public void Time_spans_are_written_short(double seconds, int pieces, string text) =>
        Assert.Equal(text, TimeSpan.FromSeconds(seconds).ToShortForm(pieces));

    [Theory]
    [InlineData(1, 0, 0)]
    [InlineData(0, 1, -90)]
    [InlineData(0, -1, 90)]
    [InlineData(-1, 0, 180)]
    [InlineData(0, 0, 90)]
    public void Angles_on_the_ground(float x, float z, float degrees) =>
        Assert.Equal(degrees, Utility.Get2DAngle(new Vector3(x, 7, z)), 3);

    private static SceneObject Add(SceneObject parent, string name)
    {
        var child = new SceneObject(name);
        child.Transform.SetParent(parent.Transform);
        return child;
    }

    private static string Names(IEnumerable<SceneObject> objects) => string.Join(' ', objects.Select(each => each.Name));

    private SceneObject Find(string name) => _root.GetNamedChild(name)!;
}
