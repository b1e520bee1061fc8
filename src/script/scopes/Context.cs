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
    public object? this[string name_] { get => Get(name_); set => Set(name_, value); }

    /// <summary>A new scope that imports what can be read of the objects, and passes over the others.</summary>
    public static Context Create(params ReadOnlySpan<object?> imports_)
    {
        var context = new Context();
        foreach (object? import in imports_) context.TryImport(import);
        return context;
    }

    public Context Set(string? name_, object? value_)
    {
        if (string.IsNullOrEmpty(name_)) throw new ArgumentNullException(nameof(name_));
        if (name_ == THIS) throw new ArgumentException("context is reserved");
        _data.Set(name_, value_);
        NoteOperator(name_);
        return this;
    }

    /// <summary>Gives all these names the same value.</summary>
    public Context Set(IEnumerable<string?> names_, object? value_)
    {
        foreach (string? name in names_)
        {
            if (!string.IsNullOrEmpty(name)) Set(name, value_);
        }
        return this;
    }

    /// <summary>Names an instance method of the target.</summary>
    public Context SetFunction(
        string name_, object target_, string functionName_, object?[]? defaultArgs_ = null,
        bool evaluateArgs_ = true, bool staticEvaluate_ = true) =>
        Set(name_, ScriptFunction.Create(target_, functionName_, defaultArgs_, evaluateArgs_, staticEvaluate_));

    /// <summary>Names a static method of a class.</summary>
    public Context SetFunction<T>(
        string name_, string methodName_, object?[]? defaultArgs_ = null, bool evaluateArgs_ = true, bool staticEvaluate_ = true) =>
        Set(name_, ScriptFunction.Create<T>(methodName_, defaultArgs_, evaluateArgs_, staticEvaluate_));

    /// <summary>Names any method as C# names it: <c>SetFunction("add", Math.Add)</c>.</summary>
    public Context SetFunction(
        string name_, Delegate delegate_, object?[]? defaultArgs_ = null, bool evaluateArgs_ = true, bool staticEvaluate_ = true) =>
        Set(name_, ScriptFunction.Create(delegate_, defaultArgs_, evaluateArgs_, staticEvaluate_));

    /// <summary>Computes the value anew whenever a scope that imports this one looks it up. This scope itself gives the getter.</summary>
    public Context SetGetter(string name_, Func<object?> getter_) => Set(name_, new ScriptGetter(getter_));

    public object? Get(string name_) =>
        TryGet(name_, out object? result) ? result : throw new InvalidOperationException(name_ + " not found in Context");

    public bool TryGet(string name_, out object? result_) => TryGet(name_, NameTable.HashOf(name_), out result_);

    /// <param name="hash_">Made by <see cref="NameTable.HashOf"/>.</param>
    /// <param name="depth_">How many scopes with several imports have passed the question on.</param>
    internal bool TryGet(string name_, int hash_, out object? result_, int depth_ = 0)
    {
        result_ = this;
        if (hash_ == _hashOfThis && name_ == THIS) return true;

        // A chain of scopes is walked here, and not by each of them. It may be of any length, but also lead back into itself: then the
        // scope that is remembered comes again.
        Context scope = this;
        Context? remembered = null;
        int steps = 0, next = 64;
        bool found = false;
        while (true)
        {
            if (scope._data.TryGetValue(name_, hash_, out result_))
            {
                found = result_ != _undefined;
                if (found && scope == this) return true;
                break;
            }
            if (scope._parent is null)
            {
                found = scope.TryGetImported(name_, hash_, out result_, depth_);
                if (!found && result_ == _tooDeep) return depth_ == 0 && TryGetOnce(name_, hash_, out result_);
                break;
            }
            scope = scope._parent;
            if (scope == remembered) break;
            if (++steps == next) (remembered, next) = (scope, next * 2);
        }
        result_ = !found ? null : result_ is ScriptGetter getter ? getter.Get() : result_;
        return found;
    }

    public bool ScriptTryGet(object? key_, out object? result_)
    {
        result_ = null;
        return key_ is string name && TryGet(name, out result_);
    }

    public Context Import(IScriptInspectable? import_)
    {
        if (import_ is not null) SetImports([.. _imports, import_]);
        return this;
    }

    public Context Import(object? import_)
    {
        TryImport(import_);
        return this;
    }

    /// <summary>A table of named values is seen live. False for an object of which nothing can be read.</summary>
    public bool TryImport(object? import_)
    {
        IScriptInspectable? scope = import_ is IReadOnlyDictionary<string, object?> table
            ? new DictionaryWrapper(table)
            : import_.AsScriptInspectable();
        Import(scope);
        return scope is not null;
    }

    public bool RemoveImport(IScriptInspectable import_)
    {
        int i = Array.IndexOf(_imports, import_);
        if (i >= 0) SetImports([.. _imports[..i], .. _imports[(i + 1)..]]);
        return i >= 0;
    }

    /// <summary>Forgets what was set under the name, and that it was undefined.</summary>
    public Context Clear(string name_)
    {
        _data.Remove(name_);
        NoteOperator(name_);
        return this;
    }

    public Context Clear(bool imports_ = false)
    {
        _data.Clear();
        if (_operatorChanges > 0) _operatorChanges++;
        if (imports_) SetImports([]);
        return this;
    }

    /// <summary>Hides the name, here and in the imports, until it is set or cleared.</summary>
    public Context Undefine(string name_)
    {
        _data.Set(name_, _undefined);
        NoteOperator(name_);
        return this;
    }

    /// <summary>Operators are the functions with a blank in their names, like "infix +".</summary>
    internal static bool IsOperator(string name_) => name_.Contains(' ');

    /// <summary>
    /// The root scope, if no scope on the way to it has ever had an operator of its own: what is found there for one holds until its
    /// count of changes differs. Null where every lookup may end elsewhere.
    /// </summary>
    internal Context? FindOperators(out int changes_)
    {
        Context? scope = this;
        for (int i = 0; i < 64 && scope is not null; i++, scope = scope._parent)
        {
            changes_ = scope._operatorChanges;
            if (changes_ > 0) return scope._imports.Length == 0 ? scope : null;
        }
        changes_ = 0;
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
    public class ScriptGetter(Func<object?> get_) : IGettable<IScriptInspectable?>
    {
        public object? Get() => get_();

        IScriptInspectable? IGettable<IScriptInspectable?>.Get() => Get().AsScriptInspectable();
    }

    /// <summary>Shows a table of named values without the keywords that script dictionaries answer.</summary>
    public class DictionaryWrapper(IReadOnlyDictionary<string, object?> dictionary_) : IScriptInspectable
    {
        public bool ScriptTryGet(object? key_, out object? result_)
        {
            result_ = null;
            return ScriptConvert.TryConvert(key_, out string? name) && name is not null && dictionary_.TryGetValue(name, out result_);
        }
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
