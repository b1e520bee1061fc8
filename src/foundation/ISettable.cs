/*
 * Lets callers replace a value, untyped or typed as T.
 */
namespace CV.Core;

public interface ISettable
{
    void Set(object? value_);
}

public interface ISettable<in T>
{
    void Set(T value_);
}
