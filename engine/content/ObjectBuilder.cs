using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace Stage.Content;

/// <summary>
/// Makes the objects of a file, outside of every scene: first all that there is, then the values of their fields, which may refer to
/// any of it.
/// </summary>
internal sealed class ObjectBuilder(Links links)
{
    private readonly List<(Component Component, FieldValues Fields)> _unfilled = [];

    public SceneObject Add(ObjectPlan plan, SceneObject? parent = null)
    {
        SceneObject made = Begin(plan, parent);
        AddChildren(plan, made);
        return made;
    }

    /// <summary>The object with its components, without the children that the file gives it.</summary>
    public SceneObject Begin(ObjectPlan plan, SceneObject? parent = null)
    {
        if (links.FindTemplate(plan.Use) is { } template)
        {
            if (Level(parent) + Height(template) <= Transform.DeepestLevel) return BeginFrom(template, plan, parent);
            Problems.Add(plan.Location, $"'{plan.Use}' can't be used this far down: {Transform.DeepestLevel} levels are the most");
        }

        bool isRectangle = plan.Rect is not null || plan.Transform is null && parent?.Transform is RectTransform;
        SceneObject made = SceneObject.CreateTemplate(plan.Name ?? plan.Id ?? "", isRectangle, parent);
        if (parent is not null) made.Layer = parent.Layer;
        Change(made, plan, isNew: true);
        return made;
    }

    public void AddChildren(ObjectPlan plan, SceneObject parent)
    {
        foreach (ObjectPlan child in plan.Children) Add(child, parent);
    }

    /// <summary>Sets the components' values, once everything is there that they refer to.</summary>
    public void Fill()
    {
        foreach ((Component component, FieldValues fields) in _unfilled) fields.Set(component, links);
    }

    private SceneObject BeginFrom(SceneObject template, ObjectPlan plan, SceneObject? parent)
    {
        SceneObject made = Copier.CopyTree(template);
        if (parent is not null) made.Transform.SetParent(parent.Transform, keepWorld: false);
        Change(made, plan, isNew: false);
        var parts = new Dictionary<string, SceneObject>(TemplateParts.InCopy(template, made));
        foreach ((string id, SceneObject part) in parts)
        {
            if (parent is null) links.Objects.TryAdd(id, part);
            else if (plan.Id is not null) links.Objects.TryAdd($"{plan.Id}/{id}", part);
        }

        foreach ((string id, ObjectPlan inner) in plan.With)
        {
            if (!parts.TryGetValue(id, out SceneObject? part))
            {
                Problems.Add(inner.Location, $"'{plan.Use}' has no object '{id}'");
                continue;
            }

            Change(part, inner, isNew: false);
            AddChildren(inner, part);
        }

        return made;
    }

    private void Change(SceneObject target, ObjectPlan plan, bool isNew)
    {
        if (plan.Id is { } id && !links.Objects.TryAdd(id, target)) Problems.Add(plan.Location, $"there is another '#{id}' in this file");
        if (plan.Name is { } name) target.Name = name;
        if (plan.Tag is { } tag) target.Tag = tag;
        if (plan.Active is { } active) target.SetActive(active);
        if (plan.Layer is { } layer)
        {
            Move(target, target.Layer, Layers.Number(layer));
            if (Layers.Number(layer) < 0) Problems.Add(plan.Location.Field("layer"), $"there is no layer '{layer}'");
        }

        foreach (ComponentPlan component in plan.Components) _unfilled.Add((Get(target, component), component.Fields));
        plan.Transform?.Apply(target.Transform);
        if (plan.Rect is not { } rect) return;
        if (target.Add(typeof(RectTransform)) is RectTransform rectangle) rect.Apply(rectangle, isNew);
    }

    /// <summary>What a template holds on other layers stays there.</summary>
    private static void Move(SceneObject target, int from, int to)
    {
        if (target.Layer == from) target.Layer = to;
        foreach (Transform child in target.Transform.Children) Move(child.SceneObject, from, to);
    }

    /// <summary>
    /// Finds the component that a file means, or adds it. It may be there already: because another one requires it, or from the template.
    /// </summary>
    private static Component Get(SceneObject target, ComponentPlan plan)
    {
        int left = plan.Number;
        foreach (Component component in target.Components)
        {
            if (component.GetType() == plan.Type && --left == 0) return component;
        }

        while (--left > 0) target.Add(plan.Type);
        return target.Add(plan.Type);
    }

    private static int Level(SceneObject? at)
    {
        int level = 0;
        for (Transform? above = at?.Transform; above is not null; above = above.Parent) level++;
        return level;
    }

    private static int Height(SceneObject top)
    {
        int below = 0;
        foreach (Transform child in top.Transform.Children) below = Math.Max(below, Height(child.SceneObject));
        return below + 1;
    }
}

/// <summary>The objects of loaded templates by the ids that their files give them.</summary>
internal static class TemplateParts
{
    private static readonly ConditionalWeakTable<SceneObject, Dictionary<string, SceneObject>> _parts = [];

    public static void Set(SceneObject template, Dictionary<string, SceneObject> parts) => _parts.AddOrUpdate(template, parts);

    /// <summary>The parts of a copy by the ids of its template. Parts that went since have none.</summary>
    public static IEnumerable<KeyValuePair<string, SceneObject>> InCopy(SceneObject template, SceneObject copy)
    {
        if (!_parts.TryGetValue(template, out Dictionary<string, SceneObject>? parts)) yield break;
        foreach ((string id, SceneObject part) in parts)
        {
            if (part.IsAlive && Copier.Counterpart(part, template, copy) is { } counterpart) yield return new(id, counterpart);
        }
    }
}
