using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a value of any type, or of the type that its owner asks for.</summary>
public class ProtoVarValue : ProtoStoredOrCalculatedValue
{
    public override IGettable CreateValueInstance(IScriptInspectable? context_, string? scope_, CallbackToken dependencyToken_)
    {
        BaseValue value = Value is null
            ? new CVScriptValue(Exp, context_, Cached, IsStrict, DynamicDependencies)
            : new VarValue(Value.Evaluate(context_), scope_);
        value.Init(this, context_);
        return (IGettable)value;
    }

    public override IGettable CreateValueInstance<T>(IScriptInspectable? context_, string? scope_, CallbackToken dependencyToken_)
    {
        Bindable<T> value = Value is null
            ? new CVScriptValue<T>(Exp, context_, Cached, IsStrict, DynamicDependencies)
            : new VarValue<T>(Value.Evaluate<T>(context_), scope_);
        value.Init(this, context_);
        SetupSkipIf<T>(context_, value, Value);
        return value;
    }
}
