/*
 * Measures two costs of game rules: reading a thousand regenerating numbers, and rolling one find
 * from a table of a thousand items. EvaluateWeights, the baseline, only evaluates the table's
 * weights, which shows how much of Roll goes beyond that. Setup checks the regenerated sum and the
 * size of a roll.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Random = CV.Core.Random;

namespace Lyrra.Benchmarks;

/// <summary>Numbers that grow are read by every label that shows them; large tables are rolled for single finds.</summary>
[MemoryDiagnoser]
public class RuleBenchmarks
{
    private const int Count = 1000;

    /// <summary>
    /// The fixed seed gives each process the same sequence of rolls.
    /// </summary>
    private readonly Random _random = new(7);
    private readonly Context _scope = Context.Create(ScriptFunctions.Context);
    private readonly Simulation _sim = new();
    private Regen[] _regens = [];
    private ProtoRandomTable _table = new();
    private Expression[] _weights = [];

    [GlobalSetup]
    public void Setup()
    {
        _sim.UpdateTo(new DateTime(2030, 1, 1));
        _regens = [.. Enumerable.Range(0, Count).Select(i => new Regen(_sim, _sim)
        {
            Min = Number(0), Max = Number(1000 + i), Step = Number(1), Interval = new VarValue<TimeSpan>(TimeSpan.FromSeconds(1), null),
        })];
        // At one step a second, 3.5 seconds give three whole steps, and the half keeps clear of
        // the boundary. A thousand numbers at 3 each sum to 3000, far below their maxima.
        _sim.UpdateTo(_sim.Now.AddSeconds(3.5));
        if (ReadRegens() != (FixedPointNumber)(3 * Count)) throw new InvalidOperationException();

        _table = new ProtoRandomTable
        {
            Items = [.. Enumerable.Range(0, Count).Select(i => new ProtoRandomItem { Proto = (Term)i, Weight = (Term)(i % 7 + 1) })],
        };
        _weights = [.. _table.Items.Select(item => item.Weight!)];
        if (Roll()?.Count != 1) throw new InvalidOperationException();
    }

    [Benchmark]
    public FixedPointNumber ReadRegens()
    {
        FixedPointNumber sum = default;
        foreach (Regen regen in _regens) sum += regen.Get();
        return sum;
    }

    [Benchmark(Baseline = true)]
    public FixedPointNumber EvaluateWeights()
    {
        FixedPointNumber sum = default;
        foreach (Expression weight in _weights) sum += weight.EvaluateAs(_scope, FixedPointNumber.One);
        return sum;
    }

    [Benchmark]
    public List<Dictionary<string, object?>>? Roll() => _table.Roll(_random, _scope);

    private static VarValue<FixedPointNumber> Number(double number) => new((FixedPointNumber)number, null);
}
