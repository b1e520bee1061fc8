using System;
using System.Reflection;

namespace Stage.Bridge;

/// <summary>An object of the device. Its C# side takes part in calls in its place.</summary>
public sealed class JavaObject : JavaMembers
{
    public JavaObject(string className, params object?[] arguments) : this(Create(className, arguments))
    {
    }

    internal JavaObject(object target) : base(target.GetType(), target) => Target = target;

    internal object Target { get; }

    public override string ToString() => Target.ToString() ?? "";

    private static object Create(string className, object?[] arguments) =>
        JavaArguments.Choose(JavaClasses.Find(className).GetConstructors(), arguments) is var (constructor, converted)
            ? constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, converted, null)
            : throw new JavaException($"No {className} can be made of ({JavaArguments.Describe(arguments)}).");
}

/// <summary>
/// An object of the program that the device calls, on a thread of its choice, by the names of a Java interface. Derived classes have
/// the interface's methods as public ones; they take objects of the device as <see cref="JavaObject"/>.
/// </summary>
public abstract class JavaProxy(string interfaceName)
{
    public string InterfaceName { get; } = interfaceName;
}
