using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Drawing;
using Stage.Text;

namespace Stage.UI;

/// <summary>Hands over what canvases show: graphics in the order of the hierarchy, as many at once as look alike.</summary>
internal sealed class CanvasDrawing(Engine engine, UISystem ui)
{
    /// <summary>Something with a place of its own in the sorting order: a canvas, or a text that lies in none.</summary>
    private sealed class Sheet
    {
        public readonly List<CanvasBatch> Batches = [];

        /// <summary>The transform whose space the batches are in.</summary>
        public Transform Root = null!;

        public Canvas? Canvas;
        public int Count;
        public int Order;

        /// <summary>Whether nothing is seen of what lies below it in the same outermost canvas.</summary>
        public bool HidesOthers;

        public int Sequence;
    }

    /// <summary>The settings that objects hand down to those below.</summary>
    /// <param name="Mask">The innermost picture that fades them.</param>
    /// <param name="MaskLevel">In how many masks of other shapes they lie.</param>
    private readonly record struct Above(Sheet Sheet, float Alpha, Rect? Clip = null, PictureMask? Mask = null, int MaskLevel = 0);

    /// <summary>Covered by what may be seen outside of its own place.</summary>
    private static readonly Rect _everywhere = Rect.FromCorners(new Vector2(-1e9f), new Vector2(1e9f));

    private readonly Dictionary<Behaviour, Sheet> _sheets = [];
    private readonly List<Sheet> _shown = [];
    private readonly List<Behaviour> _gone = [];
    private readonly Material _plain = new(ShaderLibrary.Sprite);
    private Canvas? _root;
    private Matrix4x4 _toRoot;

    /// <summary>All that is seen of the canvas; none where it lies in the world.</summary>
    private Rect? _view;

    /// <summary>How many batches were filled anew since the start.</summary>
    public long FillCount { get; private set; }

    public void Run()
    {
        if (engine.Drawn.Drawing is null) return;
        _shown.Clear();
        foreach (Canvas root in ui.FindRoots())
        {
            (_root, _toRoot) = (root, root.Transform.WorldToLocal);
            _view = root.Mode == CanvasMode.World ? null : root.RectTransform.Rect;
            Visit(root.Transform, new Above(Open(root, root.Transform, root.SortingOrder), 1), isRoot: true);
        }

        foreach (MeshTextScene text in ui.SceneTexts)
        {
            if (text.Canvas is not null) continue;
            (_root, _toRoot, _view) = (null, text.Transform.WorldToLocal, null);
            Add(text, new Above(Open(text, text.Transform, text.SortingOrder), CanvasGroup.AlphaOf(text.SceneObject)), MaskStep.None);
        }

        _shown.Sort(static (a, b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : a.Sequence.CompareTo(b.Sequence));
        HideCovered();
        foreach (Sheet sheet in _shown) Show(sheet);
        foreach (Behaviour owner in _sheets.Keys)
        {
            if (!owner.IsAlive) _gone.Add(owner);
        }

        foreach (Behaviour owner in _gone) _sheets.Remove(owner);
        _gone.Clear();
    }

    private Sheet Open(Behaviour owner, Transform root, int order)
    {
        if (!_sheets.TryGetValue(owner, out Sheet? sheet)) _sheets.Add(owner, sheet = new Sheet());
        (sheet.Root, sheet.Canvas, sheet.Count, sheet.Order, sheet.Sequence, sheet.HidesOthers) = (root, _root, 0, order, _shown.Count, false);
        _shown.Add(sheet);
        return sheet;
    }

    private void Visit(Transform transform, Above above, bool isRoot = false)
    {
        SceneObject element = transform.SceneObject;
        if (!element.IsActive) return;
        Graphic? graphic = null;
        Mask? mask = null;
        RectMask? window = null;
        bool isModified = false;
        List<Component> components = element.ComponentList;
        for (int i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case Graphic { IsOn: true } found: graphic ??= found; break;
                case CanvasGroup { IsOn: true } group:
                    above = above with { Alpha = group.IgnoresParents ? group.Alpha : above.Alpha * group.Alpha };
                    break;
                case Mask { IsOn: true } found: mask = found; break;
                case RectMask { IsOn: true } found: window = found; break;
                case MeshModifier { IsOn: true }: isModified = true; break;
                case Canvas { Enabled: false }: return;
                case Canvas { OverridesSorting: true } canvas when !isRoot:
                    above = above with { Sheet = Open(canvas, above.Sheet.Root, canvas.SortingOrder) };
                    break;
            }
        }

        if (above.Alpha <= 0) return;
        Above below = above;
        bool isStencil = false;
        if (mask is not null && graphic is not null)
        {
            // A mask that is out of sight hides all that it masks.
            if (!IsSeen(graphic, graphic.Transform.LocalToWorld * _toRoot, above.Clip)) return;
            isStencil = isModified || !TryMask(mask, graphic, ref below);
            if (isStencil) below = below with { MaskLevel = above.MaskLevel + 1 };
        }

        MaskStep step = !isStencil ? MaskStep.None
            : mask!.ShowsGraphic ? MaskStep.Begin
            : MaskStep.BeginUnseen;
        if (graphic is not null && (isStencil || mask is null or { ShowsGraphic: true })) Add(graphic, above, step);
        if (window is not null) below = below with { Clip = Narrow(above.Clip, window.RectTransform) };
        if (below.Clip is not { Width: <= 0 } and not { Height: <= 0 } && transform.ChildList is { } children)
        {
            for (int i = 0; i < children.Count; i++) Visit(children[i], below);
        }

        if (isStencil) Add(graphic!, above, MaskStep.End);
    }

