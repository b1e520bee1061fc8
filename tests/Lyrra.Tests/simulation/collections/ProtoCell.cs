/*
 * Turns an expression into VarValue<long> instances for the tests, counting each one made and
 * evaluating the expression only when the dependency token invokes its callback.
 */
using CV.Core;
using CV.Ivra;

namespace Lyrra.Tests.Simulation;

/// <summary>The definition of a plain number with an initial content.</summary>
internal sealed class ProtoCell : ProtoValue
{
    private readonly Expression _value;

    public ProtoCell(object? value, bool lazy = true)
    {
        _value = Script.Nodes.Of(value);
        LazyDefault = lazy;
    }

    /// <summary>How many values were made.</summary>
    public int Made { get; private set; }

    public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        Made++;
        var value = new VarValue<long>(0, scope);
        value.Init(this, context);
        dependencyToken_.OnInvoke(() =>
        {
            long initial = _value.EvaluateAs<long>(context);
            value.Set(initial);
            // The closure keeps the number from this evaluation, so the condition turns true again
            // when the value returns to it.
            value.SkipIf = () => value.Get() == initial;
        });
        return value;
    }
}
