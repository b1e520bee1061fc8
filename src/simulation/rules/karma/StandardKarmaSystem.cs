/*
 * Remembers a weight only for items that were picked; an item missing from Weights rolls with its
 * designed weight. SeenEntries holds the ids that were visible when the weights were last
 * rebalanced, and serves both to notice new items and to decide when all are worn down.
 * VersionWeights trims a loaded state, PrepareWeights runs before a roll, and
 * ApplySelectionConsequences after each pick.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// Each pick makes an item one less likely, down to one. When all stand there, they start anew; when a new item appears, the others
/// recover by half.
/// </summary>
public class StandardKarmaSystem : IKarmaSystem
{
    public const int MIN_WEIGHT_VALUE = 1;

    /// <summary>
    /// It has no fields of its own, as all memory is in the KarmaState passed in, so one instance
    /// can serve many tables.
    /// </summary>
    public static StandardKarmaSystem Instance { get; } = new();

    public void VersionWeights(IScriptInspectable? context, KarmaState state, IEnumerable<ProtoRandomItem> totalItemSet)
    {
        state.SeenEntries.IntersectWith(totalItemSet.Select(static item => item.KarmaIdHash));
        // A Dictionary allows removal while its keys are enumerated; adding a key here would break
        // the loop.
        foreach (int id in state.Weights.Keys)
        {
            if (!state.SeenEntries.Contains(id)) state.Weights.Remove(id);
        }
        // Dropping an item can leave only worn-down ones: with weights 1, 1 and 3, losing the
        // third clears the other two.
        CheckForReset(state);
    }

    public void PrepareWeights(IScriptInspectable? context, KarmaState state, IEnumerable<WeightedItem> visibleItemSet)
    {
        if (visibleItemSet.Any(entry => !state.SeenEntries.Contains(entry.Item.KarmaIdHash))) RebalanceKarma(state, visibleItemSet);
    }

    public void ApplySelectionConsequences(IScriptInspectable? context, KarmaState state, WeightedItem selectedItem)
    {
        // A designed weight of 3 goes to 2, then 1, and stays there until a reset.
        state.Weights[selectedItem.Item.KarmaIdHash] = Math.Max(MIN_WEIGHT_VALUE, selectedItem.Weight - 1);
        CheckForReset(state);
    }

    public void RebalanceKarma(KarmaState state, IEnumerable<WeightedItem> visibleItemSet)
    {
        HashSet<int> seen = [];
        foreach ((ProtoRandomItem item, int designed) in visibleItemSet)
        {
            int id = item.KarmaIdHash;
            seen.Add(id);
            // The product is cut to a whole number and capped by the designed weight: 3 becomes 4,
            // and 7 with a designed weight of 8 becomes 8, not 10.
            if (state.Weights.TryGetValue(id, out int weight))
                state.Weights[id] = (int)Math.Max(MIN_WEIGHT_VALUE, Math.Min((long)(weight * 1.5), designed));
        }
        // Replaces the set instead of adding to it, so an item that is hidden now counts as new
        // when it returns. Its remembered weight is kept meanwhile.
        state.SeenEntries = seen;
    }

    public void CheckForReset(KarmaState state)
    {
        if (AllSeenWeightsAreAtMinValue(state)) state.Weights.Clear();
    }

    /// <summary>
    /// An item that was seen but has no remembered weight prevents the reset. With nothing seen at
    /// all, the answer is true.
    /// </summary>
    public bool AllSeenWeightsAreAtMinValue(KarmaState state) =>
        state.SeenEntries.All(id => state.Weights.TryGetValue(id, out int weight) && weight <= MIN_WEIGHT_VALUE);
}
