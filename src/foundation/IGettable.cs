namespace CV.Core;

/// <summary>Gives its current value. Scripts that read it get that value.</summary>
public interface IGettable
{
    object? Get();
}

public interface IGettable<out T> : IGettable
{
    new T Get();
}
