using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>
/// What a window sees of the stage. A wide one sees all seats, always. A tall one sees who speaks, and who or what came before: as near as there
/// is room for both. It rests as long as both are well seen, and glides as a line begins. All lengths are those of the set.
/// </remarks>
internal sealed partial class Marrowfen
{
    /// <summary>The least height that tall windows see, and the greatest: in more of it, people would be too small.</summary>
    private const double Nearest = 4.4, Farthest = 6.4;

    /// <summary>The part of the width in which people are well seen.</summary>
    private const double Middle = 0.8;

    /// <summary>What they get beside them if there is room for it: backs and tails are in the picture, too.</summary>
    private const double Elbow = 0.95;

    /// <summary>A little more than the camera drifts to either side, all the time.</summary>
    private const double Drift = 0.16;

    private const double Distance = 11;

    private const double GlideTime = 0.9;

    /// <summary>How far a person's eyes are before the feet.</summary>
    private const double Eyes = 0.25;

    /// <summary>From the middle of the stage to the curtains, which wide windows show at its sides.</summary>
    private const double Curtain = 4.45;

    /// <summary>What a tall window sees now, or will when it has come to rest: the middle and the height.</summary>
    private static Dictionary<string, IProtoValue> FramingValues => new()
    {
        ["middle"] = new ProtoVarValue { Value = (Term)0 },
        ["height"] = new ProtoVarValue { Value = (Term)Nearest },
        // The places of what is looked at.
        ["speaker_place"] = new ProtoVarValue { Value = (Term)0 },
        ["other_place"] = new ProtoVarValue { Value = (Term)0 },
        // The beat that is looked at, the thing that the set has there, and the same one if it has come with that beat.
        ["framed"] = new ProtoVarValue { Value = (Term)"" },
        ["thing"] = new ProtoVarValue { Value = (Term)"" },
        ["new_thing"] = new ProtoVarValue { Value = (Term)"" },
    };

    private static Dictionary<string, ProtoEffect> FramingEffects => new()
    {
        ["look"] = Block(
            CancelTask("glide"),
            // Also in wide windows: one that becomes tall has to know which things are new.
            Custom("find_places"),
            If(_tallStage["is_tall"],
                then: [Custom("frame"), Set(_camera["transform"], Call("tx", V3(_view["middle"], EyeHeight, -Distance), V3(0, 0, 0), V3(Angle, 1, 1)))],
                // A window that is less wide sees more above and below, so that all seats are in it. Mr. Ferrant and his hat need some air above them,
                // where he comes to inspect.
                otherwise: [Set(_camera["transform"], Call("tx", V3(0, 1.08, If(_view["shown"] == "mixing_room", -Distance - 0.6, -Distance)), V3(0, 0, 0), V3(_camera["calculate_aspect_fov"].Call(24, 31.7), 1, 1)))]),
            MakeRoom(over: 0)),
        ["follow"] = Block(
            If(!_tallStage["is_tall"],
                then: [Custom("look")],
                otherwise:
                [
                    Custom("find_places"),
                    If(!IsWellSeen(_view["speaker_place"]) | !IsWellSeen(_view["other_place"]), then: [Custom("frame"), CancelTask("glide"), MakeRoom(GlideTime), Glide]),
                ])),
        ["find_places"] = Block(
            If(_view["framed"] != Kept("beat"),
                then:
                [
                    // After a load, nothing is new. What the set doesn't have can't be looked at.
                    Set(_view["new_thing"], If((_view["framed"] != "") & (_view["thing"] != _stage["prop"]) & (Optional(_set[_stage["prop"]]) != Null), "" + _stage["prop"], "")),
                    Set(_view["thing"], "" + _stage["prop"]),
                    Set(_view["framed"], "" + Kept("beat")),
                ]),
            Set(_view["speaker_place"], (If(Seat("spoke") > 0, Seat("spoke"), AnySeat) - 3) * SeatWidth),
            Set(_view["other_place"], 0 + If(
                [(_view["new_thing"] != "", _set[_view["new_thing"]]["transform"]["position"]["x"]), (Seat("spoke_before") > 0, (Seat("spoke_before") - 3) * SeatWidth)],
                // Who is alone looks to the middle.
                0))),
        ["frame"] = Block(
            If(Apart + 2 * Drift > Farthest * _camera["aspect"] * Middle,
                // The speaker, and who is between the two.
                then: [Set(_view["other_place"], _view["speaker_place"] + Call("clamp", _view["other_place"] - _view["speaker_place"], -2 * SeatWidth, 2 * SeatWidth))]),
            Set(_view["height"], Call("clamp", (Apart + 2 * Elbow) / _camera["aspect"], Nearest, Farthest) + 0),
            Set(_view["middle"], Call("clamp", (_view["speaker_place"] + _view["other_place"]) / 2, -MostToTheSide, MostToTheSide) + 0)),
    };

