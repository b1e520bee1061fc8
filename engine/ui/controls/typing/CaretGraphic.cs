using System.Numerics;
using Stage.Text;

namespace Stage.UI;

/// <summary>The marks behind the text of an input field: the selection, the line under a draft, and the caret.</summary>
internal sealed class CaretGraphic : Graphic
{
    /// <summary>How thick the lines are, as a share of the height of the text.</summary>
    private const float Thickness = 1 / 16f;

    /// <summary>Places in the text that is shown.</summary>
    public readonly record struct Marks(int Caret, bool ShowsCaret, int SelectionStart, int SelectionEnd, int DraftStart, int DraftEnd, Colour SelectionColour);

    public MeshText? Text { get; set; }

    public Marks Shown { get => Read(field); set => Redraw(ref field, value); }

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        if (Text is not { IsAlive: true } text) return;
        // The marks lie where the text does, even if its rectangle was moved, turned or scaled.
        Matrix4x4 toOwn = text.Transform.LocalToWorld * Transform.WorldToLocal;
        if (Shown.SelectionEnd > Shown.SelectionStart) Mark(Shown.SelectionStart, Shown.SelectionEnd, Shown.SelectionColour, isLine: false);
        if (Shown.DraftEnd > Shown.DraftStart) Mark(Shown.DraftStart, Shown.DraftEnd, text.Colour, isLine: true);
        if (Shown.ShowsCaret)
        {
            Rect caret = text.FindCaret(Shown.Caret);
            float width = caret.Height * Thickness;
            Add(new Rect(caret.X - width / 2, caret.Y, width, caret.Height), text.Colour);
        }

        void Mark(int start, int end, Colour colour, bool isLine)
        {
            for (int place = start; place < end;)
            {
                // Each line by itself, and within it each stretch that goes on in the same direction.
                Rect from = text.FindCaret(place), to = from;
                int next = place;
                while (next < end && text.FindCaret(next + 1) is var further && further.Y == from.Y)
                {
                    if ((further.X - to.X) * (to.X - from.X) < 0) break;
                    (to, next) = (further, next + 1);
                }

                float left = float.Min(from.X, to.X), width = float.Abs(to.X - from.X);
                if (width > 0) Add(new Rect(left, from.Y, width, isLine ? from.Height * Thickness : from.Height), colour);
                place = int.Max(next, place + 1);
            }
        }

        void Add(Rect place, Colour colour)
        {
            Vector3 min = Vector3.Transform(new Vector3(place.Min, 0), toOwn), max = Vector3.Transform(new Vector3(place.Max, 0), toOwn);
            ImageMesh.AddQuad(mesh, new(min.X, min.Y), new(max.X, max.Y), Vector2.Zero, Vector2.One, colour);
        }
    }
}
