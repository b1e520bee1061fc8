using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Corvane.Kelvar.UI;
using CV.Engine;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// A bar of tabs, each with a content that is seen while the tab is chosen. A finger can slide from one to the next. Offered to stories.
/// </summary>
public class TabGroup : ScriptBehaviour
{
    /// <summary>Whether a drag over the bar is under way.</summary>
    private bool _scrollingTabs;

    /// <summary>Holds the tabs that can be pressed.</summary>
    [Authored] private RectTransform? _tabListRect;

    /// <summary>Holds what lies over the chosen one.</summary>
    [Authored] private RectTransform? _selectedTabRect;

    /// <summary>The contents fill it; without one they stay where they are.</summary>
    [Authored] private RectTransform? _contentRect;

    [Authored] private SceneObject? _tabPrefab, _selectedTabPrefab;
    [Authored] private Mode _mode;
    [Authored] private Align _alignment = Align.Center;

    /// <summary>In units, or as a part of the bar.</summary>
    [Authored] private float _fixedWidth;

    /// <summary>Units by which each tab is wider.</summary>
    [Authored] private float _leftOffset, _rightOffset;

    /// <summary>Parts of the bar by which each tab is wider.</summary>
    [Authored] private float _leftAnchorOffset, _rightAnchorOffset;

    [Authored] private List<TabPage> _pages = [];
    [Authored] private bool _createTabsOnAwake = true;

    public List<Tab> Tabs { get; } = [];

    public Tab? CurrentTab { get; private set; }

    /// <summary>From the pages that the scene names.</summary>
    public void CreateTabs() => CreateTabs(null, _pages);

    public void CreateTabs(IEnumerable<ITabGroupEntry?> entries) => CreateTabs(null, entries);

