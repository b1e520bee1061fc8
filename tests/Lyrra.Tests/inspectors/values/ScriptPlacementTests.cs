using System.Collections.Generic;
using CV.Core;
using CV.Praxel;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class ScriptPlacementTests
{
    private int _heard;

    [Fact]
    public void Rectangles_and_transforms_follow_their_parts()
    {
        var area = new ScriptRectangle(null, null, null, null) { Scope = "UX" };
        var place = new ScriptTransform { Scope = "UX" };
        Rows.AreEqual(
            (FRectangle.Zero, area.Get()), (FTransform.Identity, place.Get()), ("UX", area.h.Scope), ("UX", place.Scale.x.Scope),
            (new FVector3(1, 0, 0), place.ScriptGet("right")), (new FVector3(0, 1, 0), place.ScriptGet("up")),
            (new FVector3(0, 0, 1), place.ScriptGet("forward")));

        area.OnChange.Add(Hear);
        place.OnChange.Add(Hear);
        Assert.True(area.ScriptSet("h", 2));
        Assert.True(place.ScriptGet("position").ScriptSet("x", 2));
        Rows.AreEqual((2, _heard), (Area(0, 0, 0, 2), area.Get()), (new FVector3(2, 0, 0), place.Get().Position));

        place.Set(new FTransform(new FVector3(1, 1, 1), new FVector3(0, 90, 0), new FVector3(2, 2, 2)));
        Assert.Equal((new FVector3(0, 90, 0), new FVector3(2, 2, 2)), (place.Rotation.Get(), place.ToFTransform().Scale));
    }

    [Fact]
    public void Copies_with_another_part_start_from_what_is_there_now()
    {
        var area = new ScriptRectangle();
        var place = new ScriptTransform();
        for (int i = 1; i <= 2; i++)
        {
            area.ScriptSet("y", i);
            place.Position.ScriptSet("y", i);
            Rows.AreEqual(
                (Area(5, i, 0, 0), area.ScriptInvoke("with_x", 5)),
                (new FVector3(5, i, 0), ((FTransform)place.ScriptInvoke("with_origin", new FVector3(5, 0, 0))!).Position));
        }

        Assert.Equal((false, false), (area.ScriptTryGet("z", out _), place.ScriptTryGet("x", out _)));
    }

    [Fact]
    public void A_formation_has_a_place_for_each_member()
    {
        FTransform at = new(new FVector3(10, 0, 0), new FVector3(0, 90, 0), new FVector3(2, 2, 2));
        FTransform[] offsets = [Beside(-1), Beside(1), Beside(3)];
        var formation = new FormationTransform(at, new Dictionary<int, FTransform[]> { [7] = offsets });
        FTransform second = at with { Position = new FVector3(11, 0, 0) };
        Rows.AreEqual(
            (second, formation.ScriptInvoke("get_transform", 3, 1)), (Beside(1), formation.ScriptInvoke("get_offset", 3, 1)),
            (at, formation.GetTransform(3, -1)), (at, formation.GetTransform(3, 3)), (at, formation.GetTransform(7, 1)),
            (FTransform.Identity, formation.GetOffset(7, 1)), (at, new FormationTransform(at).GetTransform(3, 1)),
            (at.Position, formation.ScriptGet("position")), (at, formation.ScriptGet("transform")),
            (new FVector3(11, 0, 0), ((FTransform)formation.ScriptInvoke("with_origin", new FVector3(1, 0, 0))!).Position),
            (second, formation.ScriptGet(3).ScriptGet(1)), (false, formation.ScriptTryGet(7, out _)));

        static FTransform Beside(int x) => FTransform.Identity with { Position = new FVector3(x, 0, 0) };
    }

    private static FRectangle Area(int x, int y, int w, int h) =>
        new(FixedPointNumber.Create(x), FixedPointNumber.Create(y), FixedPointNumber.Create(w), FixedPointNumber.Create(h));

    private void Hear() => _heard++;
}
