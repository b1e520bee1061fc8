using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>The characters. The script changes their values, and one view, the same for all, shows them.</remarks>
internal sealed partial class Marrowfen
{
    /// <summary>How far seats are from each other, and the wings from the middle.</summary>
    private const double SeatWidth = 1.55, Wings = 6.2;

    private static readonly Person
        Brack = new("brack", "Mrs. Brack"), Pim = new("pim", "Pim"), Ferrant = new("ferrant", "Mr. Ferrant"), Glass = new("glass", "The Glass");

    private static readonly Term _me = Name("this"), _actor = _me["game_object"]["get_component"].Call("ActorControllerSpine");

    private ProtoScriptedObject Player(Person person) => new()
    {
        Name = person.Name,
        ScriptName = "player",
        Values = new()
        {
            Values = new()
            {
                // 1 to 5 from left to right, 0 in the wings.
                ["seat"] = new ProtoIntValue(),
                ["mood"] = new ProtoVarValue { Value = (Term)"calm" },
                ["clothes"] = new ProtoListValue(),
            },
        },
        UX = View(person),
    };

    /// <summary>
    /// Shows what the simulation says of someone. Who comes in the middle of a scene walks to the seat; with a new set, or after a load, all
    /// are there at once. The Glass hangs on the wall, and never walks.
    /// </summary>
    private ProtoUX View(Person person)
    {
        ProtoUX view = CommonView(person);
        if (person != Glass) return view;
        // The needle shows the weather that was mixed last, or is being mixed.
        view.Values!.Values!["needle"] = Mirror("needle", Name("player")["context"]["sim"]["needle"], Custom("point"));
        view.NamedEffects!["point"] = Block(Set(_me["game_object"]["needle"]["transform"]["local_euler_angles"], V3(0, 0, (12 - _me["needle"]) * 10)));
        view.EventHandlers!.EventHandlers!["start"].Effects!.Add(Custom("point"));
        return view;
    }

    private ProtoUX CommonView(Person person) => new()
    {
        AutoCreate = (Term)true,
        AutoDestroy = (Term)true,
        Params = new() { ["manage_tasks"] = (Term)true },
        Model = new() { Prefab = $"marrowfen/cast/{person.Name}" },
        Values = new()
        {
            Values = new()
            {
                ["seat"] = Mirror("seat", Custom("go")),
                ["mood"] = Mirror("mood", Custom("feel")),
                ["clothes"] = Mirror("clothes", Custom("dress")),
                ["set"] = Mirror("set", Root(0)["set"], Custom("arrive")),
                ["spoke"] = Mirror("spoke", Root(0)["spoke"], Custom("look")),
                ["is_arriving"] = new ProtoBoolValue(),
                ["is_walking"] = new ProtoBoolValue(),
                // The place where the person came in, as long as the way from there lasts.
                ["entrance"] = new ProtoVarValue { Value = (Term)0 },
            },
        },
        NamedEffects = new()
        {
            ["stand"] = Block(
                CancelTask("walk"),
                CancelTask("room"),
                Set(_me["is_walking"], false),
                Set(_me["position"], person == Glass ? V3(SeatPlace, 1.2, 0.6) : V3(PlaceOf(person, StageView), 0, DepthOf(person))),
                PlaySpineAnimation(_actor, "idle"),
                Custom("look")),
            ["go"] = Block(If(!_me["is_arriving"], then: [Custom(person == Glass ? "stand" : "walk")])),
            ["walk"] = Block(
                CancelTask("walk"),
                CancelTask("room"),
                Set(_me["is_walking"], true),
                Set(_me["entrance"], Wings * 2),
                // Out of the nearer wing.
                If(Call("abs", _me["position"]["x"]) >= Wings,
                    then: [FollowOn(StageView), Set(_me["entrance"], Entrance(person, StageView) + 0), Set(_me["position"]["x"], _me["entrance"] + 0)]),
                Face(If(SeatPlace < _me["position"]["x"], "left", "right")),
                PlaySpineAnimation(_actor, "walk"),
                Walk(person, speed: 1.5)),
            // Players who read fast would be asked something by an empty stage.
            ["hurry"] = Block(CancelTask("walk"), Walk(person, speed: 4)),
            // Called with "over". The view has moved, or the person has come to rest.
            ["make_room"] = Block(CancelTask("room"), Async([Tween(_me["position"]["x"], to: PlaceOf(person, StageView), over: Name("over"), ease: Ease.Sine.InOut)], id: "room")),
            ["feel"] = Block(PlaySpineAnimation(_actor, If(_me["mood"].Infix("in", NamesOf(person, "mood")), _me["mood"], ""), track: 1)),
            ["dress"] = Block(Set(_actor["active_skin"], If(ClothesOf(person)["count"] > 0, ClothesOf(person), List("default")))),
            // Places that the same step of the story gives are taken in the dark, when the old set has gone.
            ["arrive"] = Block(
                Set(_me["is_arriving"], true),
                Async([Wait(until: Call("get_ux", Root(0))["shown"] == _me["set"], timeout: 10), Set(_me["is_arriving"], false), Custom("stand")])),
            ["look"] = Block(If(!_me["is_walking"], then: [Face(If(SeatOf(OtherThan(person)) < _me["seat"], "left", "right"))])),
        },
        EventHandlers = new()
        {
            EventHandlers = new()
            {
                ["start"] = new() { Scope = _me, Effects = [Custom("dress"), Custom("feel"), Custom("stand")] },
                ["gesture"] = new() { Effects = [PlaySpineAnimation(_actor, Name("event")["animation"], track: 3, loop: false)] },
                ["view_moves"] = new() { Scope = Name("global"), Effects = person == Glass ? [] : [If(_me["started"] & !_me["is_walking"] & !_me["is_arriving"], then: [Custom("make_room", ("over", Name("event")["over"]))])] },
                ["line_begins"] = new() { Scope = Name("global"), Effects = [Talk(Root(0)["speaker"] == person.Name), If(IsLate, then: [Custom("hurry")])] },
                ["conversation_text_shown"] = new() { Scope = Name("global"), Effects = [Talk(false)] },
            },
        },
    };

