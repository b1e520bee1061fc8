using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>The setup state of a dialog that a script opens. Scripts read the parameters as members.</summary>
public class ScriptSetupState : SetupStateBase, IScriptInspectable
{
    private static readonly ScriptMembers<ScriptSetupState> _members = new ScriptMembers<ScriptSetupState>()
        .Value("callbacks", state => state.Callbacks)
        .Value("cleaned_up", state => state.CleanedUp)
        .Value("cleaned_up_action", state => state.CleanedUpAction)
        .Value("context", state => state.Context)
        .Value("params", state => state.Params)
        .Value("proto", state => state.Proto);

    /// <summary>The scope of the script, in which the callbacks run.</summary>
    public IScriptInspectable? Context { get; set; }

    public Dictionary<string, object?>? Params { get; set; }

    public Dictionary<string, ProtoEffect>? Callbacks { get; set; }

    public Action? CleanedUpAction { get; set; }

    /// <summary>The definition, where content defines the dialog.</summary>
    public ProtoDialog? Proto { get; set; }

    /// <exception cref="InvalidCastException">The parameter is of another kind.</exception>
    public T? Param<T>(string name, T? fallback = default) =>
        Params is not null && Params.TryGetValue(name, out object? value) ? ScriptConvert.Convert<T>(value) : fallback;

    public bool HasParam(string name) => Params?.ContainsKey(name) == true;

    public bool HasCallback(string name) => Callbacks?.ContainsKey(name) == true;

    /// <summary>A missing parameter leaves the value as it is.</summary>
    public void Set<T>(ref T? value, string name) => value = Param(name, value);

    /// <summary>Null for a missing one.</summary>
    public Action? Callback(string name) => Find(name) is { } effect ? () => effect.Queue(Context) : null;

    /// <param name="a1">The name under which the effects know the first argument, and so on.</param>
    public Action<A>? Callback<A>(string name, string a1) =>
        Find(name) is { } effect ? first => effect.Queue(Context, a1, first) : null;

    public Action<A, B>? Callback<A, B>(string name, string a1, string a2) =>
        Find(name) is { } effect ? (first, second) => effect.Queue(Context, a1, first, a2, second) : null;

    public Action<A, B, C>? Callback<A, B, C>(string name, string a1, string a2, string a3) =>
        Find(name) is { } effect ? (first, second, third) => effect.Queue(Context, a1, first, a2, second, a3, third) : null;

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || Params.TryGetNamed(key, out result);

    private ProtoEffect? Find(string name) => Callbacks?.GetValueOrDefault(name);
}
