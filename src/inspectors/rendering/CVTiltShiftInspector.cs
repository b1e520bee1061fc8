/*
 * Exposes two effects to scripts, a tilt-shift blur and a shake, each through its own inspector.
 * Both are tables of members whose getter and setter pass straight through to a field or property
 * of the effect, so the effect holds the state and the inspectors add no copies. Only down_sample
 * translates its value on the way.
 */
using CV.Core;
using CV.Praxel;

namespace Corvane.Kelvar;

/// <summary>How a camera blurs what lies away from the middle.</summary>
public sealed class CVTiltShiftInspector(CVTiltShift? effect) : Inspector<CVTiltShift?>(effect)
{
    /// <summary>
    /// For scripts down_sample is a boolean over a number: 1 reads as true and anything else, 2
    /// included, as false. Writing stores just 1 or 0.
    /// </summary>
    private static readonly ScriptMembers<CVTiltShiftInspector> _members = new ScriptMembers<CVTiltShiftInspector>()
        .Kept("enabled", it => it.Value.Expose(effect => effect.Enabled, (effect, on) => effect.Enabled = on))
        .Kept("mode", it => it.Value.Expose(effect => effect.mode, (effect, mode) => effect.mode = mode))
        .Kept("quality", it => it.Value.Expose(effect => effect.quality, (effect, quality) => effect.quality = quality))
        .Kept("blur_area", it => it.Value.Expose(effect => effect.blurArea, (effect, area) => effect.blurArea = area))
        .Kept("max_blur_size", it => it.Value.Expose(effect => effect.maxBlurSize, (effect, size) => effect.maxBlurSize = size))
        .Kept("down_sample", it => it.Value.Expose(
            effect => effect.downsample == 1, (effect, reduces) => effect.downsample = reduces ? 1 : 0));

    protected override ScriptMembers Members => _members;
}

/// <summary>How an object shakes.</summary>
public sealed class ShakeInspector(Shake? shake) : Inspector<Shake?>(shake)
{
    private static readonly ScriptMembers<ShakeInspector> _members = new ScriptMembers<ShakeInspector>()
        .Kept("enabled", it => it.Value.Expose(shake => shake.Enabled, (shake, on) => shake.Enabled = on))
        .Kept("magnitude", it => it.Value.Expose(shake => shake.magnitude, (shake, magnitude) => shake.magnitude = magnitude))
        .Kept("angle", it => it.Value.Expose(shake => shake.angle, (shake, angle) => shake.angle = angle))
        .Kept("frequency", it => it.Value.Expose(shake => shake.frequency, (shake, seconds) => shake.frequency = seconds));

    protected override ScriptMembers Members => _members;
}
