/*
 * Describes what fills the parts of a template, as stored data with a little evaluation on top.
 * ProtoUIBinding is the unit: it works out its value, its parameters and its polling interval from
 * expressions, in the scope that the caller passes. The other classes only hold data: one groups
 * bindings, one pairs a template's address with a single set of bindings, and one pairs it with a
 * list of groups. In PollInterval, null and false give no interval while true gives zero, so
 * callers must keep null and zero apart.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>The content for a part of a template. Only scripts read it.</summary>
[ProtoName("ui_binding")]
public class ProtoUIBinding : ProtoNamed
{
    public bool Active;
    public Expression? DependsOn, Exp;
    public string? Key;
    public Dictionary<string, Expression>? Params;

    /// <summary>True, or how long until the value is read again.</summary>
    public Expression? Poll;

    /// <summary>
    /// True unless the stored data says otherwise, whereas Active starts as false.
    /// </summary>
    public bool ToggleActive = true;
    public string? Type;

    /// <summary>Stands in where <see cref="Exp"/> gives nothing.</summary>
    public object? Value;

    public static new readonly StoredMembers<ProtoUIBinding> Stored = new(ProtoNamed.Stored)
    {
        { "Active", "active", binding => ref binding.Active },
        { "DependsOn", "depends_on", binding => ref binding.DependsOn },
        { "Exp", "exp", binding => ref binding.Exp },
        { "Key", "key", binding => ref binding.Key },
        { "Params", "params", binding => ref binding.Params },
        { "Poll", "poll", binding => ref binding.Poll },
        { "ToggleActive", "toggle_active", binding => ref binding.ToggleActive },
        { "Type", "type", binding => ref binding.Type },
        { "Value", "value", binding => ref binding.Value },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>
    /// False when there are no parameters at all. Only the key is looked up, and nothing is
    /// evaluated.
    /// </summary>
    public bool HasParam(string name) => Params?.ContainsKey(name) == true;

    /// <summary>
    /// The fallback stands in for a missing parameter, not for a result: an expression that is
    /// present but evaluates to null gives null, even if a fallback was passed.
    /// </summary>
    public T? GetEvaluatedParam<T>(string name, IScriptInspectable? context, T? fallback = default) =>
        Params.GetOrDefault(name) is { } param ? param.Evaluate<T>(context) : fallback;

    /// <summary>
    /// Value is converted only if Exp yields no T, so a working expression wins over it. False
    /// means that neither gave a result.
    /// </summary>
    public bool TryGetValue<T>(IScriptInspectable? context, out T? result) =>
        Exp.TryEvaluateAs(context, out result) || ScriptConvert.TryConvert(Value, out result);

    /// <summary>Null where the value isn't read again.</summary>
    public TimeSpan? PollInterval(IScriptInspectable? context) => Poll?.Evaluate(context).UnwrapGettable() switch
    {
        null or false => null,
        true => TimeSpan.Zero,
        var interval => ScriptConvert.Convert<TimeSpan>(interval),
    };
}

/// <summary>
/// One group of bindings with its own cell size. ProtoPrefabBindingList nests these, which makes
/// its content two levels deep.
/// </summary>
[ProtoName("ui_binding_list")]
public class ProtoUIBindingList : ProtoNamed
{
    public FixedPointNumber? CellSize;
    public List<ProtoUIBinding>? Values;

    public static new readonly StoredMembers<ProtoUIBindingList> Stored = new(ProtoNamed.Stored)
    {
        { "CellSize", "cell_size", list => ref list.CellSize },
        { "Values", "values", list => ref list.Values },
    };

    protected override StoredMembers Members => Stored;
}

/// <summary>The content for the parts of a template.</summary>
[ProtoName("prefab_binding")]
public class ProtoPrefabBinding : ProtoNamed
{
    public List<ProtoUIBinding>? BindingList;

    /// <summary>The address of the template.</summary>
    public string? PrefabPath;

    public static new readonly StoredMembers<ProtoPrefabBinding> Stored = new(ProtoNamed.Stored)
    {
        { "BindingList", "binding_list", binding => ref binding.BindingList },
        { "PrefabPath", "prefab_path", binding => ref binding.PrefabPath },
    };

    protected override StoredMembers Members => Stored;
}

/// <summary>The content for each copy of a template.</summary>
[ProtoName("prefab_binding_list")]
public class ProtoPrefabBindingList : ProtoNamed
{
    /// <summary>
    /// Each entry holds the bindings of one copy in its Values, so three copies take three entries.
    /// </summary>
    public List<ProtoUIBindingList>? BindingLists;
    public FixedPointNumber? CellSize;

    /// <summary>The address of the template.</summary>
    public string? PrefabPath;

    public static new readonly StoredMembers<ProtoPrefabBindingList> Stored = new(ProtoNamed.Stored)
    {
        { "BindingLists", "binding_lists", list => ref list.BindingLists },
        { "CellSize", "cell_size", list => ref list.CellSize },
        { "PrefabPath", "prefab_path", list => ref list.PrefabPath },
    };

    protected override StoredMembers Members => Stored;
}
