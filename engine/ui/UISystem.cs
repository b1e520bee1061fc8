using System;
using System.Collections.Generic;
using Stage.Drawing;
using Stage.Text;

namespace Stage.UI;

/// <summary>The parts of the UI, and their steps in the engine's frames.</summary>
internal sealed class UISystem
{
    private readonly List<Canvas> _canvases = [];
    private readonly List<Canvas> _roots = [];
    private readonly Lazy<FontFamily?> _defaultFont = new(static () => FontFamily.ByPath("fonts/default"), isThreadSafe: false);

    public UISystem(Engine engine)
    {
        Glyphs = new GlyphPages(engine);
        Pointers = new Pointers(engine.Input, engine.Platform);
        Pointers.Sources.Add(new GraphicHits(this));
        engine.Steps.Add(FrameSlot.Pointer, 0, FitCanvases);
        engine.Steps.Add(FrameSlot.Pointer, 0, Pointers.Run);
        engine.Steps.Add(FrameSlot.Layout, 0, Update);
        // Last, so that all other changes of the slot show in the same picture.
        Drawing = new CanvasDrawing(engine, this);
        engine.Steps.Add(FrameSlot.Layout, int.MaxValue, Drawing.Run);
    }

    public LayoutPass Layout { get; } = new();

    public Pointers Pointers { get; }

    public MeshPass Meshes { get; } = new();

    public CanvasDrawing Drawing { get; }

    /// <summary>Letters that texts have drawn.</summary>
    public GlyphPages Glyphs { get; }

    /// <summary>The texts that are to be seen.</summary>
    public List<TextDrawing> Texts { get; } = [];

    /// <summary>The texts that need no canvas.</summary>
    public List<MeshTextScene> SceneTexts { get; } = [];

    /// <summary>Those that are switched on.</summary>
    public List<ScrollView> ScrollViews { get; } = [];

    /// <summary>For texts that name no other. It is looked for once, also where there is none.</summary>
    public FontFamily? DefaultFont => _defaultFont.Value;

    /// <summary>The active canvases that lie in no other, in the order of the hierarchy. The next call fills the same list.</summary>
    public List<Canvas> FindRoots()
    {
        _roots.Clear();
        foreach (Canvas canvas in _canvases)
        {
            if (!canvas.IsRoot) continue;
            int index = _roots.Count;
            while (index > 0 && HierarchyOrder.Compare(_roots[index - 1].Transform, canvas.Transform) > 0) index--;
            _roots.Insert(index, canvas);
        }

        return _roots;
    }

    public void Add(Canvas canvas) => _canvases.Add(canvas);

    public void Remove(Canvas canvas) => _canvases.Remove(canvas);

    /// <summary>Brings everything up to date.</summary>
    public void Update()
    {
        Arrange();
        // A content that is shorter now would be seen beyond its end, and only come back in the next picture.
        foreach (ScrollView view in ScrollViews) view.Settle();
        foreach (TextDrawing text in Texts) text.Check();
        foreach (Canvas canvas in _canvases)
        {
            if (canvas.SnapsToPixels) canvas.SnapGraphics();
        }

        Meshes.Run();
    }

    /// <summary>Gives canvases and what is on them their sizes and places.</summary>
    public void Arrange()
    {
        FitCanvases();
        Layout.Run();
    }

    private void FitCanvases()
    {
        foreach (Canvas canvas in _canvases) canvas.Fit();
    }
}
