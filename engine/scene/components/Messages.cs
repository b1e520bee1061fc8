using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Reflection;

namespace Stage;

/// <summary>Calls by method name: animation events, data files and other programs know no more than that.</summary>
public static class Messages
{
    private static readonly ConcurrentDictionary<(Type, string, bool), MethodInfo[]> _methods = new();

    /// <summary>
    /// From any thread: calls the method on the components of the first active object of that name, near the beginning of the next
    /// frame. No receiver is no error.
    /// </summary>
    public static void Post(string objectName, string method, object? argument) =>
        MainThread.Post(() => Engine.Running?.Scenes.Find(objectName)?.Send(method, argument));

    internal static bool Send(SceneObject target, string method, object? argument, bool hasArgument)
    {
        bool received = false;
        using Snapshot components = Snapshot.Of(target.ComponentList);
        foreach (Component component in components.Items)
        {
            if (component.IsAlive) received |= Call(component, method, argument, hasArgument);
        }

        return received;
    }

    internal static bool SendUp(SceneObject target, string method, object? argument, bool hasArgument)
    {
        bool received = false;
        for (Transform? at = target.Transform; at is not null; at = at.Parent)
        {
            received |= Send(at.SceneObject, method, argument, hasArgument);
        }

        return received;
    }

    /// <summary>
    /// Calls a method that takes the argument, or else one without parameters. False where there is none; its errors are logged.
    /// </summary>
    internal static bool Call(EngineObject target, string method, object? argument, bool hasArgument)
    {
        MethodInfo? withoutArgument = null;
        foreach (MethodInfo candidate in Find(target.GetType(), method))
        {
            ParameterInfo[] parameters = candidate.GetParameters();
            if (parameters.Length == 0) withoutArgument ??= candidate;
            if (parameters.Length != 1 || !hasArgument || !Takes(parameters[0].ParameterType, argument)) continue;
            Invoke(target, candidate, [argument]);
            return true;
        }

        if (withoutArgument is null) return false;
        Invoke(target, withoutArgument, null);
        return true;
    }

    /// <summary>All methods of that name with one parameter or none, those of derived classes first.</summary>
    /// <param name="isOwn">Whether the component itself asks, and not somebody who only knows its name.</param>
    internal static MethodInfo[] Find(Type type, string method, bool isOwn = false) => _methods.GetOrAdd((type, method, isOwn), static key =>
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        if (!key.Item3 && key.Item1.IsDefined(typeof(NotByNameAttribute), inherit: true)) return [];
        var found = new List<MethodInfo>();
        for (Type? at = key.Item1; at is not null && at != typeof(object); at = at.BaseType)
        {
            foreach (MethodInfo candidate in at.GetMember(key.Item2, MemberTypes.Method, own))
            {
                if (!candidate.IsGenericMethod && candidate.GetParameters().Length <= 1) found.Add(candidate);
            }
        }

        return [.. found];
    });

    private static bool Takes(Type parameter, object? argument) =>
        argument is not null ? parameter.IsInstanceOfType(argument)
            : !parameter.IsValueType || Nullable.GetUnderlyingType(parameter) is not null;

    private static void Invoke(object target, MethodInfo method, object?[]? arguments) => Guarded.Run(
        static call => call.method.Invoke(call.target, BindingFlags.DoNotWrapExceptions, null, call.arguments, null),
        (method, target, arguments));
}

/// <summary>
/// Keeps the methods of a class, and of those derived from it, from being called by name: whoever writes or delivers a data file may name
/// any other.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NotByNameAttribute : Attribute;
