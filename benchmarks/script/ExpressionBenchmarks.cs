/*
 * Compares the evaluation of expressions with NCalc and Jint, which get the same formulas and
 * values where they take part. Field initializers build the expressions, scopes and prepared
 * scripts, so the benchmarks themselves only evaluate. The program's own expressions read their
 * values from a Context passed to Evaluate, while NCalc's expressions and the Jint engine hold
 * theirs. A value changed for one of them has to be changed for the others, or the comparison no
 * longer holds.
 */
using System.Collections.Generic;
using System.Linq;
using Acornima.Ast;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using CV.Core;
using Jint;
using Lyrra.Workshop;
using static Lyrra.Workshop.Terms;
using Expression = CV.Core.Expression;

namespace Lyrra.Benchmarks;

/// <summary>Expressions that were built or parsed before, evaluated in a scope two imports away from the root.</summary>
[MemoryDiagnoser]
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory), CategoriesColumn]
public class ExpressionBenchmarks
{
    /// <summary>
    /// Static, because the initializers of instance fields can't use other instance fields.
    /// </summary>
    private static readonly Term hp = Name("hp"), armor = Name("armor"), bonus = Name("bonus"), items = Name("items");

    /// <summary>
    /// The operators build terms here and compute nothing until Evaluate. With the values of the
    /// scope, the condition is (5 + 3) * 2 = 16 &gt; 10 and alive, so true; the maximum is 7; the
    /// filter keeps 501 to 999, which are 499 items; the element is 500.
    /// </summary>
    private readonly Expression
        _condition = (hp + armor) * 2 > 10 & Name("alive"),
        _max = Call("max", hp, armor, bonus),
        _filter = items.Filter(x => x > 500),
        _element = items[Name("position")],
        _vectors = Name("here") == Name("there"),
        _textAndNumber = Name("name") == hp,
        _join = Name("texts")["join"].Call();

    /// <summary>
    /// Keyed by the number of texts. Join looks its argument up here, so a count added to its
    /// Arguments must be added here too, or the lookup throws.
    /// </summary>
    private readonly Dictionary<int, Context> _texts = new[] { 3000, 30_000 }.ToDictionary(
        count => count, count => Context.Create(ScriptFunctions.Context).Set("texts", Enumerable.Repeat("a", count).ToArray<object>()));

    /// <summary>
    /// All values are set on the inner context; the outer one stays empty, so that each name has to
    /// be found beyond the scope that is evaluated in.
    /// </summary>
    private readonly Context _scope = Context.Create(Context.Create(ScriptFunctions.Context)
        .Set("hp", 5L).Set("armor", 3L).Set("bonus", 7L).Set("alive", true).Set("name", "Ann").Set("position", 500L)
        .Set("here", new FVector3(1, 2, 3)).Set("there", new FVector3(3, 2, 1))
        .Set("items", Enumerable.Range(0, 1000).Select(i => (object)(long)i).ToArray()));

    /// <summary>
    /// NCalc's Max takes two arguments, hence the nested call for three values.
    /// </summary>
    private readonly NCalc.Expression
        _ncalcCondition = Parse("(hp + armor) * 2 > 10 && alive"),
        _ncalcMax = Parse("Max(Max(hp, armor), bonus)");

    /// <summary>
    /// The items are created once and stay in the engine as a global, so JintFilter doesn't pay for
    /// making them.
    /// </summary>
    private readonly Engine _jint = new Engine()
        .SetValue("hp", 5).SetValue("armor", 3).SetValue("bonus", 7).SetValue("alive", true)
        .Execute("const items = Array.from({ length: 1000 }, (_, i) => i)");

    /// <summary>
    /// Parsed ahead, so that the Jint benchmarks measure running alone.
    /// </summary>
    private readonly Prepared<Script>
        _jintCondition = Engine.PrepareScript("(hp + armor) * 2 > 10 && alive"),
        _jintMax = Engine.PrepareScript("Math.max(hp, armor, bonus)"),
        _jintFilter = Engine.PrepareScript("items.filter(x => x > 500)");

    [Benchmark(Baseline = true), BenchmarkCategory("condition")]
    public object? Condition() => _condition.Evaluate(_scope);

    [Benchmark, BenchmarkCategory("condition")]
    public object? NCalcCondition() => _ncalcCondition.Evaluate();

    [Benchmark, BenchmarkCategory("condition")]
    public object JintCondition() => _jint.Evaluate(_jintCondition);

    [Benchmark(Baseline = true), BenchmarkCategory("max")]
    public object? Max() => _max.Evaluate(_scope);

    [Benchmark, BenchmarkCategory("max")]
    public object? NCalcMax() => _ncalcMax.Evaluate();

    [Benchmark, BenchmarkCategory("max")]
    public object JintMax() => _jint.Evaluate(_jintMax);

    [Benchmark(Baseline = true), BenchmarkCategory("filter")]
    public object? Filter() => _filter.Evaluate(_scope);

    [Benchmark, BenchmarkCategory("filter")]
    public object JintFilter() => _jint.Evaluate(_jintFilter);

    [Benchmark, BenchmarkCategory("others")]
    public object? Element() => _element.Evaluate(_scope);

    /// <summary>
    /// (1, 2, 3) and (3, 2, 1) differ in their first number already.
    /// </summary>
    [Benchmark, BenchmarkCategory("others")]
    public object? DifferentVectors() => _vectors.Evaluate(_scope);

    [Benchmark, BenchmarkCategory("others")]
    public object? TextAndNumber() => _textAndNumber.Evaluate(_scope);

    /// <summary>
    /// Ten times the texts, at most 12 times the time. They are short, so that the collector still takes the result for a small object.
    /// </summary>
    [Benchmark, BenchmarkCategory("join"), Arguments(3000), Arguments(30_000)]
    public object? Join(int count) => _join.Evaluate(_texts[count]);

    /// <summary>
    /// The initializer adds to the dictionary that the expression already has. The values match
    /// those in the scope.
    /// </summary>
    private static NCalc.Expression Parse(string text) => new(text)
    {
        Parameters = { ["hp"] = 5L, ["armor"] = 3L, ["bonus"] = 7L, ["alive"] = true },
    };
}
