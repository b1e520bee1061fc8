using Stage;
using Stage.Device;

namespace Ormelle;

/// <summary>Remembers the last address of this program that was opened. It outlives its scene, and there is one.</summary>
public class OrmelleDeepLinkHandler : ScriptBehaviour
{
    /// <summary>None before a scene with one has come.</summary>
    public static OrmelleDeepLinkHandler? Instance { get; private set; }

    public string deeplinkURL { get; private set; } = "[none]";

    protected override void WhenWoken()
    {
        OmLog.Log("OrmelleDeepLinkHandler awake");
        if (Instance is not null)
        {
            SceneObject.Destroy();
            return;
        }

        Instance = this;
        Engine.Current.LinkOpened += Handle;
        if (Application.LaunchLink.Length > 0) Handle(Application.LaunchLink);
        Engine.Current.Scenes.Keep(SceneObject);
    }

    protected override void WhenDestroyed()
    {
        if (Instance != this) return;
        Engine.Current.LinkOpened -= Handle;
        Instance = null;
    }

    private void Handle(string link)
    {
        deeplinkURL = link;
        OmLog.Log($"deeplinkURL = {OmLog.WithoutQuery(link)}");
    }
}
