/*
 * Compares SceneObject.Copy on a template with building an equal tree through Scenes.Create and
 * Add. SetUp builds the template once in an engine on the NullPlatform, and both benchmarks
 * destroy their tree within the measured call, so objects don't pile up from one call to the next.
 * Fill gives both trees the same values.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// Copying a template of 100 objects with 2 components each beside code that builds the same tree by hand. Target: at most 4 times as
/// long.
/// </summary>
[MemoryDiagnoser]
public class CopyBenchmarks
{
    private const int Objects = 100;

    private Engine _engine = null!;
    private SceneObject _template = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        _template = SceneObject.CreateTemplate("top");
        for (int i = 0; i < Objects; i++)
        {
            // The first round fills the top itself and the other 99 make its direct children, so
            // the tree has 100 objects and a depth of two.
            SceneObject part = i == 0 ? _template : SceneObject.CreateTemplate("part", parent: _template);
            Fill(part.Add<Mover>(), part.Add<Mark>(), _template);
        }
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark(Baseline = true)]
    public void ByHand()
    {
        SceneObject top = _engine.Scenes.Create("top");
        for (int i = 0; i < Objects; i++)
        {
            SceneObject part = top;
            if (i > 0)
            {
                part = _engine.Scenes.Create("part");
                part.Transform.SetParent(top.Transform, keepWorld: false);
            }

            Fill(part.Add<Mover>(), part.Add<Mark>(), top);
        }

        top.DestroyNow();
    }

    [Benchmark]
    public void Copy() => _template.Copy().DestroyNow();

    /// <summary>
    /// The reference to the top gives each Mover a link within its own tree, beside plain values.
    /// </summary>
    private static void Fill(Mover mover, Mark mark, SceneObject top)
    {
        (mover.Speed, mover.Direction, mover.Follows) = (2, Vector3.UnitX, top);
        (mark.Text, mark.Colour) = ("a mark", Colour.White);
    }

    private sealed class Mover : ScriptBehaviour
    {
        public float Speed;
        public Vector3 Direction;
        public SceneObject? Follows;
    }

    private sealed class Mark : ScriptBehaviour
    {
        public string Text = "";
        public Colour Colour;
    }
}
