using System;

namespace Stage;

/// <summary>
/// The methods that the engine calls on components, one bit for each virtual method of that name: only the overridden ones
/// are called.
/// </summary>
[Flags]
internal enum Hooks
{
    WhenWoken = 1 << 0,
    WhenEnabled = 1 << 1,
    WhenStarted = 1 << 2,
    EachFixedStep = 1 << 3,
    EachFrame = 1 << 4,
    AfterFrame = 1 << 5,
    WhenDisabled = 1 << 6,
    WhenDestroyed = 1 << 7,
    WhenPaused = 1 << 8,
    WhenFocused = 1 << 9,
    WhenQuitting = 1 << 10,
    WhenParentChanged = 1 << 11,
    WhenResized = 1 << 12,
    WhenGroupChanged = 1 << 13,
    WhenTriggerEntered = 1 << 14,
    WhenTriggerLeft = 1 << 15,
    WhenParticlesEnded = 1 << 16,
}
