/*
 * Lets a link change the setup state of a dialog by name, through tables that list which setters
 * and methods it can reach. Find picks one table by the runtime type of the target, and the tables
 * of base classes are not merged into it. A name without a value goes through TrySetOption, one
 * with a value through TrySetValue; both look among the values first, then among the operations.
 * The generic class fills a table with typed delegates and wraps them in casts, so that the lookup
 * can work with plain objects.
 */
using System;
using System.Collections.Generic;
using System.Reflection;
using Stage;

namespace CV.Praxel;

/// <summary>
/// The members of a setup state that links may set and call, by name. Links come from outside: what stands in no table is out of their
/// reach. A class without a table has that of its base class.
/// </summary>
public abstract class LinkTargets
{
    private static readonly Dictionary<Type, LinkTargets> _tables = new()
    {
        [typeof(ScriptSetupState)] = new LinkTargets<ScriptSetupState>()
            .Value<Dictionary<string, object?>>("Params", (state, values) => state.Params = values),
        [typeof(MessageBox.SetupState)] = new LinkTargets<MessageBox.SetupState>()
            .Value<MessageBox.ButtonState>("ButtonState", (state, buttons) => state.ButtonState = buttons)
            .Value<string>("TitleString", (state, text) => state.TitleString = text)
            .Value<string>("MessageString", (state, text) => state.MessageString = text),
    };

    /// <summary>
    /// The type is kept beside the setter because the setter takes a plain object: TrySetValue
    /// hands it to the converter, and TrySetOption uses it to find truth values.
    /// </summary>
    private readonly Dictionary<string, (Type Type, Action<object, object?> Set)> _values = [];
    /// <summary>
    /// An entry holds no target. It makes a delegate for the state that a link is about to change.
    /// </summary>
    private readonly Dictionary<string, List<Func<object, Delegate>>> _operations = [];

    /// <summary>Takes the place of an earlier table.</summary>
    public static void Register<T>(LinkTargets<T> targets) where T : class => _tables[typeof(T)] = targets;

    /// <summary>Sets a truth value, or calls an operation that needs nothing else. False where nothing takes the name.</summary>
    internal static bool TrySetOption(object target, string name)
    {
        if (Find(target) is not { } table) return false;
        // A value of another type doesn't end the search: "TitleString" without a value goes on to
        // the operations, finds none there and gives false.
        if (table._values.TryGetValue(name, out (Type Type, Action<object, object?> Set) value) && value.Type == typeof(bool))
        {
            value.Set(target, true);
            return true;
        }

        foreach (Func<object, Delegate> operation in table._operations.GetValueOrDefault(name) ?? [])
        {
            Delegate call = operation(target);
            ParameterInfo[] parameters = call.Method.GetParameters();
            if (parameters.Length == 0)
            {
                Call(call, parameters);
                return true;
            }

            // The first operation that fits decides the result. If its call fails, the later ones
            // of the same name are not tried.
            if (parameters[0].ParameterType == typeof(bool) && TakesOne(parameters)) return TryCall(call, parameters, static _ => true);
            // In C# no required parameter can follow an optional one, so the defaults are enough
            // for the call.
            if (parameters[0].IsOptional) return TryCall(call, parameters);
        }

        return false;
    }

    /// <param name="convert">Makes a value of a type.</param>
    internal static bool TrySetValue(object target, string name, Func<Type, object?> convert)
    {
        if (Find(target) is not { } table) return false;
        if (table._values.TryGetValue(name, out (Type Type, Action<object, object?> Set) value))
        {
            value.Set(target, convert(value.Type));
            return true;
        }

        foreach (Func<object, Delegate> operation in table._operations.GetValueOrDefault(name) ?? [])
        {
            Delegate call = operation(target);
            ParameterInfo[] parameters = call.Method.GetParameters();
            // An operation (string text, int count = 3) fits and gets 3 as its count; one with two
            // required parameters is passed over.
            if (parameters.Length > 0 && TakesOne(parameters)) return TryCall(call, parameters, convert);
        }

        return false;
    }

    private protected void AddValue(string name, Type type, Action<object, object?> set) => _values[name] = (type, set);

    private protected void AddOperation(string name, Func<object, Delegate> operation)
    {
        if (!_operations.TryGetValue(name, out List<Func<object, Delegate>>? operations)) _operations[name] = operations = [];
        operations.Add(operation);
    }

    private static LinkTargets? Find(object target)
    {
        // The nearest class wins. A class derived from ScriptSetupState uses that table until it
        // has its own, which then hides all entries of the base.
        for (Type? type = target.GetType(); type is not null; type = type.BaseType)
        {
            if (_tables.TryGetValue(type, out LinkTargets? table)) return table;
        }

        return null;
    }

    private static bool TakesOne(ParameterInfo[] parameters) => parameters.Length == 1 || parameters.Length == 2 && parameters[1].IsOptional;

    /// <summary>
    /// False means that the conversion or the operation threw. What the operation had changed by
    /// then stays changed.
    /// </summary>
    private static bool TryCall(Delegate call, ParameterInfo[] parameters, Func<Type, object?>? first = null)
    {
        try
        {
            Call(call, parameters, first);
            return true;
        }
        catch (Exception error)
        {
            // A link may hold anything.
            Log.Warning($"A link can't call {call.Method.Name}: {error.Message}");
            return false;
        }
    }

    private static void Call(Delegate call, ParameterInfo[] parameters, Func<Type, object?>? first = null)
    {
        // A parameter without a default gives DBNull here, so without a first argument all
        // parameters must be optional. With one, there must be at least one parameter.
        object?[] arguments = Array.ConvertAll(parameters, static parameter => parameter.DefaultValue);
        if (first is not null) arguments[0] = first(parameters[0].ParameterType);
        // Without this flag, reflection would wrap what the operation throws, and the warning in
        // TryCall would show the message of the wrapper.
        call.Method.Invoke(call.Target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
    }
}

/// <inheritdoc/>
/// <typeparam name="T">The setup state.</typeparam>
public sealed class LinkTargets<T> : LinkTargets where T : class
{
    public LinkTargets<T> Value<TValue>(string name, Action<T, TValue?> set)
    {
        // The cast unboxes, so the converter must give exactly TValue: a boxed int for a long
        // throws, and so does null for a value type that can't be null.
        AddValue(name, typeof(TValue), (state, value) => set((T)state, (TValue?)value));
        return this;
    }

    /// <summary>Several of one name are tried in their order.</summary>
    public LinkTargets<T> Operation(string name, Func<T, Delegate> operation)
    {
        AddOperation(name, state => operation((T)state));
        return this;
    }
}
