using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a named value in a <see cref="ValueCollection"/>, which has it make the value.</summary>
public interface IProtoValue
{
    string? Name { get; }

    /// <summary>Whether the value is made when it is first asked for, instead of together with its collection.</summary>
    bool Lazy { get; }

    /// <summary>Null when the definition makes no value.</summary>
    /// <param name="context">Where the definition's expressions are evaluated.</param>
    /// <param name="scope">The layer that is to own the value.</param>
    /// <param name="dependencyToken_">
    /// Fired once, right after this call, before the value takes what was saved of it: code that sets its initial content waits for that.
    /// </param>
    IGettable? CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_);

    /// <summary>Makes the value for a part of another value, which needs it to be of one type.</summary>
    IGettable? CreateValueInstance<T>(IScriptInspectable? context, string? scope, CallbackToken dependencyToken);
}
