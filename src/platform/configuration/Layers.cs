/*
 * Combines trees of settings, changing the given tree in place. When BuildConfig loads a file,
 * Merge first lays it over its parents and leaves variants undecided, then ChooseVariants settles
 * them by the options. RemoveInherited runs last, because a placeholder that it drops can't be
 * filled any more. MergeValue decides by the kind of value how an upper one meets a lower one,
 * both between layers and when a variant is chosen.
 */
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Tree = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Config;

/// <summary>
/// Settings over settings. <c>$(inherited)</c> in a list or text stands for what lies below. A setting whose only entry is called
/// <c>__platform__</c> has variants that the option "platform" chooses from; beside other entries it adds to them.
/// </summary>
internal static partial class Layers
{
    private const string Inherited = "$(inherited)";

    /// <summary>The variant for all that have none of their own.</summary>
    private const string Default = "default";

    /// <summary>The key for settings that were merged over variants before one was chosen.</summary>
    private const string Merged = "__merge__";

    public static void Merge(Tree target, Tree source)
    {
        foreach ((string key, object? value) in source)
        {
            object? current = target.GetValueOrDefault(key);
            // Which variant applies isn't known yet, so the upper value waits beside the variants,
            // joined with what other layers left there, until TryChoose lays it over the chosen
            // one. It goes into the inner dictionary: the outer one must keep its single entry, or
            // VariantsOf would no longer recognise it.
            if (VariantsOf(current) is var (_, variants)) variants[Merged] = MergeValue(variants.GetValueOrDefault(Merged), value);
            else target[key] = MergeValue(current, value);
        }
    }

    public static void ChooseVariants(Tree tree, IDictionary<string, string> options)
    {
        // Settings nested too deeply end in an exception that can be caught, not in a stack
        // overflow that ends the process.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        foreach ((string key, object? value) in tree.ToArray())
        {
            // Where no variant fits, the key stays in the tree with null.
            if (VariantsOf(value) is not null) tree[key] = TryChoose(value, options, out object? chosen) ? chosen : null;
            if (tree[key] is Tree inner) ChooseVariants(inner, options);
        }

        // Settings that a variant adds can have variants, too.
        while (tree.Keys.ToArray().Any(AddVariant))
        {
        }

        bool AddVariant(string key)
        {
            // The key is removed even when no variant fits. After a merge the outer loop takes a
            // new snapshot of the keys, since the variant may have brought further ones.
            if (OptionOf(key) is not { } option || !tree.Remove(key, out object? variants)) return false;
            if ((variants as Tree)?.GetValueOrDefault(Selector(option, options)) is not Tree variant) return false;
            Merge(tree, variant);
            return true;
        }
    }

    /// <summary>Removes the placeholders for inherited values that no layer below has filled.</summary>
    public static void RemoveInherited(Tree tree)
    {
        foreach ((string key, object? value) in tree.ToArray())
        {
            switch (value)
            {
                // Commas and spaces after the placeholder go with it: "$(inherited), b" becomes
                // "b".
                case string text: tree[key] = Unfilled().Replace(text, ""); break;
                case Tree inner: RemoveInherited(inner); break;
                case List<object?> list when list.Contains(Inherited):
                    // A reference can have put the same list under another key, too, so a copy is
                    // changed.
                    list = [.. list];
                    list.Remove(Inherited);
                    tree[key] = list;
                    break;
            }
        }
    }

    private static object? MergeValue(object? current, object? added)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        switch (added)
        {
            case null: return current;
            case Tree tree:
                if (current is not Tree below) return new Tree(tree);
                var merged = new Tree(below);
                Merge(merged, tree);
                return merged;
            case List<object?> list:
                int place = list.IndexOf(Inherited);
                // Over [1, 2], the list [0, "$(inherited)", 3] becomes [0, 1, 2, 3]. With no list
                // below, the placeholder stays, and a layer further down can still fill it.
                return place < 0 || current is not List<object?> items ? [.. list] : (List<object?>)[.. list[..place], .. items, .. list[(place + 1)..]];
            case string text: return current is string inherited ? text.Replace(Inherited, inherited) : text;
            default: return added;
        }
    }

    private static bool TryChoose(object? value, IDictionary<string, string> options, out object? chosen)
    {
        chosen = null;
        if (VariantsOf(value) is not var (option, variants)) return false;
        if (!variants.TryGetValue(Selector(option, options), out chosen)) return false;
        if (variants.TryGetValue(Merged, out object? merged)) chosen = MergeValue(chosen, merged);
        // The chosen variant can itself be a choice by another option.
        if (TryChoose(chosen, options, out object? inner)) chosen = inner;
        return true;
    }

    private static (string Option, Tree Variants)? VariantsOf(object? value) =>
        value is Tree { Count: 1 } tree && tree.First() is { Value: Tree variants } entry && OptionOf(entry.Key) is { } option
            ? (option, variants) : null;

    /// <summary>
    /// "__platform__" gives "platform". Five characters are the least that leave a name between the
    /// underscores.
    /// </summary>
    private static string? OptionOf(string key) => key.Length > 4 && key.StartsWith("__") && key.EndsWith("__") ? key[2..^2] : null;

    private static string Selector(string option, IDictionary<string, string> options) =>
        options.TryGetValue(option, out string? choice) ? choice : Default;

    [GeneratedRegex(@"\$\(inherited\) *,* *")]
    private static partial Regex Unfilled();
}
