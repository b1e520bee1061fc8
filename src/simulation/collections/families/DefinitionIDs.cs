/*
 * Derives a family's ids and names from the definitions that an expression gives. Read fills one
 * map by name and one by id, along with the inherited Admitted and ProtoObjects; until it first
 * succeeds, both maps are empty.
 */
using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>A family with a member for each entry in a map or a list of definitions.</summary>
internal sealed class DefinitionIDs(Expression protoObjects, IScriptInspectable context) : FamilyIDs(context)
{
    private Dictionary<string, ProtoIdentifiable> _byName = [];
    private Dictionary<long, ProtoIdentifiable> _byID = [];

    public override void Read()
    {
        object? protos = Evaluate(protoObjects);
        if (!ScriptConvert.TryConvert(protos, out Dictionary<string, ProtoIdentifiable>? byName) || byName is null)
        {
            if (protos is null || !ScriptConvert.TryConvertToArray(protos, out ProtoIdentifiable[]? list)) return;
            // Throws on a missing or repeated name.
            byName = list.AsEnumerable().ToDictionary(proto => proto.Name!);
        }
        // A repeated id throws here, before any of the four results is replaced, so they keep
        // matching each other.
        _byID = byName.Values.ToDictionary(proto => (long)proto.ProtoID);
        _byName = byName;
        Admitted = [.. _byID.Keys];
        ProtoObjects = [.. byName.Values];
    }

    /// <summary>
    /// Names every definition, whether or not its member is present.
    /// </summary>
    public override string[] GetNames(IEnumerable<long> present) => [.. _byName.Keys];

    public override void Describe(Context scope, long id)
    {
        if (!_byID.TryGetValue(id, out ProtoIdentifiable? proto)) return;
        scope.Set("proto_object", proto).Set(proto.GetType().Name.Scriptify(), proto);
        if (proto is ProtoScriptedObject { ScriptName: { Length: > 0 } name }) scope.Set("proto_" + name, proto);
    }

    protected override bool TryTranslate(object key, out long id)
    {
        // A string is only looked up as a name. Another key may convert to a definition outside
        // the maps; TryGetID then rejects its id unless Admitted has it.
        ProtoIdentifiable? proto = key is string name
            ? _byName.GetValueOrDefault(name)
            : ScriptConvert.ConvertOrDefault<ProtoIdentifiable>(key);
        id = proto?.ProtoID ?? 0;
        return proto is not null;
    }
}