    /// <summary>A plain picture fades what lies in it, without a step of its own. Other shapes cut it off where they end.</summary>
    private bool TryMask(Mask mask, Graphic graphic, ref Above below)
    {
        if (graphic.Parts is not { } parts || graphic.Material is { IsAlive: true } || graphic.Colour.A <= 0) return false;
        if (below.Mask is { Level: PictureMask.MostLevels }) return false;
        if (!Matrix4x4.Invert(graphic.Transform.LocalToWorld * _toRoot, out Matrix4x4 toMask)) return false;
        PictureMask picture = mask.Picture;
        (picture.Texture, picture.Parts) = (graphic.DrawnTexture is { IsAlive: true } texture ? texture : Texture.White, parts);
        (picture.MeshToMask, picture.Outer) = (toMask, below.Mask);
        below = below with { Mask = picture };
        return true;
    }

    /// <summary>Whether any of it lies in the view and in the clip. What stands out of the canvas may be seen beside it.</summary>
    private bool IsSeen(Graphic graphic, in Matrix4x4 toCanvas, Rect? clip)
    {
        Rect covered = ScreenPoints.Surround(graphic.Covered, toCanvas);
        if (clip is { } window && !covered.Overlaps(window)) return false;
        bool isFlat = Math.Abs(toCanvas.M13) + Math.Abs(toCanvas.M23) < 0.001f && Math.Abs(toCanvas.M43) < 1;
        return !isFlat || _view is not { } view || covered.Overlaps(view);
    }

    private void Add(Graphic graphic, in Above above, MaskStep step)
    {
        GraphicMesh mesh = graphic.Mesh;
        Matrix4x4 toCanvas = graphic.Transform.LocalToWorld * _toRoot;
        if (mesh.Runs.Count == 0 || step == MaskStep.None && !IsSeen(graphic, toCanvas, above.Clip)) return;
        Material material = graphic.Material is { IsAlive: true } own ? own : _plain;
        if (material == _plain && step == MaskStep.None && mesh.IsColourless) return;
        Rect? clip = graphic.EndsAtRect ? Narrow(above.Clip, graphic.RectTransform) : above.Clip;
        bool liesInPlane = material == _plain && toCanvas is { M13: 0, M23: 0, M43: > -0.01f and < 0.01f };
        Rect area = liesInPlane ? ScreenPoints.Surround(graphic.Covered, toCanvas) : _everywhere;
        if (liesInPlane && HidesAll(graphic, toCanvas, area, above)) (above.Sheet.Count, above.Sheet.HidesOthers) = (0, true);
        foreach ((Texture? page, int first, int count) in mesh.Runs)
        {
            var look = new BatchLook(material, page ?? graphic.DrawnTexture ?? Texture.White, clip, above.Mask, above.MaskLevel, step);
            FindBatch(above.Sheet, look, area).Pieces.Add(new DrawnPiece(graphic, graphic.BuildCount, first, count, toCanvas, above.Alpha, area));
        }
    }

