using CV.Core;

namespace CV.Ivra;

/// <summary>Makes another value of a script value.</summary>
public interface IModifier : IBindable
{
    object? Modify(object? input);
}
