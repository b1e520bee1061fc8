using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;

namespace Lyrra.Workshop.Stories;

/// <summary>
/// Completes the definitions of a story: their names and ids, and the tables in which they are found by id. Mistakes that would show only
/// in a player's hands are found here.
/// </summary>
internal sealed class Definitions
{
    /// <summary>The functions that draw at each call.</summary>
    private static readonly string[] _draws =
        ["chance", "choose", "choose_n", "irange", "range", "roll", "shuffle", "some", "weights"];

    private static readonly string[] _touches = ["ux_pressed", "ux_tapped", "ux_touched"];

    /// <summary>The members that owners of values answer themselves. A value of such a name is never read.</summary>
    private static readonly (Type Owner, ScriptMembers Members)[] _ownMembers =
    [
        (typeof(ProtoSimulation), ScriptedSim.Stored.Script), (typeof(ProtoScriptedObject), ScriptedObject.Stored.Script),
        (typeof(ProtoUXSimulation), GameUX.UXSim.SimMembers), (typeof(ProtoDialog), UXDialog.DialogMembers), (typeof(ProtoUX), ScriptableUXObject.BodyMembers),
    ];

    private readonly GameProtoData _data;
    private readonly ILookup<object, Place> _places;
    private readonly HashSet<object> _named = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<Type, (string Member, object? Default)[]> _defaults = [];
    private readonly List<string> _mistakes = [];

    private Definitions(GameProtoData data)
    {
        _data = data;
        _places = Place.AllOf(data).ToLookup(place => place.Value, (IEqualityComparer<object>)ReferenceEqualityComparer.Instance);
    }

    /// <param name="texts">The texts in the story's script, by their keys.</param>
    /// <returns>The mistakes, each with its place.</returns>
    public static IReadOnlyList<string> Complete(GameProtoData data, IReadOnlyDictionary<string, string>? texts = null)
    {
        var definitions = new Definitions(data);
        definitions.GiveNames();
        definitions.GiveIDs();
        definitions.MakeValuesInTime();
        definitions.CheckGraphs();
        definitions.CheckRules();
        definitions.CheckValues();
        definitions.CheckContents();
        if (texts is not null) definitions.CheckArguments(texts);
        definitions.CheckModels();
        foreach ((Place place, string mistake) in EffectChecks.FindMistakes([.. definitions._places.Select(static places => places.First())]))
            definitions.Report(place, mistake);
        return definitions._mistakes;
    }

    /// <summary>Whether scripts that ask an object of the definition for the name get something else than a value.</summary>
    internal static bool IsOwnMember(object? definition, string name) =>
        _ownMembers.FirstOrDefault(one => one.Owner.IsInstanceOfType(definition)).Members?.Has(name) == true || ValueCollection.CollectionMembers.Has(name);

    private IEnumerable<(T Value, Place Place)> All<T>() =>
        _places.Where(places => places.Key is T and not ValueType).Select(places => ((T)places.Key, places.First()));

    private void Report(Place place, string mistake) => _mistakes.Add($"{place}: {mistake}");

    /// <summary>A definition without a name has that of its key, and a block of effects without a key that of its member.</summary>
    private void GiveNames()
    {
        foreach ((ProtoBase proto, Place place) in All<ProtoBase>())
        {
            if (!string.IsNullOrEmpty(Place.NameOf(proto)))
            {
                _named.Add(proto);
                continue;
            }
            string[] keys = [.. _places[proto].Where(one => one.Step.Kind == StepKind.Key).Select(one => one.Step.Text).Distinct()];
            if (keys.Length == 1) proto.Deserialize(proto.VERSION, "Name", keys[0]);
            else if (keys.Length == 0 && proto is ProtoEffect block && place.Step.Kind == StepKind.Member) block.Name = place.Step.Text.Scriptify();
            else if (keys.Length > 1) Report(place, $"needs a name, since it has several keys: {keys.Join(", ")}");
        }

        foreach ((ProtoEffect block, Place place) in All<ProtoEffect>())
        {
            if (string.IsNullOrEmpty(block.Name)) Report(place, "an effect block needs a name");
            else if (block.Name == Context.THIS) Report(place, $"an effect block can't have the name '{Context.THIS}'");
        }
    }

    private void GiveIDs()
    {
        Dictionary<int, IProtoIdentifiable> protos = _data.ProtosByID = [];
        foreach ((IProtoIdentifiable proto, Place place) in All<IProtoIdentifiable>())
        {
            int id = IDOf(proto);
            if (id is 0 or ProtoIDResolver.InvalidProtoID) Report(place, $"needs a name or a ProtoID, its id is {id}");
            else if (!protos.TryAdd(id, proto)) Report(place, $"has the same id as {_places[protos[id]].First()}: {id}");
        }
        _data.LogicGraphsByID = protos.Where(entry => entry.Value is ProtoLogicGraph)
            .ToDictionary(entry => entry.Key, entry => (ProtoLogicGraph)entry.Value);
    }

