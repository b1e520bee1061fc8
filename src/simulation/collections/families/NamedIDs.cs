using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A family with a member for each name of a list. Its id is the name's hash.</summary>
internal sealed class NamedIDs(Expression names, IScriptInspectable context) : FamilyIDs(context)
{
    private Dictionary<string, long> _ids = [];
    private Dictionary<long, string> _names = [];

    public override void Read()
    {
        if (Evaluate(names) is not { } result || !ScriptConvert.TryConvertToArray(result, out string[]? list)) return;
        var ids = new Dictionary<string, long>(list.Length);
        var byID = new Dictionary<long, string>(list.Length);
        foreach (string name in list)
        {
            long id = name.GetDeterministicHashCode();
            ids.Add(name, id);
            if (!byID.TryAdd(id, name)) throw new InvalidOperationException("Name Hash Collision");
        }
        (_ids, _names) = (ids, byID);
        Admitted = [.. byID.Keys];
    }

    public override string[] GetNames(IEnumerable<long> present) => [.. _ids.Keys];

    public override void Describe(Context scope, long id) => scope.Set("name", _names.GetValueOrDefault(id));

    protected override bool TryTranslate(object key, out long id)
    {
        id = 0;
        return key is not string name || _ids.TryGetValue(name, out id);
    }
}
