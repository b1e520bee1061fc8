using System;
using System.Collections.Generic;
using System.Numerics;
using CV.Core;
using Stage;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Fills widgets, and switches parts of them by conditions that it gives back. What is missing or gone is passed over.</summary>
public static partial class GuiHelper
{
    /// <summary>Writes any value. "\n" in it, as content spells a line break, becomes one.</summary>
    public static void SetTextSafe(TextGraphic? label_, object? value_)
    {
        if (label_ is { IsAlive: true }) label_.Text = value_?.ToString()?.Replace("\\n", "\n", StringComparison.Ordinal) ?? "";
    }

    /// <summary>Writes into the first mesh text on the object or below it, inactive ones included.</summary>
    public static void SetLabelText(SceneObject? object_, object? value_) => SetTextSafe(Utility.FindComponent<MeshText>(object_), value_);

    /// <inheritdoc cref="SetLabelText(SceneObject, object)"/>
    public static void SetLabelText(Component? component_, object? value_) => SetLabelText(component_?.SceneObject, value_);

    /// <summary>The first plain text on the graphic's object, or on active ones below it.</summary>
    public static Label? GetLabel(Graphic? graphic_) => graphic_?.SceneObject.GetBelow<Label>();

    /// <summary>Shows a value in the badge on the object or below it; an empty one hides the badge.</summary>
    public static void SetPip(SceneObject? object_, object? value_) => Utility.FindComponent<Pip>(object_)?.Setup(value_?.ToString() ?? "");

    public static bool ActivateIf(SceneObject? object_, bool shouldActivate_)
    {
        if (object_ is not { IsAlive: true }) return false;
        object_.SetActive(shouldActivate_);
        return shouldActivate_;
    }

    /// <inheritdoc cref="ActivateIf(SceneObject, bool)"/>
    public static bool ActivateIf(Component? component_, bool shouldActivate_) => ActivateIf(component_?.SceneObject, shouldActivate_);

    /// <summary>Returns whether the object is inactive now. An object that is gone counts as inactive.</summary>
    public static bool DeactivateIf(SceneObject? object_, bool shouldDeactivate_) => !ActivateIf(object_, !shouldDeactivate_);

    /// <inheritdoc cref="DeactivateIf(SceneObject, bool)"/>
    public static bool DeactivateIf(Component? component_, bool shouldDeactivate_) =>
        DeactivateIf(component_?.SceneObject, shouldDeactivate_);

    public static bool EnableIf(Behaviour? behaviour_, bool shouldEnable_)
    {
        if (behaviour_ is not { IsAlive: true }) return false;
        behaviour_.Enabled = shouldEnable_;
        return shouldEnable_;
    }

    /// <summary>Returns whether the component is off now. A component that is gone counts as off.</summary>
    public static bool DisableIf(Behaviour? behaviour_, bool shouldDisable_) => !EnableIf(behaviour_, !shouldDisable_);

    public static bool IsNullOrDeactivated(SceneObject? object_) => !Utility.GetActive(object_);

    public static bool IsNullOrDeactivated(Component? component_) => IsNullOrDeactivated(component_?.SceneObject);

    public static void ActivateAllIf(IEnumerable<SceneObject?>? objects_, bool shouldActivate_)
    {
        foreach (SceneObject? each in objects_ ?? []) ActivateIf(each, shouldActivate_);
    }

    public static void ActivateAllIf<T>(IEnumerable<T?>? components_, bool shouldActivate_) where T : Component
    {
        foreach (T? each in components_ ?? []) ActivateIf(each, shouldActivate_);
    }

    /// <inheritdoc cref="UIHelperExtensions.SetAllChildrenActive(SceneObject, bool)"/>
    public static void SetAllChildrenActive(SceneObject target_, bool active_) => target_.SetAllChildrenActive(active_);

    /// <inheritdoc cref="UIHelperExtensions.SetAllChildrenActive(SceneObject, bool)"/>
    public static void SetAllChildrenActive(Component target_, bool active_) => target_.SetAllChildrenActive(active_);

    public static void SetInteractable(Control? button_, bool interactable_)
    {
        if (button_ is not null) button_.Interactable = interactable_;
    }

    public static void SetInteractable(CanvasGroup? group_, bool interactable_)
    {
        if (group_ is not null) group_.Interactable = interactable_;
    }

    /// <summary>Shows or hides what the slider is filled with.</summary>
    public static void SetFillEnabled(Slider? slider_, bool enabled_) => EnableIf(slider_?.FillRect?.SceneObject.Get<Graphic>(), enabled_);

    /// <summary>The dialog that a component lies in, above its own object.</summary>
    public static DialogBase? GetDialog(Component? component_) => component_.FindInAncestors<DialogBase>();

    public static void ShowDialog(DialogBase? dialog_) => dialog_?.Show();

    public static void HideDialog(DialogBase? dialog_) => dialog_?.Hide(false, null);

    /// <summary>Rounds to the nearest byte. Channels beyond 0 to 1 wrap around.</summary>
    public static Colour32 ToColor32(CVColor color_)
    {
        return new Colour32(ToByte(color_.r), ToByte(color_.g), ToByte(color_.b), ToByte(color_.a));

        static byte ToByte(FixedPointNumber channel) => unchecked((byte)(long)Math.Round(channel.ToDouble() * 255));
    }

    public static CVColor ToCVColor(Colour32 color_) => new(color_.R / 255.0, color_.G / 255.0, color_.B / 255.0, color_.A / 255.0);

    /// <summary>Where a point of the world is seen, in units of the canvas from its middle.</summary>
    /// <param name="camera_">By default the main camera.</param>
    public static Vector2 WorldToCanvas(Canvas canvas_, Vector3 worldPosition_, Camera? camera_ = null)
    {
        Vector3 seen = (camera_ is { IsAlive: true } ? camera_ : Camera.Main!).WorldToViewport(worldPosition_);
        return (new Vector2(seen.X, seen.Y) - new Vector2(0.5f)) * canvas_.RectTransform.SizeDelta;
    }

    /// <summary>Passes a pointer event on to what lies right behind an object under the pointer.</summary>
    public static void ExecuteNextEventHandler<T>(PointerData? eventData_, SceneObject? current_, Action<T, PointerData>? handler_)
        where T : class, IPointerHandler
    {
        if (EventSystem.Current is not { } system || eventData_ is null || handler_ is null || current_ is not { IsAlive: true }) return;
        var hits = new List<Hit>();
        system.FindHits(eventData_.Position, hits);
        hits.RemoveAll(static hit => hit.Object is not { IsAlive: true });
        int next = hits.FindIndex(hit => hit.Object == current_) + 1;
        // An object that is hit more than once isn't behind itself.
        while (next > 0 && next < hits.Count && hits[next].Object == current_) next++;
        if (next > 0 && next < hits.Count) PointerEvents.SendUp(hits[next].Object, eventData_, handler_);
    }
}
