using System;

namespace Stage;

/// <summary>Components that are added first where the object doesn't have them.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute(params Type[] components) : Attribute
{
    public Type[] Components { get; } = components;
}
