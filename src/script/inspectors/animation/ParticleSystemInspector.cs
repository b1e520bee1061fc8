using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Particles;

namespace CV.Praxel;

/// <summary>What scripts see of particles: the colour that they begin with.</summary>
public sealed class ParticleSystemInspector : Inspector<ParticleSystem?>
{
    private static readonly ScriptMembers<ParticleSystemInspector> _members = new ScriptMembers<ParticleSystemInspector>()
        .Value("start_color", it => it._startColor);

    private readonly CheckedValue<Colour32> _startColor;

    public ParticleSystemInspector(ParticleSystem? system_) : base(system_) => _startColor = new CheckedValue<Colour32>(
        () => system_ is { IsAlive: true },
        new Color32GetterSetter(() => (Colour32)system_!.StartColour.Colour, colour => system_!.StartColour = colour.ToColor(), "UX"),
        default);

    protected override ScriptMembers Members => _members;
}
