using System;
using System.Collections.Generic;
using CV.Core;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A part of a developer menu that is set up from data.</summary>
public abstract class DebugWidget : ScriptBehaviour
{
    protected IDataReader DataReader { get; private set; } = null!;

    public virtual void SetupSelf(SetupWidgetData data) => DataReader = data.dataReader;

    private protected static string Describe(Exception error) => $"{error.GetType().Name}: {error.Message}";
}

/// <summary>A widget that is copied from a template, with a name, a picture or both.</summary>
public abstract class CloneableWidget : DebugWidget
{
    public const string DefaultText = "No text specified";
    public const string DefaultImagePath = "";

    public string? Text { get; protected set; }

    [Authored]
    public MeshText? TextLabel { get; set; }

    [Authored]
    public Image? Image { get; set; }

    public string? ImagePath { get; private set; }

    /// <summary>The name for this widget in menu data, in any case of letters.</summary>
    public abstract string Type { get; }

    public string GetWidgetType() => Type.ToLowerInvariant();

    /// <summary>Fills the label and the image from data. Parts that the data don't mention look as in the template.</summary>
    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        if (TextLabel is not null)
        {
            TextLabel.Text = Text = DataReader.GetValueFromData<string>(data.widgetData, "name") ?? DefaultText;
            if (Text != DefaultText) TextLabel.SetGameObjectActive(true);
        }

        if (Image is null) return;
        ImagePath = DataReader.GetValueFromData<string>(data.widgetData, "imagePath") ?? DefaultImagePath;
        data.API.SetSprite(Image, ImagePath);
        if (ImagePath.Length > 0) Image.SetGameObjectActive(true);
    }

    /// <summary>Makes the widgets of a group from data, in a container right behind this one.</summary>
    private protected (SceneObject Content, List<SceneObject> Widgets) CreateGroup(SetupWidgetData data)
    {
        SceneObject content = data.menu.SetupContent(data.parentTransform, Type + " content", AnchorPresets.HorStretchBottom);
        return (content, data.menu.CreateWidgets(data with { parentTransform = content.Transform }, "widgets"));
    }

    /// <summary>A value as developers read it; nothing for nothing.</summary>
    protected static string? TextOf(object? value) => value is null or string ? (string?)value : ScriptFunctions.Print(value);
}
