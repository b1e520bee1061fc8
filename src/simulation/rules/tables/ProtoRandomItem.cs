using System;
using System.Collections.Generic;
using CV.Core;
using Stage;
using Random = CV.Core.Random;

namespace CV.Ivra;

/// <summary>
/// Something that a random table can give. Scripts read its parameters as members. Without a generator, a roll tells all that can come up,
/// and how likely each is: that is the potential.
/// </summary>
public partial class ProtoRandomItem : ProtoBreakIf, IScriptInspectable
{
    /// <summary>Keys of a result beside the parameters: whether nothing can exclude the item, and how likely it is.</summary>
    public const string ALWAYS_INCLUDED = "always_included", CHANCE = "chance";

    /// <summary>How deep scripts of items may roll further items. What goes deeper leads back to itself.</summary>
    private const int MaxNestedRolls = 100;

    [ThreadStatic]
    private static int _nestedRolls;

    /// <summary>Set until the outermost roll ends. Each roll around the deepest one would try its other items too.</summary>
    [ThreadStatic]
    private static bool _isTooDeep;

    public Expression? ExcludeIf;
    public Expression? IncludeIf;

    /// <summary>Names the item among those that come up less often after they have come up.</summary>
    public string? KarmaId;

    /// <summary>The item comes up when a number from <see cref="Min"/> to here is drawn.</summary>
    public Expression? Max;

    public Expression? Min;
    public string? Name;
    public Dictionary<string, Expression>? Params;
    public Expression? Proto;

    /// <summary>Gives the items that this one stands for.</summary>
    public Expression? Ref;

    public Expression? Weight;

    public static new readonly StoredMembers<ProtoRandomItem> Stored = new(ProtoBreakIf.Stored)
    {
        { "ExcludeIf", item => ref item.ExcludeIf },
        { "IncludeIf", item => ref item.IncludeIf },
        { "KarmaId", item => ref item.KarmaId },
        { "Max", item => ref item.Max },
        { "Min", item => ref item.Min },
        { "Name", item => ref item.Name },
        { "Params", item => ref item.Params },
        { "Proto", item => ref item.Proto },
        { "Ref", item => ref item.Ref },
        { "Weight", item => ref item.Weight },
        new ScriptMembers<ProtoRandomItem>()
            .Value("karma_id_hash", item => item.KarmaIdHash)
            .Function("potential", item => item.Potential, evaluateArgs: false)
            .Function("roll", item => item.ScriptRoll, evaluateArgs: false),
    };

    /// <summary>
    /// Tells the items of a table apart in saved weights: two sums over the characters in turn, the same on every machine.
    /// </summary>
    public int KarmaIdHash
    {
        get
        {
            ReadOnlySpan<char> id = KarmaId;
            if (id.IndexOf('\0') is >= 0 and int end) id = id[..end];
            uint even = 5381, odd = 5381;
            for (int i = 0; i < id.Length; i += 2)
            {
                even = even * 33 ^ id[i];
                if (i + 1 < id.Length) odd = odd * 33 ^ id[i + 1];
            }
            return (int)(even + odd * 1_566_083_941);
        }
    }

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Params;

    /// <summary>
    /// Rolls the item. The result has the parameters of each item that comes up, those of nested tables too; null for nothing.
    /// </summary>
    /// <param name="random">None for the potential.</param>
    /// <param name="defaultItem">Fills in what the item leaves out.</param>
    public List<Dictionary<string, object?>>? Roll(Random? random, IScriptInspectable? context, ProtoRandomItem? defaultItem = null)
    {
        if (_nestedRolls == MaxNestedRolls)
        {
            _isTooDeep = true;
            throw new InvalidOperationException($"{GetType().Name} '{Name}' rolls itself, or is nested too deep");
        }
        _nestedRolls++;
        try
        {
            Context scope = context.With("potential", random is null);
            var results = new RollResultAggregator(scope);
            foreach (IncludedItem included in DetermineIncludedItems(scope, defaultItem))
                included.Item.DoRoll(random, scope, defaultItem, included.AlwaysIncluded, ref results);
            return results.Results;
        }
        finally
        {
            if (--_nestedRolls == 0) _isTooDeep = false;
        }
    }

    public List<Dictionary<string, object?>>? Potential(IScriptInspectable? context) => Roll(null, context);

    /// <param name="random">Without it, the scope's "rand" draws.</param>
    public List<Dictionary<string, object?>>? ScriptRoll(IScriptInspectable? context, Expression? random = null) =>
        Roll(random?.Evaluate<Random?>(context) ?? context.ScriptGetOrDefault<Random>("rand"), context);

    /// <summary>Rolls the item, once it has been picked.</summary>
    /// <param name="alwaysIncluded">Whether neither the item nor a table around it can be left out.</param>
    /// <param name="results">Takes what comes up.</param>
    /// <returns>The results of this item, for the table around it.</returns>
    public virtual List<Dictionary<string, object?>>? DoRoll(
        Random? random, Context scope, ProtoRandomItem? defaultItem, bool alwaysIncluded, ref RollResultAggregator results)
    {
        Dictionary<string, object?> result;
        try
        {
            result = Params.Evaluate(scope).Merge(defaultItem?.Params, scope) ?? [];
            if ((Proto ?? defaultItem?.Proto) is { } proto && !result.ContainsKey("proto")) result["proto"] = proto.Evaluate(scope);
        }
        catch (Exception error) when (!_isTooDeep)
        {
            Log.Error("Random Table Failed To Evaluate.  Most likely a designer deleted a protodata they should not have.\n"
                + error.GetMessages());
            return null;
        }
        result[ALWAYS_INCLUDED] = alwaysIncluded;
        if (random is null) result[CHANCE] = 1.0;
        results.Add(result);
        return [result];
    }

    /// <summary>Collects what comes up in a whole roll. Scripts see it as "roll_results".</summary>
    public struct RollResultAggregator(Context context)
    {
        public List<Dictionary<string, object?>>? Results { get; private set; }

        public void Add(Dictionary<string, object?> result)
        {
            if (Results is null) context.Set("roll_results", Results = []);
            Results.Add(result);
        }
    }
}
