using System;
using System.Collections.Generic;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <remarks>The menu's tabs, and the signs that there is more to scroll to. The next menu opens at the tab that was chosen last.</remarks>
public partial class MenuWidget
{
    private static readonly List<TabWidget> _tabs = [];
    private static float _lastTabScrollPosition;

    /// <summary>The panel. Tabs may have heights of their own.</summary>
    [Authored] private RectTransform? _container = null;

    [Authored] private RectTransform? _tabContainer = null;
    [Authored] private ScrollBar? _tabScrollbar = null;
    [Authored] private Image? _tabNavigationLeft = null, _tabNavigationRight = null;
    [Authored] private ScrollView? _widgetScrollView = null;
    [Authored] private RectTransform? _widgetContainer = null;
    [Authored] private ScrollBar? _widgetScrollbar = null;
    [Authored] private Image? _widgetNavigationTop = null, _widgetNavigationBottom = null;

    /// <summary>The panel's height beyond its anchors, for tabs without a height of their own.</summary>
    private float _defaultSize;

    /// <summary>The height of what the panel lies in, when it was last fitted.</summary>
    private float _fittedRoom;

    private TabWidget? _shownTab;
    private bool _scrollsTabs, _scrollsWidgets;

    internal Transform WidgetContainer => _widgetContainer!;

    /// <summary>Adds a tab without data, and gives its empty content.</summary>
    public SceneObject AddTabGetContent(string text, int height) =>
        AddTab((tab, content) => tab.ManualSetup(content, text, height));

    /// <inheritdoc cref="AddTabGetContent(string, int)"/>
    public SceneObject AddTabGetContent(string iconPath, IDebugAPI api, int height) =>
        AddTab((tab, content) => tab.ManualSetup(content, iconPath, api, height));

    public TabWidget NewTab()
    {
        if (_typeToTemplate.Count == 0) RegisterTemplates();
        TabWidget tab = _typeToTemplate["tab"].Copy(_tabContainer).Get<TabWidget>()!;
        tab.Button?.OnClick.Add(() => ShowMenuTab(tab));
        return tab;
    }

    /// <summary>The tab that was chosen last, in this menu or one before it; else the first one.</summary>
    public void ShowCorrectTab()
    {
        if (_tabs.Count == 0) return;
        TabWidget? last = TabWidget.LastTabID == 0 ? null : _tabs.Find(static tab => tab.ID == TabWidget.LastTabID);
        if (last is null) _lastTabScrollPosition = 0;
        Select(last ?? _tabs[0]);
    }

    public void ShowMenuTab(TabWidget shown)
    {
        foreach (TabWidget tab in _tabs) tab.DisableSelection();
        _shownTab?.Content?.SetActive(false);
        _shownTab = shown;
        FitHeight();
        _widgetScrollView!.Content = shown.Content?.Transform as RectTransform;
        shown.Content?.SetActive(true);
    }

    public void SetupNavigation()
    {
        _tabScrollbar?.OnChange.Add(value =>
        {
            Navigate(value, _tabScrollbar, _tabNavigationLeft, _tabNavigationRight);
            _lastTabScrollPosition = value;
        });
        _widgetScrollbar?.OnChange.Add(value => Navigate(value, _widgetScrollbar, _widgetNavigationBottom, _widgetNavigationTop));
        InitiateTabNavigation();
        InitiateWidgetNavigation();
    }

    public void InitiateTabNavigation() => Navigate(0, _tabScrollbar, _tabNavigationLeft, _tabNavigationRight);

    public void InitiateWidgetNavigation() => Navigate(1, _widgetScrollbar, _widgetNavigationBottom, _widgetNavigationTop);

    /// <summary>Where a bar stands near an end, the sign at the other end says that there is more.</summary>
    public void Navigate(float currentValue, ScrollBar? scrollbar, Image? startingGradient, Image? endingGradient)
    {
        bool scrolls = scrollbar is { IsActiveAndEnabled: true };
        startingGradient.SetGameObjectActive(scrolls && currentValue >= 0.1f);
        endingGradient.SetGameObjectActive(scrolls && currentValue <= 0.9f);
        if (!scrolls || startingGradient is null) return;
        Colour colour = startingGradient.Colour;
        startingGradient.SetColor(colour.WithAlpha(currentValue));
        endingGradient.SetColor(colour.WithAlpha(1 - currentValue));
    }

    /// <summary>Brings the tabs to where they were in the last menu.</summary>
    public void ScrollbarIntialization()
    {
        if (_tabScrollbar is not null) _tabScrollbar.Value = _lastTabScrollPosition;
    }

    /// <summary>Bars come with the first layout, and go where everything fits in.</summary>
    protected override void AfterFrame()
    {
        // A phone may be turned, and a window get another size.
        if (Room != _fittedRoom) FitHeight();
        if (_scrollsTabs != _tabScrollbar is { IsActiveAndEnabled: true })
        {
            _scrollsTabs = !_scrollsTabs;
            InitiateTabNavigation();
            if (_scrollsTabs) ScrollbarIntialization();
        }

        if (_scrollsWidgets == _widgetScrollbar is { IsActiveAndEnabled: true }) return;
        _scrollsWidgets = !_scrollsWidgets;
        InitiateWidgetNavigation();
    }

    protected override void WhenDisabled() => _tabs.Clear();

    private float Room => (_container!.Parent as RectTransform)?.Size.Y ?? 0;

    private void FitHeight()
    {
        _fittedRoom = Room;
        if (_shownTab is { IsResized: true } tab) _container!.SetSize(Axis.Vertical, tab.Height);
        else _container!.SizeDelta = _container.SizeDelta with { Y = _defaultSize };
    }

    private SceneObject AddTab(Action<TabWidget, SceneObject> setup)
    {
        TabWidget tab = NewTab();
        SceneObject content = SetupContent(_widgetContainer!, "tab content", AnchorPresets.HorStretchTop);
        setup(tab, content);
        _tabs.Add(tab);
        content.SetActive(false);
        if (tab.ID == TabWidget.LastTabID) Select(tab);
        return content;
    }

    private void Select(TabWidget tab)
    {
        ShowMenuTab(tab);
        tab.ShowSelection();
    }
}
