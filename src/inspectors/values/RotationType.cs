using System.Numerics;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>Rotations in scripts. As vectors they are Euler angles in degrees.</summary>
internal static class RotationType
{
    public static void Register()
    {
        ScriptInspectors.Register<Quaternion>(static rotation => new QuaternionInspector(rotation));
        ScriptConvert.RegisterExact<Quaternion, Vector3>(static rotation => Rotation.ToEuler(rotation));
        ScriptConvert.RegisterExact<Quaternion, FVector3>(static rotation => Rotation.ToEuler(rotation).ToFVector3());
        ScriptConvert.RegisterExact<Vector3, Quaternion>(static angles => Rotation.FromEuler(angles));
        ScriptConvert.RegisterExact<FVector3, Quaternion>(static angles => Rotation.FromEuler(angles.ToVector3()));
        ScriptMath.Mul.Define<Quaternion, Quaternion>(static (a, b) => a * b);
    }
}

/// <summary>A rotation as scripts think of it: keys such as "y" answer about its Euler angles in degrees.</summary>
public sealed class QuaternionInspector(Quaternion rotation) : Inspector<Quaternion>(rotation)
{
    private static readonly ScriptMembers<QuaternionInspector> _members = new ScriptMembers<QuaternionInspector>()
        .Value("euler_angles", it => Rotation.ToEuler(it.Value))
        .Value("normalized", it => it.Value.Length() > 0 ? Quaternion.Normalize(it.Value) : Quaternion.Identity);

    protected override ScriptMembers Members => _members;

    protected override bool TryGet(object? key, out object? result) => Rotation.ToEuler(Value).ScriptTryGet(key, out result);
}
