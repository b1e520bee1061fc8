using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Random = CV.Core.Random;

namespace CV.Ivra;

/// <summary>Items and further tables of which some are picked by chance.</summary>
public partial class ProtoRandomTable : ProtoRandomItem
{
    /// <summary>How often something is picked.</summary>
    public Expression? Count;

    /// <summary>Fills in what the items leave out.</summary>
    public ProtoRandomItem? DefaultItem;

    /// <summary>With a <see cref="Range"/>: whether a number is drawn for each item.</summary>
    public Expression? Independent;

    public List<ProtoRandomItem>? Items;

    /// <summary>Names the weights that the table remembers from roll to roll.</summary>
    public string? KarmaKey;

    public Expression? KarmaSystem;

    /// <summary>The highest number that can be drawn.</summary>
    public Expression? Range;

    public static new readonly StoredMembers<ProtoRandomTable> Stored = new(ProtoRandomItem.Stored)
    {
        { "Count", table => ref table.Count },
        { "DefaultItem", table => ref table.DefaultItem },
        { "Independent", table => ref table.Independent },
        { "Items", table => ref table.Items },
        { "KarmaKey", table => ref table.KarmaKey },
        { "KarmaSystem", table => ref table.KarmaSystem },
        { "Range", table => ref table.Range },
        new ScriptMembers<ProtoRandomTable>().Value("item_map", table => table.ItemMap),
    };

    private Dictionary<string, List<ProtoRandomItem>>? _itemMap;

    /// <summary>The items by their names, which they all must have.</summary>
    public Dictionary<string, List<ProtoRandomItem>>? ItemMap =>
        _itemMap ??= Items?.GroupBy(static item => item.Name ?? throw new ArgumentNullException(nameof(Name)))
            .ToDictionary(static group => group.Key, static group => group.ToList());

    protected override StoredMembers Members => Stored;

    /// <summary>All items that can ever take part.</summary>
    public IEnumerable<ProtoRandomItem> GetPossibleItems(IScriptInspectable? context) =>
        (Items ?? []).SelectMany(item => item.ExpandItemRefs(context));

    public override bool Include(IScriptInspectable? context, ProtoRandomItem? defaultItem, out bool alwaysIncluded) =>
        PassesTests(context, defaultItem, out alwaysIncluded);

    public override List<Dictionary<string, object?>>? DoRoll(
        Random? random, Context scope, ProtoRandomItem? defaultItem, bool alwaysIncluded, ref RollResultAggregator results)
    {
        if (Items is null) return null;
        Reference.EnsureEnd(this, Name ?? KarmaKey);
        scope.TryGet("table", out object? parent);
        Context table = Context.Create(this).Set("parent", parent);
        scope = scope.With("table", table);
        table.Set("params", Params.Evaluate(scope).Merge(parent.ScriptGetOrDefault<Dictionary<string, object?>>("params")));

        int rolls = random is null ? 1 : Count.EvaluateAs(scope, 1);
        scope.Set("total_rolls", rolls);
        defaultItem = Merge(DefaultItem, defaultItem);
        ITableStrategy strategy = DetermineStrategy(scope);
        List<Dictionary<string, object?>>? own = null;
        for (int i = 0; i < rolls; i++)
        {
            scope.Set("roll_count", i).Set("first_roll", i == 0).Set("last_roll", i == rolls - 1);
            var entries = new List<IncludedItem>(Items.Count);
            entries.AddRange(DetermineIncludedItems(Items, scope, defaultItem));
            if (entries.Count == 0) continue;

            using IDisposable state = strategy.Prepare(scope, this, entries, defaultItem);
            // Each picked item is rolled before the next one is drawn, so the picks must not be collected first.
            IEnumerable<int> picks = random is null
                ? System.Linq.Enumerable.Range(0, entries.Count)
                : strategy.SelectItems(state, random, scope, this, entries, defaultItem);
            foreach (int pick in picks)
            {
                (ProtoRandomItem item, bool always) = entries[pick];
                scope.Set("item", item);
                if (item.DoRoll(random, scope, defaultItem, always && alwaysIncluded, ref results) is not { } given) continue;
                if (random is null) Scale(given, strategy.CalculateChanceModifier(state, pick, entries));
                (own ??= []).AddRange(given);
            }
        }
        return random is null ? own?.FindAll(static result => result.GetValueOrDefault(CHANCE) is > 0.0) : own;
    }

    /// <summary>
    /// Merges the members that only tables have. Those of the first table count, except that default items are merged themselves.
    /// </summary>
    internal static ProtoRandomTable MergeTables(ProtoRandomTable? first, ProtoRandomTable second) => new()
    {
        Ref = first?.Ref ?? second.Ref,
        Range = first?.Range ?? second.Range,
        Independent = first?.Independent ?? second.Independent,
        Count = first?.Count ?? second.Count,
        Items = first?.Items ?? second.Items,
        DefaultItem = Merge(first?.DefaultItem, second.DefaultItem),
    };

    /// <summary>The results are the ones that the whole roll gives, so they are changed in place.</summary>
    private static void Scale(List<Dictionary<string, object?>> results, double chance)
    {
        foreach (Dictionary<string, object?> result in results)
            result[CHANCE] = chance * (result.GetValueOrDefault(CHANCE) as double? ?? 1);
    }
}
