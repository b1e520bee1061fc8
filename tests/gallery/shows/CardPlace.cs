using Stage;
using Stage.Tweens;
using Stage.UI;

namespace Gallery;

/// <summary>A place where cards can be left.</summary>
internal sealed class CardPlace : UIElement, IDropHandler, IEnterHandler, IExitHandler
{
    private Colour _colour;

    public void OnPointerEnter(PointerData data)
    {
        if (data.Dragged?.Get<Card>() is not null) Tween.To(SceneObject.Get<Image>(), Properties.GraphicColour, Colour.White, 0.15f);
    }

    public void OnPointerExit(PointerData data) => Tween.To(SceneObject.Get<Image>(), Properties.GraphicColour, _colour, 0.15f);

    public void OnDrop(PointerData data)
    {
        if (data.Dragged?.Get<Card>() is { } card) card.Transform.SetParent(Transform);
        OnPointerExit(data);
    }

    protected override void WhenStarted() => _colour = SceneObject.Get<Image>()!.Colour;
}
