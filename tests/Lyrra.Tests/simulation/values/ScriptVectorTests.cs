/*
 * Tests script vectors, which are put together from component values that can be watched, scoped
 * and shared on their own. The vector announces a change of a component as its own, and its Get
 * assembles the current components. Watcher records that assembled state at the moment of an
 * announcement.
 */
using System.Collections.Generic;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class ScriptVectorTests
{
    [Fact]
    public void Each_component_is_a_value_of_its_own()
    {
        var vector = new ScriptVector2();
        List<FVector2> seen = [];
        var heard = new Ear(vector);
        var watcher = new Watcher(vector, seen);
        vector.OnChange.Add(watcher.See);
        // The components are set in turn, so listeners see (1, 0) before (1, 2). Setting (1, 5)
        // announces once, since x stays the same.
        vector.Set(new FVector2(1, 2));
        vector.Set(new FVector2(1, 5));
        vector.ScriptSet("x", 3);
        Assert.Equal([new(1, 0), new(1, 2), new(1, 5), new(3, 5)], seen);
        // The previous value belongs to the component that changed, not to the vector.
        Assert.Equal([FixedPointNumber.Zero, FixedPointNumber.Zero, (FixedPointNumber)2, FixedPointNumber.One], heard);

        vector.Scope = "UX";
        Assert.Equal("UX", vector.y.Scope);
        // The new vector uses the same component objects, so setting x to 7 shows up in it; the
        // missing one counts as 0.
        var shared = new ScriptVector3(vector.x, null, vector.y);
        vector.x.Set((FixedPointNumber)7);
        Assert.Equal(new FVector3(7, 0, 5), shared.Get());
    }

    [Fact]
    public void Vectors_serve_wherever_others_do()
    {
        var flat = new ScriptVector2(new FVector2(3, 4));
        var vector = new ScriptVector3(new FVector3(1, 2, 2));
        // The magnitude of (1, 2, 2) is the root of 9. "yx" gives a new vector in swapped order,
        // whereas "z" gives the component object itself.
        Rows.AreEqual(
            (new Vector2(3, 4), ScriptConvert.Convert<Vector2>(flat)),
            (new Vector3(1, 2, 2), ScriptConvert.Convert<Vector3>(vector)),
            (new FVector3(2, 4, 4), vector.Add(vector)),
            (new FVector2(0, 0), flat.Sub(flat)),
            ((FixedPointNumber)3, vector.ScriptGet("magnitude")),
            (new FVector2(2, 1), vector.ScriptGet("yx")),
            (vector.z, vector.ScriptGet("z")),
            (false, flat.ScriptTryGet("magnitude", out _)));
    }

    private sealed class Watcher(ScriptVector2 vector, List<FVector2> seen)
    {
        /// <summary>
        /// Reads the vector during the announcement, which makes half-finished states visible.
        /// </summary>
        public void See() => seen.Add(vector.Get());
    }
}
