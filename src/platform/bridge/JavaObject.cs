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
