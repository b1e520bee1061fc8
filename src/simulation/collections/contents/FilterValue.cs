using System;
using CV.Core;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>A live view of the items of a collection that pass a filter. Items that come or go later run effects.</summary>
public class FilterValue : IGettable
{
    private readonly IScriptInspectable _context;
    private readonly ProtoFilterValue _proto;
    private readonly CollectionFilter _filter;

    public FilterValue(IScriptInspectable? context_, ProtoFilterValue? proto_)
    {
        ArgumentNullException.ThrowIfNull(context_);
        ArgumentNullException.ThrowIfNull(proto_);
        (_context, _proto) = (context_, proto_);
        IBindableCollection collection = proto_.Collection?.Evaluate<IBindableCollection?>(context_)
            ?? throw new InvalidOperationException("Unable to find collection: " + proto_.Collection);
        _filter = new CollectionFilter(collection, proto_.Filter.ToFunc<object?, bool>(proto_.Item ?? "_", context_)!);
        if (proto_.OnAddEffect is not null) _filter.OnAdd.Add<object?>(RunOnAdd);
        if (proto_.OnRemoveEffect is not null) _filter.OnRemove.Add<object?>(RunOnRemove);
    }

    public virtual object Get() => _filter;

    private void RunOnAdd(object? item) => _proto.OnAddEffect?.Execute(_context.With("item", item));

    private void RunOnRemove(object? item) => _proto.OnRemoveEffect?.Execute(_context.With("item", item));
}
