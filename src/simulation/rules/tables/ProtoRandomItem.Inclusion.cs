using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

// Which items take part in a roll. All of it is evaluated as the items are asked for.
public partial class ProtoRandomItem
{
    /// <summary>An item that takes part.</summary>
    /// <param name="AlwaysIncluded">Whether nothing could have left it out.</param>
    public readonly record struct IncludedItem(ProtoRandomItem Item, bool AlwaysIncluded);

    public IEnumerable<IncludedItem> DetermineIncludedItems(Context scope, ProtoRandomItem? defaultItem) =>
        DetermineIncludedItems([this], scope, defaultItem);

    public static IEnumerable<IncludedItem> DetermineIncludedItems(
        IEnumerable<ProtoRandomItem> items, Context scope, ProtoRandomItem? defaultItem)
    {
        foreach (ProtoRandomItem item in items)
        {
            if (item.Ref is null)
            {
                scope.Set("item", item);
                if (item.Include(scope, defaultItem, out bool always)) yield return new IncludedItem(item, always);
                continue;
            }
            foreach (ProtoRandomItem target in item.ExpandItemRefs(scope))
            {
                scope.Set("item", target);
                if (target.Include(scope, defaultItem, out bool always)) yield return new IncludedItem(target, always);
            }
        }
    }

    /// <summary>The items that this one stands for, each with what this one says of it.</summary>
    public IEnumerable<ProtoRandomItem> ExpandItemRefs(IScriptInspectable? context)
    {
        if (Ref is null)
        {
            yield return this;
            yield break;
        }
        Reference.EnsureEnd(this, Name ?? Ref.ToString());
        ProtoRandomItem?[]? targets = Reference.Follow(
            Ref, context, static value => value is null ? null : ScriptConvert.ConvertToArray<ProtoRandomItem?>(value),
            $"Unable to find ProtoRandomItem.Ref: {Ref}");
        foreach (ProtoRandomItem? target in targets ?? [])
        {
            if (target is null || target == this) continue;
            foreach (ProtoRandomItem item in target.ExpandItemRefs(context)) yield return Merge(this, item)!;
        }
    }

    /// <summary>A new item that has what the first says, and else what the second does. Neither name nor karma is carried over.</summary>
    public static ProtoRandomItem? Merge(ProtoRandomItem? first, ProtoRandomItem? second)
    {
        if (first is null || second is null) return first ?? second;
        ProtoRandomItem merged = second is ProtoRandomTable table
            ? ProtoRandomTable.MergeTables(first as ProtoRandomTable, table)
            : new ProtoRandomItem();
        merged.Weight = first.Weight ?? second.Weight;
        merged.Min = first.Min ?? second.Min;
        merged.Max = first.Max ?? second.Max;
        merged.IncludeIf = first.IncludeIf ?? second.IncludeIf;
        merged.ExcludeIf = first.ExcludeIf ?? second.ExcludeIf;
        merged.Proto = first.Proto ?? second.Proto;
        merged.Params = first.Params.CopyOrNew().Merge(second.Params);
        return merged;
    }

    /// <summary>Whether the item takes part. One that gives nothing never does.</summary>
    /// <param name="alwaysIncluded">Whether there is no condition.</param>
    public virtual bool Include(IScriptInspectable? context, ProtoRandomItem? defaultItem, out bool alwaysIncluded)
    {
        alwaysIncluded = false;
        bool givesSomething = (Proto ?? defaultItem?.Proto) is not null || (Params ?? defaultItem?.Params) is not null;
        return givesSomething && PassesTests(context, defaultItem, out alwaysIncluded);
    }

    /// <summary>A test that fails leaves the item out.</summary>
    private protected bool PassesTests(IScriptInspectable? context, ProtoRandomItem? defaultItem, out bool alwaysIncluded)
    {
        Expression? include = IncludeIf ?? defaultItem?.IncludeIf, exclude = ExcludeIf ?? defaultItem?.ExcludeIf;
        alwaysIncluded = include is null && exclude is null;
        // Both are evaluated, since they may draw random numbers.
        bool isIncluded = include is null || include.EvaluateAs<bool>(context);
        bool isExcluded = exclude is not null && exclude.EvaluateAs(context, true);
        return isIncluded && !isExcluded;
    }
}
