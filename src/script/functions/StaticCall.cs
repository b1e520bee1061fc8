using System;
using System.Reflection;

namespace CV.Core;

/// <summary>
/// The short way to the static methods that scripts call most: the operators and functions of the root scope. It takes a typed delegate
/// in place of reflection, and allocates nothing for arguments and common results.
/// </summary>
internal abstract class StaticCall
{
    /// <summary>Null for a method that has to go the long way.</summary>
    public static StaticCall? TryCreate(MethodInfo method, Type[] types)
    {
        if (!method.IsStatic || method.ReturnType == typeof(void)) return null;
        if (Array.Exists(types, type => type.IsByRef || type.IsByRefLike)) return null;
        Type? call = types switch
        {
            [var a1] => typeof(Call<,>).MakeGenericType(a1, method.ReturnType),
            [var a1, var a2] when a1 == typeof(object) && a2 == typeof(object) => typeof(Infix<>).MakeGenericType(method.ReturnType),
            [var a1, var a2] => typeof(Call<,,>).MakeGenericType(a1, a2, method.ReturnType),
            [var a1, var a2, var a3] when a1 == typeof(IScriptInspectable) && a2 == typeof(Expression) && a3 == typeof(Expression) =>
                typeof(Choice<>).MakeGenericType(method.ReturnType),
            [var a1, var a2, var a3] => typeof(Call<,,,>).MakeGenericType(a1, a2, a3, method.ReturnType),
            _ => null,
        };
        return call is null ? null : (StaticCall)Activator.CreateInstance(call, method)!;
    }

    /// <summary>Calls the method. The arguments must be as many as its parameters.</summary>
    public abstract object? Invoke(ReadOnlySpan<object?> args);

    /// <summary>An operator, which takes its operands as they are.</summary>
    private sealed class Infix<R>(MethodInfo method) : StaticCall
    {
        private readonly Func<object?, object?, R> _function = method.CreateDelegate<Func<object?, object?, R>>();

        public override object? Invoke(ReadOnlySpan<object?> args) => Boxed.Of(_function(args[0], args[1]));
    }

    /// <summary>An operator that evaluates its operands itself. They come as they are asked for, unless native code calls.</summary>
    private sealed class Choice<R>(MethodInfo method) : StaticCall
    {
        private readonly Func<IScriptInspectable?, Expression, Expression, R> _function =
            method.CreateDelegate<Func<IScriptInspectable?, Expression, Expression, R>>();

        public override object? Invoke(ReadOnlySpan<object?> args) => Boxed.Of(_function(
            args[0] as Context ?? ScriptConvert.Convert<IScriptInspectable?>(args[0]),
            args[1] as Expression ?? ScriptConvert.Convert<Expression>(args[1]),
            args[2] as Expression ?? ScriptConvert.Convert<Expression>(args[2])));
    }

    private sealed class Call<A1, R>(MethodInfo method) : StaticCall
    {
        private readonly Func<A1, R> _function = method.CreateDelegate<Func<A1, R>>();

        public override object? Invoke(ReadOnlySpan<object?> args) => Boxed.Of(_function(ScriptConvert.Convert<A1>(args[0])));
    }

    private sealed class Call<A1, A2, R>(MethodInfo method) : StaticCall
    {
        private readonly Func<A1, A2, R> _function = method.CreateDelegate<Func<A1, A2, R>>();

        public override object? Invoke(ReadOnlySpan<object?> args) =>
            Boxed.Of(_function(ScriptConvert.Convert<A1>(args[0]), ScriptConvert.Convert<A2>(args[1])));
    }

    private sealed class Call<A1, A2, A3, R>(MethodInfo method) : StaticCall
    {
        private readonly Func<A1, A2, A3, R> _function = method.CreateDelegate<Func<A1, A2, A3, R>>();

        public override object? Invoke(ReadOnlySpan<object?> args) => Boxed.Of(_function(
            ScriptConvert.Convert<A1>(args[0]), ScriptConvert.Convert<A2>(args[1]), ScriptConvert.Convert<A3>(args[2])));
    }
}
