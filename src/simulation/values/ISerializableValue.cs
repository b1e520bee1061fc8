using System;

namespace CV.Core;

/// <summary>A value that its owner saves, and makes anew before it loads it.</summary>
public interface ISerializableValue
{
    /// <summary>False when there is nothing to save under the value's name.</summary>
    /// <param name="withMeta">Asks for the form that is looked at, not saved. The value doesn't leave itself out of that.</param>
    bool GetPayload(out object? payload, bool withMeta);

    /// <summary>Takes what was saved. What doesn't fit changes nothing.</summary>
    void SetPayload(object? payload);

    /// <summary>Called once, when the value is in place and has taken what was saved of it.</summary>
    void PostDeserialize()
    {
    }

    /// <summary>While this answers true, the value isn't saved. Most kinds are always saved: they drop it, and read null.</summary>
    Func<bool>? SkipIf
    {
        get => null;
        set { }
    }
}
