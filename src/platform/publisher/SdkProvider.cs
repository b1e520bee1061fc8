using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using System.Threading;
using Stage;
using Stage.Device;

namespace Ormelle;

/// <summary>Brings what the platform sends on its own threads to the main thread, once a frame.</summary>
public class SdkProvider : ScriptBehaviour
{
    /// <summary>The one implementation, which is made when it is first asked for.</summary>
    public static SdkApi GetSdk() => SdkHolder.Now.Api ?? SdkHolder.Now.CreateApi();

    public static bool IsInitialized() => SdkHolder.Now.Api is not null;

    /// <summary>The thread on which a provider woke.</summary>
    public static Thread? GetMainThread() => SdkHolder.Now.MainThread;

    /// <summary>Another way for events: messages to this scene object.</summary>
    public void OnOmEvent(string eventMessage)
    {
        OmLog.Log($"SdkBridge OnOmEvent length={eventMessage.Length}");
        OrmelleEventSenderImpl.AddOrmelleEvent(eventMessage);
    }

    protected override void WhenWoken()
    {
        SdkHolder.Now.MainThread = Thread.CurrentThread;
        GetSdk();
        OmLog.Log($"SdkProvider awake on {Name}");
    }

    protected override void EachFrame()
    {
        ResponseManager.DispatchResponseOnUiThread();
        OrmelleEventSenderImpl.DispatchEventsToGameApp();
    }
}

/// <summary>All that the bridge remembers. It lives as long as the engine, so that the next one talks to a platform of its own.</summary>
internal sealed class SdkHolder
{
    private static readonly ConditionalWeakTable<object, SdkHolder> _holders = [];
    private static readonly object _noEngine = new();

    private readonly Lock _initializationLock = new();
    private SdkApi? _made;

    private SdkHolder()
    {
    }

    public static SdkHolder Now => _holders.GetValue((object?)Engine.Running ?? _noEngine, static _ => new SdkHolder());

    /// <inheritdoc cref="SdkProvider.GetSdk"/>
    public static SdkApi Sdk => SdkProvider.GetSdk();

    public SdkApi? Api { get; private set; }

    public Thread? MainThread { get; set; }

    public ConcurrentQueue<Event.OrmelleEvent> Events { get; } = new();

    public Event.OrmelleEventReceiver? EventReceiver { get; set; }

    /// <summary>Responses for the main thread. The queue is its own lock.</summary>
    public Queue<ResponseDispatcher> Responses { get; } = new();

    /// <summary>Absent until the platform has told where reports belong.</summary>
    public CrashReporter? CrashReporter { get; set; }

    /// <summary>Others see the implementation when it is set up. Setting it up may leave breadcrumbs, which ask for it again.</summary>
    public SdkApi CreateApi()
    {
        lock (_initializationLock)
        {
            if (_made is not null) return _made;
            bool isPhone = Application.PlatformName == "Android";
            _made = isPhone ? new OrmelleSdkAndroidImpl() : new OrmelleSdkImpl();
            if (isPhone) _made.SetupCrashReporter();
            return Api = _made;
        }
    }
}