    /// <summary>Whether nothing is seen of what was drawn in the canvas before: pages lie above those that they will go back to.</summary>
    private bool HidesAll(Graphic graphic, in Matrix4x4 toCanvas, Rect area, in Above above)
    {
        const float margin = 0.01f;
        if (_view is not { } view || above is not { Alpha: >= 1, Clip: null, Mask: null, MaskLevel: 0 }) return false;
        bool isWhole = area.X <= view.X + margin && area.Y <= view.Y + margin && area.Max.X >= view.Max.X - margin && area.Max.Y >= view.Max.Y - margin;
        return isWhole && toCanvas is { M12: 0, M21: 0 } && graphic.DrawnTexture is null && graphic.Mesh.IsSolidRectangle;
    }

    private void HideCovered()
    {
        for (int top = _shown.Count - 1; top > 0; top--)
        {
            for (int i = 0; i < top && _shown[top].HidesOthers; i++)
            {
                if (_shown[i].Canvas == _shown[top].Canvas) _shown[i].Count = 0;
            }
        }
    }

    /// <summary>One of the latest batches, where the look is the same and nothing that came after it lies below; masks stand alone.</summary>
    private static CanvasBatch FindBatch(Sheet sheet, BatchLook look, Rect area)
    {
        const int most = 4;
        for (int i = sheet.Count - 1; i >= Math.Max(sheet.Count - most, 0) && look.MaskStep == MaskStep.None; i--)
        {
            CanvasBatch before = sheet.Batches[i];
            if (before.Look == look) return before;
            if (before.Look.MaskStep != MaskStep.None || before.IsBelow(area)) break;
        }

        if (sheet.Count == sheet.Batches.Count) sheet.Batches.Add(new CanvasBatch());
        CanvasBatch batch = sheet.Batches[sheet.Count++];
        batch.Pieces.Clear();
        batch.Look = look;
        return batch;
    }

    private void Show(Sheet sheet)
    {
        Matrix4x4 toWorld = sheet.Root.LocalToWorld;
        bool isInWorld = sheet.Canvas is null or { Mode: CanvasMode.World };
        Camera? camera = isInWorld ? null : sheet.Canvas!.SeenBy;
        for (int i = 0; i < sheet.Count; i++)
        {
            CanvasBatch batch = sheet.Batches[i];
            if (batch.Fill()) FillCount++;
            var mesh = new DrawnMesh(batch.Mesh, batch.Look.Material)
            {
                Texture = batch.Look.Texture, Clip = batch.Look.Clip, Mask = batch.Look.Mask, MaskLevel = batch.Look.MaskLevel,
                MaskStep = batch.Look.MaskStep,
                ObjectToWorld = toWorld, Layer = sheet.Root.SceneObject.Layer, SortingOrder = sheet.Order, Centre = sheet.Root.Position,
                Camera = camera,
            };
            if (camera is null && !isInWorld) engine.Drawn.ShowAbove(mesh);
            else engine.Drawn.Show(mesh);
        }
    }

    /// <summary>The part of a clip that lies in a rectangle, too; both in the space of the canvas.</summary>
    private Rect Narrow(Rect? clip, RectTransform window)
    {
        Rect rect = ScreenPoints.Surround(window.Rect, window.LocalToWorld * _toRoot);
        if (clip is not { } outer) return rect;
        (Vector2 min, Vector2 max) = (Vector2.Max(rect.Min, outer.Min), Vector2.Min(rect.Max, outer.Max));
        return Rect.FromCorners(min, Vector2.Max(min, max));
    }
}
