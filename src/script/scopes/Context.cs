using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>
/// A scope: the names that expressions can use, with their values. What it doesn't know itself it asks the scopes that it imports, in
/// their order, so a child scope is simply one that imports its parent. <see cref="THIS"/> always is the scope that was asked.
/// </summary>
public class Context : IScriptInspectable
{
    public const string THIS = "context";

    /// <summary>How deep scopes with several imports may stand in each other before a lookup takes them for a circle.</summary>
    private const int MaxDepth = 32;

    private static readonly int _hashOfThis = NameTable.HashOf(THIS);

    /// <summary>The result of a lookup that went too deep.</summary>
    private static readonly object _tooDeep = new();

    /// <summary>Stands at names that are hidden.</summary>
    private static readonly object _undefined = new();

    private IScriptInspectable[] _imports = [];

    /// <summary>The only import, where that is a scope like this one. Most scopes have one.</summary>
    private Context? _parent;

    private NameTable _data;

    /// <summary>Grows with each operator that is set, hidden or cleared here.</summary>
    private int _operatorChanges;

    protected Context()
    {
    }

    /// <summary>The value of a name. Setting and reading raise errors where <see cref="TryGet"/> answers false.</summary>
    public object? this[string name] { get => Get(name); set => Set(name, value); }

    /// <summary>A new scope that imports what can be read of the objects, and passes over the others.</summary>
    public static Context Create(params ReadOnlySpan<object?> imports)
    {
        var context = new Context();
        foreach (object? import in imports) context.TryImport(import);
        return context;
    }

    public Context Set(string? name_, object? value)
    {
        if (string.IsNullOrEmpty(name_)) throw new ArgumentNullException(nameof(name_));
        if (name_ == THIS) throw new ArgumentException("context is reserved");
        _data.Set(name_, value);
        NoteOperator(name_);
        return this;
    }

    /// <summary>Gives all these names the same value.</summary>
    public Context Set(IEnumerable<string?> names, object? value)
    {
        foreach (string? name in names)
        {
            if (!string.IsNullOrEmpty(name)) Set(name, value);
        }
        return this;
    }

    /// <summary>Names an instance method of the target.</summary>
    public Context SetFunction(
        string name, object target, string functionName, object?[]? defaultArgs = null,
        bool evaluateArgs = true, bool staticEvaluate = true) =>
        Set(name, ScriptFunction.Create(target, functionName, defaultArgs, evaluateArgs, staticEvaluate));

    /// <summary>Names a static method of a class.</summary>
    public Context SetFunction<T>(
        string name, string methodName, object?[]? defaultArgs = null, bool evaluateArgs = true, bool staticEvaluate = true) =>
        Set(name, ScriptFunction.Create<T>(methodName, defaultArgs, evaluateArgs, staticEvaluate));

    /// <summary>Names any method as C# names it: <c>SetFunction("add", Math.Add)</c>.</summary>
    public Context SetFunction(
        string name, Delegate call, object?[]? defaultArgs = null, bool evaluateArgs = true, bool staticEvaluate = true) =>
        Set(name, ScriptFunction.Create(call, defaultArgs, evaluateArgs, staticEvaluate));

    /// <summary>Computes the value anew whenever a scope that imports this one looks it up. This scope itself gives the getter.</summary>
    public Context SetGetter(string name, Func<object?> getter) => Set(name, new ScriptGetter(getter));

    public object? Get(string name) =>
        TryGet(name, out object? result) ? result : throw new InvalidOperationException(name + " not found in Context");

    public bool TryGet(string name, out object? result) => TryGet(name, NameTable.HashOf(name), out result);

    /// <param name="hash">Made by <see cref="NameTable.HashOf"/>.</param>
    /// <param name="depth">How many scopes with several imports have passed the question on.</param>
    internal bool TryGet(string name, int hash, out object? result, int depth = 0)
    {
        result = this;
        if (hash == _hashOfThis && name == THIS) return true;

        // A chain of scopes is walked here, and not by each of them. It may be of any length, but also lead back into itself: then the
        // scope that is remembered comes again.
        Context scope = this;
        Context? remembered = null;
        int steps = 0, next = 64;
        bool found = false;
        while (true)
        {
            if (scope._data.TryGetValue(name, hash, out result))
            {
                found = result != _undefined;
                if (found && scope == this) return true;
                break;
            }
            if (scope._parent is null)
            {
                found = scope.TryGetImported(name, hash, out result, depth);
                if (!found && result == _tooDeep) return depth == 0 && TryGetOnce(name, hash, out result);
                break;
            }
            scope = scope._parent;
            if (scope == remembered) break;
            if (++steps == next) (remembered, next) = (scope, next * 2);
        }
        result = !found ? null : result is ScriptGetter getter ? getter.Get() : result;
        return found;
    }

