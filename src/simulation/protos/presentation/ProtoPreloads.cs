/*
 * Turns lists of script expressions into the asset addresses and definitions to load early. The
 * three address methods each hand their own list to DeterminePreloads, which drops null and empty
 * addresses, while DetermineRefs yields definitions. Both paths draw on Determine, where the
 * expressions are evaluated one by one. The sequences are lazy, so no expression runs until the
 * caller enumerates.
 */
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The assets that a definition wants loaded ahead of its use. Each expression gives an array.</summary>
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

    /// <summary>Addresses of templates. Evaluated anew by each enumeration, with the parent as "this".</summary>
    public IEnumerable<string> DetermineGameObjects(IScriptInspectable? context, ProtoBase parent) =>
        DeterminePreloads(GameObjectExps, context, Argument.Required(parent));

    /// <inheritdoc cref="DetermineGameObjects"/>
    public IEnumerable<string> DetermineTextures(IScriptInspectable? context, ProtoBase parent) =>
        DeterminePreloads(TextureExps, context, Argument.Required(parent));

    /// <inheritdoc cref="DetermineGameObjects"/>
    public IEnumerable<string> DetermineAnimControllers(IScriptInspectable? context, ProtoBase parent) =>
        DeterminePreloads(AnimControllerExps, context, Argument.Required(parent));

    /// <summary>An expression that fails or gives no texts is passed over.</summary>
    public static IEnumerable<string> DeterminePreloads(List<Expression>? expressions, IScriptInspectable? context, ProtoBase? parent)
    {
        foreach (string? address in Determine<string?>(expressions, context, parent))
        {
            if (!string.IsNullOrEmpty(address)) yield return address;
        }
    }

    /// <summary>
    /// Yields just the referenced definitions, nulls included, and doesn't follow them, so a caller
    /// that wants their lists has to ask them in turn. As an iterator it checks the parent when
    /// enumeration starts, whereas the address methods check it at the call.
    /// </summary>
    public IEnumerable<ProtoBase?> DetermineRefs(IScriptInspectable? context, ProtoBase parent)
    {
        Contract.RequiresNotNull(parent, "parent");
        foreach (ProtoBase? proto in Determine<ProtoBase?>(RefExps, context, parent)) yield return proto;
    }

    private static IEnumerable<T> Determine<T>(List<Expression>? expressions, IScriptInspectable? context, ProtoBase? parent)
    {
        // A missing list gives an empty sequence, so callers needn't check for null.
        if (expressions is null) yield break;
        Context scope = context.With("this", parent);
        foreach (Expression? expression in expressions)
        {
            // A failed expression loses only its own items. If three expressions give ["a", ""], a
            // failure and ["b"], DeterminePreloads yields "a" and "b".
            if (!expression.TryEvaluateAsArray(scope, out T[]? items)) continue;
            foreach (T item in items) yield return item;
        }
    }
}
