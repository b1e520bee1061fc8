using CV.Core;

namespace CV.Ivra;

/// <summary>The ids are listed. The definition can also say how names and objects become ids.</summary>
internal sealed class GivenIDs(ProtoValueCollectionsByID proto, IScriptInspectable context) : FamilyIDs(context)
{
    public override void Read()
    {
        if (Evaluate(proto.IDs!) is { } ids) Admitted = [.. ScriptConvert.ConvertToArray<long>(ids)];
    }

    public override void Describe(Context scope, long id) => scope.Set("id", id).Set("_id", id);

    protected override bool TryTranslate(object key, out long id)
    {
        if (key is string && proto.FromName is not null) return TryTranslate(proto.FromName, "name", key, out id);
        if (proto.FromObject is not null) return TryTranslate(proto.FromObject, "object", key, out id);
        id = 0;
        return true;
    }
}
