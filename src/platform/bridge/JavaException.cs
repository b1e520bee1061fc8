using System;

namespace Stage.Bridge;

/// <summary>Something was asked for by a Java name that nothing answers to.</summary>
public sealed class JavaException(string message) : Exception(message);
