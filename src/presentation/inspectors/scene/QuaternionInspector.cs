using System.Numerics;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>A rotation as scripts think of it: keys such as "y" answer about its Euler angles in degrees.</summary>
public sealed class QuaternionInspector(Quaternion rotation) : Inspector<Quaternion>(rotation)
{
    private static readonly ScriptMembers<QuaternionInspector> _members = new ScriptMembers<QuaternionInspector>()
        .Value("euler_angles", it => Rotation.ToEuler(it.Value))
        .Value("normalized", it => it.Value.Length() > 0 ? Quaternion.Normalize(it.Value) : Quaternion.Identity);

    protected override ScriptMembers Members => _members;

    protected override bool TryGet(object? key_, out object? result_) => Rotation.ToEuler(Value).ScriptTryGet(key_, out result_);
}
