using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a live view of the items of a collection that pass a filter.</summary>
public class ProtoFilterValue : ProtoNamed, IProtoValue
{
    public Expression? Collection;
    public Expression? Filter;

    /// <summary>The name under which the filter sees an item; "_" without one.</summary>
    public string? Item;

    public ProtoEffect? OnAddEffect;
    public ProtoEffect? OnRemoveEffect;

    public static new readonly StoredMembers<ProtoFilterValue> Stored = new(ProtoNamed.Stored)
    {
        { "Collection", "collection", proto => ref proto.Collection },
        { "Filter", "filter", proto => ref proto.Filter },
        { "Item", "item", proto => ref proto.Item },
        { "OnAddEffect", "on_add_effect", proto => ref proto.OnAddEffect },
        { "OnRemoveEffect", "on_remove_effect", proto => ref proto.OnRemoveEffect },
    };

    /// <summary>A view with effects has to follow its source from the start.</summary>
    public bool Lazy => OnAddEffect is null && OnRemoveEffect is null;

    protected override StoredMembers Members => Stored;

    public IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_) =>
        new FilterValue(context, this);

    public IGettable CreateValueInstance<T>(IScriptInspectable? context, string? scope, CallbackToken dependencyToken) =>
        CreateValueInstance(context, scope, dependencyToken);
}
