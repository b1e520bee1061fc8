using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Particles;

namespace CV.Praxel;

/// <summary>A particle system as scripts see it: the colour that particles begin with.</summary>
public sealed class ParticleSystemInspector(ParticleSystem? particles) : Inspector<ParticleSystem?>(particles)
{
    private static readonly ScriptMembers<ParticleSystemInspector> _members = new ScriptMembers<ParticleSystemInspector>()
        .Kept("start_color", it => new CheckedValue<Colour32>(
            it.Value,
            new Color32GetterSetter(() => it.Value!.StartColour.Colour, colour => it.Value!.StartColour = colour.ToColor(), "UX")));

    protected override ScriptMembers Members => _members;
}
