using System;
using CV.Config;
using Stage;
using Stage.Bridge;

namespace CV.Engine;

/// <summary>The base of the application's root: starts the services and passes on to them what happens to the program.</summary>
public class CVEngineInterconnectComponent : ScriptBehaviour
{
    private readonly IntentCallbackHandler _links;

    public CVEngineInterconnectComponent() => _links = new IntentCallbackHandler(HandleDeepLink);

    protected override void WhenWoken()
    {
        CVEngineUtils.Initialize(this);
        CVPluginManager.Initialize(GetConfig());
        new JavaClass(JavaClasses.Entry).Get<JavaObject>("currentActivity")!
            .Call("RegisterIntentCallbackHandler", _links);
    }

    protected override void WhenStarted() => CVPluginManager.Activate();

    protected override void EachFrame() => CVPluginManager.Update();

    protected override void WhenPaused(bool paused)
    {
        if (paused) CVPluginManager.Suspend();
        else CVPluginManager.Activate();
    }

    /// <summary>The system never lets go of a handler: that must not keep all that a program has had.</summary>
    protected override void WhenDestroyed() => _links.Callback = null;

    protected override void WhenQuitting() => CVPluginManager.Shutdown();

    protected virtual BuildConfig? GetConfig() => null;

    protected override void WhenFocused(bool focused)
    {
        if (focused) CVPluginManager.Focus();
        else CVPluginManager.Unfocus();
    }

    /// <summary>An address of this program was opened.</summary>
    protected virtual void HandleDeepLink(string url)
    {
    }

    private sealed class IntentCallbackHandler(Action<string>? callback)
        : JavaProxy("com.corvane.kelvar.KelvarNativeActivity$IntentCallbackHandler")
    {
        public Action<string>? Callback { get; set; } = callback;

        public void onHandleIntent(string uri) => Callback?.Invoke(uri);
    }
}
