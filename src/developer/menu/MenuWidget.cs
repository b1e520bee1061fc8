using System;
using System.Collections.Generic;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>A source of widgets for a menu.</summary>
public readonly record struct SetupMenuData(object? widgetData, IDebugAPI API, IDataReader dataReader);

/// <summary>The data and surroundings of a new widget.</summary>
/// <param name="widgetData">The widget's data.</param>
/// <param name="parentTransform">Where its object lies, and those of its group.</param>
public readonly record struct SetupWidgetData(
    object? widgetData, MenuWidget menu, IDebugAPI API, Transform parentTransform, IDataReader dataReader);

/// <summary>
/// A developer menu: tabs over lists of widgets, built from data and from one template for each type of widget. It knows nothing of the
/// game, which stands behind an <see cref="IDebugAPI"/>.
/// </summary>
public partial class MenuWidget : DebugWidget
{
    /// <summary>A container that makes room for what is in it.</summary>
    [Authored] private SceneObject? _contentTemplate = null;

    [Authored] private List<SceneObject> _widgetTemplates = [];

    private readonly Dictionary<string, SceneObject> _typeToTemplate = [];

    public void GenerateDebugMenu(SetupMenuData setupMenuData) => GenerateDebugMenuMultipleSources([setupMenuData]);

    /// <summary>The tabs of all sources stand side by side.</summary>
    public void GenerateDebugMenuMultipleSources(IReadOnlyList<SetupMenuData> setupMenuDatas)
    {
        foreach (SetupMenuData source in setupMenuDatas)
            SetupSelf(new SetupWidgetData(source.widgetData, this, source.API, _tabContainer!, source.dataReader));
        ShowCorrectTab();
        SetupNavigation();
    }

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        _defaultSize = _container!.SizeDelta.Y;
        if (_typeToTemplate.Count == 0) RegisterTemplates();
        foreach (SceneObject tab in CreateWidgets(data, "Tabs"))
        {
            if (tab.Get<TabWidget>() is { } widget) _tabs.Add(widget);
        }
    }

    /// <summary>Makes what the data list under a key. What fails is logged and left out.</summary>
    public virtual List<SceneObject> CreateWidgets(SetupWidgetData data, string key)
    {
        var created = new List<SceneObject>();
        foreach (object? node in data.dataReader.GetArrayFromData<object>(data.widgetData, key) ?? [])
        {
            try
            {
                if (CreateWidget(data with { widgetData = node }) is { } widget) created.Add(widget);
            }
            catch (Exception error)
            {
                Log.Error($"Error setting up widget in {key}. Error type: {Describe(error)}");
            }
        }

        return created;
    }

    /// <summary>Makes a widget from data; null for an unknown type. One whose setup fails is switched off.</summary>
    public virtual SceneObject? CreateWidget(SetupWidgetData data)
    {
        string type = data.dataReader.GetValueFromData<string>(data.widgetData, "type")?.ToLowerInvariant() ?? "Null Widget Type";
        if (!_typeToTemplate.TryGetValue(type, out SceneObject? template))
        {
            Log.Error($"Invalid Widget Type: {type}");
            return null;
        }

        SceneObject widget = template.Copy(data.parentTransform);
        try
        {
            widget.Get<DebugWidget>()!.SetupSelf(data);
        }
        catch (Exception error)
        {
            widget.SetActive(false);
            throw new ArgumentException($"Error setting up: {type}. Error type: {Describe(error)}", error);
        }

        return widget;
    }

    public SceneObject SetupContent(Transform parentTransform, string name, AnchorPresets anchorPreset)
    {
        SceneObject content = _contentTemplate!.Copy(parentTransform);
        (content.Transform as RectTransform)?.SetAnchor(anchorPreset);
        content.Name = name;
        return content;
    }

    private void RegisterTemplates()
    {
        foreach (SceneObject template in _widgetTemplates)
        {
            if (template.Get<CloneableWidget>()?.GetWidgetType() is not { } type)
                Log.Error($"Error reading widgetTemplates. {template.Name} has no widget.");
            else if (!_typeToTemplate.TryAdd(type, template))
                Log.Error($"Error reading widgetTemplates. {template.Name} is the second one for \"{type}\".");
        }
    }
}
