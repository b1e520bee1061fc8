using System;
using System.Collections.Generic;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>
/// A picture that can be drawn. It can be made where nothing is drawn: its pixels go to the graphics card when they are needed there.
/// </summary>
public class Texture : EngineObject
{
    private static Texture? _white, _black, _clear;

    private byte[]? _pixels;
    private Picture? _picture;
    private int _changedFrom, _changedTo;
    private GraphicsObject? _object;
    private TextureFilter _filter = TextureFilter.Linear;
    private TextureWrap _wrap;
    private bool _styled;

    /// <summary>Smaller copies that are still to be made of changed pixels, and those that are there already.</summary>
    private bool _needsCopies = true;
    private List<Picture>? _copies;

    /// <summary>Sizes are worked out from screens and layouts: a side is never shorter than a pixel, nor longer than cards can have it.</summary>
    public Texture(int width, int height, TextureFormat format = TextureFormat.Rgba32) =>
        (Width, Height, Format) = (Fit(width), Fit(height), format);

    /// <summary>Keeps the picture itself until its pixels are on the graphics card: nothing may change it any more.</summary>
    public Texture(Picture picture) : this(picture.Width, picture.Height)
    {
        ArgumentOutOfRangeException.ThrowIfNotEqual((picture.Width, picture.Height), (Width, Height), nameof(picture));
        (_picture, _changedTo) = (picture, Height);
    }

    /// <summary>
    /// Makes a texture with its smaller copies, in any thread: made when it is first drawn, they cost the main thread and the driver much
    /// time.
    /// </summary>
    internal static Texture WithCopies(Picture picture)
    {
        var texture = new Texture(picture) { Filter = TextureFilter.Mipmapped, _copies = [], Cells = new PictureCells(picture) };
        while (picture is { Width: > 1 } or { Height: > 1 }) texture._copies.Add(picture = picture.Halve());
        return texture;
    }

    /// <summary>A single white pixel.</summary>
    public static Texture White => _white is { IsAlive: true } white ? white : _white = Plain("White", new Colour32(255, 255, 255));

    /// <summary>A single black pixel.</summary>
    public static Texture Black => _black is { IsAlive: true } black ? black : _black = Plain("Black", new Colour32(0, 0, 0));

    /// <summary>A single pixel that shows nothing.</summary>
    public static Texture Clear => _clear is { IsAlive: true } clear ? clear : _clear = Plain("Clear", new Colour32(0, 0, 0, 0));

    public int Width
    {
        get => IsAlive ? field : 0;
        private protected set;
    }

    public int Height
    {
        get => IsAlive ? field : 0;
        private protected set;
    }

    public TextureFormat Format { get; }

    /// <summary>Keeps a copy of the pixels in memory, so that parts of them can be replaced at any time.</summary>
    public bool Editable { get; init; }

    public TextureFilter Filter
    {
        get => _filter;
        set
        {
            if (_filter == value) return;
            (_filter, _styled) = (value, false);
            Version++;
        }
    }

    public TextureWrap Wrap
    {
        get => _wrap;
        set
        {
            if (_wrap == value) return;
            (_wrap, _styled) = (value, false);
            Version++;
        }
    }

    /// <summary>The opaque and the empty parts of the picture, if they are known.</summary>
    internal PictureCells? Cells { get; private set; }

    /// <summary>Counts the changes of what it shows.</summary>
    internal int Version { get; set; }

    internal static int Fit(int side) => Math.Clamp(side, 1, Picture.LongestSide);

    /// <summary>The pixels in memory: the picture's, until they are replaced.</summary>
    private ReadOnlySpan<byte> Pixels => _picture is { } picture ? MemoryMarshal.AsBytes<Colour32>(picture.Pixels) : _pixels;

    private int PixelSize => Format switch { TextureFormat.Alpha8 => 1, TextureFormat.Rgb24 => 3, _ => 4 };

    /// <summary>Replaces all pixels; rows go from the lowest up.</summary>
    public void SetPixels(ReadOnlySpan<byte> pixels) => SetPixels(0, 0, Width, Height, pixels);

    /// <summary>Replaces the pixels of a rectangle.</summary>
    public void SetPixels(int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (!IsAlive) return;
        if (x < 0 || y < 0 || width < 0 || height < 0 || x + width > Width || y + height > Height)
        {
            throw new ArgumentOutOfRangeException(nameof(x), $"The rectangle isn't inside the texture {Name}.");
        }

        if (Pixels.IsEmpty && _object is not null && (width < Width || height < Height))
        {
            throw new InvalidOperationException($"The texture {Name} isn't editable.");
        }

        if (_pixels is null)
        {
            var own = new byte[Width * Height * PixelSize];
            Pixels.CopyTo(own);
            (_pixels, _picture) = (own, null);
        }

        int length = width * PixelSize;
        for (int row = 0; row < height; row++)
        {
            pixels.Slice(row * length, length).CopyTo(_pixels.AsSpan(((y + row) * Width + x) * PixelSize));
        }

        (_copies, Cells) = (null, null);
        Version++;
        (_changedFrom, _changedTo) = _changedTo == 0 ? (y, y + height) : (Math.Min(_changedFrom, y), Math.Max(_changedTo, y + height));
    }

