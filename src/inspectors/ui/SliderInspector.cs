using System.Runtime.CompilerServices;
using CV.Core;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A slider as scripts see it. The player's drags also count as changes of its value.</summary>
public sealed class SliderInspector : Inspector<Slider>
{
    /// <summary>
    /// The inspector of each slider, for as long as the slider lives: its value listens to the slider's event all the time.
    /// </summary>
    private static readonly ConditionalWeakTable<Slider, SliderInspector> _inspectors = new();

    private static readonly ScriptMembers<SliderInspector> _members = new ScriptMembers<SliderInspector>()
        .Kept("value", it => it.Value.Expose(slider => slider.Value, (slider, value) => slider.Value = value, slider => slider.OnChange));

    private SliderInspector(Slider slider) : base(slider)
    {
    }

    protected override ScriptMembers Members => _members;

    public static SliderInspector Of(Slider slider) => _inspectors.GetValue(slider, static slider => new SliderInspector(slider));
}
