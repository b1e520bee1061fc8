/*
 * Registers itself as the event receiver when it is made, turns the callbacks into short texts,
 * and hands them out joined by "; " through Take, which empties the list.
 */
using System;
using System.Collections.Generic;
using Ormelle;
using Stage.Content;

namespace Lyrra.Tests.Platform;

/// <summary>Writes down what it is told of the platform.</summary>
internal sealed class RecordedGame : Event.OrmelleEventReceiver
{
    private readonly List<string> _told = [];

    public RecordedGame() => Event.RegisterEventReceiver(this);

    /// <summary>Runs at the next event, which still counts as told.</summary>
    public Action? Next { get; set; }

    public static string StateEvent(string state) =>
        RecordJson.Write(new Event.OrmelleEvent { eventId = Event.ON_USER_STATE_CHANGE, eventMsg = state });

    public string Take()
    {
        string told = string.Join("; ", _told);
        _told.Clear();
        return told;
    }

    public void OnOrmelleUIVisible() => Tell("visible");

    public void OnOrmelleUIHidden() => Tell("hidden");

    /// <summary>
    /// A missing profile and a missing id are both written as "-", current player first.
    /// </summary>
    public void OnUserStateChange(OrmelleSdk.OrmelleSdkState sdkState) =>
        Tell($"state {sdkState.currentProfile?.playerId ?? "-"} {sdkState.previousProfile?.playerId ?? "-"}");

    private void Tell(string what)
    {
        _told.Add(what);
        Action? next = Next;
        // Cleared before it runs, so an action that throws isn't run again and one that sets Next
        // anew isn't overwritten.
        Next = null;
        next?.Invoke();
    }
}
