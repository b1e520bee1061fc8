using CV.Core;

namespace CV.Ivra;

/// <summary>Makes the parts of a value, such as its bounds, under the circumstances in which the value itself is made.</summary>
internal readonly record struct PartFactory(IScriptInspectable? Context, string? Scope, CallbackToken DependencyToken)
{
    /// <summary>
    /// Makes a part as its definition says, even if that makes none. Without a definition, the part is the expression's first result, for
    /// good.
    /// </summary>
    public IBindable<T>? Make<T>(ProtoValue? proto, Expression? expression = null)
    {
        if (proto is not null) return (IBindable<T>?)proto.CreateValueInstance<T>(Context, Scope, DependencyToken);
        return expression is null ? null : new CVScriptValue<T>(expression, Context);
    }
}
