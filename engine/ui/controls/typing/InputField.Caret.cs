using System;
using System.Globalization;
using System.Numerics;
using Stage.Drawing;
using Stage.Input;
using Stage.Platform;
using Stage.Text;

namespace Stage.UI;

/// <summary>The caret: its place, its look, and how pointers move it.</summary>
public partial class InputField
{
    /// <summary>Seconds for which the caret is seen, and then isn't.</summary>
    private const float BlinkTime = 0.5f;

    /// <summary>Beyond the end of any line, but not so far that its letters all seem equally near.</summary>
    private const float FarAside = 100_000;

    private CaretGraphic? _marks;
    private double _pressTime = double.NegativeInfinity;
    private Vector2 _pressPosition;
    private float _restTime;
    private (int Anchor, int Caret) _restPlace;

    /// <summary>By how much the text was moved to show the caret.</summary>
    private Vector2 _scrolled;

    internal override PointerShape PointerShape => IsInteractable ? PointerShape.Text : PointerShape.Arrow;

    /// <summary>A press has begun typing already: it also says where. The second one in a row selects the word there.</summary>
    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        if (!IsFocused || data.Button != MouseButton.Left || FindPlace(data) is not { } place) return;
        bool isSecond = Time.ExactRealNow - _pressTime < Gestures.MultiTapTime
            && Vector2.Distance(data.Position, _pressPosition) <= Gestures.DragThreshold;
        (_pressTime, _pressPosition) = (isSecond ? double.NegativeInfinity : Time.ExactRealNow, data.Position);
        if (isSecond)
        {
            // Where a secret has gaps is a secret, too.
            if (ContentRules.IsSecret(ContentType)) _edit.Select(0, Text.Length);
            else _edit.SelectWord(place);
            return;
        }

