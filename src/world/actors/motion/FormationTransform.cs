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

    /// <param name="offsetsByCount">Counted from the place itself. The size of a group is the number of its offsets; keys say nothing.</param>
    public FormationTransform(ITransform transform, IDictionary<int, FTransform[]>? offsetsByCount = null)
    {
        _transform = transform.ToFTransform();
        if (offsetsByCount is null) return;
        _formations = [];
        foreach (FTransform[] offsets in offsetsByCount.Values)
            _formations[offsets.Length] = System.Array.ConvertAll(offsets, offset => offset + _transform);
    }

    public virtual IVector3 Position => _transform.Position;

    public virtual IVector3 Rotation => _transform.Rotation;

    public virtual IVector3 Scale => _transform.Scale;

    public virtual FTransform ToFTransform() => _transform;

    /// <summary>The place itself for a member or a size that has none.</summary>
    public FTransform GetTransform(int size, int index) =>
        _formations is not null && _formations.TryGetValue(size, out FTransform[]? places) && (uint)index < (uint)places.Length
            ? places[index]
            : _transform;

    public FTransform GetOffset(int size, int index) => GetTransform(size, index) - _transform;

    /// <summary>Beside its own members, what scripts read of other places, and the groups by their sizes.</summary>
    public virtual bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, ref _kept, key, out result)
        || new ITransformInspector(this).ScriptTryGet(key, out result)
        || _formations.ScriptTryGet(key, out result);
}