    /// <summary>
    /// Gives an id by the rule that <see cref="Story"/> tells. 0 when neither a name nor a place tells the definition from others for good.
    /// </summary>
    private int IDOf(IProtoIdentifiable proto)
    {
        if (proto.ProtoID != 0) return proto.ProtoID;

        // Nodes have their names within a graph.
        if (proto is not ProtoLogicNode && _named.Contains(proto)) return proto.ProtoID = Story.ID(Place.NameOf(proto)!);

        Place[] places = [.. _places[proto]];
        Place[] free = [.. places.Where(place => place.Step.Kind == StepKind.Key && OwnerOf(place) is null)];
        if (free.Length == 1) return proto.ProtoID = Story.ID(free[0].Step.Text);
        if (places.Length != 1 || OwnerOf(places[0]) is not { } owner) return 0;

        Place[] way = [.. places[0].Upwards.TakeWhile(place => place.Value != owner).Reverse()];
        bool isSteady = way.All(place => place.Step.Kind != StepKind.Position && _places[place.Value].Count() == 1);
        return isSteady ? proto.ProtoID = Story.ID($"{IDOf(owner)}.{way.Select(place => place.Step.Text).Join(".")}") : 0;
    }

    /// <summary>The definition with an id inside which the place is.</summary>
    private static IProtoIdentifiable? OwnerOf(Place place) =>
        place.Upwards.Skip(1).Select(above => above.Value).OfType<IProtoIdentifiable>().FirstOrDefault();

    /// <summary>
    /// Values are made when they are first read, and after a load once more. Some can't wait for that, or a story would go on in another way
    /// after a load: those that draw have their turn, those with effects listen to others, and those with moving bounds are cut by them.
    /// </summary>
    private void MakeValuesInTime()
    {
        // A calculated value draws its random numbers whenever it is read, and so does a value that reads it.
        HashSet<string> drawing = ["rand"];
        ProtoNamed[] calculated = [.. All<ProtoNamed>().Select(one => one.Value).Where(one => one is ProtoFunc || IsCalculated(one))];
        int known;
        do
        {
            known = drawing.Count;
            foreach (ProtoNamed proto in calculated)
            {
                if (proto.Name is { } name && !drawing.Contains(name) && Draws(proto, drawing)) drawing.Add(name);
            }
        }
        while (drawing.Count > known);

        // Values that draw keep their result. All others follow what they are made of, as if they named it in DependsOn.
        HashSet<string?> values = [.. All<IProtoValue>().Select(static one => Place.NameOf(one.Value))];
        foreach ((ProtoStoredOrCalculatedValue proto, _) in All<ProtoStoredOrCalculatedValue>())
        {
            if (proto is { Exp: { } exp, DependsOn: null, DynamicDependencies: null } && ReadsOthers(exp, values) && !Draws(exp, drawing)) proto.Cached = false;
        }

        foreach ((IProtoValue proto, Place place) in All<IProtoValue>())
        {
            // No save holds those of a definition itself, nor those of a call.
            if (place.Upwards.Skip(1).Any(one => one.Value is ProtoFunc || one.Step.Text == nameof(ProtoUX.ProtoValues))) continue;
            Dictionary<string, object?> members = Place.PartsOf(proto).ToDictionary(part => part.Step.Text, part => part.Part);
            bool draws = Draws(members.GetValueOrDefault("Value"), drawing) || Draws(members.GetValueOrDefault("BaseAttrib"), drawing);
            bool isMoved = IsCalculated(members.GetValueOrDefault("MinChild")) || IsCalculated(members.GetValueOrDefault("MaxChild"));
            bool listens = members.ContainsKey("OnChange") && (proto is not ProtoStoredOrCalculatedValue || IsCalculated(proto));
            if (!draws && !isMoved && !listens) continue;

            // A value makes its parts, such as its bounds.
            foreach (object holder in place.Upwards.Select(one => one.Value).TakeWhile(one => one is ProtoValue or ProtoTagsValue))
            {
                if (holder is ProtoValue value) value.LazyDefault = false;
                else ((ProtoTagsValue)holder).LazyDefault = false;
            }
        }
    }

    private static bool IsCalculated(object? proto) =>
        proto is ProtoStoredOrCalculatedValue value && (value.Exp ?? value.DependsOn ?? value.DynamicDependencies) is not null;

    private static bool Draws(object? part, HashSet<string> drawing) => part is not null && Place.AllOf(part).Exists(place =>
        place.Value is PropertyExpression { Key: LiteralExpression { Value: string name } }
        && (drawing.Contains(name) || place.Step.Text == "_func" && _draws.Contains(name)));