        _edit.Select(Engine.Current.Input.Keys.HasShift ? _edit.Anchor : place, place);
    }

    /// <summary>Selects from where the pointer was pressed.</summary>
    public virtual void OnDrag(PointerData data)
    {
        if (IsFocused && FindPlace(data) is { } place) _edit.Select(_edit.Anchor, place);
    }

    /// <summary>Secrets are shown as one dot for what people take for a character, and a draft stands in front of the rest.</summary>
    private int ToShown(int place)
    {
        int shown = ContentRules.IsSecret(ContentType) ? new StringInfo(Text[..place]).LengthInTextElements : place;
        return place > _edit.Start ? shown + _shownDraft.Length : shown;
    }

    private int? FindPlace(PointerData data)
    {
        if (TextLabel == null || !ScreenPoints.TryToLocal(TextLabel.RectTransform, data.Position, data.PressCamera, out Vector2 point)) return null;
        return FromShown(TextLabel.FindIndex(point));
    }

    private int FromShown(int shown)
    {
        if (!ContentRules.IsSecret(ContentType)) return Math.Min(shown, Text.Length);
        int place = 0;
        for (; shown > 0 && place < Text.Length; shown--) place += StringInfo.GetNextTextElementLength(Text, place);
        return place;
    }

    /// <summary>Below or above the caret, in lines as they are seen; beyond the first and the last one, the edge of the text.</summary>
    private int FindLine(int direction)
    {
        int edge = direction < 0 ? 0 : Text.Length;
        if (TextLabel == null) return edge;
        Rect caret = TextLabel.FindCaret(ToShown(_edit.Caret));
        int shown = TextLabel.FindIndex(caret.Centre - new Vector2(0, direction * caret.Height));
        return TextLabel.FindCaret(shown).Y == caret.Y ? edge : FromShown(shown);
    }

    private int FindLineEdge(int direction) => TextLabel == null
        ? direction < 0 ? 0 : Text.Length
        : FromShown(TextLabel.FindIndex(new Vector2(direction * FarAside, TextLabel.FindCaret(ToShown(_edit.Caret)).Centre.Y)));

    /// <summary>The caret on the screen.</summary>
    private Rect FindCaret()
    {
        Camera? camera = Canvas?.SeenBy;
        if (TextLabel != null)
        {
            Rect caret = TextLabel.FindCaret(ToShown(_edit.Caret));
            Matrix4x4 toWorld = TextLabel.Transform.LocalToWorld;
            return Rect.FromCorners(ToScreen(caret.Min), ToScreen(caret.Max));

            Vector2 ToScreen(Vector2 point) => ScreenPoints.FromWorld(Vector3.Transform(new Vector3(point, 0), toWorld), camera);
        }

        Span<Vector3> corners = stackalloc Vector3[4];
        RectTransform.GetWorldCorners(corners);
        return Rect.FromCorners(ScreenPoints.FromWorld(corners[0], camera), ScreenPoints.FromWorld(corners[2], camera));
    }

    /// <summary>Shows caret and selection while the player types here.</summary>
    private void ShowCaret()
    {
        if (TextLabel is not { } label || label.Transform.Parent is not RectTransform area) return;
        if (!IsFocused)
        {
            _marks?.SceneObject.Destroy();
            _marks = null;
            label.RectTransform.AnchoredPosition -= _scrolled;
            _scrolled = default;
            return;
        }

        if (_marks is not { IsAlive: true }) _marks = MakeMarks(label, area);
        if (_restPlace != (_edit.Anchor, _edit.Caret)) (_restPlace, _restTime) = ((_edit.Anchor, _edit.Caret), 0);
        _restTime += Time.RealDelta;
        int caret = ToShown(_edit.Caret), draft = ToShown(_edit.Start);
        Scroll(label, area, caret);
        _marks.Shown = new CaretGraphic.Marks(
            _shownDraft.Length > 0 ? draft + _shownDraft.Length : caret, _restTime % (2 * BlinkTime) < BlinkTime,
            ToShown(_edit.Start), ToShown(_edit.End), draft, draft + _shownDraft.Length, SelectionColour);
    }

    private static CaretGraphic MakeMarks(MeshText label, RectTransform area)
    {
        var place = (RectTransform)new SceneObject("Caret", rectangle: true).Transform;
        place.SetParent(area, keepWorld: false);
        (place.AnchorMin, place.AnchorMax, place.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        place.SiblingIndex = label.Transform.SiblingIndex;
        place.SceneObject.Add<LayoutElement>().IgnoresLayout = true;
        CaretGraphic marks = place.SceneObject.Add<CaretGraphic>();
        (marks.Text, marks.TakesHits) = (label, false);
        return marks;
    }

    /// <summary>Moves a text that is larger than its area, so that the caret stays in there.</summary>
    private void Scroll(MeshText label, RectTransform area, int caret)
    {
        RectTransform text = label.RectTransform;
        Rect place = label.FindCaret(caret), view = area.Rect;
        Matrix4x4 toArea = text.LocalToWorld * area.WorldToLocal;
        Vector3 min = Vector3.Transform(new Vector3(place.Min, 0), toArea), max = Vector3.Transform(new Vector3(place.Max, 0), toArea);
        Vector2 way = default;
        if (label.PreferredWidth <= text.Rect.Width || HasLines) way.X = -_scrolled.X;
        else
        {
            float right = view.X + view.Width;
            // A narrow window can leave nothing of the area: then its right edge counts.
            way.X = Math.Min(Math.Max(0, view.X - min.X), right - max.X);
            // After a deletion, text that is hidden in front moves up and fills the gap at the end.
            float end = Vector3.Transform(new Vector3(label.FindCaret(int.MaxValue).Min, 0), toArea).X + way.X;
            if (end < right) way.X += Math.Clamp(-_scrolled.X - way.X, 0, right - end);
        }

        if (!HasLines || label.PreferredHeight <= text.Rect.Height) way.Y = -_scrolled.Y;
        else way.Y = max.Y > view.Y + view.Height ? view.Y + view.Height - max.Y : Math.Max(0, view.Y - min.Y);
        if (way == Vector2.Zero) return;
        _scrolled += way;
        text.AnchoredPosition += way;
        _marks?.MarkChanged();
    }
}
