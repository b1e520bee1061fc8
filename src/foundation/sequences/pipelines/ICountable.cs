namespace CV.Core.Linq;

/// <summary>Tells how many elements a fresh walk gives, so that a reader can make room for them.</summary>
public interface ICountable
{
    /// <summary>False when the exact number isn't known.</summary>
    bool TryGetCount(out int count);

    /// <summary>False when no upper bound is known.</summary>
    bool TryGetMaxCount(out int maxCount);
}
