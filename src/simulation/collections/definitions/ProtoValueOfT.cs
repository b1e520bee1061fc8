/*
 * Chooses among four kinds of value by two questions: is it calculated, and has it bounds? A
 * calculated one is a CVScriptValue, wrapped in a ClampedGettable if bounded; a stored one is a
 * Clamped or a V. Stored values are made empty and get their initial content only when the
 * dependency token fires. The classes at the end merely fix the type arguments.
 */
using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a value of type T, which may have bounds. Without them, and when it isn't calculated, it is a V.</summary>
public abstract class ProtoValue<T, V> : ProtoStoredOrCalculatedValue where V : BaseValue, IValue, IScoped, new()
{
    public Expression? MinAttrib;
    public Expression? MaxAttrib;

    /// <summary>The definition of the lower bound; it comes before <see cref="MinAttrib"/>.</summary>
    public ProtoValue? MinChild;

    /// <inheritdoc cref="MinChild"/>
    public ProtoValue? MaxChild;

    public static new readonly StoredMembers<ProtoValue<T, V>> Stored = new(ProtoStoredOrCalculatedValue.Stored, joinsBase: true)
    {
        { "MaxAttrib", "@max", proto => ref proto.MaxAttrib },
        { "MaxChild", "max_child", proto => ref proto.MaxChild },
        { "MinAttrib", "@min", proto => ref proto.MinAttrib },
        { "MinChild", "min_child", proto => ref proto.MinChild },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>
    /// Any one of the three is enough. With DependsOn and Value set but no Exp, the value still
    /// counts as calculated, and Value is never read here.
    /// </summary>
    private bool IsCalculated => Exp is not null || DependsOn is not null || DynamicDependencies is not null;

    private bool HasBounds => MinAttrib is not null || MaxAttrib is not null || MinChild is not null || MaxChild is not null;

    public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        var parts = new PartFactory(context, scope, dependencyToken_);
        if (IsCalculated)
        {
            var source = new CVScriptValue<T>(Exp, context, Cached, IsStrict, DynamicDependencies);
            source.Init(this, context);
            if (!HasBounds) return source;
            var shown = new ClampedGettable<T>(source, Min(parts), Max(parts), Cached, IsStrict, scope);
            shown.Init(this, context);
            return shown;
        }
        // Checked only on this path, because a calculated value registers no callback of its own
        // on the token.
        ArgumentNullException.ThrowIfNull(dependencyToken_);
        // Bounds decide the class: V is used only without them.
        BaseValue value = HasBounds ? new Clamped<T>(Min(parts), Max(parts)) { Scope = scope } : new V { Scope = scope };
        value.Init(this, context);
        dependencyToken_.OnInvoke(() => SetInitialContent((IValue)value, context));
        return (IGettable)value;
    }

    private IGettable<T>? Min(PartFactory parts) => Bound(parts, MinChild, MinAttrib);

    private IGettable<T>? Max(PartFactory parts) => Bound(parts, MaxChild, MaxAttrib);

    /// <summary>
    /// A child that makes nothing falls back to the expression here, unlike in PartFactory.Make.
    /// For example, a ProtoMirroredValue as MinChild gives null, so MinAttrib supplies the bound;
    /// if that is missing too, there is no bound.
    /// </summary>
    private static IGettable<T>? Bound(PartFactory parts, ProtoValue? child, Expression? attrib) =>
        (IGettable<T>?)child?.CreateValueInstance<T>(parts.Context, parts.Scope, parts.DependencyToken) ?? parts.Make<T>(null, attrib);

    private void SetInitialContent(IValue value, IScriptInspectable? context)
    {
        // The value itself is in scope under its name, which is why it has to exist before its
        // content is evaluated. The result is also handed on as the fallback for the comparison
        // that keeps unchanged content out of saves.
        T? initial = Value.EvaluateAs<T>(WithName(context, value));
        value.Set(initial);
        SetupSkipIf(context, value, Value, initial);
    }
}

public abstract class ProtoValue<T> : ProtoValue<T, VarValue<T>>;

public abstract class ProtoNonClampedValue<T, V> : ProtoValue<T, V> where V : BaseValue, IValue, IScoped, new();

public class ProtoBoolValue : ProtoNonClampedValue<bool, VarValue<bool>>;

public class ProtoFixValue : ProtoValue<FixedPointNumber>;

public class ProtoIntValue : ProtoValue<long>;

public class ProtoVec2Value : ProtoNonClampedValue<FVector2, ScriptVector2>;

public class ProtoVec3Value : ProtoNonClampedValue<FVector3, ScriptVector3>;
