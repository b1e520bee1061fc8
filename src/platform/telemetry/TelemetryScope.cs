using System;

namespace CV.Praxel;

/// <summary>The owner of the analytics that an event is for.</summary>
[Flags]
public enum TelemetryScope
{
    Unspecified = 0,
    /// <summary>The studio's own.</summary>
    Corvane = 1,
    /// <summary>The publisher's.</summary>
    Ormelle = 2,
    Shared = Corvane | Ormelle,
}
