using System;
using System.Collections.Generic;
using System.Numerics;
using Corvane.Kelvar.UI;
using Stage;

namespace CV.Praxel;

/// <remarks>Adds tooltips, long presses and badges to objects, and fills containers.</remarks>
public static partial class UIHelpers
{
    /// <summary>Replaces what the object told about itself before.</summary>
    /// <param name="normalButtonPress">Runs on a click that shows no tooltip.</param>
    /// <param name="isInteractive">None means always.</param>
    /// <param name="oneClickShow">Whether a click shows it, not a long press.</param>
    public static CVTooltip AddTooltip(
        SceneObject sceneObject, string? title, string? subtitle, Action? normalButtonPress = null, Func<bool>? isInteractive = null,
        Tooltip.Direction directionOverride = Tooltip.Direction.Auto, bool oneClickShow = true)
    {
        CVTooltip tooltip = sceneObject.GetOrAddComponent<CVTooltip>();
        tooltip.Enabled = true;
        tooltip.Setup(new CVTooltip.SetupState
        {
            Title = title,
            Subtitle = subtitle,
            NonToolTipClick = normalButtonPress,
            IsInteractive = isInteractive,
            DirectionOverride = directionOverride,
            OneClickShow = oneClickShow,
        });
        return tooltip;
    }

    /// <inheritdoc cref="AddTooltip(SceneObject, string, string, Action, Func{bool}, Tooltip.Direction, bool)"/>
    public static CVTooltip AddTooltip(
        Component component, string? title, string? subtitle, Action? normalButtonPress = null, Func<bool>? isInteractive = null,
        Tooltip.Direction directionOverride = Tooltip.Direction.Auto) =>
        AddTooltip(component.SceneObject, title, subtitle, normalButtonPress, isInteractive, directionOverride);

    public static void SetTooltipEnabled(SceneObject? sceneObject, bool enabled) => GuiHelper.EnableIf(sceneObject?.Get<CVTooltip>(), enabled);

    public static void SetTooltipEnabled(Component? component, bool enabled) => SetTooltipEnabled(component?.SceneObject, enabled);

    /// <summary>Replaces what the object did before on a press.</summary>
    /// <param name="isInteractive">Whether a press can become a long one. None means always.</param>
    public static CVLongPressButton AddLongPress(
        SceneObject sceneObject, Action? normalButtonPress, Action? longButtonPress, Func<bool>? isInteractive = null)
    {
        CVLongPressButton button = sceneObject.GetOrAddComponent<CVLongPressButton>();
        button.Enabled = true;
        button.Setup(new CVLongPressButton.SetupState
        {
            NormalPress = normalButtonPress,
            LongPress = longButtonPress,
            IsInteractive = isInteractive,
        });
        return button;
    }

    /// <summary>Puts a badge with a value into a corner.</summary>
    public static PipNotificationWidget AddPipNotification(
        Component target, Func<object?> getValue, int fontSize = 18, float xOffset = 0, float yOffset = 0,
        PipNotificationWidget.Anchor anchor = PipNotificationWidget.Anchor.TopRight,
        PipNotificationWidget.Theme theme = PipNotificationWidget.Theme.Orange)
    {
        PipNotificationWidget pip = UIManager.Instance!.Pip!.Copy(target.Transform);
        pip.Enabled = true;
        pip.Setup(new PipNotificationWidget.SetupState
        {
            GetValue = getValue,
            FontSize = fontSize,
            Offset = new Vector2(xOffset, yOffset),
            Anchor = anchor,
            Theme = theme,
        });
        return pip;
    }

    /// <summary>Puts a badge with a value into a corner.</summary>
    public static PipNotificationWidget AddPipNotification(
        SceneObject target, Func<object?> getValue, int fontSize = 18, float xOffset = 0, float yOffset = 0,
        PipNotificationWidget.Anchor anchor = PipNotificationWidget.Anchor.TopRight,
        PipNotificationWidget.Theme theme = PipNotificationWidget.Theme.Orange) =>
        AddPipNotification(target.Transform, getValue, fontSize, xOffset, yOffset, anchor, theme);

    /// <summary>
    /// Shows one widget for each item. Children of the container that hold such a widget are used again, hidden ones too; copies of the
    /// template are made when none is left. Widgets beyond the last item are hidden.
    /// </summary>
    /// <param name="hideCallback">Gets those widgets with their indexes, in place of hiding them.</param>
    public static List<T> SetupContainer<T, TData>(
        T prefab, Transform container, IEnumerable<TData>? data, Action<T, TData>? setupCallback, Action<int, T>? hideCallback = null)
        where T : Component
    {
        var shown = new List<T>();
        int next = 0;
        // The setup callback may change the data.
        foreach (TData item in (TData[])[.. data ?? []])
        {
            T? widget = null;
            while (widget is null && next < container.Children.Count) widget = WidgetIn(next++);
            if (widget is null)
            {
                widget = prefab.Copy(container);
                next = container.Children.Count;
            }

            Transform child = widget.Transform;
            while (child.Parent is { } above && above != container) child = above;
            child.LocalScale = Vector3.One;
            setupCallback?.Invoke(widget, item);
            shown.Add(widget);
            child.SceneObject.SetActive(true);
        }

        for (; next < container.Children.Count; next++)
        {
            if (WidgetIn(next) is not { } left) continue;
            if (hideCallback is not null) hideCallback(next, left);
            else container.Children[next].SceneObject.SetActive(false);
        }

        return shown;

        T? WidgetIn(int index) => container.Children[index].SceneObject.GetBelow<T>(includeInactive: true);
    }
}
