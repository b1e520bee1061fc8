using System;
using System.Collections.Generic;

namespace Stage.Content;

/// <summary>
/// An object as a file describes it. Everything that the file leaves out stays as it is in the template that the object is made from.
/// </summary>
[Authored]
internal sealed class ObjectPlan
{
    /// <summary>How this file refers to it, and how files that use this one change it.</summary>
    public string? Id;

    public string? Name;
    public string? Tag;
    public string? Layer;
    public bool? Active;

    /// <summary>The address of a template to make the object from.</summary>
    public string? Use;

    /// <summary>Changes for the inner objects of that template, by id.</summary>
    public Dictionary<string, ObjectPlan> With = [];

    public RectPlacement? Rect;
    public Placement? Transform;

    [Authored]
    public ComponentPlan[] Components = [];

    public List<ObjectPlan> Children = [];

    public FileLocation Location { get; set; } = null!;
}

/// <summary>A component as a file describes it: the first one of its class on the object, or a later one.</summary>
internal sealed record ComponentPlan(Type Type, int Number, FieldValues Fields)
{
    public const int MostOfOneType = 100;
}
