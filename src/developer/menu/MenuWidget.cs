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

    public void GenerateDebugMenu(SetupMenuData setupMenuData_) => GenerateDebugMenuMultipleSources([setupMenuData_]);

    /// <summary>The tabs of all sources stand side by side.</summary>
    public void GenerateDebugMenuMultipleSources(IReadOnlyList<SetupMenuData> setupMenuDatas_)
    {
        foreach (SetupMenuData source in setupMenuDatas_)
            SetupSelf(new SetupWidgetData(source.widgetData, this, source.API, _tabContainer!, source.dataReader));
        ShowCorrectTab();
        SetupNavigation();
    }

    public override void SetupSelf(SetupWidgetData data_)
    {
        base.SetupSelf(data_);
        _defaultHeight = _container!.Size.Y;
        if (_typeToTemplate.Count == 0) RegisterTemplates();
        foreach (SceneObject tab in CreateWidgets(data_, "Tabs"))
        {
            if (tab.Get<TabWidget>() is { } widget) _tabs.Add(widget);
        }
    }

    /// <summary>Makes what the data list under a key. What fails is logged and left out.</summary>
    public virtual List<SceneObject> CreateWidgets(SetupWidgetData data_, string key_)
    {
        var created = new List<SceneObject>();
        foreach (object? node in data_.dataReader.GetArrayFromData<object>(data_.widgetData, key_) ?? [])
        {
            try
            {
                if (CreateWidget(data_ with { widgetData = node }) is { } widget) created.Add(widget);
            }
            catch (Exception error)
            {
                Log.Error($"Error setting up widget in {key_}. Error type: {Describe(error)}");
            }
        }

        return created;
    }

    /// <summary>Makes a widget from data; null for an unknown type. One whose setup fails is switched off.</summary>
    public virtual SceneObject? CreateWidget(SetupWidgetData data_)
    {
        string type = data_.dataReader.GetValueFromData<string>(data_.widgetData, "type")?.ToLowerInvariant() ?? "Null Widget Type";
        if (!_typeToTemplate.TryGetValue(type, out SceneObject? template))
        {
            Log.Error($"Invalid Widget Type: {type}");
            return null;
        }

        SceneObject widget = template.Copy(data_.parentTransform);
        try
        {
            widget.Get<DebugWidget>()!.SetupSelf(data_);
        }
        catch (Exception error)
        {
            widget.SetActive(false);
            throw new ArgumentException($"Error setting up: {type}. Error type: {Describe(error)}", error);
        }

        return widget;
    }

    public SceneObject SetupContent(Transform parentTransform_, string name_, AnchorPresets anchorPreset_)
    {
        SceneObject content = _contentTemplate!.Copy(parentTransform_);
        (content.Transform as RectTransform)?.SetAnchor(anchorPreset_);
        content.Name = name_;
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
