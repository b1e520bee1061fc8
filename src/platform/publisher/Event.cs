using Stage.Content;

namespace Ormelle;

/// <summary>The events that the platform sends to the program.</summary>
public static class Event
{
    public const string ON_USER_STATE_CHANGE = "onUserStateChange";
    public const string ON_ORMELLE_UI_VISIBLE = "onOrmelleUiVisible";
    public const string ON_ORMELLE_UI_HIDDEN = "onOrmelleUiHidden";

    /// <inheritdoc cref="OrmelleEventSenderImpl.RegisterEventReceiver"/>
    public static void RegisterEventReceiver(OrmelleEventReceiver eventReceiver) =>
        OrmelleEventSenderImpl.RegisterEventReceiver(eventReceiver);

    /// <summary>An event as it comes, in <see cref="RecordJson"/>.</summary>
    public sealed class OrmelleEvent
    {
        public string? eventId;

        /// <summary>JSON in a text: for a change of the user state, an <see cref="OrmelleSdk.OrmelleSdkState"/>.</summary>
        public string? eventMsg;
    }

    /// <summary>Called on the main thread.</summary>
    public interface OrmelleEventReceiver
    {
        void OnOrmelleUIVisible();

        void OnOrmelleUIHidden();

        void OnUserStateChange(OrmelleSdk.OrmelleSdkState sdkState);
    }
}
