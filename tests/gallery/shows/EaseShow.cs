using System;
using System.Numerics;
using Stage;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace Gallery;

/// <summary>Shows every ease: its curve in small dots, and a large one that goes along it.</summary>
internal sealed class EaseShow : ScriptBehaviour
{
    private const int Dots = 25;
    private const float Seconds = 1.6f;

    /// <summary>An inactive cell with a text, and an area for the curve that holds one dot.</summary>
    [Authored] private SceneObject? _cell = null;

    protected override void WhenStarted()
    {
        foreach (Ease ease in Enum.GetValues<Ease>()) Show(ease);
    }

    private void Show(Ease ease)
    {
        SceneObject cell = _cell!.Copy(Transform);
        cell.Name = $"{ease}";
        cell.GetBelow<MeshTextUI>(includeInactive: true)!.Text = cell.Name;
        cell.SetActive(true);
        Image mover = cell.GetBelow<Image>()!;
        for (int i = 0; i < Dots; i++)
        {
            float share = i / (Dots - 1f);
            Image dot = mover.Copy(mover.Transform.Parent);
            (dot.RectTransform.SizeDelta, dot.Colour) = (new Vector2(3), mover.Colour with { A = 0.5f });
            Place(dot.RectTransform, new Vector2(share, (float)ease.At(share)));
        }

        mover.Transform.SiblingIndex = Dots;
        Vector2 place = default;
        Tween.To(() => place.X, x => place.X = x, 1, Seconds).With(Ease.Linear).After(0.5f).Repeat();
        Tween.To(() => place.Y, y => Place(mover.RectTransform, place = place with { Y = y }), 1, Seconds).With(ease).After(0.5f).Repeat();
    }

    private static void Place(RectTransform dot, Vector2 share) => dot.AnchorMin = dot.AnchorMax = share;
}
