using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>
/// Dictionaries as scripts see them. All keys but those of its members are looked up in the dictionary; the default key stands in for one
/// that could be there and isn't.
/// </summary>
public sealed class IDictionaryInspector : Inspector<IDictionary>
{
    private static readonly ScriptMembers<IDictionaryInspector> _members = new ScriptMembers<IDictionaryInspector>()
        .Callable("count", it => it.Value.Count, (it, args) => ElementTest.Use(args, it.Entries.CountWhere))
        .Callable("any", it => it.Value.Count > 0, (it, args) => ElementTest.Use(args, it.Entries.AnyWhere))
        .Callable("none", it => it.Value.Count == 0, (it, args) => ElementTest.Use(args, it.Entries.NoneWhere))
        .Function("all", it => it.All, evaluateArgs: false)
        .Function("import", it => it.Import)
        .Value("keys", it => it.Value.Keys.Cast<object?>().ToArray())
        .Value("values", it => it.Value.Values.Cast<object?>().ToArray())
        .Value("entries", it => it.Entries.ToArray());

    private readonly ScriptDictionary _dictionary;
    private readonly object? _defaultKey;

    public IDictionaryInspector(IDictionary dictionary, object? defaultKey = null) : base(dictionary)
    {
        _dictionary = new ScriptDictionary(dictionary);
        _defaultKey = defaultKey is null || _dictionary.KeyType is null
            ? defaultKey
            : ScriptConvert.Convert(defaultKey, _dictionary.KeyType);
    }

    protected override ScriptMembers Members => _members;

    private IEnumerable<DictionaryEntry> Entries => Value.DictionaryEntries();

    public bool All(params object?[] args) => ElementTest.Use(args, Entries.AllWhere);

    /// <summary>A live view in which the import fills in the keys that the dictionary lacks.</summary>
    public IScriptDictionary Import(object? import) => _dictionary.TryImport(import, out IScriptDictionary? result)
        ? result
        : throw new InvalidOperationException("Unexpected type passed to import: " + import.GetTypeDeclarationName(false));

    protected override bool TryGet(object? key, out object? result) =>
        _dictionary.TryGetValue(key, out result)
        || _defaultKey is not null && CanBeKey(key) && _dictionary.TryGetValue(_defaultKey, out result);

    private bool CanBeKey(object? key) => _dictionary.KeyType is not { } type || ScriptConvert.TryConvert(key, type, out _);
}
