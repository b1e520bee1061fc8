using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Stories;

namespace Lyrra.Workshop;

/// <summary>Finds statements with which a story would stand still, or do nothing at all.</summary>
internal static class EffectChecks
{
    /// <returns>Each with its place.</returns>
    public static IEnumerable<(Place Place, string Mistake)> FindMistakes(IReadOnlyList<Place> places)
    {
        string[] commands = NamesIn<ProtoSimulation>(static sim => sim.Commands?.Keys);
        string[] definitions = NamesIn<ProtoSimulation>(static sim => sim.Extensions?.Keys);
        string[] actions = NamesIn<ProtoScriptedObject>(static one => one.Actions?.Keys);
        bool isAnyTaken = places.Any(static place => place.Value is ProtoScriptedObject { DefaultActionHandler: not null });
        foreach (Place place in places)
        {
            switch (place.Value)
            {
                case SimCommandEffect { Name: LiteralExpression { Value: string name } } when !commands.Contains(name):
                    yield return (place, Unknown(name));
                    break;
                case QueueSimActionEffect { Name: LiteralExpression { Value: string name } } when !commands.Contains(name):
                    yield return (place, Unknown(name));
                    break;
                case PerformActionEffect { Proto: null, Name: LiteralExpression { Value: string name } } when !isAnyTaken && !actions.Contains(name):
                    yield return (place, $"no object of the story knows the action '{name}'. There are: {actions.Join(", ")}");
                    break;
                case SpawnEffect { Proto: PropertyExpression { Root: { } root, Key: LiteralExpression { Value: string name } } }
                    when root.ToString() == "sim.proto" && !definitions.Contains(name):
                    yield return (place, $"no simulation of the story has the definition '{name}'. There are: {definitions.Join(", ")}");
                    break;
                case SerialEffect { Persist: true, TaskID: null }:
                    yield return (place, "a block that persists needs a TaskID");
                    break;
                case TweenEffect { Loop: LiteralExpression { Value: true }, TweenID: null, CancelToken: null } when !CanEnd(place):
                    yield return (place, "nothing can stop this tween: give it a TweenID, or run it in Async");
                    break;
                case StartFXEffect { Loop: LiteralExpression { Value: true }, Duration: null, Wait: true, ID: null, Token: null } when !CanEnd(place):
                    yield return (place, "nothing can stop these particles: give them an ID or a Duration, or start them in Async");
                    break;
                case PopDialogEffect { DialogType: null, ToType: null, Count: null } when place.Holder?.Value is IList list && list[^1] != place.Value:
                    yield return (place, "what stands behind it ends with the dialog that it closes");
                    break;
            }
        }

        string[] NamesIn<T>(Func<T, IEnumerable<string>?> names) =>
            [.. places.Select(static place => place.Value).OfType<T>().SelectMany(one => names(one) ?? []).Distinct().Order()];

        string Unknown(string name) => $"no simulation of the story knows the command '{name}'. There are: {commands.Join(", ")}";
    }

    /// <summary>Whether the story goes on beside the statement, or can end a block around it.</summary>
    private static bool CanEnd(Place place) => place.Upwards.Skip(1)
        .Any(static above => above.Value is AsyncEffect or BlockEffect { TaskID: not null } or BlockEffect { CancelToken: not null });
}
