/*
 * Makes a ModifiedValue out of up to three parts: base, minimum and maximum. One PartFactory makes
 * them, so they share the context, scope and dependency token of the value itself. The parts come
 * first, then the value is initialised, and last a callback is put on the token; subclasses only
 * choose T.
 */
using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a number that modifiers change.</summary>
public abstract class ProtoModifiedValue<T> : ProtoValue where T : struct
{
    public Expression? BaseAttrib;
    public Expression? MinAttrib;
    public Expression? MaxAttrib;

    /// <summary>The definition of the base value; it comes before <see cref="BaseAttrib"/>.</summary>
    public ProtoValue? BaseChild;

    /// <inheritdoc cref="BaseChild"/>
    public ProtoValue? MinChild;

    /// <inheritdoc cref="BaseChild"/>
    public ProtoValue? MaxChild;

    public static new readonly StoredMembers<ProtoModifiedValue<T>> Stored = new(ProtoValue.Stored)
    {
        { "BaseAttrib", "@base", proto => ref proto.BaseAttrib },
        { "BaseChild", "base_child", proto => ref proto.BaseChild },
        { "MaxAttrib", "@max", proto => ref proto.MaxAttrib },
        { "MaxChild", "max_child", proto => ref proto.MaxChild },
        { "MinAttrib", "@min", proto => ref proto.MinAttrib },
        { "MinChild", "min_child", proto => ref proto.MinChild },
    };

    protected override StoredMembers Members => Stored;

    public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        ArgumentNullException.ThrowIfNull(dependencyToken_);
        var parts = new PartFactory(context, scope, dependencyToken_);
        // With neither base member set, the literal 0 is the base. A child definition wins even if
        // it makes nothing: the part is then null, and the expression or the 0 isn't tried.
        var value = new ModifiedValue<T>(
            parts.Make<T>(BaseChild, BaseAttrib ?? new LiteralExpression(0L)),
            parts.Make<T>(MinChild, MinAttrib),
            parts.Make<T>(MaxChild, MaxAttrib),
            scope);
        value.Init(this, context);
        dependencyToken_.OnInvoke(() =>
        {
            // Lazy is true unless LazyDefault is turned off, so this first read happens only for
            // definitions that say so.
            if (!Lazy) value.Get();
        });
        return value;
    }
}

public class ProtoModifiedFixedPointNumber : ProtoModifiedValue<FixedPointNumber>;

public class ProtoModifiedLong : ProtoModifiedValue<long>;
