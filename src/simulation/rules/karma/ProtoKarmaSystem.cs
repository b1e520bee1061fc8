/*
 * Lets a story replace the karma rules with its own effects, each of which is optional. An effect
 * works on copies of the seen ids and weights, and the results are written back to the KarmaState
 * once it has finished. VersionWeights and PrepareWeights go through Rewrite, which can replace
 * both collections, while ApplySelectionConsequences stores a single weight. ShouldReset is asked
 * after versioning and after a pick, but not after PrepareWeights, so the weights prepared for a
 * roll stay in force for it.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>Rules of a story's own: effects that rewrite the weights. What has no effect stays as it is.</summary>
public class ProtoKarmaSystem : ProtoBase, IKarmaSystem, IScriptInspectable
{
    /// <summary>
    /// Gets the seen ids and the weights, in that order, and answers whether all remembered weights
    /// are to be forgotten. It is consulted only where the matching effect exists.
    /// </summary>
    public ProtoFunc? ShouldReset;
    public ProtoEffect? VersionWeightsEffect;
    public ProtoEffect? PrepareWeightsEffect;
    public ProtoEffect? ApplyConsequencesEffect;

    /// <summary>Functions and blocks that the effects can call.</summary>
    public Dictionary<string, ProtoFunc>? Functions;

    /// <inheritdoc cref="Functions"/>
    public Dictionary<string, ProtoEffect>? NamedEffects;

    /// <summary>The effects read them as members of "karma_system".</summary>
    public Dictionary<string, Expression>? Params;

    public static new readonly StoredMembers<ProtoKarmaSystem> Stored = new(ProtoBase.Stored)
    {
        { "ApplyConsequencesEffect", system => ref system.ApplyConsequencesEffect },
        { "Functions", system => ref system.Functions },
        { "NamedEffects", system => ref system.NamedEffects },
        { "Params", "params", system => ref system.Params },
        { "PrepareWeightsEffect", system => ref system.PrepareWeightsEffect },
        { "ShouldReset", system => ref system.ShouldReset },
        { "VersionWeightsEffect", system => ref system.VersionWeightsEffect },
    };

    protected override StoredMembers Members => Stored;

    public virtual void VersionWeights(IScriptInspectable? context, KarmaState state, IEnumerable<ProtoRandomItem> totalItemSet)
    {
        // Without the effect the reset check is skipped as well, so the state stays exactly as it
        // was loaded.
        if (VersionWeightsEffect is null) return;
        Rewrite(VersionWeightsEffect, context, state, "item_set", totalItemSet.ToList());
        Reset(context, state);
    }

    public virtual void PrepareWeights(IScriptInspectable? context, KarmaState state, IEnumerable<WeightedItem> visibleItemSet)
    {
        if (PrepareWeightsEffect is null) return;
        // The effect gets a map from item to designed weight. ToDictionary throws on a repeated
        // key, so an item may be visible only once.
        Rewrite(
            PrepareWeightsEffect, context, state, "included_items",
            visibleItemSet.ToDictionary(static entry => entry.Item, static entry => entry.Weight));
    }

    /// <summary>The effect only decides about the weight of the item that was picked.</summary>
    public virtual void ApplySelectionConsequences(IScriptInspectable? context, KarmaState state, WeightedItem selectedItem)
    {
        if (ApplyConsequencesEffect is null) return;
        int id = selectedItem.Item.KarmaIdHash;
        // Starts from the remembered weight, or from the weight used in the roll when none is
        // remembered.
        FixedPointNumber weight = FixedPointNumber.Create((long)state.Weights.GetValueOrDefault(id, selectedItem.Weight));
        // The seen ids and weights are plain copies here, so changes to them are dropped. Only an
        // assignment to "selected_weight" reaches the local variable, through the setter.
        ApplyConsequencesEffect.Execute(BuildContext(context), new Dictionary<string, object?>
        {
            ["seen_entries"] = state.SeenEntries.ToList(),
            ["weights"] = WeightsOf(state),
            ["selected_item"] = selectedItem.Item,
            ["selected_weight"] = Settable(context, () => weight, value => weight = value),
        });
        // Stored even if the effect assigned nothing: an item picked at weight 4 with nothing
        // remembered is remembered at 4 from then on. The reset comes after this, so it can wipe
        // the new weight too.
        state.Weights[id] = weight.ToInt();
        Reset(context, state);
    }

    /// <summary>The scope in which the effects run.</summary>
    public Context BuildContext(IScriptInspectable? context) => Context.Create(context, Functions)
        .Set("this", this)
        .Set("karma_system", this)
        .Set(IExecutableExtensions.NAMED_EFFECTS, NamedEffects);

    private void Rewrite(ProtoEffect effect, IScriptInspectable? context, KarmaState state, string itemsName, object items)
    {
        // The locals hold whatever the effect leaves behind, whether it edits the collections or
        // assigns new ones. If it throws, the state has not been touched.
        List<int> seen = state.SeenEntries.ToList();
        Dictionary<int, FixedPointNumber> weights = WeightsOf(state);
        effect.Execute(BuildContext(context), new Dictionary<string, object?>
        {
            [itemsName] = items,
            ["seen_entries"] = Settable(context, () => seen, value => seen = value),
            ["weights"] = Settable(context, () => weights, value => weights = value),
        });
        // Going back to a set drops repeated ids, and the weights, which the effect handles as
        // fixed-point numbers, become whole numbers again.
        state.SeenEntries = [.. seen];
        state.Weights = weights.ToDictionary(static entry => entry.Key, static entry => entry.Value.ToInt());
    }

    private void Reset(IScriptInspectable? context, KarmaState state)
    {
        // A missing function, a failed call and the answer false all keep the weights. A reset
        // leaves SeenEntries alone, and items without a remembered weight roll with their designed
        // one again.
        if (ShouldReset?.TryInvoke(context, out bool reset, state.SeenEntries.ToList(), WeightsOf(state)) == true && reset)
            state.Weights.Clear();
    }

    /// <summary>
    /// Builds a new dictionary on each call, so nothing done to it changes the state.
    /// </summary>
    private static Dictionary<int, FixedPointNumber> WeightsOf(KarmaState state) =>
        state.Weights.ToDictionary(static entry => entry.Key, static entry => FixedPointNumber.Create((long)entry.Value));

    /// <summary>
    /// Ties a script value to a local variable of the caller: reading it returns what was last
    /// assigned.
    /// </summary>
    private static GetterSetter<T> Settable<T>(IScriptInspectable? context, Func<T> get, Action<T> set) =>
        new(get, set, context.ScriptGetOrDefault<string>("value_scope"), strictSet: true);
}
