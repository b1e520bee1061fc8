using CV.Core;

namespace CV.Ivra;

/// <summary>The state of a story that is played.</summary>
public class Simulation : EventDispatcher;
