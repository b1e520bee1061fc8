using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The rules by which what a table gave becomes less likely for a while. All of them change the state in place.</summary>
public interface IKarmaSystem
{
    /// <summary>Called with a state that was saved: the table may have changed since.</summary>
    /// <param name="totalItemSet">All items that the table has now.</param>
    void VersionWeights(IScriptInspectable? context, KarmaState state, IEnumerable<ProtoRandomItem> totalItemSet);

    /// <summary>Called before each roll.</summary>
    /// <param name="visibleItemSet">The items that take part, with the weights that their authors gave them.</param>
    void PrepareWeights(IScriptInspectable? context, KarmaState state, IEnumerable<WeightedItem> visibleItemSet);

    /// <summary>Called with each item that was picked, before it is rolled, and the weight that it was picked with.</summary>
    void ApplySelectionConsequences(IScriptInspectable? context, KarmaState state, WeightedItem selectedItem);
}

/// <summary>The memory of a table from roll to roll.</summary>
public class KarmaState
{
    public KarmaState(string key) : this(key, [], [])
    {
    }

    public KarmaState(string key_, HashSet<int> seenEntries_, Dictionary<int, int> weights_)
    {
        ArgumentNullException.ThrowIfNull(key_);
        ArgumentNullException.ThrowIfNull(seenEntries_);
        ArgumentNullException.ThrowIfNull(weights_);
        (Key, SeenEntries, Weights) = (key_, seenEntries_, weights_);
    }

    /// <summary>Tables with the same key share their state.</summary>
    public string Key { get; set; }

    /// <summary>The <see cref="ProtoRandomItem.KarmaIdHash"/> of each item that took part when the weights were last balanced.</summary>
    public HashSet<int> SeenEntries { get; set; }

    /// <summary>The weights that take the place of those that the authors gave.</summary>
    public Dictionary<int, int> Weights { get; set; }
}

public readonly record struct WeightedItem(ProtoRandomItem Item, int Weight);
