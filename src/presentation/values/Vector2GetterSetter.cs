using System;
using System.Numerics;
using CV.Core;

namespace CV.Praxel;

public class Vector2GetterSetter(Func<Vector2> get_, Action<Vector2> set_, string? scope_ = null, bool strictSet_ = true)
    : VectorGetterSetter<Vector2>(get_, set_, scope_, strictSet_)
{
    private static readonly ScriptMembers<Vector2GetterSetter> _members = new ScriptMembers<Vector2GetterSetter>(CommonMembers)
        .Kept("x", it => it.Part(v => v.X, VectorExtensions.WithX))
        .Kept("y", it => it.Part(v => v.Y, VectorExtensions.WithY));

    protected override ScriptMembers Members => _members;
}