    /// <summary>Builds the bar anew, and shows its first tab.</summary>
    /// <param name="include">Without one, all are.</param>
    public void CreateTabs(Predicate<ITabGroupEntry>? include, IEnumerable<ITabGroupEntry?> tabEntries)
    {
        if (_tabListRect is not { } bar || _selectedTabRect is not { } selectedBar) return;
        if (_tabPrefab is not { } tab || _selectedTabPrefab is not { } selected) return;
        ITabGroupEntry[] entries = [.. tabEntries.OfType<ITabGroupEntry>().Where(entry => include?.Invoke(entry) ?? true)];
        DestroyAllTabs(entries);
        foreach (ITabGroupEntry entry in entries)
        {
            // The page in the scene stays as it is, for the next time.
            ITabGroupEntry shown = entry is TabPage page ? page.SceneObject.Copy().Get<TabPage>()! : entry;
            if (shown is TabPage own) own.Parent = this;
            var made = new Tab(tab.Copy(bar), selected.Copy(selectedBar), shown);
            GuiHelper.ActivateIf(made.ClickableTab, true);
            made.SetActive(false);
            if (made.Content is { IsAlive: true, Transform: RectTransform content } && _contentRect is { } room)
            {
                content.SetParent(room, keepWorld: false);
                (content.AnchorMin, content.AnchorMax, content.OffsetMin, content.OffsetMax) = (Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
            }

            foreach (SceneObject part in made.Parts)
            {
                GuiHelper.SetPip(part, shown.PipLabel);
                GuiHelper.SetLabelText(part, shown.TabLabel);
            }

            Listen(made);
            Tabs.Add(made);
        }

        if (Tabs.Count == 0) return;
        LayOut();
        Choose(Tabs[0]);
    }

    public void DestroyAllTabs() => DestroyAllTabs([]);

    /// <summary>A chosen tab stays so while it is hidden.</summary>
    public void SetTabsVisibleWhere(Predicate<Tab> predicate)
    {
        foreach (Tab tab in Tabs.ToArray())
        {
            // The entry of another may have brought new ones.
            if (Tabs.Contains(tab)) tab.SetVisible(predicate(tab));
        }
    }

    /// <summary>False where that tab is chosen already, or there is none.</summary>
    public bool SwitchToFirstTabWhere(Predicate<Tab> predicate)
    {
        if (Tabs.Find(tab => tab.Visible && predicate(tab)) is not { } found || found == CurrentTab) return false;
        SwitchToTab(found);
        return true;
    }

    protected override void WhenWoken()
    {
        if (_createTabsOnAwake) CreateTabs();
    }

    private void SwitchToTab(Tab tab)
    {
        CurrentTab?.SetActive(false);
        Choose(tab);
        CVAudioManager.PostEvent(CVWidget.cSoundEventClickDefault);
    }

    private void Choose(Tab tab)
    {
        CurrentTab = tab;
        tab.SetActive(true);
        // A content may lead elsewhere as soon as it is shown.
        if (CurrentTab == tab) tab.TabGroupEntry.OnSelected();
    }

    /// <summary>Destroys all tabs. A content that one of the next tabs shows as well lives on.</summary>
    private void DestroyAllTabs(ITabGroupEntry[] next)
    {
        foreach (Tab tab in Tabs)
        {
            foreach (SceneObject part in tab.Parts) part.Destroy();
            if (tab.Content is { IsAlive: true } content && !next.Any(entry => entry is not TabPage && entry.Content == content)) content.Destroy();
        }

        Tabs.Clear();
        // The tab under the finger is gone, and won't hear of the drag's end.
        _scrollingTabs = false;
    }

    private void Listen(Tab tab)
    {
        EventTrigger trigger = tab.ClickableTab.GetBelow<EventTrigger>(includeInactive: true) ?? tab.ClickableTab.Add<EventTrigger>();
        trigger.Add(PointerEventKind.Down, _ => SwitchToTab(tab));
        trigger.Add(PointerEventKind.BeginDrag, _ => _scrollingTabs = true);
        trigger.Add(PointerEventKind.EndDrag, _ => _scrollingTabs = false);
        trigger.Add(PointerEventKind.Enter, _ =>
        {
            if (_scrollingTabs) SwitchToTab(tab);
        });
    }

    private void LayOut()
    {
        bool isFixed = _mode == Mode.FixedWidth;
        float width = _mode == Mode.FillTabRect ? 1f / Tabs.Count : _fixedWidth;
        float share = (_mode == Mode.FillTabRect ? Align.Left : _alignment) switch { Align.Left => 0, Align.Right => 1, _ => 0.5f };
        // Tabs of a fixed width hang on one point of the bar, and others grow with it.
        float at = (isFixed ? 0 : share) - Tabs.Count * width * share;
        foreach (Tab tab in Tabs)
        {
            (float anchorLeft, float anchorRight, float left, float right) = isFixed ? (share, share, at, at + width) : (at, at + width, 0, 0);
            foreach (SceneObject part in tab.Parts)
            {
                if (part.Transform is not RectTransform rect) continue;
                (rect.AnchorMin, rect.AnchorMax) = (new(anchorLeft - _leftAnchorOffset, 0), new(anchorRight + _rightAnchorOffset, 1));
                (rect.OffsetMin, rect.OffsetMax) = (new(left - _leftOffset, 0), new(right + _rightOffset, 0));
            }

            at += width;
        }
    }

    public enum Mode
    {
        FillTabRect = 0,
        FixedWidth = 1,
        /// <summary>A fixed part of the bar.</summary>
        FixedAnchorWidth = 2,
    }

    public enum Align
    {
        Left = 0,
        Right = 1,
        Center = 2,
    }

    public class Tab(SceneObject clickableTab, SceneObject selectedTab, ITabGroupEntry tabGroupEntry)
    {
        public SceneObject ClickableTab { get; } = clickableTab;

        /// <summary>Lies over the tab while it is chosen.</summary>
        public SceneObject SelectedTab { get; } = selectedTab;

        public ITabGroupEntry TabGroupEntry { get; } = tabGroupEntry;

        public SceneObject? Content => TabGroupEntry.Content;

        public bool Visible { get; private set; } = true;

        public bool Active { get; private set; }

        internal SceneObject[] Parts => [ClickableTab, SelectedTab];

        public void SetActive(bool active)
        {
            Active = active;
            Show(active);
        }

        public void SetVisible(bool visible)
        {
            Visible = visible;
            GuiHelper.ActivateIf(ClickableTab, visible);
            Show(visible && Active);
            TabGroupEntry.VisibilityChanged(visible);
        }

        private void Show(bool isShown)
        {
            GuiHelper.ActivateIf(SelectedTab, isShown);
            GuiHelper.ActivateIf(Content, isShown);
        }
    }
}
