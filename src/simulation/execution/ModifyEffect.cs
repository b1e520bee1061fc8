using System;
using System.Collections;
using System.IO;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>Changes a value that content names: a number, a list, a dictionary, a value with modifiers, or a type with operations of its own.</summary>
public partial class ModifyEffect : Effect
{
    private Expression? _value, _add, _sub, _mul, _div, _set, _key, _insert, _index, _priority, _token, _id, _instigator;

    public static new readonly StoredMembers<ModifyEffect> Stored = new(Effect.Stored)
    {
        { "Add", effect => ref effect._add },
        { "Div", effect => ref effect._div },
        { "ID", effect => ref effect._id },
        { "Index", effect => ref effect._index },
        { "Insert", effect => ref effect._insert },
        { "Instigator", effect => ref effect._instigator },
        { "Key", effect => ref effect._key },
        { "Mul", effect => ref effect._mul },
        { "Priority", effect => ref effect._priority },
        { "Set", effect => ref effect._set },
        { "Sub", effect => ref effect._sub },
        { "Token", effect => ref effect._token },
        { "Value", effect => ref effect._value },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>An optional value that is missing, or belongs to another scope, stays as it is.</summary>
    private bool IsOptional => _value is OptionalExpression;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        object? target = null;
        try
        {
            if (!_value.TryFind(context, out target)) return;
            Modify(target ?? throw new InvalidOperationException($"Unable to find value: {_value}"), context);
        }
        catch (Exception error)
        {
            throw new InvalidOperationException($"Failed to Modify {_value} ({target})", error);
        }
    }

    private void Modify(object target, IScriptInspectable? context)
    {
        // A gettable may hold a value that can be changed where it can't be changed itself.
        object? inner = target;
        for (int steps = 0; steps < GettableHelperExtensions.MaxSteps; steps++, inner = ((IGettable)inner).Get())
        {
            // What belonged to an object that is gone may have no scope any more.
            if (inner is IGrounded { Holds: false }) return;
            IScoped? scoped = ScriptConvert.ConvertOrDefault<IScoped>(inner);
            if (scoped is not null && !IsInScope(scoped, context)) return;
            if (TryModify(inner, scoped is not null, context)) return;
            if (inner is not IGettable) break;
        }

        throw new InvalidOperationException($"Attempting to modify an object that is not modifiable: {_value} ({inner})");
    }

    private bool IsInScope(IScoped target, IScriptInspectable? context)
    {
        string? scope = context.ScriptGetOrDefault<string>("value_scope");
        if (scope is not null && scope == target.Scope) return true;
        return IsOptional ? false : throw new InvalidOperationException(
            $"Attempting to modify a value ({_value}) with scope ({target.Scope}) with a modify effect in scope ({scope})");
    }

    private bool TryModify(object? target, bool isScoped, IScriptInspectable? context)
    {
        switch (target)
        {
            case ListValue list: ModifyList(list, context); return true;
            case DictionaryValue dictionary: ModifyDictionary(dictionary, context); return true;
            case IModifiedValue modified: AddModifier(modified, context); return true;
            case not null when FindOperations(target.GetType()) is { } operations: Run(operations, target, context); return true;
            case ISettable settable: Change(settable, context); return true;
            case IList list when isScoped: ModifyPlainList(list, context); return true;
            case IDictionary dictionary when isScoped: ModifyPlainDictionary(dictionary, context); return true;
            default: return false;
        }
    }

    private void ModifyList(ListValue list, IScriptInspectable? context)
    {
        if (_set is not null && _index is null) list.Set(_set.Evaluate<IList>(context));
        if (_add is not null) list.Add(_add.Evaluate(context));
        if (_sub is not null) list.Remove(_sub.Evaluate(context));
        if (_index is null) return;
        int index = _index.Evaluate<int>(context);
        if (_insert is not null) list.Insert(index, _insert.Evaluate(context));
        if (_set is not null) list.Set(index, _set.Evaluate(context));
    }

    private void ModifyDictionary(DictionaryValue dictionary, IScriptInspectable? context)
    {
        if (_set is not null) dictionary.Set(_set.Evaluate<IDictionary>(context));
        else if (_sub?.Evaluate(context).UnwrapGettable() is { } key) dictionary.Remove(key);
    }

