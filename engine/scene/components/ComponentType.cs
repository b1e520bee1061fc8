using System;
using System.Collections.Concurrent;
using System.Linq;
using System.Reflection;

namespace Stage;

/// <summary>What the engine knows of a class of components, worked out when the class is first met.</summary>
internal sealed class ComponentType
{
    private static readonly ConcurrentDictionary<Type, ComponentType> s_types = new();

    private readonly Hooks _hooks;

    private ComponentType(Type type)
    {
        Type = type;
        Order = type.GetCustomAttribute<FrameOrderAttribute>()?.Order ?? 0;
        Requires = [.. type.GetCustomAttributes<RequiresAttribute>(true).SelectMany(requires => requires.Components)];
        foreach (Hooks hook in Enum.GetValues<Hooks>())
        {
            MethodInfo? method = FindHook(type, hook.ToString());
            if (method is not null && method.GetBaseDefinition().DeclaringType != method.DeclaringType) _hooks |= hook;
        }
    }

    public Type Type { get; }

    public int Order { get; }

    public Type[] Requires { get; }

    public static ComponentType Of(Type type) => s_types.GetOrAdd(type, static key => new ComponentType(key));

    public bool Has(Hooks hook) => (_hooks & hook) != 0;

    private static MethodInfo? FindHook(Type? type, string name)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly;
        for (; type is not null; type = type.BaseType)
        {
            foreach (MethodInfo method in type.GetMember(name, MemberTypes.Method, own))
            {
                if (method.IsVirtual && method.GetBaseDefinition().DeclaringType!.Assembly == typeof(Component).Assembly) return method;
            }
        }

        return null;
    }
}