    public bool ScriptTryGet(object? key, out object? result)
    {
        result = null;
        return key is string name && TryGet(name, out result);
    }

    public Context Import(IScriptInspectable? import)
    {
        if (import is not null) SetImports([.. _imports, import]);
        return this;
    }

    public Context Import(object? import)
    {
        TryImport(import);
        return this;
    }

    /// <summary>A table of named values is seen live. False for an object of which nothing can be read.</summary>
    public bool TryImport(object? import)
    {
        IScriptInspectable? scope = import is IReadOnlyDictionary<string, object?> table
            ? new DictionaryWrapper(table)
            : import.AsScriptInspectable();
        Import(scope);
        return scope is not null;
    }

    public bool RemoveImport(IScriptInspectable import)
    {
        int i = Array.IndexOf(_imports, import);
        if (i >= 0) SetImports([.. _imports[..i], .. _imports[(i + 1)..]]);
        return i >= 0;
    }

    /// <summary>Forgets what was set under the name, and that it was undefined.</summary>
    public Context Clear(string name)
    {
        _data.Remove(name);
        NoteOperator(name);
        return this;
    }

    public Context Clear(bool imports = false)
    {
        _data.Clear();
        if (_operatorChanges > 0) _operatorChanges++;
        if (imports) SetImports([]);
        return this;
    }

    /// <summary>Hides the name, here and in the imports, until it is set or cleared.</summary>
    public Context Undefine(string name)
    {
        _data.Set(name, _undefined);
        NoteOperator(name);
        return this;
    }

    /// <summary>Operators are the functions with a blank in their names, like "infix +".</summary>
    internal static bool IsOperator(string name) => name.Contains(' ');

    /// <summary>
    /// The root scope, if no scope on the way to it has ever had an operator of its own: what is found there for one holds until its
    /// count of changes differs. Null where every lookup may end elsewhere.
    /// </summary>
    internal Context? FindOperators(out int changes)
    {
        Context? scope = this;
        for (int i = 0; i < 64 && scope is not null; i++, scope = scope._parent)
        {
            changes = scope._operatorChanges;
            if (changes > 0) return scope._imports.Length == 0 ? scope : null;
        }
        changes = 0;
        return null;
    }

    private void NoteOperator(string name)
    {
        if (IsOperator(name)) _operatorChanges++;
    }

    private void SetImports(IScriptInspectable[] imports)
    {
        _imports = imports;
        _parent = imports is [Context parent] ? parent : null;
    }

    private bool TryGetImported(string name, int hash, out object? result, int depth)
    {
        result = _tooDeep;
        if (depth == MaxDepth) return false;
        RuntimeHelpers.EnsureSufficientExecutionStack();
        foreach (IScriptInspectable import in _imports)
        {
            bool found = import is Context scope
                ? scope.TryGet(name, hash, out result, depth + 1)
                : import.ScriptTryGet(name, out result);
            if (found || result == _tooDeep) return found;
        }
        result = null;
        return false;
    }

    /// <summary>Looks a name up in scopes that may import each other: each is asked once.</summary>
    private bool TryGetOnce(string name, int hash, out object? result)
    {
        var asked = new HashSet<IScriptInspectable>(ReferenceEqualityComparer.Instance);
        var open = new Stack<IScriptInspectable>([this]);
        while (open.TryPop(out IScriptInspectable? next))
        {
            if (!asked.Add(next)) continue;
            var scope = next as Context;
            if (scope is not null ? scope._data.TryGetValue(name, hash, out result) : next.ScriptTryGet(name, out result))
            {
                if (result == _undefined) continue;
                if (scope != this && result is ScriptGetter getter) result = getter.Get();
                return true;
            }
            for (int i = (scope?._imports.Length ?? 0) - 1; i >= 0; i--) open.Push(scope!._imports[i]);
        }
        result = null;
        return false;
    }

    /// <summary>A value that is computed when it is read.</summary>
    public class ScriptGetter(Func<object?> get) : IGettable<IScriptInspectable?>
    {
        public object? Get() => get();

        IScriptInspectable? IGettable<IScriptInspectable?>.Get() => Get().AsScriptInspectable();
    }

    /// <summary>Shows a table of named values without the keywords that script dictionaries answer.</summary>
    public class DictionaryWrapper(IReadOnlyDictionary<string, object?> dictionary) : IScriptInspectable
    {
        public bool ScriptTryGet(object? key, out object? result) => dictionary.TryGetNamed(key, out result);
    }
}

/// <summary>The event scope that stands for every scope.</summary>
public sealed class GlobalScope : IEventScope
{
    public static readonly GlobalScope Instance = new();

    private GlobalScope()
    {
    }
}