    /// <summary>Adds one modifier: the first operation that has an operand decides.</summary>
    private void AddModifier(IModifiedValue target, IScriptInspectable? context)
    {
        if (_operations.FirstOrDefault(operation => operation.Operand(this) is not null) is not { } chosen) return;
        chosen.Modify(
            target, chosen.Operand(this)!.Evaluate(context), _instigator?.Evaluate(context), _priority?.Evaluate<int>(context) ?? 0,
            _id?.Evaluate<string>(context), _token?.Evaluate<ICallbackToken>(context));
    }

    private void Run(SupportedOperations operations, object target, IScriptInspectable? context)
    {
        ICallbackToken? token = _token is not null
            ? _token.Evaluate<ICallbackToken>(context)
            : context.ScriptGetOrDefault<ICallbackToken>("removal_token");
        foreach (Operation operation in _operations)
        {
            if (operation.Operand(this) is not { } operand) continue;
            if (_key is not null && operation.Keyed is not null)
            {
                var keyed = operation.Keyed(operations) ?? throw NotSupported("keyed " + operation.Name, target);
                keyed(target, operand.Evaluate(context), _key.Evaluate(context), token);
            }
            else
            {
                var plain = operation.Plain(operations) ?? throw NotSupported(operation.Name, target);
                plain(target, operand.Evaluate(context), token);
            }
        }
    }

    /// <summary>Computes with the operators of scripts, one operand after the other.</summary>
    private void Change(ISettable target, IScriptInspectable? context)
    {
        foreach (Operation operation in _operations)
        {
            if (operation.Operand(this) is not { } operand) continue;
            object? value = operand.Evaluate(context);
            if (operation.Combine is not null)
                value = operation.Combine((target as IGettable ?? throw NotSupported(operation.Name, target)).Get(), value);
            target.Set(value);
        }
    }

    private void ModifyPlainList(IList list, IScriptInspectable? context)
    {
        Type elements = list.GetType().GetGenericArguments().FirstOrDefault(typeof(object));
        if (TryGet(_add, elements, context, out object? added)) list.Add(added);
        // Not by its position, which those who hear of it may change before it goes.
        if (TryGet(_sub, elements, context, out object? removed) && ScriptMath.IndexOf(list, removed) is >= 0 and var position)
            list.Remove(list[position]);
        if (_index is null) return;
        int index = _index.EvaluateAs<int>(context);
        if (TryGet(_insert, elements, context, out object? inserted)) list.Insert(index, inserted);
        if (TryGet(_set, elements, context, out object? replacement)) list[index] = replacement;
    }

    private void ModifyPlainDictionary(IDictionary dictionary, IScriptInspectable? context)
    {
        Type keys = dictionary.GetType().GetGenericArguments().FirstOrDefault(typeof(object));
        if (_sub is not null) dictionary.Remove(KeyOf(_sub));
        if (_set is null) return;
        object? value = _set.Evaluate(context);
        if (_key is not null)
        {
            dictionary[KeyOf(_key)] = value;
            return;
        }

        if (value.UnwrapGettable() is not IDictionary content)
            throw new InvalidOperationException("'key' is not defined and Set is not an IDictionary for modifying an IDictionary value with a Set command");
        // The new content may be a view of the old one.
        DictionaryEntry[] entries = [.. content.DictionaryEntries()];
        dictionary.Clear();
        foreach (DictionaryEntry entry in entries) dictionary[entry.Key] = entry.Value;

        object KeyOf(Expression key) => ScriptConvert.Convert(key.Evaluate(context).UnwrapGettable(), keys)!;
    }

    private static bool TryGet(Expression? operand, Type type, IScriptInspectable? context, out object? value)
    {
        value = null;
        return operand is not null && operand.TryEvaluate(context, out value) && ScriptConvert.TryConvert(value, type, out value);
    }

    private static InvalidDataException NotSupported(string operation, object target) =>
        new($"{operation} is not supported on type: {target.GetType().Name}");
}
