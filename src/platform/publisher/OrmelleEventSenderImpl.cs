using System;
using System.Text.Json;
using Stage.Content;

namespace Ormelle;

/// <summary>Holds the platform's events until the main thread passes them on.</summary>
public static class OrmelleEventSenderImpl
{
    /// <summary>Sets the only receiver: a new one takes the place of the one before.</summary>
    public static void RegisterEventReceiver(Event.OrmelleEventReceiver eventReceiver) => SdkHolder.Now.EventReceiver = eventReceiver;

    /// <summary>From any thread.</summary>
    /// <exception cref="JsonException">The text is no event.</exception>
    public static void AddOrmelleEvent(string omEvent) => Add(SdkHolder.Now, omEvent);

    internal static void Add(SdkHolder holder, string omEvent) =>
        holder.Events.Enqueue(RecordJson.Read<Event.OrmelleEvent>(omEvent) ?? throw new JsonException("An event of the platform is null."));

    /// <summary>
    /// Passes on all events, the oldest first; without a receiver they wait. After an error the rest comes in the next frame. A receiver
    /// may end the scene that this is called from.
    /// </summary>
    public static void DispatchEventsToGameApp()
    {
        while (SdkHolder.Now is { EventReceiver: { } receiver } holder && holder.Events.TryDequeue(out Event.OrmelleEvent? next))
            Dispatch(next, receiver);
    }

    public static bool WasLoggedIn(OrmelleSdk.OrmelleSdkState? state) => state is { currentProfile: not null, previousProfile: null };

    public static bool WasLoggedOut(OrmelleSdk.OrmelleSdkState? state) => state is { currentProfile: null, previousProfile: not null };

    /// <summary>Whether another player took the place of the last one.</summary>
    public static bool ProfileChanged(OrmelleSdk.OrmelleSdkState? state) =>
        state is { currentProfile: { } current, previousProfile: { } previous } && current.playerId != previous.playerId;

    /// <summary>A profile without an id counts as none.</summary>
    public static void FixEmptyObjects(OrmelleSdk.OrmelleSdkState state)
    {
        if (string.IsNullOrEmpty(state.currentProfile?.playerId)) state.currentProfile = null;
        if (string.IsNullOrEmpty(state.previousProfile?.playerId)) state.previousProfile = null;
    }

    private static void Dispatch(Event.OrmelleEvent next, Event.OrmelleEventReceiver receiver)
    {
        OmLog.Log($"OrmelleEventSenderImpl {next.eventId}");
        switch (next.eventId)
        {
            case Event.ON_ORMELLE_UI_HIDDEN:
                OmLog.Log("OrmelleEventSenderImpl ON_ORMELLE_UI_HIDDEN");
                receiver.OnOrmelleUIHidden();
                break;
            case Event.ON_USER_STATE_CHANGE:
                OmLog.Log("OrmelleEventSenderImpl ON_USER_STATE_CHANGE");
                OrmelleSdk.OrmelleSdkState state = RecordJson.Read<OrmelleSdk.OrmelleSdkState>(next.eventMsg ?? "")
                    ?? throw new JsonException("A user state of the platform is null.");
                FixEmptyObjects(state);
                OmLog.Log($"  currentPlayerId={state.currentProfile?.playerId}  previousPlayerId={state.previousProfile?.playerId}");
                if (WasLoggedIn(state) || WasLoggedOut(state)) SdkHolder.Sdk.UpdateCrashReporterConfig();
                receiver.OnUserStateChange(state);
                break;
            case Event.ON_ORMELLE_UI_VISIBLE:
                OmLog.Log("OrmelleEventSenderImpl ON_ORMELLE_UI_VISIBLE");
                receiver.OnOrmelleUIVisible();
                break;
            default:
                throw new NotImplementedException($"The platform sent an unknown event: {next.eventId}");
        }
    }
}
