using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Items and further tables of which some are picked by chance.</summary>
public class ProtoRandomTable : ProtoRandomItem
{
    /// <summary>How often something is picked.</summary>
    public Expression? Count;

    /// <summary>Fills in what the items leave out.</summary>
    public ProtoRandomItem? DefaultItem;

    /// <summary>With a <see cref="Range"/>: whether a number is drawn for each item.</summary>
    public Expression? Independent;

    public List<ProtoRandomItem>? Items;

    /// <summary>Names the weights that the table remembers from roll to roll.</summary>
    public string? KarmaKey;

    public Expression? KarmaSystem;

    /// <summary>The highest number that can be drawn.</summary>
    public Expression? Range;

    public static new readonly StoredMembers<ProtoRandomTable> Stored = new(ProtoRandomItem.Stored)
    {
        { "Count", table => ref table.Count },
        { "DefaultItem", table => ref table.DefaultItem },
        { "Independent", table => ref table.Independent },
        { "Items", table => ref table.Items },
        { "KarmaKey", table => ref table.KarmaKey },
        { "KarmaSystem", table => ref table.KarmaSystem },
        { "Range", table => ref table.Range },
    };

    protected override StoredMembers Members => Stored;
}
