namespace Stage.Physics;

/// <summary>Marks an object that finds its own way. Code that leads it along a path does so only while this is enabled.</summary>
public sealed class NavigationAgent : Behaviour;
