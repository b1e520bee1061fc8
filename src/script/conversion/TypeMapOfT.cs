using System;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <summary>
/// Values by pairs of types: what a value is and what it shall become, or the two operands of an operator. Types that have no pair of
/// their own are answered for by their base classes and interfaces, or by the kinds in <see cref="TypeMap"/>.
/// </summary>
/// <param name="catchAllLast">
/// Whether the pair (Any, Any) waits until the rows of all base classes and interfaces of the first type have been asked, and not just
/// the nearest one.
/// </param>
public class TypeMap<T>(bool catchAllLast = false) where T : class
{
    private readonly TypeLookup<TypeLookup<T>> _map = new();

    /// <summary>The results of earlier lookups; null where there is nothing.</summary>
    private readonly TypePairCache<T> _cache = new();

    /// <summary>The first pair of a type settles whether its row answers for the types assignable to it.</summary>
    public void Register(
        Type type1, Type type2, T value, TypeMatch t1match = TypeMatch.Assignable, TypeMatch t2match = TypeMatch.Assignable)
    {
        _map.GetOrCreate(type1, static () => new TypeLookup<T>(), t1match).Add(type2, value, t2match);
        _cache.Clear();
    }

    public void Register<T1, T2>(T value, TypeMatch t1match = TypeMatch.Assignable, TypeMatch t2match = TypeMatch.Assignable) =>
        Register(typeof(T1), typeof(T2), value, t1match, t2match);

    public bool Lookup(Type type1, Type type2, [NotNullWhen(true)] out T? result, bool cache = true)
    {
        if (_cache.TryGet(type1, type2, out result)) return result is not null;
        result = Search(type1, type2);
        if (cache) _cache.Add(type1, type2, result);
        return result is not null;
    }

    public bool Lookup(object? object1, object? object2, [NotNullWhen(true)] out T? result) =>
        Lookup(object1?.GetType() ?? TypeMap.NullType, object2?.GetType() ?? TypeMap.NullType, out result);

    /// <summary>A pair of the real types beats every kind; of the kinds, those of the first type are asked first.</summary>
    private T? Search(Type type1, Type type2)
    {
        Type? enum2 = type2.IsEnum ? TypeMap.EnumType : null;
        Type? number2 = type2.IsNumeric() ? TypeMap.NumberType : null;
        Type? any2 = type2 != TypeMap.NullType ? TypeMap.AnyType : null;

        TypeLookup<T>? own = Row(type1);
        TypeLookup<T>? enums = type1.IsEnum ? Row(TypeMap.EnumType) : null;
        TypeLookup<T>? numbers = type1.IsNumeric() ? Row(TypeMap.NumberType) : null;
        TypeLookup<T>? any = type1 != TypeMap.NullType ? Row(TypeMap.AnyType) : null;

        return In(own, type2) ?? In(own, enum2) ?? In(own, number2)
            ?? In(enums, type2) ?? In(numbers, type2)
            ?? In(own, any2)
            ?? In(any, type2)
            ?? In(enums, enum2) ?? In(numbers, number2)
            ?? In(enums, any2) ?? In(numbers, any2)
            ?? In(any, enum2) ?? In(any, number2)
            ?? (catchAllLast ? InRowsAbove() : null)
            ?? In(any, any2)
            ?? InInterfaces();

        T? InRowsAbove()
        {
            foreach (TypeLookup<T> row in _map.LookupAll(type1))
            {
                if ((In(row, type2) ?? In(row, enum2) ?? In(row, number2) ?? In(row, any2)) is { } found) return found;
            }
            return null;
        }

        T? InInterfaces()
        {
            foreach (Type face in type1.GetInterfaces())
            {
                if (Lookup(face, type2, out T? found, cache: false)) return found;
            }
            return null;
        }
    }

    private TypeLookup<T>? Row(Type type1) => _map.Lookup(type1, out TypeLookup<T>? row) ? row : null;

    private static T? In(TypeLookup<T>? row, Type? type2) =>
        row is not null && type2 is not null && row.Lookup(type2, out T? found) ? found : null;
}
