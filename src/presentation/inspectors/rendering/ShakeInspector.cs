/*
 * Lets scripts read and tune a Shake while it exists, with each write going straight to the
 * object.
 */
using CV.Core;
using CV.Praxel;

namespace Corvane.Kelvar;

/// <summary>How an object shakes.</summary>
public sealed class ShakeInspector(Shake? shake_) : Inspector<Shake?>(shake_)
{
    /// <summary>
    /// The table is static and serves all inspectors of this type, so the lambdas must reach the
    /// shake through their argument.
    /// </summary>
    private static readonly ScriptMembers<ShakeInspector> _members = new ScriptMembers<ShakeInspector>()
        .Kept("enabled", it => it.Value.Expose(shake => shake.Enabled, (shake, on) => shake.Enabled = on))
        .Kept("magnitude", it => it.Value.Expose(shake => shake.magnitude, (shake, magnitude) => shake.magnitude = magnitude))
        .Kept("angle", it => it.Value.Expose(shake => shake.angle, (shake, angle) => shake.angle = angle))
        .Kept("frequency", it => it.Value.Expose(shake => shake.frequency, (shake, seconds) => shake.frequency = seconds));

    protected override ScriptMembers Members => _members;
}
