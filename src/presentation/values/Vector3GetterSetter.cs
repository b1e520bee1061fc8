using System;
using System.Numerics;
using CV.Core;

namespace CV.Praxel;

public class Vector3GetterSetter(Func<Vector3> get_, Action<Vector3> set_, string? scope_ = null, bool strictSet_ = true)
    : VectorGetterSetter<Vector3>(get_, set_, scope_, strictSet_)
{
    private static readonly ScriptMembers<Vector3GetterSetter> _members = new ScriptMembers<Vector3GetterSetter>(CommonMembers)
        .Kept("x", it => it.Part(v => v.X, VectorExtensions.WithX))
        .Kept("y", it => it.Part(v => v.Y, VectorExtensions.WithY))
        .Kept("z", it => it.Part(v => v.Z, VectorExtensions.WithZ));

    protected override ScriptMembers Members => _members;
}
