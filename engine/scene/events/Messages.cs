using System;
using System.Reflection;

namespace Stage;

/// <summary>Calls by method name: animation events, data files and other programs know no more than that.</summary>
public static class Messages
{
    /// <summary>
    /// From any thread: calls the method on the components of the first active object of that name, near the beginning of the next
    /// frame.
    /// </summary>
    public static void Post(string objectName, string method, object? argument) =>
        MainThread.Post(() => Engine.Running?.Scenes.Find(objectName)?.Send(method, argument));

    internal static bool Send(SceneObject target, string method, object? argument, bool hasArgument)
    {
        bool received = false;
        foreach (Component component in target.Components) received |= Call(component, method, argument, hasArgument);
        return received;
    }

    internal static bool SendUp(SceneObject target, string method, object? argument, bool hasArgument)
    {
        bool received = false;
        for (Transform? at = target.Transform; at is not null; at = at.Parent)
            received |= Send(at.SceneObject, method, argument, hasArgument);
        return received;
    }

    /// <summary>Methods without a parameter take any message. False where the object has no fitting method.</summary>
    internal static bool Call(EngineObject target, string method, object? argument, bool hasArgument)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (Type? type = target.GetType(); type is not null; type = type.BaseType)
        {
            foreach (MethodInfo candidate in type.GetMember(method, MemberTypes.Method, own))
            {
                ParameterInfo[] parameters = candidate.GetParameters();
                if (parameters.Length > (hasArgument ? 1 : 0)) continue;
                Guarded.Run(() => candidate.Invoke(target, parameters.Length == 0 ? null : [argument]));
                return true;
            }
        }

        return false;
    }
}