    protected override void WhenDestroyed()
    {
        Drop();
        Version++;
        (_pixels, _picture, _copies) = (null, null, null);
    }

    /// <summary>Makes this the texture of a unit, with all changes up to now, and returns its name.</summary>
    internal uint Bind(GraphicsDevice device, int unit = 0)
    {
        GL gl = device.Gl;
        Finish(device);
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        if (_object?.Device != device) Drop();
        bool isNew = _object is null;
        _object ??= new GraphicsObject(device, gl.GenTexture(), static (gl, id) => gl.DeleteTexture(id));
        gl.BindTexture(TextureTarget.Texture2D, _object.Id);
        if (isNew) Allocate(gl);
        if (_changedTo > 0) Upload(device);
        if (!_styled) Style(gl);
        return _object.Id;
    }

    /// <summary>Brings the pixels on the graphics card up to date with what was drawn there.</summary>
    private protected virtual void Finish(GraphicsDevice device)
    {
    }

    /// <summary>Lets go of what the graphics card holds.</summary>
    private protected virtual void Drop()
    {
        _object?.Dispose();
        _object = null;
        (_styled, _needsCopies) = (false, true);
        if (!Pixels.IsEmpty) (_changedFrom, _changedTo) = (0, Height);
    }

    private protected static InternalFormat InternalFormatOf(TextureFormat format) => format switch
    {
        TextureFormat.Alpha8 => InternalFormat.R8,
        TextureFormat.Rgb24 => InternalFormat.Rgb8,
        _ => InternalFormat.Rgba8,
    };

    private static Texture Plain(string name, Colour32 colour)
    {
        var texture = new Texture(1, 1) { Name = name, Editable = true };
        texture.SetPixels([colour.R, colour.G, colour.B, colour.A]);
        return texture;
    }

    private void Allocate(GL gl)
    {
        // Drivers that don't know of smaller copies make room without them, and once more when those come.
        if (_filter == TextureFilter.Mipmapped)
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.LinearMipmapLinear);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormatOf(Format), (uint)Width, (uint)Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte,
            ReadOnlySpan<byte>.Empty);
        if (Format != TextureFormat.Alpha8) return;
        ReadOnlySpan<int> white = [(int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.Red];
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleRgba, white);
    }

    private void Upload(GraphicsDevice device)
    {
        PixelFormat format = Format switch
        {
            TextureFormat.Alpha8 => PixelFormat.Red,
            TextureFormat.Rgb24 => PixelFormat.Rgb,
            _ => PixelFormat.Rgba,
        };
        ReadOnlySpan<byte> changed = Pixels[(_changedFrom * Width * PixelSize)..];
        device.Gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, _changedFrom, (uint)Width, (uint)(_changedTo - _changedFrom),
            format, PixelType.UnsignedByte, changed);
        device.Counts.Uploads++;
        (_changedFrom, _changedTo) = (0, 0);
        if (!Editable) (_pixels, _picture) = (null, null);
        _needsCopies = true;
        if (_filter == TextureFilter.Mipmapped) _styled = false;
    }

    private void AddCopies(GL gl)
    {
        _needsCopies = false;
        if (_copies is null) gl.GenerateMipmap(TextureTarget.Texture2D);
        for (int level = 1; level <= _copies?.Count; level++)
        {
            Picture copy = _copies[level - 1];
            gl.TexImage2D<Colour32>(TextureTarget.Texture2D, level, InternalFormatOf(Format), (uint)copy.Width, (uint)copy.Height, 0,
                PixelFormat.Rgba, PixelType.UnsignedByte, copy.Pixels);
        }

        _copies = null;
    }

    private void Style(GL gl)
    {
        _styled = true;
        if (_filter == TextureFilter.Mipmapped && _needsCopies) AddCopies(gl);
        GLEnum wrap = _wrap switch
        {
            TextureWrap.Repeat => GLEnum.Repeat,
            TextureWrap.Mirror => GLEnum.MirroredRepeat,
            _ => GLEnum.ClampToEdge,
        };
        GLEnum smaller = _filter switch
        {
            TextureFilter.Nearest => GLEnum.Nearest,
            TextureFilter.Mipmapped => GLEnum.LinearMipmapLinear,
            _ => GLEnum.Linear,
        };
        GLEnum larger = _filter == TextureFilter.Nearest ? GLEnum.Nearest : GLEnum.Linear;
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)smaller);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)larger);
    }
}
