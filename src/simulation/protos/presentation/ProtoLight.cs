using CV.Core;

namespace CV.Ivra;

/// <summary>A light of a presented object.</summary>
public class ProtoLight : ProtoBase, IScriptInspectable
{
    public CVColor Color = CVColor.white;

    /// <summary>The layers that are lit, with commas between them. Those after a "~" are left out.</summary>
    public string? Culling;

    public bool Enabled;
    public FixedPointNumber Intensity;
    public string? Name;

    /// <summary>The part of the model that the light hangs on.</summary>
    public string? Parent;

    public Expression? Position;
    public FixedPointNumber Range;

    public static new readonly StoredMembers<ProtoLight> Stored = new(ProtoBase.Stored)
    {
        { "Color", "color", light => ref light.Color },
        { "Culling", "culling", light => ref light.Culling },
        { "Enabled", "enabled", light => ref light.Enabled },
        { "Intensity", "intensity", light => ref light.Intensity },
        { "Name", "name", light => ref light.Name },
        { "Parent", "parent", light => ref light.Parent },
        { "Position", "position", light => ref light.Position },
        { "Range", "range", light => ref light.Range },
    };

    protected override StoredMembers Members => Stored;
}
