using System;

namespace Stage.Platform;

/// <summary>The machine lacks something that the program can't do without. The message is for the player.</summary>
public sealed class PlatformException(string message) : Exception(message);
