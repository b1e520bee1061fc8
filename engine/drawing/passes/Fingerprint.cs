using System;
using System.Runtime.InteropServices;

namespace Stage.Drawing;

/// <summary>A number for the look of something, worked out in far less time than it takes to draw that. What has the same one looks alike.</summary>
internal struct Fingerprint
{
    private const ulong Factor = 0x9E3779B97F4A7C15;

    public ulong Value { get; private set; }

    public void Add(long part)
    {
        ulong high = Math.BigMul(Value ^ (ulong)part, Factor, out ulong low);
        Value = (high ^ low) + Factor;
    }

    /// <summary>For types without gaps between their fields.</summary>
    public void Add<T>(in T part) where T : unmanaged => Add(new ReadOnlySpan<T>(in part));

    public void Add<T>(ReadOnlySpan<T> parts) where T : unmanaged
    {
        ReadOnlySpan<byte> bytes = MemoryMarshal.AsBytes(parts);
        ReadOnlySpan<long> words = MemoryMarshal.Cast<byte, long>(bytes);
        Add((long)bytes.Length);
        foreach (long word in words) Add(word);
        foreach (byte left in bytes[(words.Length * sizeof(long))..]) Add((long)left);
    }

    public void Add(Texture? texture)
    {
        Add((long)(texture?.Id ?? 0));
        if (texture is not null) Add((long)texture.Version);
    }

    public void Add(in Paint paint)
    {
        Add(paint.Material);
        Add(paint.Texture);
        Add((long)(paint.Blending is { } blending ? (int)blending : -1) << 32 | (long)paint.MaskStep << 16 | (uint)paint.MaskLevel);
        Add((long)paint.Lights << 2 | (paint.IsFlat ? 2L : 0) | (paint.IsInFog ? 1L : 0));
        if (paint.Clip is { } clip) Add(clip);
        if (paint.Clip is not null || paint.Mask is not null) Add(paint.ClipToWorld);
        for (PictureMask? mask = paint.Mask; mask is not null; mask = mask.Outer)
        {
            Add(mask.Texture);
            Add(mask.Parts);
            Add(mask.MeshToMask);
        }

        if (paint.Projector is { } projector) Add(projector.View.ViewProjection);
        if (paint.LightMap is null) return;
        Add(paint.LightMap);
        Add(paint.LightMapTiling);
    }

    private void Add(Material material)
    {
        Add((long)material.Id << 32 | (uint)material.Version);
        Add((long)material.Queue << 32 | (uint)material.KeywordList.GetHashCode());
        if (material.Shader is not { } shader) return;
        Add((long)shader.Id);
        foreach ((ShaderProperty property, ShaderPropertyKind kind) in shader.Text.Kinds)
        {
            if (kind == ShaderPropertyKind.Texture) Add(ShaderProgram.FindTexture(material, property, shader.Text.Defaults));
        }
    }
}
