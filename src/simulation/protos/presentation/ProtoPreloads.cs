using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>What a definition wants loaded ahead of its use. Each expression gives an array.</summary>
public class ProtoPreloads : ProtoBase
{
    public List<Expression>? AnimControllerExps;
    public List<Expression>? GameObjectExps;

    /// <summary>Definitions whose own lists count too.</summary>
    public List<Expression>? RefExps;

    public List<Expression>? TextureExps;

    public static new readonly StoredMembers<ProtoPreloads> Stored = new(ProtoBase.Stored)
    {
        { "AnimControllerExps", preloads => ref preloads.AnimControllerExps },
        { "GameObjectExps", preloads => ref preloads.GameObjectExps },
        { "RefExps", preloads => ref preloads.RefExps },
        { "TextureExps", preloads => ref preloads.TextureExps },
    };

    protected override StoredMembers Members => Stored;
}
