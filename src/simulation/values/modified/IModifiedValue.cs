using CV.Core;

namespace CV.Ivra;

/// <summary>A value that effects change by adding modifiers, which can be taken away again.</summary>
public interface IModifiedValue : IScoped, IGettable
{
    ModifierList Modifiers { get; }

    /// <param name="value_">The operand. A bindable one is followed.</param>
    /// <param name="instigator_">The object that makes the change.</param>
    /// <param name="priority_">Modifiers of a lower priority apply first.</param>
    /// <param name="id_">Removes the modifier by name.</param>
    /// <param name="token_">Removes the modifier when it fires.</param>
    void Add(object? value_, object? instigator_, int priority_, string? id_, ICallbackToken? token_);

    /// <inheritdoc cref="Add"/>
    void Sub(object? value_, object? instigator_, int priority_, string? id_, ICallbackToken? token_);

    /// <inheritdoc cref="Add"/>
    void Mul(object? value_, object? instigator_, int priority_, string? id_, ICallbackToken? token_);

    /// <inheritdoc cref="Add"/>
    void Div(object? value_, object? instigator_, int priority_, string? id_, ICallbackToken? token_);

    /// <inheritdoc cref="Add"/>
    void Set(object? value_, object? instigator_, int priority_, string? id_, ICallbackToken? token_);
}
