using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>A family with a member for each key that is asked for. Names become ids as the definition says, or by their hash.</summary>
internal sealed class OpenIDs(ProtoValueCollectionsByID proto, IScriptInspectable context) : FamilyIDs(context)
{
    private readonly Dictionary<long, string> _names = [];

    public override void Read()
    {
    }

    public override string[] GetNames(IEnumerable<long> present) => [.. present.Where(_names.ContainsKey).Select(id => _names[id])];

    /// <summary>A member that was saved gets its name back when it is asked for by that.</summary>
    public override void Describe(Context scope, long id) =>
        scope.Set("id", id).SetGetter("name", () => _names.GetValueOrDefault(id));

    protected override bool TryTranslate(object key, out long id)
    {
        id = 0;
        if (key is not string name) return true;
        if (proto.FromName is not null) return TryTranslate(proto.FromName, "name", name, out id);
        id = name.GetDeterministicHashCode();
        _names[id] = name;
        return true;
    }
}
