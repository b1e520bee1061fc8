using System.Collections.Generic;

namespace Stage.UI;

/// <summary>Where the UI hangs in the engine's frames.</summary>
internal sealed class UISystem
{
    private readonly List<Canvas> _canvases = [];

    public UISystem(Engine engine)
    {
        engine.Steps.Add(FrameSlot.Pointer, 0, FitCanvases);
        engine.Steps.Add(FrameSlot.Layout, 0, Update);
    }

    public LayoutPass Layout { get; } = new();

    public void Add(Canvas canvas) => _canvases.Add(canvas);

    public void Remove(Canvas canvas) => _canvases.Remove(canvas);

    /// <summary>Brings everything up to date.</summary>
    public void Update()
    {
        FitCanvases();
        Layout.Run();
    }

    private void FitCanvases()
    {
        foreach (Canvas canvas in _canvases) canvas.Fit();
    }
}
