using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>
/// Steps that are written down once and drawn as often as wanted: at once, or by a camera at the end of each of its pictures.
/// </summary>
public sealed class CommandBuffer(string name = "")
{
    /// <summary>For <see cref="TakeTarget"/>: as large as the camera's picture. −2 is half of that, −4 a quarter.</summary>
    public const int CameraSize = -1;

    private static readonly Stack<CommandBuffer> _spare = [];

    private readonly List<Action<CameraPicture>> _steps = [];
    private readonly Dictionary<ShaderProperty, RenderTarget> _targets = [];

    /// <summary>Shaders still read them by a global name, until the commands run again.</summary>
    private readonly List<(ShaderProperty Name, RenderTarget Target)> _shown = [];

    public string Name { get; private set; } = name;

    /// <summary>An empty one for a short time; <see cref="GiveBack"/> ends it.</summary>
    public static CommandBuffer Take(string name)
    {
        if (!_spare.TryPop(out CommandBuffer? buffer)) return new CommandBuffer(name);
        buffer.Name = name;
        return buffer;
    }

    public void GiveBack()
    {
        Clear();
        if (!_spare.Contains(this)) _spare.Push(this);
    }

    /// <summary>Forgets all steps.</summary>
    public void Clear()
    {
        _steps.Clear();
        LetGo();
    }

    /// <summary>From this step on there is a temporary target of that name, with any picture in it.</summary>
    public void TakeTarget(
        ShaderProperty name, int width = CameraSize, int height = CameraSize, int depth = 0, TextureFilter filter = TextureFilter.Linear,
        TextureFormat format = TextureFormat.Rgba32) => _steps.Add(picture =>
    {
        Release(name);
        RenderTarget target = RenderTarget.Take(SizeOf(width, picture.Area.Width), SizeOf(height, picture.Area.Height), depth, format);
        target.Filter = filter;
        _targets.Add(name, target);
    });

    /// <summary>The temporary target isn't needed any more. What shaders know by a global name stays readable.</summary>
    public void ReleaseTarget(ShaderProperty name) => _steps.Add(_ => Release(name));

    /// <summary>Draws one picture over the whole of another, as it is or as a material shows it.</summary>
    public void Copy(TargetRef source, TargetRef destination, Material? material = null) => _steps.Add(picture =>
    {
        SceneDrawing drawing = Engine.Current.Drawn.Drawing!;
        bool isGrabbed = source == TargetRef.Active && !picture.IsWhole;
        if ((isGrabbed ? drawing.Grab(picture) : Find(source, picture)) is not { } texture) return;
        if (destination == TargetRef.Active) drawing.Copy(texture, picture.Target, material, picture.Area);
        else if (Find(destination, picture) is RenderTarget target) drawing.Copy(texture, target, material);
        if (isGrabbed) ((RenderTarget)texture).GiveBack();
    });

    public void SetGlobal(ShaderProperty property, float value) => _steps.Add(_ => ShaderGlobals.SetFloat(property, value));

    public void SetGlobal(ShaderProperty property, Vector4 value) => _steps.Add(_ => ShaderGlobals.SetVector(property, value));

    public void SetGlobal(ShaderProperty property, Colour value) => _steps.Add(_ => ShaderGlobals.SetColour(property, value));

    public void SetGlobal(ShaderProperty property, TargetRef texture) =>
        _steps.Add(picture => ShaderGlobals.SetTexture(property, Find(texture, picture)));

    /// <summary>Draws now. Where nothing is drawn, this does nothing.</summary>
    public void Run()
    {
        if (Engine.Running?.Drawn.Drawing is not { } drawing) return;
        LetGo();
        CameraPicture picture = drawing.Picture;
        for (int i = 0; i < _steps.Count; i++) _steps[i](picture);
        foreach (ShaderProperty left in (ShaderProperty[])[.. _targets.Keys]) Release(left);
    }

    /// <summary>Gives back the targets that shaders could still read.</summary>
    internal void LetGo()
    {
        foreach ((_, RenderTarget target) in _shown) target.GiveBack();
        _shown.Clear();
    }

    private static int SizeOf(int wanted, float camera) => wanted > 0 ? wanted : Math.Max((int)camera / Math.Max(-wanted, 1), 1);

    private Texture? Find(TargetRef wanted, CameraPicture picture) =>
        wanted == TargetRef.Active ? picture.Target : wanted.Texture ?? _targets.GetValueOrDefault(wanted.Name);

    private void Release(ShaderProperty name)
    {
        if (!_targets.Remove(name, out RenderTarget? target)) return;
        if (ShaderGlobals.Shows(target)) _shown.Add((name, target));
        else target.GiveBack();
    }
}

/// <summary>
/// The source or the target of a command: a texture, a temporary target by its name, or the target in use when the commands run.
/// </summary>
public readonly record struct TargetRef
{
    /// <summary>The picture of the camera that the commands run for; the screen, where there is none.</summary>
    public static TargetRef Active => default;

    internal Texture? Texture { get; private init; }

    internal ShaderProperty Name { get; private init; }

    public static implicit operator TargetRef(Texture texture) => new() { Texture = texture };

    public static implicit operator TargetRef(ShaderProperty name) => new() { Name = name };

    public static implicit operator TargetRef(string name) => new() { Name = name };
}