    /// <summary>
    /// Whether an expression reads more than the scope that every script has. That one stays the same, unless a value has the name.
    /// </summary>
    private static bool ReadsOthers(Expression expression, HashSet<string?> values) => Place.AllOf(expression).Exists(place =>
        place.Value is PropertyExpression { Root: null, Key: LiteralExpression { Value: string name } }
        && (values.Contains(name) || place.Step.Text != "_func" && !ScriptFunctions.Context.TryGet(name, out _)));

    private void CheckGraphs()
    {
        foreach ((ProtoLogicNode node, Place place) in All<ProtoLogicNode>())
        {
            node.ElementId ??= Story.ID(node.Name ?? "");
            if (node.ElementId is 0 or -1) Report(place, $"needs a name or an ElementId, its id is {node.ElementId}");
            if (GraphOf(place).Nodes!.Find(other => other.ElementId == node.ElementId) is { } first && first != node)
                Report(place, $"has the same ElementId as {first.Name}: {node.ElementId}");
            if (node.NestedGraphID is { } id && !_data.LogicGraphsByID!.ContainsKey(id)) Report(place, $"no graph has the id {id}");
        }

        foreach ((ProtoLogicGraph.Connection connection, Place place) in All<ProtoLogicGraph.Connection>())
        {
            ProtoLogicGraph graph = GraphOf(place);
            if (graph.Nodes?.Find(node => node.ElementId == connection.NodeID) is { } next)
            {
                // A graph is entered by its first input where it doesn't know the name.
                if (next.NestedGraphID is null && !place.Step.Text.StartsWith("ref_") && next.Inputs?.ContainsKey(connection.EffectName ?? "") != true)
                    Report(place, $"leads to {next.Name}, which has no input '{connection.EffectName}'. There are: {next.Inputs?.Keys.Join(", ")}");
                continue;
            }
            if (place.Step.Text.StartsWith("ref_") || graph.Outputs?.ContainsKey(connection.EffectName ?? "") != true)
                Report(place, $"leads to '{connection.EffectName}', but neither to a node nor to an output of its graph");
        }

        foreach ((ProtoLogicGraph graph, Place place) in All<ProtoLogicGraph>())
        {
            if (graph.InputConnections is not { Count: > 0 }) Report(place, "has no InputConnections, so that nothing can enter it");
            else if (graph.InputConnections.Values.Select(input => FindItself(graph, input)).FirstOrDefault(static node => node is not null) is { } node)
                Report(place, $"begins with itself, in the node {node.Name}");
        }
    }

    /// <summary>The node in which the graph comes to itself, when it is entered here, before anything else happens.</summary>
    private ProtoLogicNode? FindItself(ProtoLogicGraph graph, ProtoLogicGraph.Connection input)
    {
        var entered = new HashSet<ProtoLogicGraph>();
        for (ProtoLogicGraph? inner = graph; inner is not null && entered.Add(inner);)
        {
            ProtoLogicNode? node = inner.Nodes?.Find(node => node.ElementId == input.NodeID);
            if (node?.NestedGraphID is not { } id || !_data.LogicGraphsByID!.TryGetValue(id, out inner)) return null;
            if (inner.InputConnections is not { Count: > 0 } inputs) return null;
            if (inner == graph) return node;
            input = inputs.GetValueOrDefault(input.EffectName ?? "") ?? inputs.Values.First();
        }
        return null;
    }

    private static ProtoLogicGraph GraphOf(Place place) => place.Upwards.Select(one => one.Value).OfType<ProtoLogicGraph>().First();

    private void CheckRules()
    {
        foreach ((Cost cost, Place place) in All<Cost>())
        {
            if (cost.Resource is not null && cost.Amount is null && cost.Ref is null) Report(place, "names a Resource, but no Amount");
        }
        foreach ((ProtoKarmaSystem system, Place place) in All<ProtoKarmaSystem>())
        {
            if (system.ShouldReset is not null) Report(place, "ShouldReset can't be called: let the effects clear the weights");
            if (system.Functions is not null) Report(place, "Functions can't be called: give the effects NamedEffects");
        }
    }

    /// <summary>Such a story plays, but not as its author expects.</summary>
    private void CheckModels()
    {
        foreach ((ProtoModel model, Place place) in All<ProtoModel>())
        {
            if (model.Pool && (model.Animations ?? model.Attachments ?? (object?)model.ColorSets) is not null)
                Stage.Log.Warning($"{place}: a body that comes from the pool again has no Animations, Attachments and ColorSets of its own");
        }
        foreach ((ProtoUX proto, Place place) in All<ProtoUX>())
        {
            if (proto is not ProtoUXSimulation && proto.Params?.ContainsKey("manage_tasks") != true
                && proto.EventHandlers?.EventHandlers?.Keys.Intersect(_touches).Any() == true)
            {
                Stage.Log.Warning($"{place}: while the story waits, a finger on it does nothing, unless it has the parameter manage_tasks");
            }
        }
    }

