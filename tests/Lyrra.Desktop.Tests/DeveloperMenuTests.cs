using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using CV.Core;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Drawing;
using Stage.Input;
using Stage.Platform;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The developer menu with the widgets that ship with the program.</summary>
[Collection("Engine")]
public sealed class DeveloperMenuTests : IDisposable
{
    private readonly NullPlatform _platform = new();
    private readonly Engine _engine;
    private readonly List<string> _problems = [];
    private readonly Context _scope = Context.Create();
    private SceneObject? _panel;

    public DeveloperMenuTests()
    {
        Log.Output = null;
        _engine = new Engine(new EngineSettings { Platform = _platform, Components = [typeof(MenuWidget).Assembly, typeof(Options).Assembly, Assembly.Load("Gallery")] });
        Log.Written += entry =>
        {
            if (entry.Kind != LogKind.Log) _problems.Add(entry.Text);
        };
    }

    public void Dispose()
    {
        _engine.Dispose();
        Assert.Empty(_problems);
    }

    [Fact]
    public void Debugging()
    {
        _engine.Scenes.Load("gallery/menu");
        var lines = new List<string>();
        for (int i = 0; i < 12; i++)
        {
            _engine.Run(i < 6 ? 1 : 10);
            _panel = _engine.Scenes.Find("Panel");
            if (_panel is not null) lines.Add($"{i} {Part<ScrollBar>("Bar").Value} {Part<ScrollBar>("Bar").IsActiveAndEnabled} {Part<Image>("Bottom").SceneObject.IsActive} {Part<Image>("Bottom").Transform.Position} {Part<Image>("Bottom").Colour}");
        }
        throw new Exception(string.Join("\n", lines));
    }

    private T Part<T>(string name) where T : EngineObject => _panel.GetNamedChild<T>(name)!;

    /// <summary>Opens a menu with these tabs, in place of the one before it.</summary>
    private MenuWidget Open(string tabs)
    {
        _panel?.DestroyNow();
        _panel = _engine.Assets.LoadBuiltIn<SceneObject>("dev/Panel")!.Copy();
        MenuWidget menu = _panel.GetBelow<MenuWidget>()!;
        var reader = new JSONReader(static text => text);
        menu.GenerateDebugMenu(new SetupMenuData(reader.GetDataFromFile($"{{ \"Tabs\": [ {tabs} ] }}"), new ScriptAPI(_scope), reader));
        return menu;
    }
}
