/*
 * Gives scripts a button's tap quality, its switch and the name of its event, and lends the switch
 * to SceneObjectInspector as well.
 */
using CV.Core;
using Quorrel.UI;

namespace CV.Praxel;

/// <summary>One of the program's own buttons, as scripts see it.</summary>
public sealed class CVButtonInspector(CVButton? button) : Inspector<CVButton?>(button)
{
    private static readonly ScriptMembers<CVButtonInspector> _members = new ScriptMembers<CVButtonInspector>()
        .Value("current_tap_quality", it => it.Value.Expose(b => b.CurrentTapQuality, (b, quality) => b.CurrentTapQuality = quality))
        .Value("interactable", it => ExposeSwitch(it.Value))
        .Value("uxevent", it => it.Value.Expose(button => button.UXEvent, (button, name) => button.UXEvent = name));

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// Reads the property but writes through SwitchByScript. A null or dead button gives null,
    /// which lets the scene object's chain go on.
    /// </summary>
    internal static IValue<bool>? ExposeSwitch(CVButton? button) =>
        button.Expose(button => button.Interactable, (button, on) => button.SwitchByScript(on));
}
