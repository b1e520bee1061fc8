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
    public static void SetTextSafe(TextGraphic? label, object? value)
    {
        if (label is { IsAlive: true }) label.Text = value?.ToString()?.Replace("\\n", "\n", StringComparison.Ordinal) ?? "";
    }

    /// <summary>Writes into the first mesh text on the object or below it, inactive ones included.</summary>
    public static void SetLabelText(SceneObject? sceneObject, object? value) => SetTextSafe(Utility.FindComponent<MeshText>(sceneObject), value);

    /// <inheritdoc cref="SetLabelText(SceneObject, object)"/>
    public static void SetLabelText(Component? component, object? value) => SetLabelText(component?.SceneObject, value);

    /// <summary>The first plain text on the graphic's object, or on active ones below it.</summary>
    public static Label? GetLabel(Graphic? graphic) => graphic?.SceneObject.GetBelow<Label>();

    /// <summary>Shows a value in the badge on the object or below it; an empty one hides the badge.</summary>
    public static void SetPip(SceneObject? sceneObject, object? value) => Utility.FindComponent<Pip>(sceneObject)?.Setup(value?.ToString() ?? "");

    public static bool ActivateIf(SceneObject? sceneObject, bool shouldActivate)
    {
        if (sceneObject is not { IsAlive: true }) return false;
        sceneObject.SetActive(shouldActivate);
        return shouldActivate;
    }

    /// <inheritdoc cref="ActivateIf(SceneObject, bool)"/>
    public static bool ActivateIf(Component? component, bool shouldActivate) => ActivateIf(component?.SceneObject, shouldActivate);

    /// <summary>Returns whether the object is inactive now. An object that is gone counts as inactive.</summary>
    public static bool DeactivateIf(SceneObject? sceneObject, bool shouldDeactivate) => !ActivateIf(sceneObject, !shouldDeactivate);

    /// <inheritdoc cref="DeactivateIf(SceneObject, bool)"/>
    public static bool DeactivateIf(Component? component, bool shouldDeactivate) =>
        DeactivateIf(component?.SceneObject, shouldDeactivate);

    public static bool EnableIf(Behaviour? behaviour, bool shouldEnable)
    {
        if (behaviour is not { IsAlive: true }) return false;
        behaviour.Enabled = shouldEnable;
        return shouldEnable;
    }

    /// <summary>Returns whether the component is off now. A component that is gone counts as off.</summary>
    public static bool DisableIf(Behaviour? behaviour, bool shouldDisable) => !EnableIf(behaviour, !shouldDisable);

    public static bool IsNullOrDeactivated(SceneObject? sceneObject) => !Utility.GetActive(sceneObject);

    public static bool IsNullOrDeactivated(Component? component) => IsNullOrDeactivated(component?.SceneObject);

    public static void ActivateAllIf(IEnumerable<SceneObject?>? objects, bool shouldActivate)
    {
        foreach (SceneObject? each in objects ?? []) ActivateIf(each, shouldActivate);
    }

    public static void ActivateAllIf<T>(IEnumerable<T?>? components, bool shouldActivate) where T : Component
    {
        foreach (T? each in components ?? []) ActivateIf(each, shouldActivate);
    }

    /// <inheritdoc cref="UIHelperExtensions.SetAllChildrenActive(SceneObject, bool)"/>
    public static void SetAllChildrenActive(SceneObject target, bool active) => target.SetAllChildrenActive(active);

    /// <inheritdoc cref="UIHelperExtensions.SetAllChildrenActive(SceneObject, bool)"/>
    public static void SetAllChildrenActive(Component target, bool active) => target.SetAllChildrenActive(active);

    public static void SetInteractable(Control? button, bool interactable)
    {
        if (button is not null) button.Interactable = interactable;
    }

    public static void SetInteractable(CanvasGroup? group, bool interactable)
    {
        if (group is not null) group.Interactable = interactable;
    }

    /// <summary>Shows or hides what the slider is filled with.</summary>
    public static void SetFillEnabled(Slider? slider, bool enabled) => EnableIf(slider?.FillRect?.SceneObject.Get<Graphic>(), enabled);

    /// <summary>The dialog that a component lies in, above its own object.</summary>
    public static DialogBase? GetDialog(Component? component) => component.FindInAncestors<DialogBase>();

    public static void ShowDialog(DialogBase? dialog) => dialog?.Show();

    public static void HideDialog(DialogBase? dialog) => dialog?.Hide(false, null);

    /// <summary>Rounds to the nearest byte. Channels beyond 0 to 1 wrap around.</summary>
    public static Colour32 ToColor32(CVColor color)
    {
        return new Colour32(ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a));

        static byte ToByte(FixedPointNumber channel) => unchecked((byte)(long)Math.Round(channel.ToDouble() * 255));
    }

    public static CVColor ToCVColor(Colour32 color) => new(color.R / 255.0, color.G / 255.0, color.B / 255.0, color.A / 255.0);

    /// <summary>Where a point of the world is seen, in units of the canvas from its middle.</summary>
    /// <param name="camera">By default the main camera.</param>
    public static Vector2 WorldToCanvas(Canvas canvas, Vector3 worldPosition, Camera? camera = null)
    {
        Vector3 seen = (camera is { IsAlive: true } ? camera : Camera.Main!).WorldToViewport(worldPosition);
        return (new Vector2(seen.X, seen.Y) - new Vector2(0.5f)) * canvas.RectTransform.SizeDelta;
    }

    /// <summary>Passes a pointer event on to what lies right behind an object under the pointer.</summary>
    public static void ExecuteNextEventHandler<T>(PointerData? eventData, SceneObject? current, Action<T, PointerData>? handler)
        where T : class, IPointerHandler
    {
        if (EventSystem.Current is not { } system || eventData is null || handler is null || current is not { IsAlive: true }) return;
        var hits = new List<Hit>();
        system.FindHits(eventData.Position, hits);
        hits.RemoveAll(static hit => hit.Object is not { IsAlive: true });
        int next = hits.FindIndex(hit => hit.Object == current) + 1;
        // An object that is hit more than once isn't behind itself.
        while (next > 0 && next < hits.Count && hits[next].Object == current) next++;
        if (next > 0 && next < hits.Count) PointerEvents.SendUp(hits[next].Object, eventData, handler);
    }
}
