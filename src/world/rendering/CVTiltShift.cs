using Stage;
using Stage.Drawing;

namespace CV.Praxel;

public enum TiltShiftMode
{
    /// <summary>A band across the middle of the picture is sharp.</summary>
    TiltShiftMode = 0,
    /// <summary>A circle in the middle is.</summary>
    IrisMode = 1,
}

public enum TiltShiftQuality
{
    Preview = 0,
    Normal = 1,
    High = 2,
}

/// <summary>Blurs what its camera shows away from the middle, as if the scene were a small model.</summary>
public class CVTiltShift : ScriptBehaviour, IImageHook
{
    public TiltShiftMode mode;
    public TiltShiftQuality quality = TiltShiftQuality.Normal;

    /// <summary>How much is sharp: at 1, half the height of the picture.</summary>
    public float blurArea = 1;

    /// <summary>In pixels of a picture with 720 lines.</summary>
    public float maxBlurSize = 5;

    /// <summary>At 1 the blur reads a copy of half the size.</summary>
    public int downsample;

    private Material? _material;

    public void WhenPictureDrawn(RenderTarget source, RenderTarget destination)
    {
        if ((_material ??= Shader.Find("Corvane/TiltShift") is { } shader ? new Material(shader) : null) is not { } material)
        {
            destination.Copy(source);
            return;
        }

        RenderTarget? half = downsample == 1 ? RenderTarget.Take((source.Width + 1) / 2, (source.Height + 1) / 2) : null;
        half?.Copy(source);
        material.SetTexture("_Blurred", half ?? source);
        material.SetFloat("_IsRound", mode == TiltShiftMode.IrisMode ? 1 : 0);
        material.SetFloat("_Sharp", blurArea * 0.25f);
        material.SetFloat("_Radius", maxBlurSize / 720);
        material.SetFloat("_Aspect", (float)source.Width / source.Height);
        material.SetInt("_Samples", 8 << (int)quality);
        destination.Copy(source, material);
        half?.GiveBack();
    }

    protected override void WhenDestroyed() => _material?.DestroyNow();
}
