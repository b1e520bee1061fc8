using System;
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
    public object? Value;
    public object? Instigator;

    public static readonly StoredMembers<ValueModifier> Stored = new()
    {
        { "Instigator", "instigator", modifier => ref modifier.Instigator },
        { "Op", "op", modifier => ref modifier.Op },
        { "Value", "value", modifier => ref modifier.Value },
        new ScriptMembers<ValueModifier>().Value("on_change", modifier => modifier.OnChange),
    };

    protected override StoredMembers Members => Stored;

    public WeakEvent OnChange { get; set; } = new();

    public object? Modify(object? value_) => throw new NotImplementedException();

    public void AddDependency(IBindable? value_) => value_?.OnChange?.Add(OnChange);

    public void RemoveDependency(IBindable? value_) => value_?.OnChange?.Remove(OnChange);

    public bool ScriptTryGet(object? key, out object? result) => Members.Script.TryGet(this, key, out result);
}
