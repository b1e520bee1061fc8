/*
 * Replaces references in a tree of settings, in place. Replace walks the tree and hands each text
 * to Resolve, which looks a name up in the options first and then, as a dotted key, in the
 * settings. For a file, BuildConfig runs it with options before variants are chosen and with
 * settings afterwards, so that references find the chosen values. A name that isn't found stays as
 * written, which keeps $(inherited) for Layers.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Tree = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Config;

/// <summary>
/// Puts values in the place of references: a name between <c>$(</c> and <c>)</c>. Options win over settings. References inside lists
/// are for options alone.
/// </summary>
internal sealed partial class References(IDictionary<string, string>? options, BuildConfig? settings)
{
    private const int MostReplacements = 1000;

    public void Replace(Tree tree) => Replace(tree, "");

    private void Replace(Tree tree, string place)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        foreach (string key in tree.Keys.ToArray()) tree[key] = Replace(tree[key], tree, place + key);
    }

    private object? Replace(object? value, object owner, string place)
    {
        switch (value)
        {
            case string text: return Resolve(text, owner, place);
            case Tree tree: Replace(tree, place + "."); break;
            case List<object?> list when options is not null:
                for (int i = 0; i < list.Count; i++) list[i] = Replace(list[i], list, $"{place}[{i}]");
                break;
        }
        return value;
    }

    private object? Resolve(string text, object owner, string place)
    {
        int start = 0;
        // After a replacement the search starts from the same place, so inserted text may hold
        // references itself. The innermost is found first: with env set to dev, "$(host_$(env))"
        // becomes "$(host_dev)", which is looked up next.
        for (int count = 0; Reference().Match(text, start) is { Success: true } reference;)
        {
            string name = reference.Groups[1].Value;
            string? found = null;
            if (options?.TryGetValue(name, out found) != true && settings is not null)
            {
                // A value that isn't a text can only replace the whole text.
                if (reference.Length == text.Length && settings.GetValue(name, null) is Tree or List<object?> or bool)
                    return Share(settings.GetValue(name, null), owner, place);
                // Numbers arrive as text; a list, a dictionary or a bool inside a longer text
                // throws.
                found = settings.GetValue<string>(name, null);
            }

            if (found is null)
            {
                start = reference.Index + reference.Length;
                continue;
            }
            // A setting "a" with the text "$(a)" would go round forever; the 1001st replacement
            // throws.
            if (++count > MostReplacements) throw new InvalidOperationException($"The references in the setting {place} never end");
            text = string.Concat(text.AsSpan(0, reference.Index), found, text.AsSpan(reference.Index + reference.Length));
        }
        return text;
    }

    /// <summary>
    /// The value isn't copied: both places hold the same object. If it contained its new owner, as
    /// in {"a": {"b": "$(a)"}}, walks such as Layers.RemoveInherited would never end, so that is
    /// refused.
    /// </summary>
    private static object? Share(object? value, object owner, string place)
    {
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var open = new Stack<object?>([value]);
        while (open.TryPop(out object? item))
        {
            if (ReferenceEquals(item, owner)) throw new InvalidOperationException($"The setting {place} would hold itself");
            if (item is not (Tree or List<object?>) || !seen.Add(item)) continue;
            foreach (object? inner in item is Tree tree ? tree.Values : (IEnumerable<object?>)item) open.Push(inner);
        }
        return value;
    }

    [GeneratedRegex(@"\$\(([^()]+)\)")]
    private static partial Regex Reference();
}
