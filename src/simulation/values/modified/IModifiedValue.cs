using CV.Core;

namespace CV.Ivra;

/// <summary>A value that effects change by adding modifiers, which can be taken away again.</summary>
public interface IModifiedValue : IScoped, IGettable
{
    ModifierList Modifiers { get; }

    /// <param name="value">The operand. A bindable one is followed.</param>
    /// <param name="instigator">The object that makes the change.</param>
    /// <param name="priority">Modifiers of a lower priority apply first.</param>
    /// <param name="id">Removes the modifier by name.</param>
    /// <param name="token">Removes the modifier when it fires.</param>
    void Add(object? value, object? instigator, int priority, string? id, ICallbackToken? token);

    /// <inheritdoc cref="Add"/>
    void Sub(object? value, object? instigator, int priority, string? id, ICallbackToken? token);

    /// <inheritdoc cref="Add"/>
    void Mul(object? value, object? instigator, int priority, string? id, ICallbackToken? token);

    /// <inheritdoc cref="Add"/>
    void Div(object? value, object? instigator, int priority, string? id, ICallbackToken? token);

    /// <inheritdoc cref="Add"/>
    void Set(object? value, object? instigator, int priority, string? id, ICallbackToken? token);
}
