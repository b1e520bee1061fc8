using CV.Core;

namespace CV.Ivra;

/// <summary>One arithmetic step, by an operand that may go on changing.</summary>
public class ValueModifier : StoredObject, IModifier, IScriptInspectable
{
    public enum Ops
    {
        Add,
        Sub,
        Mul,
        Div,
        Set,
    }

    public Ops Op;

    /// <summary>The operand. One that changes is followed, until the modifier has been saved and loaded.</summary>
    public object? Value;

    /// <summary>The maker of the modifier.</summary>
    public object? Instigator;

    // Scripts see what was handed over; a save may have to hold something else in its place.
    public static readonly StoredMembers<ValueModifier> Stored = new()
    {
        { "Instigator", modifier => PayloadOf(modifier.Instigator), (modifier, value) => modifier.Instigator = Payload.Restore(value) },
        { "Op", "op", modifier => ref modifier.Op },
        { "Value", modifier => PayloadOf(modifier.Value), (modifier, value) => modifier.Value = Payload.Restore(value) },
        new ScriptMembers<ValueModifier>()
            .Value("instigator", modifier => modifier.Instigator)
            .Value("on_change", modifier => modifier.OnChange)
            .Value("value", modifier => modifier.Value),
    };

    public ValueModifier()
    {
    }

    public ValueModifier(Ops op, object? value, object? instigator = null)
    {
        (Op, Value, Instigator) = (op, value, instigator);
        AddDependency(value as IBindable);
    }

    protected override StoredMembers Members => Stored;

    public WeakEvent OnChange { get; set; } = new();

    public object? Modify(object? value) => Op switch
    {
        Ops.Add => ScriptFunctions.Add(value, Value),
        Ops.Sub => ScriptFunctions.Sub(value, Value),
        Ops.Mul => ScriptFunctions.Mul(value, Value),
        Ops.Div => ScriptFunctions.Div(value, Value),
        _ => Value,
    };

    public void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

    public bool ScriptTryGet(object? key, out object? result) => Members.Script.TryGet(this, key, out result);

    private static object? PayloadOf(object? content) => Payload.TryCreate(content, out object? payload) ? payload : null;
}
