using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Animations that several models share. Scripts read them by name.</summary>
public class ProtoAnimSet : ProtoBase, IScriptInspectable
{
    public Dictionary<string, ProtoAnimInfo>? Anims;
    public string? Name;

    public static new readonly StoredMembers<ProtoAnimSet> Stored = new(ProtoBase.Stored)
    {
        { "Anims", "anims", set => ref set.Anims },
        { "Name", "name", set => ref set.Name },
    };

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Anims;
}

/// <summary>How a model plays a clip. Scripts read its parameters as members.</summary>
public class ProtoAnimInfo : ProtoBase, IScriptInspectable
{
    /// <summary>In seconds. Below zero the model's <see cref="ProtoModel.DefaultBlendTime"/> counts.</summary>
    public float Blend = -1;

    /// <summary>The times of the events.</summary>
    public Dictionary<string, FixedPointNumber>? Events;

    /// <summary>The name of the clip.</summary>
    public string? Name;

    public Dictionary<string, Expression>? Params;

    /// <summary>The set that the animation belongs to.</summary>
    public ProtoAnimSet? Set;

    public static new readonly StoredMembers<ProtoAnimInfo> Stored = new(ProtoBase.Stored)
    {
        { "Blend", "blend", anim => ref anim.Blend },
        { "Events", "events", anim => ref anim.Events },
        { "Name", "name", anim => ref anim.Name },
        { "Params", "params", anim => ref anim.Params },
        { "Set", "set", anim => ref anim.Set },
    };

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Params;
}
