/*
 * Holds an editor panel element as data: expressions, property tables and child steps. Its table
 * of stored members pairs each field with a name, starting from the entries of ProtoNamed, and
 * Members hands that table to the base class. The expressions are kept unevaluated here.
 */
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra.Editor;

/// <summary>
/// An element of the panels of a story editor. Stories carry them for that editor. Here they are data, and do nothing where they stand
/// among the steps of a script.
/// </summary>
public abstract class ProtoVisualElement : ProtoNamed, IProtoVisualElement, IExecutable
{
    public Dictionary<string, Expression>? Attributes;
    public List<IExecutable>? Children;
    public string? Class;
    protected Dictionary<string, Expression>? ElementProperties;
    public Expression? Enabled;
    public Expression? ExcludeIf;
    public Expression? IncludeIf;
    protected Dictionary<string, Expression>? LabelProperties;
    protected Dictionary<string, Expression>? LabelStyleProperties;
    protected string? NodeName;
    protected Dictionary<string, Expression>? StyleProperties;

    /// <summary>
    /// Each entry returns a reference to the field itself, so one entry serves both reading and
    /// writing. That works for fields, not for properties, and a field without an entry is missing
    /// from the table.
    /// </summary>
    public static new readonly StoredMembers<ProtoVisualElement> Stored = new(ProtoNamed.Stored)
    {
        { "Attributes", element => ref element.Attributes },
        { "Children", element => ref element.Children },
        { "Class", element => ref element.Class },
        { "ElementProperties", element => ref element.ElementProperties },
        { "Enabled", element => ref element.Enabled },
        { "ExcludeIf", element => ref element.ExcludeIf },
        { "IncludeIf", element => ref element.IncludeIf },
        { "LabelProperties", element => ref element.LabelProperties },
        { "LabelStyleProperties", element => ref element.LabelStyleProperties },
        { "NodeName", element => ref element.NodeName },
        { "StyleProperties", element => ref element.StyleProperties },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>
    /// Empty on purpose: the element can stand in a list of steps, and its Children don't run with
    /// it.
    /// </summary>
    void IExecutable.Execute(IScriptInspectable? context, Dictionary<string, object?>? parameters)
    {
    }
}

public interface IProtoVisualElement;
