/*
 * Compares engine properties used directly with the same properties used through the members that
 * ScriptGet returns. SetUp creates 1,000 objects and keeps them, their transforms and their
 * position members in three arrays of the same order, which the loops walk. The two tween
 * benchmarks have the same body and differ in their setups, which call SetUp and then start one
 * tween per object. Categories put each direct use, as the baseline, beside its counterpart; the
 * lookup from a raw object has none.
 */
using System;
using System.IO;
using System.Linq;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using CV.Core;
using Stage;
using Stage.Platform;
using Stage.Text;
using Stage.Tweens;

namespace Lyrra.Benchmarks;

/// <summary>
/// Engine properties as scripts reach them, each beside the property itself, for 1,000 objects in turn. Target for members that are
/// kept: at most 5 times as long, and no allocations; a member of a raw object takes less than 1.5 KB.
/// </summary>
[MemoryDiagnoser]
[ExceptionDiagnoser]
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory)]
[CategoriesColumn]
public class EngineInspectorsBenchmarks
{
    /// <summary>
    /// Also given as OperationsPerInvoke, so the loops' results are per object: a call of 5,000 ns
    /// is reported as 5 ns. The arrays must keep this length for that to hold.
    /// </summary>
    private const int Count = 1000;
    /// <summary>
    /// Long, since a tween that came to its end would leave the measured frames without its work.
    /// </summary>
    private const float Length = 100_000;

    private Engine _engine = null!;
    private SceneObject[] _objects = null!;
    private Transform[] _places = null!;
    private IValue<Vector3>[] _positions = null!;
    private MeshText _caption = null!;
    private IGettable _pageCount = null!;
    /// <summary>
    /// Moves on with each writing call, so that the next one brings a new position: x is 0, then 1,
    /// then 2.
    /// </summary>
    private float _next;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        _objects = [.. Enumerable.Range(0, Count).Select(i => new SceneObject("object " + i))];
        _places = Array.ConvertAll(_objects, it => it.Transform);
        // Looked up once here, so that the member benchmarks measure Get and Set without the
        // search by name.
        _positions = Array.ConvertAll(_objects, it => (IValue<Vector3>)it.ScriptGet("position")!);

        _caption = new SceneObject("caption", rectangle: true).Add<MeshTextUI>();
        _caption.Font = new FontFamily { Fonts = [Font.Load(Path.Combine(AppContext.BaseDirectory, "fonts/NotoSans-Regular.ttf"))] };
        _caption.Text = "It was a dark and stormy night.";
        _pageCount = (IGettable)_caption.ScriptGet("page_count")!;
    }

    /// <summary>
    /// BenchmarkDotNet runs a setup with a target in place of the general one, so this has to call
    /// SetUp itself.
    /// </summary>
    [GlobalSetup(Target = nameof(FrameOfProperties))]
    public void SetUpProperties()
    {
        SetUp();
        foreach (Transform place in _places) Tween.To(() => place.Position, to => place.Position = to, new Vector3(4, 5, 6), Length);
        _engine.Run(frames: 10);
    }

    [GlobalSetup(Target = nameof(FrameOfMembers))]
    public void SetUpMembers()
    {
        SetUp();
        // The delegates are bound to the member's own Get and Set, where SetUpProperties wraps the
        // transform's property in lambdas.
        foreach (IValue<Vector3> position in _positions) Tween.To(position.Get, position.Set, new Vector3(4, 5, 6), Length);
        _engine.Run(frames: 10);
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark(Baseline = true, OperationsPerInvoke = Count), BenchmarkCategory("read")]
    public Vector3 ReadProperty()
    {
        // The sum is returned so that the reads can't be optimized away.
        Vector3 sum = default;
        foreach (Transform place in _places) sum += place.Position;
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count), BenchmarkCategory("read")]
    public Vector3 ReadMember()
    {
        Vector3 sum = default;
        foreach (IValue<Vector3> position in _positions) sum += position.Get();
        return sum;
    }

    [Benchmark(Baseline = true, OperationsPerInvoke = Count), BenchmarkCategory("write the same")]
    public void KeepProperty()
    {
        // From the second call on, the position is already zero, so this is the cost of a write
        // that changes nothing.
        foreach (Transform place in _places) place.Position = Vector3.Zero;
    }

    [Benchmark(OperationsPerInvoke = Count), BenchmarkCategory("write the same")]
    public void KeepMember()
    {
        foreach (IValue<Vector3> position in _positions) position.Set(Vector3.Zero);
    }

    [Benchmark(Baseline = true, OperationsPerInvoke = Count), BenchmarkCategory("write")]
    public void WriteProperty()
    {
        var to = new Vector3(_next++, 0, 0);
        foreach (Transform place in _places) place.Position = to;
    }

    [Benchmark(OperationsPerInvoke = Count), BenchmarkCategory("write")]
    public void WriteMember()
    {
        var to = new Vector3(_next++, 0, 0);
        foreach (IValue<Vector3> position in _positions) position.Set(to);
    }

    [Benchmark(OperationsPerInvoke = Count), BenchmarkCategory("x.position.x of a raw object")]
    public object? ReadPartOfObject()
    {
        // Both names are searched anew for each object, unlike in ReadMember, which uses members
        // found beforehand.
        object? x = null;
        foreach (SceneObject it in _objects) x = it.ScriptGet("position").ScriptGet("x").UnwrapGettable();
        return x;
    }

    /// <summary>
    /// There is a single caption, so one call counts as one operation.
    /// </summary>
    [Benchmark(Baseline = true), BenchmarkCategory("pages of an unchanged text")]
    public int PageCount() => _caption.PageCount;

    [Benchmark, BenchmarkCategory("pages of an unchanged text")]
    public object? PageCountMember() => _pageCount.Get();

    [Benchmark(Baseline = true), BenchmarkCategory("a frame of tweens")]
    public void FrameOfProperties() => _engine.Run(frames: 1);

    [Benchmark, BenchmarkCategory("a frame of tweens")]
    public void FrameOfMembers() => _engine.Run(frames: 1);
}
