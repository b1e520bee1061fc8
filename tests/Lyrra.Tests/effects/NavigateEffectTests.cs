using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public class NavigateEffectTests : EffectTest
{
    private readonly ScriptTransform _walker = new() { Scope = "UX" };

    public NavigateEffectTests() => Scope.SetFunction("lerp", new UXManager(null).Lerp).Set("walker", _walker);

    /// <summary>A waypoint at that place of the x axis.</summary>
    private static FTransform At(int x) => new(new FVector3(x, 0, 0));

    private NavigateEffect Walk(params object[] path)
    {
        Scope.Set("path", path);
        return new NavigateEffect { Transform = Name("walker"), Path = Name("path"), NavID = Value("walk") };
    }

    private string PlaceAfter(double seconds) => $"{After(seconds)}{_walker.Position.x.Get().ToDouble():0.###}";

    [Fact]
    public void The_object_walks_from_place_to_place_at_its_speed()
    {
        NavigateEffect walk = Walk(At(4), At(4), At(2));
        walk.Speed = Value(2);
        Run(walk, Note("there "));
        Assert.Equal(["2", "4", "3", "there 2"], [PlaceAfter(1), PlaceAfter(1), PlaceAfter(0.5), PlaceAfter(0.5)]);
    }

    [Fact]
    public void A_duration_is_shared_among_the_legs()
    {
        NavigateEffect walk = Walk(At(5), At(20));
        walk.Duration = Value(TimeSpan.FromSeconds(10));
        Run(walk);
        Assert.Equal(["4", "5"], [PlaceAfter(2), PlaceAfter(0.5)]);
        Index.Cancel("walk");
        Assert.Equal("5", PlaceAfter(1));

        // Without a way there is nothing to share.
        walk = Walk(At(5));
        walk.Duration = Value(TimeSpan.FromSeconds(10));
        Run(walk, Note("there "));
        Assert.Equal("there 5", PlaceAfter(0));
    }

    [Fact]
    public void A_group_has_a_place_for_each_of_its_members()
    {
        FTransform[] places = [At(-1), At(0), At(1)];
        var spot = new FormationTransform(At(10), new Dictionary<int, FTransform[]> { [3] = places });
        NavigateEffect walk = Walk(spot, new NavigateEffect.WaypointInfo("run", spot, FixedPointNumber.One));
        (walk.FormationSize, walk.FormationIndex, walk.Speed) = (Value(3), Value(2), Value(11));
        Run(walk, Note("there "));
        Assert.Equal("there 11", PlaceAfter(1));
        walk.FormationIndex = null;
        Assert.Equal("You must specify both formation_index and formation_size", MessageOf(() => Run(walk)));
        Assert.Equal("Invalid Path: path", MessageOf(() => Run(Walk())));
        Assert.Equal("Invalid Transform: ", MessageOf(() => Run(new NavigateEffect())));
    }
}
