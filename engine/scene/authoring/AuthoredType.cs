using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Threading;
using System.Threading.Tasks;

namespace Stage;

/// <summary>The members of a class that people write in files. The same members are copied with an object.</summary>
public sealed class AuthoredType
{
    /// <summary>Compiling costs as much as some ten thousand plain copies of a member: it has to be worth it.</summary>
    private const int CopiesBeforeCompiling = 20;

    private static readonly ConcurrentDictionary<Type, AuthoredType> _types = new();
    private static readonly MethodInfo _holdsReferences =
        typeof(RuntimeHelpers).GetMethod(nameof(RuntimeHelpers.IsReferenceOrContainsReferences))!;

    private readonly AuthoredMember[] _members;
    private Action<object, object, Copier>? _compiled;
    private int _copies;

    private AuthoredType(Type type)
    {
        Type = type;
        _members = [.. FindMembers(type)];
    }

    public Type Type { get; }

    /// <summary>The members, those of base classes first, in the order in which they are written.</summary>
    public IReadOnlyList<AuthoredMember> Members => _members;

    public static AuthoredType Of(Type type) => _types.GetOrAdd(type, static key => new AuthoredType(key));

    /// <summary>By the name that data files use; null where there is none.</summary>
    public AuthoredMember? Find(string name) => Array.FindLast(_members, member => member.Name == name);

    /// <summary>Records are written and copied inside of what holds them.</summary>
    public static bool IsRecord(Type type) => type.GetCustomAttribute<AuthoredAttribute>() is { IsAuthored: true };

    /// <summary>Values that can't point into a copied tree, and never change in place.</summary>
    internal static bool IsPlain(Type type) => type == typeof(string)
        || type.IsValueType && !IsRecord(type)
        || typeof(EngineObject).IsAssignableFrom(type) && type != typeof(EngineObject) && type != typeof(SceneObject)
            && !typeof(Component).IsAssignableFrom(type);

    internal void Copy(object source, object target, Copier copier)
    {
        if (_compiled is { } compiled)
        {
            compiled(source, target, copier);
            return;
        }

        foreach (AuthoredMember member in _members)
        {
            object? value = member.Get(source);
            member.Set(target, member.IsPlain ? value : copier.Copy(value));
        }

        if (Type.IsValueType || Interlocked.Increment(ref _copies) != CopiesBeforeCompiling) return;
        Task.Run(() => _compiled = Compile()).Forget();
    }

    private Action<object, object, Copier> Compile()
    {
        ParameterExpression source = Expression.Parameter(typeof(object)), target = Expression.Parameter(typeof(object));
        ParameterExpression copier = Expression.Parameter(typeof(Copier));
        var steps = new List<Expression> { Expression.Empty() };
        foreach (AuthoredMember member in _members)
        {
            Expression value = member.Of(source);
            if (!member.IsPlain)
            {
                value = Expression.Call(copier, nameof(Copier.Copy), null, Expression.Convert(value, typeof(object)));
                value = Expression.Convert(value, member.Type);
            }

            steps.Add(Expression.Assign(member.Of(target), value));
        }

        return Expression.Lambda<Action<object, object, Copier>>(Expression.Block(steps), source, target, copier).Compile();
    }

    private static List<AuthoredMember> FindMembers(Type type)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        List<AuthoredMember> found = type.BaseType is { } above && above != typeof(object) ? FindMembers(above) : [];
        foreach (FieldInfo field in type.GetFields(own))
        {
            bool authored = field.GetCustomAttribute<AuthoredAttribute>()?.IsAuthored ?? field.IsPublic && CanBeWritten(field.FieldType);
            if (authored && !field.IsInitOnly) found.Add(new AuthoredMember(field, field.FieldType));
        }

        foreach (PropertyInfo property in type.GetProperties(own))
        {
            if (property.GetCustomAttribute<AuthoredAttribute>() is { IsAuthored: true } && property is { CanRead: true, CanWrite: true })
                found.Add(new AuthoredMember(property, property.PropertyType));
        }

        return found;
    }

    /// <summary>Whether a file can say what a public field holds. Callbacks and running work can't be written.</summary>
    private static bool CanBeWritten(Type type)
    {
        if (type.IsArray) return CanBeWritten(type.GetElementType()!);
        if (type.IsGenericType && type.GetGenericTypeDefinition() is var generic
            && (generic == typeof(List<>) || generic == typeof(Dictionary<,>)))
        {
            return Array.TrueForAll(type.GetGenericArguments(), CanBeWritten);
        }

        return type == typeof(string) || typeof(EngineObject).IsAssignableFrom(type) || IsRecord(type)
            || type.IsValueType && !(bool)_holdsReferences.MakeGenericMethod(type).Invoke(null, null)!;
    }
}