    private void CheckValues()
    {
        foreach (IGrouping<object, Place> places in _places)
        {
            List<(Step Step, object? Part)> parts = Place.PartsOf(places.Key);
            if (!CanStore(places.Key))
            {
                // Of what lies inside each other, the innermost is at fault.
                if (!parts.TrueForAll(part => CanStore(part.Part))) continue;
                string advice = places.Key is StoredObject ? ": src/registrations/SerializableTypes.cs has to list it" : "";
                Report(places.First(), $"{places.Key.GetTypeDeclarationName(true)} can't be stored{advice}");
            }
            else if (places.Key is ICVSerializable)
            {
                foreach ((string member, object? standard) in DefaultsOf(places.Key.GetType()))
                {
                    if (!parts.Exists(part => part.Step.Text == member))
                        Report(places.First(), $"{member} can't be zero: it would be read as {standard}");
                }
            }
        }
    }

    private void CheckContents()
    {
        foreach ((ProtoStoredOrCalculatedValue proto, Place place) in All<ProtoStoredOrCalculatedValue>())
        {
            if (proto is ProtoVarValue { Value: null, Exp: null }) Report(place, "needs a Value to begin with, such as (Term)\"\", or an Exp");
            if (proto.Value is LiteralExpression { Value: { } content } && !CanHold(proto, content))
                Report(place, $"a {proto.GetType().Name} can't begin with {Notation.LiteralText(content)}");
        }

        foreach ((ProtoValueCollection values, Place place) in All<ProtoValueCollection>())
        {
            object? owner = place.Step.Text == nameof(ProtoSimulation.Values) ? place.Holder?.Value : null;
            foreach (string name in values.Values?.Keys.Where(name => IsOwnMember(owner, name)) ?? [])
                Report(place, $"no value can have the name '{name}': scripts get something else by it");
        }
    }

    internal static bool CanHold(IProtoValue? proto, object content) =>
        proto is not ProtoStoredOrCalculatedValue value || TypeOf(value) is not { } type || ScriptConvert.TryConvert(content, type, out _);

    /// <summary>The type that the definition stores; null for one that takes anything.</summary>
    private static Type? TypeOf(ProtoStoredOrCalculatedValue proto)
    {
        Type? type = proto.GetType();
        while (type is not null && !(type.IsGenericType && type.GetGenericTypeDefinition() == typeof(ProtoValue<,>))) type = type.BaseType;
        return type?.GenericTypeArguments[0];
    }

    /// <summary>Texts with arguments that nothing gives them.</summary>
    private void CheckArguments(IReadOnlyDictionary<string, string> texts)
    {
        var mistakes = new SortedSet<string>(StringComparer.Ordinal);
        foreach ((LocalizedStringExpression text, _) in All<LocalizedStringExpression>())
        {
            Dictionary<string, object?> parts = Place.PartsOf(text).ToDictionary(static part => part.Step.Text, static part => part.Part);
            if (parts.GetValueOrDefault("_id") is not string key || !texts.TryGetValue(key, out string? english)) continue;
            if (parts.GetValueOrDefault("_args") is Expression[] { Length: > 0 }) continue;
            Dictionary<string, Expression> named = parts.GetValueOrDefault("_namedArgs") as Dictionary<string, Expression> ?? [];
            string[] given = [.. named.Keys, .. _data.SharedICUVariables?.Keys ?? Enumerable.Empty<string>()];
            foreach (string name in TextTables.ArgumentsOf(english).Except(given))
                mistakes.Add($"{key}: the text has the argument '{name}', which it isn't given");
            mistakes.UnionWith(TextTables.QuotedIn(english, given).Select(mistake => $"{key}: {mistake}"));
        }
        _mistakes.AddRange(mistakes);
    }

    private static bool CanStore(object? value) => CVSerializer.CanSerialize(value, SerializableTypes.Instance);

    /// <summary>The members that aren't zero in a new object. A zero isn't written, so that they would keep what they begin with.</summary>
    private (string Member, object? Default)[] DefaultsOf(Type type)
    {
        if (_defaults.TryGetValue(type, out (string Member, object? Default)[]? known)) return known;
        object? blank = SerializableTypes.Instance.CreateInstance(type);
        return _defaults[type] = [.. Place.PartsOf(blank).Select(part => (part.Step.Text, part.Part))];
    }
}
