using System.IO;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Stage.Platform;

/// <summary>What a window shows while the program is still being made: a ready picture in its middle, on the colour of the picture's corner.</summary>
public static unsafe class LaunchPicture
{
    /// <summary>Draws into the framebuffer that is bound.</summary>
    /// <param name="folder">PNG pictures, each named after the height of the window that it is for: a scaled one would be seen to change.</param>
    /// <returns>Whether there is one for this window.</returns>
    public static bool Draw(GL gl, string folder, int width, int height)
    {
        SDL_Surface* file = SDL_LoadPNG(Path.Combine(folder, $"{height}.png")), picture = SDL_ConvertSurface(file, SDL_PIXELFORMAT_BGRA32);
        SDL_DestroySurface(file);
        bool fits = picture is not null && picture->w <= width;
        if (fits)
        {
            byte* corner = (byte*)picture->pixels;
            gl.ClearColor(corner[2] / 255f, corner[1] / 255f, corner[0] / 255f, 1);
            gl.Clear(ClearBufferMask.ColorBufferBit);
            Copy(gl, picture, (width - picture->w) / 2, (height - picture->h) / 2);
        }

        SDL_DestroySurface(picture);
        return fits;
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
