using System;
using CV.Core;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Lets a group stand out from the picture of its camera: what lies on some layers loses its colours and gets an outline, the heroes don't,
/// and the corners get dark. Offered to stories.
/// </summary>
public class MaskedPostProcess : InspectableBehaviour, IImageHook, IEpisodePicture
{
    private static readonly ScriptMembers<MaskedPostProcess> _members = new ScriptMembers<MaskedPostProcess>()
        .Settable("enabled", it => it.Enabled, (it, on) => it.Enabled = on)
        .Kept("outline_color", it => new ColorGetterSetter(() => it.OutlineColor, color => it.OutlineColor = color, "UX"))
        .Kept("mask_color", it => new ColorGetterSetter(() => it.MaskColor, color => it.MaskColor = color, "UX"))
        .Kept("mask_clear", it => new ColorGetterSetter(() => it.MaskClear, color => it.MaskClear = color, "UX"))
        .Settable("vignette_power", it => it.VignettePower, (it, power) => it.VignettePower = power)
        .Settable("desaturate_strength", it => it.DesaturateStrength, (it, strength) => it.DesaturateStrength = strength)
        .Settable("mask", it => it.Mask, (it, mask) => it.Mask = mask)
        .Settable("outline_width", it => it.OutlineWidth, (it, width) => it.OutlineWidth = width);

    /// <summary>Draws objects in the colour that all shaders know as "_SilhouetteColor".</summary>
    public Shader? MaskShader;

    /// <summary>Draws the picture, by the mask and the values below.</summary>
    public Shader? PostProcessShader;

    /// <summary>The layers that are masked.</summary>
    public LayerMask Mask;

    /// <summary>The mask's colours: where nothing is masked, and for the heroes.</summary>
    public Colour MaskClear = Colour.Black;
    public Colour MaskColor = Colour.White;

    /// <summary>1 for a grey picture.</summary>
    public float DesaturateStrength;

    /// <summary>0 leaves the corners as they are.</summary>
    public float VignettePower;

    public Colour OutlineColor = Colour.White;

    /// <summary>In pixels.</summary>
    public int OutlineWidth;

    private Camera? _mainCam;
    private Camera? _ppCam;
    private Material? _ppMat;
    private RenderTarget? _maskBuf;
    private Settings? _authored;

    protected override ScriptMembers Members => _members;

    private Settings Current
    {
        get => new(Enabled, Mask, MaskClear, MaskColor, DesaturateStrength, VignettePower, OutlineColor, OutlineWidth);
        set => (Enabled, Mask, MaskClear, MaskColor, DesaturateStrength, VignettePower, OutlineColor, OutlineWidth) = value;
    }

    /// <summary>A temporary target like another one.</summary>
    public static RenderTarget GetTempBuffer(RenderTarget source, int? depth = null, TextureFormat? format = null) =>
        RenderTarget.Take(source.Width, source.Height, depth ?? source.Depth, format ?? source.Format);

    /// <summary>Takes a temporary target like another one, until the result is disposed.</summary>
    public static IDisposable UseTempBuffer(RenderTarget source, out RenderTarget buffer, int? depth = null, TextureFormat? format = null) =>
        new TempBuffer(buffer = GetTempBuffer(source, depth, format));

    /// <summary>Replaces a buffer that doesn't fit a picture.</summary>
    public static void EnsureBufferExists(ref RenderTarget? buffer, RenderTarget source, int? depth = null)
    {
        if (buffer is { IsAlive: true } && (buffer.Width, buffer.Height, buffer.Format) == (source.Width, source.Height, source.Format)) return;
        buffer?.DestroyNow();
        buffer = new RenderTarget(source.Width, source.Height, depth ?? source.Depth);
    }

    public override bool ScriptTryGet(object? key, out object? result)
    {
        // A script can reach a camera that was never active.
        _authored ??= Current;
        return base.ScriptTryGet(key, out result);
    }

    public void WhenPictureDrawn(RenderTarget source, RenderTarget destination)
    {
        if (_ppMat is not { IsAlive: true } material || MaskShader is not { IsAlive: true } || Mask == LayerMask.Nothing)
        {
            destination.Copy(source);
            return;
        }

        EnsureBufferExists(ref _maskBuf, source);
        DrawMask(_maskBuf!);
        material.SetFloat("_DesaturateStrength", DesaturateStrength);
        material.SetColour("_OutlineColor", OutlineColor);
        material.SetInt("_OutlineWidth", OutlineWidth);
        material.SetFloat("_VignettePower", VignettePower);
        material.SetTexture("_MaskTex", _maskBuf);
        destination.Copy(source, material);
    }

    public void Restore()
    {
        if (_authored is { } authored) Current = authored;
    }

    protected override void WhenWoken() => _authored ??= Current;

    protected override void WhenStarted()
    {
        _mainCam = SceneObject.Get<Camera>();
        var eye = new SceneObject("PostFXCam");
        eye.SetActive(false);
        _ppCam = eye.Add<Camera>();
        // Effects that are meant for the player's pictures mustn't work on the mask.
        (_ppCam.Enabled, _ppCam.Purpose) = (false, CameraKind.Preview);
        eye.Transform.SetParent(Transform, keepWorld: false);
        if (PostProcessShader is { IsAlive: true } shader) _ppMat = new Material(shader);
    }

    protected override void WhenDestroyed()
    {
        _ppCam?.SceneObject.Destroy();
        _ppMat?.DestroyNow();
        _maskBuf?.DestroyNow();
    }

    private void DrawMask(RenderTarget mask)
    {
        if (_mainCam is not { IsAlive: true } || _ppCam is not { IsAlive: true } eye) return;
        eye.CopyFrom(_mainCam);
        (eye.Viewport, eye.Clear, eye.Background, eye.Target, eye.Layers) = (new Rect(0, 0, 1, 1), CameraClear.Colour, MaskClear, mask, Mask);
        ShaderGlobals.SetColour("_SilhouetteColor", MaskColor);
        eye.Draw(MaskShader);
        (eye.Clear, eye.Layers) = (CameraClear.Nothing, LayerMask.Of(nameof(SceneLayers.Heroes)));
        ShaderGlobals.SetColour("_SilhouetteColor", MaskClear);
        eye.Draw(MaskShader);
    }

    /// <summary>The values that scripts change.</summary>
    private readonly record struct Settings(
        bool Enabled, LayerMask Mask, Colour MaskClear, Colour MaskColor, float DesaturateStrength, float VignettePower, Colour OutlineColor,
        int OutlineWidth);

    private sealed class TempBuffer(RenderTarget buffer) : IDisposable
    {
        public void Dispose() => buffer.GiveBack();
    }
}
