using System.Threading;

namespace CV.Hub.Core.DataProviders.CVOrmelle;

/// <summary>
/// The hub's way to the publisher's platform. It is made when it is first asked for, by whatever thread leaves the first breadcrumb, and made
/// anew after a reset.
/// </summary>
public static class CVOrmelleManager
{
    /// <summary>For a program without the platform: then saves need another backend, too.</summary>
    public const bool IsOrmelleSDKDisabled = false;

    private static readonly Lock _lock = new();
    private static ICVOrmelleSDK? _sdkImplementation;
    private static CVOrmelleEventReceiver? _sdkEventReceiver;
    private static ICVOrmelleSDKState? _sdkState;

    /// <summary>The engine that the fields above belong to: the next one has a platform of its own.</summary>
    private static Stage.Engine? _engine;

    public static IOrmelleSDK SDK
    {
        get
        {
            lock (_lock)
            {
                if (_engine != Stage.Engine.Running) Drop();
                _engine = Stage.Engine.Running;
                _sdkEventReceiver ??= CreateEventReceiver();
                _sdkState ??= _sdkEventReceiver;
                if (_sdkImplementation is not null) return _sdkImplementation;
                ICVOrmelleSDK made = CreateSDK(IsOrmelleSDKDisabled);
                made.Initialize(_sdkEventReceiver);
                return _sdkImplementation = made;
            }
        }
    }

    /// <summary>The publisher's state as the hub knows it; null before <see cref="SDK"/> was first asked for.</summary>
    public static ICVOrmelleSDKState? SDKState
    {
        get
        {
            lock (_lock) return _engine == Stage.Engine.Running ? _sdkState : null;
        }
    }

    /// <inheritdoc cref="ICVOrmelleSDKState.RequestInvalidateAccessToken"/>
    public static bool RequestInvalidateAccessToken(string? requestedInvalidateToken, bool clearSessionData) =>
        SDKState?.RequestInvalidateAccessToken(requestedInvalidateToken, clearSessionData) ?? true;

    public static CVOrmelleEventReceiver CreateEventReceiver() => new();

    public static ICVOrmelleSDK CreateSDK(bool disabled) => disabled ? new NoAuthMock() : new CVOrmelleSdk();

    /// <summary>For a reset of the hub. The platform itself goes on, but its button doesn't stay while the hub starts.</summary>
    public static void Cleanup()
    {
        ICVOrmelleSDK? dropped;
        lock (_lock)
        {
            dropped = _engine == Stage.Engine.Running ? _sdkImplementation : null;
            Drop();
        }

        dropped?.HideOrmelleAccessButton();
    }

    private static void Drop() => (_sdkImplementation, _sdkEventReceiver, _sdkState) = (null, null, null);
}
