using System.Runtime.CompilerServices;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// A line as scripts see it: the first two points, and colours and widths at the ends. These values are the inspector's own. They begin
/// white and zero whatever the line looks like, and each change writes both ends.
/// </summary>
public sealed class LineRendererInspector : RendererInspector
{
    /// <summary>
    /// The inspector of each line, for as long as the line lives: all scripts share its values, and tweens of them go on.
    /// </summary>
    private static readonly ConditionalWeakTable<LineRenderer, LineRendererInspector> _inspectors = new();

    private static readonly ScriptMembers<LineRendererInspector> _members = new ScriptMembers<LineRendererInspector>(CommonMembers)
        .Value("start_color", it => it.StartColor)
        .Value("end_color", it => it.EndColor)
        .Value("start_width", it => it.StartWidth)
        .Value("end_width", it => it.EndWidth)
        .Value("start_pos", it => it.StartPos)
        .Value("end_pos", it => it.EndPos);

    private readonly LineRenderer _line;

    private LineRendererInspector(LineRenderer line) : base(line)
    {
        _line = line;
        StartColor.OnChange.Add(UpdateColors);
        EndColor.OnChange.Add(UpdateColors);
        StartWidth.OnChange.Add(UpdateWidths);
        EndWidth.OnChange.Add(UpdateWidths);
        StartPos.OnChange.Add(UpdatePoints);
        EndPos.OnChange.Add(UpdatePoints);
    }

    public ScriptColor StartColor { get; } = new(CVColor.white, "UX");

    public ScriptColor EndColor { get; } = new(CVColor.white, "UX");

    public VarValue<FixedPointNumber> StartWidth { get; } = new(FixedPointNumber.Zero, "UX");

    public VarValue<FixedPointNumber> EndWidth { get; } = new(FixedPointNumber.Zero, "UX");

    public ScriptVector3 StartPos { get; } = new() { Scope = "UX" };

    public ScriptVector3 EndPos { get; } = new() { Scope = "UX" };

    protected override ScriptMembers Members => _members;

    public static LineRendererInspector Of(LineRenderer line) => _inspectors.GetValue(line, static line => new LineRendererInspector(line));

    private void UpdateColors()
    {
        _line.StartColour = Seen(StartColor);
        _line.EndColour = Seen(EndColor);

        static Colour Seen(ScriptColor color) => GuiHelper.ToColor32(color.Get());
    }

    private void UpdateWidths()
    {
        _line.StartWidth = StartWidth.Get().ToFloat();
        _line.EndWidth = EndWidth.Get().ToFloat();
    }

    private void UpdatePoints()
    {
        _line.SetPoint(0, StartPos.Get().ToVector3());
        _line.SetPoint(1, EndPos.Get().ToVector3());
    }
}
