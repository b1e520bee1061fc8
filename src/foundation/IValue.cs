namespace CV.Core;

/// <summary>A value that can be read and written.</summary>
public interface IValue : ISettable, IGettable;

public interface IValue<T> : ISettable<T>, IGettable<T>;

/// <summary>A value that can be read and watched.</summary>
public interface IBindable<out T> : IBindable, IGettable<T>;

/// <summary>Gives its current value. Scripts that read it get that value.</summary>
public interface IGettable
{
    object? Get();
}

public interface IGettable<out T> : IGettable
{
    new T Get();
}

public interface ISettable
{
    void Set(object? value);
}

public interface ISettable<in T>
{
    void Set(T value);
}
