using System;
using System.Collections.Concurrent;
using System.Linq;
using System.Reflection;

namespace Stage;

/// <summary>The engine's facts about a class of components, worked out when the class is first met.</summary>
internal sealed class ComponentType
{
    private static readonly ConcurrentDictionary<Type, ComponentType> _types = new();

    private readonly Type _type;
    private readonly Hooks _hooks;

    private ComponentType(Type type)
    {
        _type = type;
        Order = type.GetCustomAttribute<FrameOrderAttribute>()?.Order ?? 0;
        Requires = [.. type.GetCustomAttributes<RequiresAttribute>().SelectMany(requires => requires.Components)];
        foreach (Hooks hook in Enum.GetValues<Hooks>())
        {
            if (IsOverridden(type, hook.ToString())) _hooks |= hook;
        }
    }

    /// <summary>Lower ones go first.</summary>
    public int Order { get; }

    public Type[] Requires { get; }

    public static ComponentType Of(Type type) => _types.GetOrAdd(type, static key => new ComponentType(key));

    public bool Has(Hooks hooks) => (_hooks & hooks) != 0;

    public Component Create() => (Component)Activator.CreateInstance(_type, nonPublic: true)!;

    /// <summary>Classes may have other methods of that name: only the engine's own virtual method counts.</summary>
    private static bool IsOverridden(Type? type, string hook)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly;
        for (; type is not null; type = type.BaseType)
        {
            foreach (MethodInfo method in type.GetMember(hook, MemberTypes.Method, own))
            {
                MethodInfo first = method.GetBaseDefinition();
                if (first.DeclaringType!.Assembly == typeof(Component).Assembly && first.IsVirtual) return first != method;
            }
        }

        return false;
    }
}
