namespace Stage.Bridge;

/// <summary>
/// An object of the program that the device calls, on a thread of its choice, by the names of a Java interface. Derived classes have
/// the interface's methods as public ones; they take objects of the device as <see cref="JavaObject"/>.
/// </summary>
public abstract class JavaProxy(string interfaceName)
{
    public string InterfaceName { get; } = interfaceName;
}
