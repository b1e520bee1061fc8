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
    /// <param name="normalButtonPress_">Runs on a click that shows no tooltip.</param>
    /// <param name="isInteractive_">None means always.</param>
    /// <param name="oneClickShow_">Whether a click shows it, not a long press.</param>
    public static CVTooltip AddTooltip(
        SceneObject object_, string? title_, string? subtitle_, Action? normalButtonPress_ = null, Func<bool>? isInteractive_ = null,
        Tooltip.Direction directionOverride_ = Tooltip.Direction.Auto, bool oneClickShow_ = true)
    {
        CVTooltip tooltip = object_.GetOrAddComponent<CVTooltip>();
        tooltip.Enabled = true;
        tooltip.Setup(new CVTooltip.SetupState
        {
            Title = title_,
            Subtitle = subtitle_,
            NonToolTipClick = normalButtonPress_,
            IsInteractive = isInteractive_,
            DirectionOverride = directionOverride_,
            OneClickShow = oneClickShow_,
        });
        return tooltip;
    }

    /// <inheritdoc cref="AddTooltip(SceneObject, string, string, Action, Func{bool}, Tooltip.Direction, bool)"/>
    public static CVTooltip AddTooltip(
        Component component_, string? title_, string? subtitle_, Action? normalButtonPress_ = null, Func<bool>? isInteractive_ = null,
        Tooltip.Direction directionOverride_ = Tooltip.Direction.Auto) =>
        AddTooltip(component_.SceneObject, title_, subtitle_, normalButtonPress_, isInteractive_, directionOverride_);

    public static void SetTooltipEnabled(SceneObject? object_, bool enabled_) => GuiHelper.EnableIf(object_?.Get<CVTooltip>(), enabled_);

    public static void SetTooltipEnabled(Component? component_, bool enabled_) => SetTooltipEnabled(component_?.SceneObject, enabled_);

    /// <summary>Replaces what the object did before on a press.</summary>
    /// <param name="isInteractive_">Whether a press can become a long one. None means always.</param>
    public static CVLongPressButton AddLongPress(
        SceneObject object_, Action? normalButtonPress_, Action? longButtonPress_, Func<bool>? isInteractive_ = null)
    {
        CVLongPressButton button = object_.GetOrAddComponent<CVLongPressButton>();
        button.Enabled = true;
        button.Setup(new CVLongPressButton.SetupState
        {
            NormalPress = normalButtonPress_,
            LongPress = longButtonPress_,
            IsInteractive = isInteractive_,
        });
        return button;
    }

    /// <summary>Puts a badge with a value into a corner.</summary>
    public static PipNotificationWidget AddPipNotification(
        Component target_, Func<object?> getValue_, int fontSize_ = 18, float xOffset_ = 0, float yOffset_ = 0,
        PipNotificationWidget.Anchor anchor_ = PipNotificationWidget.Anchor.TopRight,
        PipNotificationWidget.Theme theme_ = PipNotificationWidget.Theme.Orange)
    {
        PipNotificationWidget pip = UIManager.Instance!.Pip!.Copy(target_.Transform);
        pip.Enabled = true;
        pip.Setup(new PipNotificationWidget.SetupState
        {
            GetValue = getValue_,
            FontSize = fontSize_,
            Offset = new Vector2(xOffset_, yOffset_),
            Anchor = anchor_,
            Theme = theme_,
        });
        return pip;
    }

    /// <summary>Puts a badge with a value into a corner.</summary>
    public static PipNotificationWidget AddPipNotification(
        SceneObject target_, Func<object?> getValue_, int fontSize_ = 18, float xOffset_ = 0, float yOffset_ = 0,
        PipNotificationWidget.Anchor anchor_ = PipNotificationWidget.Anchor.TopRight,
        PipNotificationWidget.Theme theme_ = PipNotificationWidget.Theme.Orange) =>
        AddPipNotification(target_.Transform, getValue_, fontSize_, xOffset_, yOffset_, anchor_, theme_);

    /// <summary>
    /// Shows one widget for each item. Children of the container that hold such a widget are used again, hidden ones too; copies of the
    /// template are made when none is left. Widgets beyond the last item are hidden.
    /// </summary>
    /// <param name="hideCallback_">Gets those widgets with their indexes, in place of hiding them.</param>
    public static List<T> SetupContainer<T, TData>(
        T prefab_, Transform container_, IEnumerable<TData>? data_, Action<T, TData>? setupCallback_, Action<int, T>? hideCallback_ = null)
        where T : Component
    {
        var shown = new List<T>();
        int next = 0;
        foreach (TData item in data_ ?? [])
        {
            T? widget = null;
            while (widget is null && next < container_.Children.Count) widget = WidgetIn(next++);
            if (widget is null)
            {
                widget = prefab_.Copy(container_);
                next = container_.Children.Count;
            }

            Transform child = widget.Transform;
            while (child.Parent is { } above && above != container_) child = above;
            child.LocalScale = Vector3.One;
            setupCallback_?.Invoke(widget, item);
            shown.Add(widget);
            child.SceneObject.SetActive(true);
        }

        for (; next < container_.Children.Count; next++)
        {
            if (WidgetIn(next) is not { } left) continue;
            if (hideCallback_ is not null) hideCallback_(next, left);
            else container_.Children[next].SceneObject.SetActive(false);
        }

        return shown;

        T? WidgetIn(int index) => container_.Children[index].SceneObject.GetBelow<T>(includeInactive: true);
    }
}
