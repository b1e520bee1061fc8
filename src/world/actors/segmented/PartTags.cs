/*
 * Turns tag names into PartTag objects by way of a dictionary that GetTags fills from the authored
 * array, and offers the same names as dropdown options.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Engine;
using Stage;

namespace CV.MayaSkinData;

/// <summary>Words that parts can be marked with.</summary>
public sealed class PartTags : DataAsset, IStringOptions
{
    public PartTag[] tags = [];

    private readonly Dictionary<string, PartTag> _lookup = [];

    /// <summary>Unknown names are left out.</summary>
    public List<PartTag> GetTags(string[] names)
    {
        // A differing count starts another fill; TryAdd keeps the first tag of each name.
        if (_lookup.Count != tags.Length)
        {
            foreach (PartTag tag in tags) _lookup.TryAdd(tag.name, tag);
        }
        return [.. names.Select(name => _lookup.GetValueOrDefault(name)).OfType<PartTag>()];
    }

    public string[] GetDropdownOptions(string key) => Array.ConvertAll(tags, tag => tag.name);
}

[Authored]
public sealed class PartTag
{
    public string name = "";
}
