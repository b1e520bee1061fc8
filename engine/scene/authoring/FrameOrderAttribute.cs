using System;

namespace Stage;

/// <summary>Lower numbers start and run earlier in each frame; 0 without it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FrameOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
