using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>What a script opens a dialog with. Scripts read the parameters as members.</summary>
public class ScriptSetupState : SetupStateBase, IScriptInspectable
{
    /// <summary>The scope of the script, in which the callbacks run.</summary>
    public IScriptInspectable? Context { get; set; }

    public Dictionary<string, object?>? Params { get; set; }

    public Dictionary<string, ProtoEffect>? Callbacks { get; set; }

    public Action? CleanedUpAction { get; set; }

    /// <summary>The definition, where content defines the dialog.</summary>
    public ProtoDialog? Proto { get; set; }

    public T? Param<T>(string name_, T? default_ = default) => throw new NotImplementedException("ScriptSetupState.Param is missing");

    public bool HasParam(string name_) => Params?.ContainsKey(name_) == true;

    public bool HasCallback(string name_) => Callbacks?.ContainsKey(name_) == true;

    /// <summary>A missing parameter leaves the value as it is.</summary>
    public void Set<T>(ref T? value_, string name_) => value_ = Param(name_, value_);

    /// <summary>Null for a missing one.</summary>
    public Action? Callback(string name_) => throw new NotImplementedException("ScriptSetupState.Callback is missing");

    /// <param name="a1_">The name under which the effects know the first argument, and so on.</param>
    public Action<A>? Callback<A>(string name_, string a1_) => throw new NotImplementedException("ScriptSetupState.Callback is missing");

    public Action<A, B>? Callback<A, B>(string name_, string a1_, string a2_) =>
        throw new NotImplementedException("ScriptSetupState.Callback is missing");

    public Action<A, B, C>? Callback<A, B, C>(string name_, string a1_, string a2_, string a3_) =>
        throw new NotImplementedException("ScriptSetupState.Callback is missing");

    public virtual bool ScriptTryGet(object? key_, out object? result_) =>
        throw new NotImplementedException("ScriptSetupState.ScriptTryGet is missing");
}
