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
    public T? Param<T>(string name_, T? default_ = default) =>
        Params is not null && Params.TryGetValue(name_, out object? value) ? ScriptConvert.Convert<T>(value) : default_;

    public bool HasParam(string name_) => Params?.ContainsKey(name_) == true;

    public bool HasCallback(string name_) => Callbacks?.ContainsKey(name_) == true;

    /// <summary>A missing parameter leaves the value as it is.</summary>
    public void Set<T>(ref T? value_, string name_) => value_ = Param(name_, value_);

    /// <summary>Null for a missing one.</summary>
    public Action? Callback(string name_) => Find(name_) is { } effect ? () => effect.Queue(Context) : null;

    /// <param name="a1_">The name under which the effects know the first argument, and so on.</param>
    public Action<A>? Callback<A>(string name_, string a1_) =>
        Find(name_) is { } effect ? first => effect.Queue(Context, a1_, first) : null;

    public Action<A, B>? Callback<A, B>(string name_, string a1_, string a2_) =>
        Find(name_) is { } effect ? (first, second) => effect.Queue(Context, a1_, first, a2_, second) : null;

    public Action<A, B, C>? Callback<A, B, C>(string name_, string a1_, string a2_, string a3_) =>
        Find(name_) is { } effect ? (first, second, third) => effect.Queue(Context, a1_, first, a2_, second, a3_, third) : null;

    public virtual bool ScriptTryGet(object? key_, out object? result_) =>
        _members.TryGet(this, key_, out result_) || Params.ScriptTryGet(key_, out result_);

    private ProtoEffect? Find(string name) => Callbacks?.GetValueOrDefault(name);
}
