using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;

namespace Stage.Bridge;

/// <summary>
/// Members that are found by name and arguments. The first letter's case doesn't matter, and numbers fit where nothing is lost.
/// Callable from any thread; an error of the member itself reaches the caller as it is.
/// </summary>
public abstract class JavaMembers
{
    private readonly Type _type;
    private readonly object? _target;
    private readonly BindingFlags _kind;

    private protected JavaMembers(Type type, object? target) => (_type, _target, _kind) = (type, target,
        BindingFlags.Public | BindingFlags.FlattenHierarchy | (target is null ? BindingFlags.Static : BindingFlags.Instance));

    private string Name => _target is JavaProxy proxy ? proxy.InterfaceName : JavaClasses.NameOf(_type);

    public void Call(string method, params object?[] arguments) => Invoke(Methods(method), method, arguments);

    public T? Call<T>(string method, params object?[] arguments) => Result<T>(Invoke(Methods(method), method, arguments), method);

    /// <summary>
    /// Calls the method that takes exactly what the signature says, as in <c>([Ljava/lang/String;I)Z</c>. What it returns isn't compared.
    /// </summary>
    public T? CallBySignature<T>(string method, string signature, object?[] arguments) => Result<T>(
        Invoke(Methods(method).Where(found => JavaSignature.Fits(signature, found)), method + signature, arguments), method);

    public T? Get<T>(string field) => Result<T>(
        _type.GetMembers(_kind).FirstOrDefault(member => member is FieldInfo or PropertyInfo && IsCalled(member, field)) switch
        {
            FieldInfo found => found.GetValue(_target),
            PropertyInfo found => found.GetValue(_target, BindingFlags.DoNotWrapExceptions, null, null, null),
            _ => throw new JavaException($"{Name} has no field \"{field}\"."),
        }, field);

    private static bool IsCalled(MemberInfo member, string name) =>
        member.Name.AsSpan(1).SequenceEqual(name.AsSpan(1)) && char.ToLowerInvariant(member.Name[0]) == char.ToLowerInvariant(name[0]);

    private IEnumerable<MethodInfo> Methods(string name) => _type.GetMethods(_kind).Where(method => IsCalled(method, name));

    private object? Invoke(IEnumerable<MethodInfo> methods, string name, object?[] arguments)
    {
        if (JavaArguments.Choose(methods, arguments) is var (method, converted))
            return method.Invoke(_target, BindingFlags.DoNotWrapExceptions, null, converted, null);
        return (_target, name, arguments) switch
        {
            (IList list, "size", []) => list.Count,
            (IList list, "get", [int index]) => list[index],
            _ => throw new JavaException($"{Name} has no method \"{name}\" for ({JavaArguments.Describe(arguments)})."),
        };
    }

    private T? Result<T>(object? value, string source) => value is null ? default
        : JavaArguments.TryConvert(value, typeof(T), out object? converted) ? (T?)converted
        : throw new JavaException($"\"{source}\" of {Name} is no {typeof(T).Name}, but a {value.GetType().Name}.");
}
