namespace CV.Core;

/// <summary>The event scope that stands for every scope.</summary>
public sealed class GlobalScope : IEventScope
{
    public static readonly GlobalScope Instance = new();

    private GlobalScope()
    {
    }
}
