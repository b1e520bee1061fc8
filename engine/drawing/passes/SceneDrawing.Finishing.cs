using System;
using System.Collections.Generic;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>The steps after a camera's shapes: passes of features, image hooks, and recorded commands.</summary>
internal sealed partial class SceneDrawing
{
    private readonly List<IImageHook> _hooks = [];
    private CameraPicture? _picture;

    /// <summary>The picture that commands draw into: that of the camera that draws now, or else the screen.</summary>
    public CameraPicture Picture => _picture ?? new CameraPicture(screen);

    /// <summary>A copy of a picture, of exactly its size. The caller gives it back.</summary>
    public RenderTarget Grab(CameraPicture picture)
    {
        (int x, int y, int width, int height) = ((int)picture.Area.X, (int)picture.Area.Y, (int)picture.Area.Width, (int)picture.Area.Height);
        RenderTarget copy = RenderTarget.Take(Math.Max(width, 1), Math.Max(height, 1), picture.Target.Depth);
        RenderTarget? before = device.Target;
        uint shown = picture.Target.Finished(device);
        device.Target = copy;
        device.Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, shown);
        device.Gl.BlitFramebuffer(
            x, y, x + width, y + height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        device.Target = before;
        return copy;
    }

    private void Finish(Camera camera, CameraPicture picture)
    {
        if (!(picture.Area.Width >= 1) || !(picture.Area.Height >= 1)) return;
        PassRequest? request = AskFeatures(camera);
        CameraPicture? before = _picture;
        _picture = picture;
        int next = 0;
        if (request is not null) next = Draw(request, 0, DrawPass.Last);
        ChangePicture(camera, picture);
        if (request is not null)
        {
            Draw(request, next, int.MaxValue);
            foreach (DrawPass pass in request.Passes) Guarded.Run(pass.CleanUp, camera);
        }

        IReadOnlyList<CommandBuffer> commands = camera.Commands;
        for (int i = 0; i < commands.Count; i++) Guarded.Run(static buffer => buffer.Run(), commands[i]);
        _picture = before;
    }

    private PassRequest? AskFeatures(Camera camera)
    {
        if (world.Features.Count == 0) return null;
        var request = new PassRequest(camera);
        for (int i = 0; i < world.Features.Count; i++) Guarded.Run(world.Features[i].AddPasses, request);
        return request;
    }

    private static int Draw(PassRequest request, int from, int before)
    {
        for (; from < request.Passes.Count && request.Passes[from].Event < before; from++) Guarded.Run(request.Passes[from].Draw, request.Camera);
        return from;
    }

    private static bool HasHooks(Camera camera)
    {
        foreach (Component component in camera.SceneObject.ComponentList)
        {
            if (IsHook(component)) return true;
        }

        return false;
    }

    private static bool IsHook(Component component) => component is IImageHook and not Behaviour { IsActiveAndEnabled: false };

    /// <summary>Lets the hooks of the camera's object work on its picture. One that fails changes nothing.</summary>
    private void ChangePicture(Camera camera, CameraPicture picture)
    {
        int first = _hooks.Count;
        foreach (Component component in camera.SceneObject.ComponentList)
        {
            if (IsHook(component)) _hooks.Add((IImageHook)component);
        }

        if (_hooks.Count == first) return;
        RenderTarget seen = Grab(picture);
        for (int i = first; i < _hooks.Count; i++)
        {
            RenderTarget changed = RenderTarget.Take(seen.Width, seen.Height, seen.Depth);
            try
            {
                _hooks[i].WhenPictureDrawn(seen, changed);
                (seen, changed) = (changed, seen);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }

            changed.GiveBack();
        }

        _hooks.RemoveRange(first, _hooks.Count - first);
        Copy(seen, picture.Target, null, picture.Area);
        seen.GiveBack();
    }
}
