using System.Collections.Generic;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Script;

public class ExposeTests : EngineTest
{
    private readonly List<object?> _heard = [];

    [Fact]
    public void Only_real_changes_are_written_and_told()
    {
        int writes = 0;
        Slider slider = new SceneObject("slider", rectangle: true).Add<Slider>();
        slider.Value = 0.25f;
        IValue<float> value = slider.Expose(it => it.Value, (it, number) => (it.Value, writes) = (number, writes + 1))!;
        ((IBindable)value).OnChange!.Add<object?>(Hear);
        value.Set(0.5f);
        value.Set(0.5f);
        Assert.Equal((1, 0.5f), (writes, slider.Value));
        Assert.Equal([0.25f], _heard);
    }

    [Fact]
    public void The_engines_own_event_is_passed_on_without_arguments()
    {
        Slider slider = new SceneObject("slider", rectangle: true).Add<Slider>();
        IValue<float> value = slider.Expose(it => it.Value, (it, number) => it.Value = number, it => it.OnChange)!;
        ((IBindable)value).OnChange!.Add<object?>(Hear);
        slider.Value = 0.75f;
        Assert.Equal([null], _heard);
        Assert.Equal(0.75f, value.Get());
    }

    [Fact]
    public void Values_of_destroyed_objects_read_their_defaults_and_drop_writes()
    {
        var door = new SceneObject("door");
        IValue<Vector3> seen = door.Expose(it => it.Transform.Position, (it, place) => it.Transform.Position = place)!;
        IValue<bool> unseen = door.Expose(it => it.IsActive, (it, active) => it.SetActive(active))!;
        Getter<int> layer = door.Expose(it => it.Layer, 7)!;
        seen.Set(Vector3.One);
        Rows.AreEqual(("UX", ((IScoped)seen).Scope), (true, unseen.Get()), (0, layer.Get()), (1f, seen.ScriptGet("x").UnwrapGettable()));

        door.DestroyNow();
        seen.Set(Vector3.One);
        Rows.AreEqual(
            (Vector3.Zero, seen.Get()), (false, unseen.Get()), (7, layer.Get()), (false, seen.ScriptTryGet("x", out _)),
            ("UX", ((IScoped)seen).Scope), (null, ((IScoped)unseen).Scope), (null, ((IBindable)seen).OnChange),
            (null, door.Expose(it => it.Layer, 7)), (null, door.Expose(it => it.Name, (it, name) => it.Name = name)),
            (null, door.Expose(it => it.Transform)));
    }

    private void Hear(object? old) => _heard.Add(old);
}
