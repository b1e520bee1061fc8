namespace Stage.Bridge;

/// <summary>A class with its static members.</summary>
public sealed class JavaClass(string name) : JavaMembers(JavaClasses.Find(name), null);
