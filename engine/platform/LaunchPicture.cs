using System.IO;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Stage.Platform;

/// <summary>A ready picture in the middle of a window, shown while the program is still being made.</summary>
/// <param name="folder">
/// PNG pictures, each named after the height of the window that it is for: a scaled one would be seen to change. Windows of other heights show
/// the background alone.
/// </param>
public sealed unsafe class LaunchPicture(string folder, Colour background)
{
    /// <summary>Draws into the framebuffer that is bound.</summary>
    public void Draw(GL gl, int width, int height)
    {
        gl.ClearColor(background.R, background.G, background.B, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        SDL_Surface* file = SDL_LoadPNG(Path.Combine(folder, $"{height}.png"));
        if (file is null) return;
        SDL_Surface* picture = SDL_ConvertSurface(file, SDL_PIXELFORMAT_BGRA32);
        Copy(gl, picture, (width - picture->w) / 2, (height - picture->h) / 2);
        SDL_DestroySurface(picture);
        SDL_DestroySurface(file);
    }

    /// <summary>
    /// Without a program for the graphics card, which takes the driver long to compile. Some need one of their own for any copy but this:
    /// blue comes first, and the highest row, as in their windows.
    /// </summary>
    private static void Copy(GL gl, SDL_Surface* picture, int x, int y)
    {
        (uint texture, uint source) = (gl.GenTexture(), gl.GenFramebuffer());
        gl.BindTexture(TextureTarget.Texture2D, texture);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba, (uint)picture->w, (uint)picture->h, 0, PixelFormat.Bgra, PixelType.UnsignedByte,
            (void*)picture->pixels);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, source);
        gl.FramebufferTexture2D(FramebufferTarget.ReadFramebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture, 0);
        gl.BlitFramebuffer(0, picture->h, picture->w, 0, x, y, x + picture->w, y + picture->h, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        gl.DeleteFramebuffer(source);
        gl.DeleteTexture(texture);
    }
}
