using System.Numerics;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Has the main camera leave a blurred copy of each of its pictures for all shaders, as "_GrabBlurTexture". The graphic's own material shows
/// that behind a dialog.
/// </summary>
public class BlurBehind : RawImage
{
    private readonly CommandBuffer _commands = new("Grab screen and blur");
    private Camera? _camera;
    private Material? _material;
    private (int Width, int Height) _size;

    public Shader? BlurShader;

    /// <summary>Ends it until the graphic is enabled again.</summary>
    public void Cleanup()
    {
        _camera?.Remove(_commands);
        _commands.Clear();
        _material?.DestroyNow();
        (_camera, _material) = (null, null);
    }

    /// <summary>The picture that is grabbed lies in the first target in the end. There the second one is as large.</summary>
    internal static void AddPasses(CommandBuffer commands, TargetRef first, TargetRef second, Material blur)
    {
        for (int step = 2; step <= 4; step += 2)
        {
            commands.SetGlobal("offsets", new Vector4((float)step / Screen.Width, 0, 0, 0));
            commands.Copy(first, second, blur);
            commands.SetGlobal("offsets", new Vector4(0, (float)step / Screen.Height, 0, 0));
            commands.Copy(second, first, blur);
        }
    }

    protected override void WhenEnabled() => Record();

    protected override void WhenDisabled() => Cleanup();

    /// <summary>The size of the steps depends on the screen's, and a scene may bring another camera.</summary>
    protected override void EachFrame()
    {
        if (_size != (Screen.Width, Screen.Height) || _camera != Camera.Main) Record();
    }

    private void Record()
    {
        Cleanup();
        _size = (Screen.Width, Screen.Height);
        if (BlurShader is not { } shader || Camera.Main is not { } camera) return;
        (_camera, _material) = (camera, new Material(shader));
        _commands.TakeTarget("_ScreenCopyTexture");
        _commands.Copy(TargetRef.Active, "_ScreenCopyTexture");
        _commands.TakeTarget("_Temp1", -4, -4);
        _commands.TakeTarget("_Temp2", -4, -4);
        _commands.Copy("_ScreenCopyTexture", "_Temp1");
        _commands.ReleaseTarget("_ScreenCopyTexture");
        AddPasses(_commands, "_Temp1", "_Temp2", _material);
        _commands.ReleaseTarget("_Temp2");
        _commands.SetGlobal("_GrabBlurTexture", (TargetRef)"_Temp1");
        _commands.ReleaseTarget("_Temp1");
        camera.Add(_commands);
    }
}
