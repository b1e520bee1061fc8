using System;

namespace Stage;

/// <summary>
/// Marks what people write in data files: a private field or a property of a component, data asset or record. Public fields are
/// authored without it, where they hold something that a file can say, unless it says no. On a class or struct it marks a record:
/// copied with the object that holds it, not shared.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute(bool authored = true) : Attribute
{
    public bool IsAuthored { get; } = authored;
}
