using Stage;
using Stage.Drawing;

namespace Gallery;

/// <summary>Has a camera keep a small copy of each of its pictures, for the material of the graphic beside this.</summary>
internal sealed class GlassPane : Behaviour
{
    private readonly CommandBuffer _commands = new("Behind the glass");

    [Authored] private Camera? _camera = null;

    protected override void WhenEnabled()
    {
        _commands.Clear();
        _commands.TakeTarget("_Small", width: -4, height: -4);
        _commands.Copy(TargetRef.Active, "_Small");
        _commands.SetGlobal("_BehindGlass", (TargetRef)"_Small");
        _commands.ReleaseTarget("_Small");
        _camera?.Add(_commands);
    }

    protected override void WhenDisabled() => _camera?.Remove(_commands);
}
