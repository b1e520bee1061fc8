using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using System.Text.Json;

namespace Stage.Content;

/// <summary>Reads descriptions of objects, and references to them.</summary>
internal sealed partial class ValueReader
{
    /// <summary>The templates that objects are made from.</summary>
    public Dictionary<AssetReference, FileLocation> Templates { get; } = [];

    private Value ReadObject(JsonElement json, FileLocation location)
    {
        string name = Text(json, "name") ?? Text(json, "id") ?? location.RootName ?? Text(json, "use") ?? "?";
        location = location.Object(name);
        var plan = (ObjectPlan)ReadRecord(typeof(ObjectPlan), json, location).Get(Links.None)!;
        plan.Location = location;
        if (plan.Use is { } template) Templates.TryAdd(new AssetReference(template, typeof(SceneObject)), location);
        return Value.Ready(plan);
    }

    /// <summary>Reads components by the names of their classes; a second one of the same class is "Type 2".</summary>
    private Value ReadComponents(JsonElement json, FileLocation location)
    {
        var plans = new List<ComponentPlan>();
        foreach (JsonProperty property in json.EnumerateObject())
        {
            FileLocation at = location.Owner.Field(property.Name);
            string[] words = property.Name.Split(' ');
            int number = words.Length == 2 && int.TryParse(words[1], out int given) ? given : words.Length;
            if (types.Find(words[0], typeof(Component)) is not { IsAbstract: false } type || number is < 1 or > ComponentPlan.MostOfOneType)
                Problems.Add(at, "there is no such component");
            else
                plans.Add(new ComponentPlan(type, number, ReadFields(property.Value, type, at)));
        }

        return Value.Ready(plans.ToArray());
    }

    /// <summary>"#id", "#id:Type", "#" and "#:Type" stand for objects of this file and their components, all else for assets.</summary>
    private Value ReadReference(string text, Type type, FileLocation location)
    {
        if (text.Length == 0) return Value.Ready(null);
        if (text[0] == '#')
        {
            (string id, Type part) = SplitLocal(text);
            if (part == typeof(SceneObject) && typeof(Component).IsAssignableFrom(type)) part = type;
            if (!type.IsAssignableFrom(part)) throw new FormatException($"a {part.Name} isn't one");
            return Value.Later(links => links.Find(id, part, location));
        }

        var reference = new AssetReference(text, typeof(Component).IsAssignableFrom(type) ? typeof(SceneObject) : type);
        References.TryAdd(reference, location);
        return Value.Later(links => links.Find(reference, type, location));
    }

    private (string Id, Type Part) SplitLocal(string text)
    {
        int colon = text.IndexOf(':');
        if (colon < 0) return (text[1..], typeof(SceneObject));
        string name = text[(colon + 1)..];
        return (text[1..colon], types.Find(name, typeof(Component)) ?? throw new FormatException($"there is no component '{name}'"));
    }

    private Value ReadEvent(Type type, JsonElement json, FileLocation location)
    {
        (List<Value> listeners, bool areReady) = ReadItems(typeof(AuthoredListener), json, location);
        return Value.Made(areReady, links =>
        {
            var made = (SceneEventBase)Activator.CreateInstance(type)!;
            made.Authored.AddRange(listeners.Select(listener => (AuthoredListener)listener.Get(links)!));
            return made;
        });
    }

    private Value ReadListener(JsonElement json, FileLocation location)
    {
        bool hasArgument = json.TryGetProperty("argument", out _);
        Type? parameter = FindParameter(Text(json, "target") ?? "", Text(json, "method") ?? "");
        if (hasArgument && parameter is null) throw new FormatException("the method takes no argument");
        FieldValues fields = ReadFields(json, typeof(AuthoredListener), location, parameter);
        return Value.Made(fields.AreReady, links =>
        {
            var listener = new AuthoredListener { HasArgument = hasArgument };
            fields.Set(listener, links);
            return listener;
        });
    }

    /// <summary>The type of the method's argument, if it has one; an error where the target has no such method.</summary>
    private Type? FindParameter(string target, string method)
    {
        Type type = (target is ['#', ..] ? SplitLocal(target).Part : typeOfAsset(target))
            ?? throw new FormatException($"there is no target '{target}'");
        MethodInfo[] ways = Messages.Find(type, method);
        if (ways.Length == 0) throw new FormatException($"{type.Name} has no method '{method}' with one argument or none");
        return ways.Select(way => way.GetParameters()).FirstOrDefault(parameters => parameters.Length == 1)?[0].ParameterType;
    }

    private static string? Text(JsonElement json, string property) =>
        json.ValueKind == JsonValueKind.Object && json.TryGetProperty(property, out JsonElement text) ? text.GetString() : null;
}
