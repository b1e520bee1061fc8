using System.Collections;
using Stage;
using Stage.Device;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Keeps a blurred picture of one frame, a quarter as large as the screen. There is one of these at a time. Offered to stories.
/// </summary>
public class BlurSnapshot : ScriptBehaviour
{
    private static BlurSnapshot? _instance;

    private Material? _material;

    public Shader? BlurShader;

    /// <summary>The picture that was taken last; black before the first.</summary>
    public static Texture? Snapshot { get => field is { IsAlive: true } ? field : null; set; }

    /// <summary>Takes a picture at the end of this frame.</summary>
    public static void UpdateSnapshot()
    {
        if (_instance is { IsAlive: true, _material: not null } instance && Camera.Main is not null) instance.StartRoutine(instance.TakeSnapshot());
    }

    public IEnumerator TakeSnapshot()
    {
        yield return Wait.EndOfFrame;
        // The window may have changed its size.
        if (Snapshot is not { } kept || (kept.Width, kept.Height) != (Screen.Width / 4, Screen.Height / 4)) MakeSnapshot();
        Texture snapshot = Snapshot!;
        RenderTarget first = RenderTarget.Take(snapshot.Width, snapshot.Height), second = RenderTarget.Take(snapshot.Width, snapshot.Height);
        CommandBuffer commands = CommandBuffer.Take("Grab screen and blur");
        commands.TakeTarget("_ScreenCopyTexture");
        commands.Copy(TargetRef.Active, "_ScreenCopyTexture");
        commands.Copy("_ScreenCopyTexture", first);
        commands.ReleaseTarget("_ScreenCopyTexture");
        BlurBehind.AddPasses(commands, first, second, _material!);
        commands.Run();
        commands.GiveBack();
        first.CopyTo(snapshot);
        first.GiveBack();
        second.GiveBack();
    }

    public void Cleanup()
    {
        if (_instance != this) return;
        _material?.DestroyNow();
        Snapshot?.DestroyNow();
        (_instance, _material, Snapshot) = (null, null, null);
    }

    protected override void WhenWoken()
    {
        if (_instance is { IsAlive: true })
        {
            SceneObject.Destroy();
            return;
        }

        _instance = this;
        if (BlurShader is { } shader) _material = new Material(shader);
        MakeSnapshot();
    }

    protected override void WhenDestroyed() => Cleanup();

    private static void MakeSnapshot()
    {
        Snapshot?.DestroyNow();
        Snapshot = new Texture(Screen.Width / 4, Screen.Height / 4, TextureFormat.Rgb24);
    }
}
