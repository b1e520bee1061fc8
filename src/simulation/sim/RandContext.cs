using System;
using System.Collections.Generic;
using CV.Core;
using Random = CV.Core.Random;

namespace CV.Ivra;

/// <summary>The random functions of scripts, over one generator.</summary>
public class RandContext : IScriptInspectable
{
    private static readonly ScriptMembers<RandContext> _members = new ScriptMembers<RandContext>()
        .Function("chance", it => it.Chance)
        .Function("choose", it => it.Choose)
        .Function("choose_n", it => it.ChooseN)
        .Function("irange", it => it.IntRange)
        .Function("potential", it => it.Potential, evaluateArgs: false)
        .Function("range", it => it.Range)
        .Function("roll", it => it.Roll, evaluateArgs: false)
        .Function("shuffle", it => it.Shuffle)
        .Function("some", it => it.Some)
        .Function("weights", it => it.Weights);

    private readonly Random _rand;
    private object?[]? _kept;

    public RandContext(Random rand_)
    {
        ArgumentNullException.ThrowIfNull(rand_);
        _rand = rand_;
    }

    public static implicit operator Random(RandContext context) => context._rand;

    public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, ref _kept, key, out result);

    internal static void Register()
    {
        ScriptConvert.Register<RandContext, Random>(static context => context._rand, TypeMatch.Assignable, TypeMatch.Exact);
        ScriptInspectors.Register<Random>(static random => new RandomInspector(random));
    }

    private FixedPointNumber Range(FixedPointNumber a, FixedPointNumber b) => _rand.Range(a, b);

    private int IntRange(int a, int b) => _rand.Range(a, b);

    private bool Chance(FixedPointNumber chance) => _rand.Chance(chance);

    private object? Choose(IList<object?> items, FixedPointNumber[]? weights = null) => _rand.Choose(items, weights);

    private IList<object?> ChooseN(IList<object?> items, int count, FixedPointNumber[]? weights = null) =>
        _rand.ChooseN(items, count, weights);

    /// <summary>Takes the weights one by one, or as a list.</summary>
    private int Weights(params object?[] weights) =>
        _rand.Weights(ScriptConvert.ConvertToArray<FixedPointNumber>(weights is [var list] ? list : weights));

    private List<object?> Shuffle(IList<object?> items) => _rand.Shuffle(items);

    /// <summary>At least one of the items, and perhaps all.</summary>
    private IList<object?> Some(IList<object?> items) => _rand.ChooseN(items, _rand.Range(1, items.Count));

    private List<Dictionary<string, object?>>? Roll(IScriptInspectable? context, Expression item) =>
        item.Evaluate<ProtoRandomItem>(context).Roll(_rand, context);

    /// <summary>Everything that the item can give, without a draw.</summary>
    private List<Dictionary<string, object?>>? Potential(IScriptInspectable? context, Expression item) =>
        item.Evaluate<ProtoRandomItem>(context).Roll(null, context);
}

/// <summary>A random generator as scripts see it: its functions and its state.</summary>
public sealed class RandomInspector(Random rand) : Inspector<Random>(rand)
{
    private static readonly ScriptMembers<RandomInspector> _members = new ScriptMembers<RandomInspector>()
        .Function("advance_seed", it => it.AdvanceSeed)
        .Value("int", it => it.Value.Int())
        .Value("seed", it => it.Value.CurrentSeed);

    private RandContext? _context;

    protected override ScriptMembers Members => _members;

    protected override bool TryGet(object? key, out object? result) =>
        (_context ??= new RandContext(Value)).ScriptTryGet(key, out result);

    /// <summary>Draws so many times and gives the seed that is reached.</summary>
    private long AdvanceSeed(int count = 1)
    {
        for (int i = 0; i < count; i++) Value.AdvanceSeed();
        return Value.CurrentSeed;
    }
}
