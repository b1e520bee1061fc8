/*
 * Registers a receiver for the platform's events at the start and writes each one into the scene's
 * "event" text. A user state change is shown first and then goes to ProcessUserStateChange, which
 * calls CheckUserAuth after a sign-out. The answer to that is itself an event.
 */
using Stage;
using Stage.Text;

namespace Ormelle;

/// <summary>Shows the platform's events in place of the game, which gets none any more.</summary>
public class GameAppEventHandler : ScriptBehaviour
{
    private const int LongestId = 16;

    public bool WasLoggedOut(OrmelleSdk.OrmelleSdkState? state) => OrmelleEventSenderImpl.WasLoggedOut(state);

    /// <summary>After a sign-out it asks who plays next.</summary>
    public void ProcessUserStateChange(OrmelleSdk.OrmelleSdkState? state)
    {
        if (WasLoggedOut(state)) OrmelleSdk.CheckUserAuth();
    }

    protected override void WhenStarted() => Event.RegisterEventReceiver(new EventConsumer(this));

    private static string Describe(OrmelleSdk.OrmelleProfile? profile)
    {
        if (profile is null) return "null";
        string id = profile.playerId ?? "";
        // An id of 20 characters becomes its first 16 followed by "...(20)"; one of exactly 16
        // stays whole.
        if (id.Length > LongestId) id = $"{id[..LongestId]}...({id.Length})";
        // The access token is left out, because this text is shown on the screen.
        return $", locale={profile.locale?.language}-{profile.locale?.country}-{profile.locale?.variant}, playerId={id} }}";
    }

    private sealed class EventConsumer(GameAppEventHandler handler) : Event.OrmelleEventReceiver
    {
        public void OnOrmelleUIVisible() => Show("OnOrmelleUIVisible");

        public void OnOrmelleUIHidden() => Show("OnOrmelleUIHidden");

        public void OnUserStateChange(OrmelleSdk.OrmelleSdkState sdkState)
        {
            Show($"OnUserStateChange currentProfile = {Describe(sdkState.currentProfile)}, previousProfile = {Describe(sdkState.previousProfile)}");
            handler.ProcessUserStateChange(sdkState);
        }

        private static void Show(string name)
        {
            // Without such an object, or without a MeshText on it, the event is not shown.
            if (Engine.Current.Scenes.Find("event")?.Get<MeshText>() is { } text) text.Text = $"event={name}";
        }
    }
}
