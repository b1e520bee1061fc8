/*
 * Decides by Value alone: if it is set, it is evaluated once, now, into a VarValue, and Exp is
 * ignored; otherwise a CVScriptValue is made over Exp. Neither way uses the dependency token.
 */
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a value of any type, or of the type that its owner asks for.</summary>
public class ProtoVarValue : ProtoStoredOrCalculatedValue
{
    public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        BaseValue value = Value is null
            ? new CVScriptValue(Exp, context, Cached, IsStrict, DynamicDependencies)
            : new VarValue(Value.Evaluate(context), scope);
        value.Init(this, context);
        return (IGettable)value;
    }

    public override IGettable CreateValueInstance<T>(IScriptInspectable? context, string? scope, CallbackToken dependencyToken)
    {
        Bindable<T> value = Value is null
            ? new CVScriptValue<T>(Exp, context, Cached, IsStrict, DynamicDependencies)
            : new VarValue<T>(Value.Evaluate<T>(context), scope);
        value.Init(this, context);
        // Has an effect only where Value is a literal or missing; a computed one returns early
        // there.
        SetupSkipIf<T>(context, value, Value);
        return value;
    }
}