    private Dictionary<string, KnownNames> Known => field ??= NamesFor(Company);

    private Term ClothesOf(Person person) => _me["clothes"].Filter(one => one.Infix("in", NamesOf(person, "clothes")));

    /// <summary>The moods or clothes that there are: a save can have others.</summary>
    private Term NamesOf(Person person, string value) => List([.. Known[$"{person.Values[value]}"].Names.Select(static name => (Term)name)]);

    /// <summary>Another line begins than the one with which they came.</summary>
    private static Term IsLate => _me["is_walking"] & (_me["seat"] > 0) & (Call("abs", _me["position"]["x"] - _me["entrance"]) > 0.2);

    private static Effect Walk(Person person, double speed) => Async(
    [
        Tween(_me["position"]["x"], to: PlaceOf(person, StageView), over: Call("abs", PlaceOf(person, StageView) - _me["position"]["x"]) / speed, ease: Ease.Linear),
        Set(_me["is_walking"], false),
        PlaySpineAnimation(_actor, "idle"),
        Custom("make_room", ("over", GlideTime)),
        Custom("look"),
    ], id: "walk");

    /// <summary>Views know the simulation by the object that they show.</summary>
    private static Term Played => Name("player")["context"]["sim"];

    private static Term Root(int i) => Played["roots"][i];

    private static Term StageView => Call("get_ux", Root(0));

    private static Term SeatPlace => If(_me["seat"] > 0, (_me["seat"] - 3) * SeatWidth, If(_me["position"]["x"] > 0, Wings, -Wings));

    /// <summary>Called with "who" and "animation". Their view hears it.</summary>
    private static ProtoEffect MakeGesture => Block(Event("gesture", scope: Name("who"), parameters: ("animation", Name("animation"))));

    private static ProtoMirroredValue Mirror(string name, Effect change) => Mirror(name, null, change);

    /// <summary>The body comes later than the values. When it does, it shows them all.</summary>
    private static ProtoMirroredValue Mirror(string name, Term? value, Effect change) =>
        new() { Name = name, Value = value, OnChange = Block(If(_me["started"], then: [change])) };

    /// <summary>People who pass others go behind or before them, and not through them.</summary>
    private static Term DepthOf(Person person) => person == Ferrant ? 0.2 : person == Pim ? 0.1 : 0;

    /// <summary>How far the beak is before the feet.</summary>
    private static double ReachOf(Person person) => person == Ferrant ? 1.2 : 0.9;

    /// <summary>The one whom a person looks at: the speaker, or for the speaker the one who spoke before.</summary>
    private static Term OtherThan(Person person) => If(Root(0)["spoke"] == person.Name, Root(0)["spoke_before"], Root(0)["spoke"]);

    /// <summary>For those who are gone the middle, where the others are.</summary>
    private static Term SeatOf(Term name)
    {
        Term seat = name.Switch([.. Company.People.Select(static person => ((Term)person.Name, person.In(Played)["seat"]))], 0);
        return If(seat > 0, seat, 3.5);
    }

    private static Effect Face(Term side) => Set(_actor["facing_target"], side);

    private static Effect Talk(Term talks) => If(_me["started"], then: [Set(_actor["is_talking"], talks)]);
}
