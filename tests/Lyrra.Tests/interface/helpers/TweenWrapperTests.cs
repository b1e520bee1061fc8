using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Physics;
using Stage.Tests;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class TweenWrapperTests : EngineTest
{
    private static readonly Dictionary<Type, string> _kinds = new()
    {
        [typeof(Label)] = "Text", [typeof(ScrollView)] = "ScrollRect", [typeof(RigidBody)] = "Rigidbody", [typeof(RigidBody2D)] = "Rigidbody2D",
    };

    [Fact]
    public void No_wrapper_does_anything_with_a_dead_target()
    {
        MethodInfo[] wrappers = [.. typeof(UIHelperExtensions).GetMethods(BindingFlags.Public | BindingFlags.Static)
            .Where(method => method.Name.StartsWith("DO", StringComparison.Ordinal))];
        Assert.Equal(149, wrappers.Length);
        var alive = new SceneObject("alive", rectangle: true);
        foreach (bool isVerbose in new[] { false, true })
        {
            Tween.Log = isVerbose ? TweenLog.Verbose : TweenLog.Default;
            foreach (MethodInfo wrapper in wrappers)
            {
                ParameterInfo[] parameters = wrapper.GetParameters();
                Type kind = parameters[0].ParameterType;
                object?[] arguments = [.. parameters.Select(parameter => Dummy(parameter.ParameterType))];
                (arguments[0], arguments[^1]) = (Corpse(kind), "TransitionIn");
                object? result = wrapper.Invoke(null, arguments);
                Assert.Equal((wrapper, wrapper.ReturnType == typeof(int) ? -1 : default(Tween)), (wrapper, result));
                string label = wrapper.Name == "DOScaleSafe" && kind == typeof(Outline) ? "Scale" : _kinds.GetValueOrDefault(kind, kind.Name);
                string[] warnings = isVerbose ? [$"{wrapper.Name}({label}): A null object was passed in from TransitionIn"] : [];
                Assert.Equal(warnings, TakeLog());
            }
        }

        ((RectTransform?)null).DOAnchorPosSafe(1, 2, 1);
        Assert.Equal(
            [$"DOAnchorPosSafe(RectTransform): A null object was passed in from {nameof(No_wrapper_does_anything_with_a_dead_target)}"],
            TakeLog());
        Assert.Equal(0, alive.Transform.DOKillSafe());
    }

    [Fact]
    public void Every_wrapper_starts_a_tween_that_ends_with_its_target()
    {
        foreach (MethodInfo wrapper in typeof(UIHelperExtensions).GetMethods().Where(method => method.ReturnType == typeof(Tween)))
        {
            ParameterInfo[] parameters = wrapper.GetParameters();
            object?[] arguments = [.. parameters.Select(parameter => parameter.HasDefaultValue ? parameter.DefaultValue : Dummy(parameter.ParameterType))];
            EngineObject target = Make(parameters[0].ParameterType);
            arguments[0] = target;
            var tween = (Tween)wrapper.Invoke(null, arguments)!;
            Assert.True(tween.IsActive, wrapper.ToString());
            Engine.Run(frames: 2);
            Assert.True((target is Material material ? material.DOKillSafe() : ((Component)target).DOKillSafe()) > 0, wrapper.ToString());
            Assert.False(tween.IsActive, wrapper.ToString());
        }

        Assert.All(TakeLog(), text => Assert.Equal("There is no font 'fonts/default'.", text));
    }

    [Fact]
    public void A_tween_is_killed_or_completed_once()
    {
        Transform box = new SceneObject("box").Transform;
        Tween tween = box.DOMoveXSafe(3, 1);
        Rows.AreEqual((true, tween.CompleteSafe()), (3f, box.Position.X), (false, tween.CompleteSafe()), (false, tween.KillSafe()));
        tween = box.DOMoveXSafe(5, 1);
        Rows.AreEqual((true, tween.KillSafe(true)), (5f, box.Position.X), (false, default(Tween).KillSafe()));
    }

    [Fact]
    public void A_slider_shows_gains_and_losses()
    {
        (Slider top, Slider under) = (Create<Slider>(), Create<Slider>());
        (top.Value, under.Value) = (0.2f, 0.2f);
        Image mark = Create<Image>();
        int ends = 0;
        Assert.Equal(0.5f, UIHelpers.AnimateSlider(top, under, 0.3f, () => ends++, tickMark: mark));
        Assert.Equal((0.2f, 0.3f), (top.Value, under.Value));
        Engine.Run(frames: 32);
        Assert.Equal((0.3f, 1, false), (top.Value, ends, mark.SceneObject.IsActive));

        Assert.Equal(2, UIHelpers.AnimateSlider(top, under, 0, () => ends++, lengthModifier: 2));
        Assert.Equal((0, 0.3f), (top.Value, under.Value));
        Assert.Equal((0, 1), (UIHelpers.AnimateFancySlider(top, under, 0.005f), UIHelpers.AnimateFancySlider(top, under, 1.4f)));
        Engine.Run(frames: 62);
        Assert.Equal((1, 1, 1), (top.Value, under.Value, ends));

        // One change after the other: the mark is seen until the last one is over.
        UIHelpers.AnimateSlider(top, under, 0.9f, () => UIHelpers.AnimateSlider(top, under, 0.2f, tickMark: mark), tickMark: mark);
        Engine.Run(frames: 40);
        Assert.True(mark.SceneObject.IsActive);
    }

    [Fact]
    public void A_bounce_goes_on_from_where_it_began()
    {
        Transform box = new SceneObject("box").Transform;
        box.LocalPosition = new Vector3(1, 0, 0);
        UIHelpers.Bounce(box, new Vector3(4, 0, 0), duration: 1);
        UIHelpers.Wobble(box, 0.5f);
        float[] places = new float[5];
        for (int i = 0; i < places.Length; i++)
        {
            // Shortly before it turns. The first round is longer than those that follow.
            Engine.Run(frames: i < 2 ? 60 : 30);
            places[i] = MathF.Round(box.LocalPosition.X);
        }

        Assert.Equal([5, 1, 5, 1, 5], places);
        Assert.Equal(Vector3.One, box.LocalScale);
        box.DOKillSafe();
        Engine.Run(frames: 20);
        Assert.Equal(5, MathF.Round(box.LocalPosition.X));
    }

    private static T Create<T>() where T : Component => (T)Make(typeof(T));

    private static EngineObject Make(Type kind)
    {
        if (kind == typeof(Material)) return new Material(Shader.Find("Sprite"));
        var owner = new SceneObject(kind.Name, rectangle: true);
        return kind == typeof(Graphic) ? owner.Add<Image>() : typeof(Transform).IsAssignableFrom(kind) || kind == typeof(Component)
            ? owner.Transform
            : owner.Add(kind);
    }

    private static EngineObject Corpse(Type kind)
    {
        EngineObject target = Make(kind);
        ((target as Component)?.SceneObject ?? target).DestroyNow();
        return target;
    }

    private static object? Dummy(Type type) => type == typeof(string) ? "_Color"
        : type == typeof(float) ? 1f
        : type == typeof(int) ? 1
        : type == typeof(Vector3[]) ? new[] { Vector3.One }
        : type == typeof(Route) ? new Route([Vector3.Zero, Vector3.One])
        : type == typeof(Gradient) ? new Gradient()
        : type.IsValueType ? RuntimeHelpers.GetUninitializedObject(type)
        : null;
}
