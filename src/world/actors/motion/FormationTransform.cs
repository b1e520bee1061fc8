using System.Collections.Generic;
using CV.Core;

namespace CV.Praxel;

/// <summary>A place where several can stand together: groups of each size that it knows have a place for every member.</summary>
public class FormationTransform : ITransform, IScriptInspectable
{
    private static readonly ScriptMembers<FormationTransform> _members = new ScriptMembers<FormationTransform>()
        .Function("get_offset", it => it.GetOffset)
        .Function("get_transform", it => it.GetTransform)
        .Value("position", it => it._transform.Position)
        .Value("rotation", it => it._transform.Rotation)
        .Value("scale", it => it._transform.Scale)
        .Value("transform", it => it._transform);

    private readonly FTransform _transform;
    private readonly Dictionary<int, FTransform[]>? _formations;
    private object?[]? _kept;

    /// <param name="offsets_">Counted from the place itself. The size of a group is the number of its offsets; keys say nothing.</param>
    public FormationTransform(ITransform transform_, IDictionary<int, FTransform[]>? offsets_ = null)
    {
        _transform = transform_.ToFTransform();
        if (offsets_ is null) return;
        _formations = [];
        foreach (FTransform[] offsets in offsets_.Values)
            _formations[offsets.Length] = System.Array.ConvertAll(offsets, offset => offset + _transform);
    }

    public virtual IVector3 Position => _transform.Position;

    public virtual IVector3 Rotation => _transform.Rotation;

    public virtual IVector3 Scale => _transform.Scale;

    public virtual FTransform ToFTransform() => _transform;

    /// <summary>The place itself for a member or a size that has none.</summary>
    public FTransform GetTransform(int size_, int index_) =>
        _formations is not null && _formations.TryGetValue(size_, out FTransform[]? places) && (uint)index_ < (uint)places.Length
            ? places[index_]
            : _transform;

    public FTransform GetOffset(int size_, int index_) => GetTransform(size_, index_) - _transform;

    /// <summary>Beside its own members, what scripts read of other places, and the groups by their sizes.</summary>
    public virtual bool ScriptTryGet(object? key_, out object? result_) =>
        _members.TryGet(this, ref _kept, key_, out result_)
        || new ITransformInspector(this).ScriptTryGet(key_, out result_)
        || _formations.ScriptTryGet(key_, out result_);
}
