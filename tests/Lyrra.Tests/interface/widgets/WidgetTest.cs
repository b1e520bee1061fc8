using System;
using System.Collections.Generic;
using System.IO;
using System.Reflection;
using CV.Praxel;
using Stage;
using Stage.Tests;
using Stage.Text;

namespace Lyrra.Tests.Presentation;

/// <summary>A test of widgets that are made from templates.</summary>
public abstract class WidgetTest : ContentTest
{
    private int _made;

    /// <summary>The engine looks for files once, and reads each of them when it is needed.</summary>
    protected WidgetTest()
    {
        for (int i = 0; i < 4; i++) Write($"widget{i}.json", "");
    }

    protected override IReadOnlyList<Assembly> Components => [.. base.Components, typeof(UIManager).Assembly];

    protected FontFamily Font { get; } =
        new() { Fonts = [Stage.Text.Font.Load(Path.Combine(AppContext.BaseDirectory, "fonts/NotoSans/NotoSans-Regular.ttf"))] };

    /// <summary>Makes the object that a template describes, without the braces around it.</summary>
    protected SceneObject Make(string description)
    {
        string name = $"widget{_made++}";
        Write($"{name}.json", $$"""{ "object": { {{description}} } }""");
        return Engine.Assets.LoadBuiltIn<SceneObject>(name)!.Copy();
    }
}
