using System;
using System.Collections.Generic;
using CV.Core;
using Random = CV.Core.Random;

namespace CV.Ivra;

/// <summary>Something that a random table can give. Scripts read its parameters as members.</summary>
public class ProtoRandomItem : ProtoBreakIf, IScriptInspectable
{
    public Expression? ExcludeIf;
    public Expression? IncludeIf;

    /// <summary>Names the item among those that come up less often after they have come up.</summary>
    public string? KarmaId;

    /// <summary>The item comes up when a number from <see cref="Min"/> to here is drawn.</summary>
    public Expression? Max;

    public Expression? Min;
    public string? Name;
    public Dictionary<string, Expression>? Params;
    public Expression? Proto;

    /// <summary>Gives the items that this one stands for.</summary>
    public Expression? Ref;

    public Expression? Weight;

    public static new readonly StoredMembers<ProtoRandomItem> Stored = new(ProtoBreakIf.Stored)
    {
        { "ExcludeIf", item => ref item.ExcludeIf },
        { "IncludeIf", item => ref item.IncludeIf },
        { "KarmaId", item => ref item.KarmaId },
        { "Max", item => ref item.Max },
        { "Min", item => ref item.Min },
        { "Name", item => ref item.Name },
        { "Params", item => ref item.Params },
        { "Proto", item => ref item.Proto },
        { "Ref", item => ref item.Ref },
        { "Weight", item => ref item.Weight },
    };

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Params;

    /// <summary>What comes up: the parameters of each item. Null for nothing.</summary>
    /// <param name="random">Without one, all that can come up is told, and how likely it is.</param>
    /// <param name="defaultItem">Fills in what the item leaves out.</param>
    public List<Dictionary<string, object?>>? Roll(Random? random, IScriptInspectable? context, ProtoRandomItem? defaultItem = null) =>
        throw new NotSupportedException("ProtoRandomItem.Roll is missing");
}
