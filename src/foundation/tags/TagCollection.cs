using System.Collections;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>
/// Tags in the order in which they were added, in lower case. A tag that was added twice has to be removed twice.
/// </summary>
public class TagCollection : StoredObject, IEnumerable<string>, IBindable
{
    private CVLinkedList<string> _tags = new();

    public static readonly StoredMembers<TagCollection> Stored = new()
    {
        { "_tags", collection => ref collection._tags },
    };

    public TagCollection()
    {
    }

    public TagCollection(params IEnumerable<string?>? tags) => Add(tags);

    protected override StoredMembers Members => Stored;

    public bool Any => _tags.Count > 0;

    /// <summary>Each tag once.</summary>
    public List<string> Tags => _tags.Distinct().ToList();

    public List<string> AllTags => _tags.ToList();

    public bool this[string? tag] => Contains(tag);

    public WeakEvent OnChange
    {
        get => _tags.OnChange;
        set => _tags.OnChange = value;
    }

    /// <summary>Whether the tag is there; with "!" before it, whether it isn't.</summary>
    public bool Contains(string? tag)
    {
        if (string.IsNullOrEmpty(tag)) return false;
        return tag[0] == '!' ? !_tags.Contains(Normalize(tag[1..])) : _tags.Contains(Normalize(tag));
    }

    /// <summary>Adds every tag of a text with commas. They leave again when the token fires.</summary>
    public void Add(string? tag, ICallbackToken? token = null)
    {
        foreach (string part in Split(tag)) _tags.AddLast(part, token);
    }

    public void Add(IEnumerable<string?>? tags, ICallbackToken? token = null)
    {
        foreach (string? tag in tags ?? []) Add(tag, token);
    }

    /// <summary>Leaves out what is there already, letter for letter.</summary>
    public void AddUnique(IEnumerable<string?>? tags, ICallbackToken? token = null)
    {
        foreach (string? tag in tags ?? [])
        {
            if (tag != null && !_tags.Contains(tag)) Add(tag, token);
        }
    }

    /// <summary>Removes every tag of a text with commas, each once.</summary>
    public void Remove(string? tag)
    {
        foreach (string part in Split(tag)) _tags.Remove(part);
    }

    public void Remove(IEnumerable<string?>? tags)
    {
        foreach (string? tag in tags ?? []) Remove(tag);
    }

    public void Clear() => _tags.Clear();

    public void AddDependency(IBindable? value_) => _tags.AddDependency(value_);

    public void RemoveDependency(IBindable? value_) => _tags.RemoveDependency(value_);

    public IEnumerator<string> GetEnumerator() => _tags.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static IEnumerable<string> Split(string? tag) => (tag ?? "").Split(',').Select(Normalize).Where(part => part.Length > 0);

    private static string Normalize(string tag) => tag.ToLowerInvariant().Trim();
}
