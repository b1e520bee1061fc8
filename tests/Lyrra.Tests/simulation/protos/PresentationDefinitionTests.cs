/*
 * Checks definitions for presentation: offsets and cameras as transforms, values seen by scripts,
 * needed assets, preload lists and UI bindings. Terms are evaluated against a context in which
 * names such as up, one or hero are set, while names such as missing are left out to test the
 * fallbacks. For assets, Report passes itself to a definition, which calls back with the paths
 * that are then compared in order.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class PresentationDefinitionTests
{
    /// <summary>
    /// One context serves the whole class, and Set changes it in place. Names added by a test
    /// therefore stay for the tests that run later.
    /// </summary>
    private static readonly Context _scope = Context.Create(ScriptFunctions.Context).Set("up", Vector(0, 2, 0)).Set("one", Vector(1, 0, 0));

    private static FVector3 Vector(int x, int y, int z) => new((FixedPointNumber)x, (FixedPointNumber)y, (FixedPointNumber)z);

    private static FTransform Place(FVector3 position, FVector3 scale) => new() { Position = position, Scale = scale };

    [Fact]
    public void An_offset_gives_a_transform()
    {
        // Position is added to Origin: (1,0,0) and (0,2,0) give (1,2,0). The field of view
        // replaces the scale by (60,1,1), so the (2,2,2) is seen just where FOV is unset. An
        // argument takes the place of Origin, which makes (5,7,5), and an argument that is not
        // found falls back to Origin.
        var offset = new ProtoOffset { Origin = Name("one"), Position = Name("up"), Scale = Value(Vector(2, 2, 2)), FOV = Value(60) };
        _scope.Set("offset", offset).Set("five", Vector(5, 5, 5));
        object? Call(params ReadOnlySpan<Term> origin) => ((Expression)Name("offset").Call(origin)).Evaluate(_scope);
        Rows.AreEqual(
            (Place(default, FVector3.One), new ProtoOffset { Position = Name("missing") }.BuildTransform(_scope)),
            (Place(default, Vector(2, 2, 2)), new ProtoOffset { Scale = offset.Scale }.BuildTransform(_scope)),
            (Place(Vector(1, 2, 0), Vector(60, 1, 1)), Call()), (Place(Vector(5, 7, 5), Vector(60, 1, 1)), Call(Name("five"))),
            (Place(Vector(1, 2, 0), Vector(60, 1, 1)), Call(Name("missing"))));

        var errors = new List<string>();
        // Without a context the call fails softly, with a default transform and a message, whereas
        // BuildTransform throws.
        Assert.False(offset.TryInvoke(out object? result, errors));
        Assert.Equal((default(FTransform), "Invalid Context: <null>"), (result, Assert.Single(errors)));
        Assert.Throws<ArgumentNullException>("context_", () => offset.BuildTransform(null));
    }

    [Fact]
    public void A_camera_is_a_transform_with_its_field_of_view_in_the_scale()
    {
        var camera = new ProtoCameraTransform { Position = Vector(1, 2, 3), FOV = (FixedPointNumber)45 };
        // The field of view travels as x of the scale and has no script member of its own. An
        // origin is added to the position: (1,2,3) and (1,0,0) give (2,2,3).
        Rows.AreEqual(
            (Place(Vector(1, 2, 3), Vector(45, 1, 1)), ((ITransform)camera).ToFTransform()), (Vector(45, 1, 1), camera.ScriptGet("scale")),
            (null, camera.ScriptGet("fov")), (Vector(2, 2, 3), camera.ScriptInvoke("with_origin", Vector(1, 0, 0)).ScriptGet("position")));
    }

    [Fact]
    public void Dialogs_name_the_components_that_show_them() => Rows.AreEqual(
        (typeof(ScriptedDialog), new ProtoDialog().DialogType), (typeof(ScriptedPopup), new ProtoPopup().DialogType),
        (typeof(ScriptedExclusivePopup), new ProtoExclusivePopup().DialogType));

    [Fact]
    public void Scripts_find_the_values_of_a_definition_and_then_its_extensions()
    {
        var extension = new ProtoNamed { Name = "other" };
        var proto = new ProtoUX
        {
            ScriptName = "lamp",
            ProtoValues = new ProtoValueCollection { Values = new() { ["label"] = new ProtoVarValue { Value = Name("this")["script_name"] } } },
            Extensions = new() { ["more"] = extension, ["audio_events_multi"] = extension, ["unfocused"] = extension },
        };
        // The value label is an expression whose this is the definition, and it comes wrapped,
        // hence the unwrapping. The member model is known although it is null, while nothing is
        // unknown. An extension shows through under audio_events_multi as long as the member
        // itself is null.
        Rows.AreEqual(
            ("lamp", proto.ScriptGet("label").UnwrapGettable()), (extension, proto.ScriptGet("more")), (null, proto.ScriptGet("model")),
            (false, proto.ScriptTryGet("nothing", out _)), (true, proto.ScriptTryGet("model", out _)), (extension, proto.ScriptGet("audio_events_multi")));
        // Once the member has a value, it wins over the extension of the same name.
        proto.AudioEventsMulti = ["steps"];
        Assert.Same(proto.AudioEventsMulti, proto.ScriptGet("audio_events_multi"));
    }

    [Fact]
    public void Definitions_tell_the_assets_that_they_need()
    {
        var report = new Report();
        // The same effect serves both kinds of definition. It takes the name from proto_ux if the
        // context has one, and otherwise from logic_node.
        ProtoEffect effect = CallEffect.Block(context =>
            report.ReportAssetPath($"{(context.ScriptGet("proto_ux") ?? context.ScriptGet("logic_node")).ScriptGet("name")} {context.ScriptGet("hero")}"));
        var graph = new ProtoLogicGraph { Nodes = [new ProtoLogicNode { Name = "start", QueryAssetsEffect = effect }, new ProtoLogicNode()] };
        report.QueryProtoForAssetReferences(new ProtoUX { Name = "lamp", QueryAssetsEffect = effect, Model = new ProtoModel { Prefab = "lamp.prefab" } });
        report.QueryProtoForAssetReferences(new ProtoPopup { Params = new() { ["prefab"] = Name("hero") } });
        // A prefab that cannot be evaluated is left out of the report and does not fail.
        report.QueryProtoForAssetReferences(new ProtoPopup { Params = new() { ["prefab"] = Name("nobody") } });
        report.QueryProtoForAssetReferences(graph);
        // The prefab of the model comes before the paths of the effect. The second node of the
        // graph has no effect and adds nothing.
        Assert.Equal(["lamp.prefab", "lamp ann", "ann", "start ann"], report.Paths);
        Assert.Equal("Unable to find nested_graph_id: 5",
            Assert.Throws<InvalidOperationException>(() => new ProtoLogicNode { NestedGraphID = 5 }.QueryAssets(report)).Message);
    }

    [Fact]
    public void Preload_lists_are_worked_out_for_their_owner()
    {
        var owner = new ProtoNamed { Name = "lamp" };
        var preloads = new ProtoPreloads
        {
            TextureExps = [List(Name("this")["name"], Value(""), Value(null), Name("hero")), Name("missing"), Value("last")],
            RefExps = [List(Name("this"), Value(null))],
        };
        // Lists are flattened into one result. Textures that are null or not found are dropped,
        // while the references below keep their null.
        Assert.Equal(["lamp", "ann", "last"], preloads.DetermineTextures(Report.Scope, owner));
        Assert.Equal([owner, null], preloads.DetermineRefs(Report.Scope, owner));
        Assert.Empty(preloads.DetermineGameObjects(Report.Scope, owner));
        Assert.Throws<ArgumentNullException>("parent", () => preloads.DetermineAnimControllers(Report.Scope, null!));
    }

    [Fact]
    public void A_binding_reads_its_value_again_as_often_as_it_says()
    {
        var binding = new ProtoUIBinding { Exp = Name("missing"), Value = 3L, Params = new() { ["size"] = Value(7L) } };
        TimeSpan? Poll(Term? poll) => new ProtoUIBinding { Poll = poll }.PollInterval(_scope);
        // No poll and false both mean no interval, true means zero, and a time span is taken as it
        // is. The expression of the binding is not found, so its Value 3 is used, converted from
        // long to int. The row with value relies on tuples being evaluated from left to right.
        Rows.AreEqual(
            (null, Poll(null)), (null, Poll(Value(false))), (TimeSpan.Zero, Poll(Value(true))),
            (TimeSpan.FromSeconds(2), Poll(Value(TimeSpan.FromSeconds(2)))), (true, binding.TryGetValue(_scope, out int value)), (3, value),
            (7, binding.GetEvaluatedParam<int>("size", _scope)), (5, binding.GetEvaluatedParam("colour", _scope, 5)));
    }

    private sealed class Report : IAssetQueryReport
    {
        public static readonly Context Scope = Context.Create(ScriptFunctions.Context).Set("hero", "ann");

        public List<string?> Paths { get; } = [];

        public string? EntryPoint => null;

        public IScriptInspectable? QueryContext => Scope;

        /// <summary>
        /// Objects that cannot be queried are passed over. The others get this report and call
        /// ReportAssetPath on it.
        /// </summary>
        public void QueryProtoForAssetReferences(object? proto) => (proto as IAssetQueryable)?.QueryAssets(this);

        public void ReportAssetPath(string? path) => Paths.Add(path);
    }
}