    private static Effect LookAtStage => Custom("look");

    /// <summary>All at once, from wherever the camera is.</summary>
    private static Effect Glide => Async(
    [
        Parallel(
            [Tween(_camera["position"]["x"], to: _view["middle"], over: GlideTime, ease: Ease.Sine.InOut)],
            [Tween(_camera["position"]["y"], to: EyeHeight, over: GlideTime, ease: Ease.Sine.InOut)],
            [Tween(_camera["fov"], to: Angle, over: GlideTime, ease: Ease.Sine.InOut)]),
    ], id: "glide");

    private static Term Apart => Call("abs", _view["speaker_place"] - _view["other_place"]);

    private static Term SeenWidth => _view["height"] * _camera["aspect"];

    /// <summary>The curtains at both sides are nearer than the people. They stay outside, as far as they do in a wide window.</summary>
    private static Term MostToTheSide => Call("max", 3.5 - SeenWidth * 0.41, 0);

    /// <summary>The floor's edge is just above the sheet with the words, until the view reaches the ceiling.</summary>
    private static Term EyeHeight => Call("min", _view["height"] / 2 - 0.87, 4.9 - _view["height"] * 0.55);

    private static Term Angle => AngleOf(_view["height"] / 2, Distance);

    private static Term AnySeat => If([.. Seats.Select(static seat => (seat > 0, seat))], 3);

    private static IEnumerable<Term> Seats => Company.People.Select(static person => person.In(_stage["context"]["sim"])["seat"]);

    /// <summary>Runs the stage's own effect from elsewhere.</summary>
    private static Effect FollowOn(Term stageView) => new CustomEffect { EffectName = "follow", Context = stageView["context"] };

    /// <summary>The margin keeps people for whom the view was made well seen, however it was rounded.</summary>
    private static Term IsWellSeen(Term place) => Call("abs", place - _view["middle"]) < SeenWidth * (Middle / 2) - Drift + 0.01;

    /// <summary>The place where a person comes in: just outside the picture or behind the curtain, or on the seat if that is farther.</summary>
    private static Term Entrance(Person person, Term stageView)
    {
        Term isTall = _tallStage["is_tall"], half = If(isTall, stageView["height"] * _camera["aspect"] / 2, Curtain) + ReachOf(person);
        Term middle = If(isTall, stageView["middle"], 0), isFromRight = _me["seat"] > 3;
        return If(
            [(_me["seat"] == 0, If(isFromRight, Wings, -Wings)), (isFromRight, Call("max", middle + half, SeatPlace))],
            Call("min", middle - half, SeatPlace));
    }

    /// <summary>Tells people that the view moves: nobody's beak pokes into the picture without the head.</summary>
    private static Effect MakeRoom(double over) => Event("view_moves", global: true, parameters: ("over", over));

    /// <summary>The seat, or just outside the picture for those of whom only the beak would be seen.</summary>
    private static Term PlaceOf(Person person, Term stageView)
    {
        Term side = SeatPlace - stageView["middle"], outside = Call("abs", side) - stageView["height"] * _camera["aspect"] / 2;
        double reach = ReachOf(person) + Drift;
        return SeatPlace + If(_tallStage["is_tall"] & (_me["seat"] > 0) & (outside > Eyes - Drift) & (outside < reach), (reach - outside) * If(side > 0, 1, -1), 0);
    }

    /// <param name="who">A value of the stage that names someone.</param>
    private static Term Seat(string who) => _stage[who].Switch([.. Company.People.Zip(Seats, static (person, seat) => ((Term)person.Name, seat))], 0);
}
