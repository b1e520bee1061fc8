using System;
using System.Collections.Generic;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Gives the <see cref="LayoutElement"/> on its object the size of some content, so that a group makes room for what isn't directly below
/// it.
/// </summary>
public class ContentSizeLayoutElement : ScriptBehaviour
{
    private LayoutElement? _layoutElement;
    private bool _requiresUpdate = true;
    private float _cachedWidth, _cachedHeight;

    public RectTransform? Content;
    public bool UpdateOnEnable;
    public SizeSource ContentSizeSource;

    // Which sizes are set, how much larger than the content's they are, and the least that they can be.
    public bool SetMinWidth, SetMinHeight, SetPreferredWidth, SetPreferredHeight;
    public float MinWidthOffset, MinHeightOffset, PreferredWidthOffset, PreferredHeightOffset;
    public float MinimumMinWidth, MinimumMinHeight, MinimumPreferredWidth, MinimumPreferredHeight;

    /// <summary>Which size of the content counts.</summary>
    public enum SizeSource
    {
        RectSize = 0,
        LayoutMinSize = 1,
        LayoutPreferredSize = 2,
    }

    /// <summary>All on the object and below it, from the inside out: each sees what those in it have set.</summary>
    public static void UpdateLayout(SceneObject? sceneObject)
    {
        List<ContentSizeLayoutElement> elements = Find(sceneObject);
        for (int i = elements.Count - 1; i >= 0; i--) elements[i].UpdateLayout(true);
    }

    /// <param name="nested">Whether they may lie in each other.</param>
    public static void UpdateLayout(SceneObject? sceneObject, bool nested)
    {
        if (nested) UpdateLayout(sceneObject);
        List<ContentSizeLayoutElement> elements = Find(sceneObject);
        if (elements.Count > 0) Layout.Update();
        foreach (ContentSizeLayoutElement element in elements) element.UpdateLayout();
    }

    public void UpdateLayout()
    {
        if (Content is not { IsAlive: true } content || (_layoutElement ??= SceneObject.Get<LayoutElement>()) is not { IsAlive: true } element)
            return;
        (float width, float height) = (SizeOf(content, Axis.Horizontal), SizeOf(content, Axis.Vertical));
        if (_requiresUpdate || width != _cachedWidth)
        {
            _cachedWidth = width;
            if (SetMinWidth) element.MinWidth = Math.Max(MinimumMinWidth, width + MinWidthOffset);
            if (SetPreferredWidth) element.PreferredWidth = Math.Max(MinimumPreferredWidth, width + PreferredWidthOffset);
        }

        if (_requiresUpdate || height != _cachedHeight)
        {
            _cachedHeight = height;
            if (SetMinHeight) element.MinHeight = Math.Max(MinimumMinHeight, height + MinHeightOffset);
            if (SetPreferredHeight) element.PreferredHeight = Math.Max(MinimumPreferredHeight, height + PreferredHeightOffset);
        }

        _requiresUpdate = false;
    }

    /// <param name="updateCanvases">Whether the content gets its size first.</param>
    /// <param name="forceUpdate">Writes all sizes, even if none has changed.</param>
    /// <param name="updateContentLayout">Whether the content is laid out anew.</param>
    public void UpdateLayout(bool updateCanvases, bool forceUpdate = false, bool updateContentLayout = false)
    {
        if (updateCanvases) Layout.Update();
        _requiresUpdate |= forceUpdate;
        if (updateContentLayout && Content is { IsAlive: true } content) Layout.Rebuild(content);
        UpdateLayout();
    }

    /// <summary>For events in templates, as the next one.</summary>
    public void _UpdateLayout() => UpdateLayout(true);

    public void EditorUpdate() => UpdateLayout(true, true);

    protected override void WhenEnabled()
    {
        if (UpdateOnEnable) UpdateLayout(true);
    }

    private static List<ContentSizeLayoutElement> Find(SceneObject? above)
    {
        var elements = new List<ContentSizeLayoutElement>();
        above?.GetAllBelow(elements);
        return elements;
    }

    private float SizeOf(RectTransform content, Axis axis) => ContentSizeSource switch
    {
        SizeSource.LayoutPreferredSize => Layout.PreferredSize(content, axis),
        SizeSource.LayoutMinSize => Layout.MinSize(content, axis),
        _ => content.Size[(int)axis],
    };
}
