using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Input;
using Stage.Platform;
using Stage.Text;
using Stage.UI;
using Xunit;
using static Stage.Platform.PlatformEventKind;

namespace Lyrra.Desktop.Tests;

/// <summary>The developer menu, with the widgets that ship with the program.</summary>
[Collection("Engine")]
public sealed class DeveloperMenuTests : IDisposable
{
    private readonly NullPlatform _platform = new();
    private readonly Engine _engine;
    private readonly List<string> _problems = [];
    private readonly Context _game = Context.Create();
    private SceneObject? _panel;

    public DeveloperMenuTests()
    {
        Log.Output = null;
        _engine = new Engine(new EngineSettings { Platform = _platform, Components = [typeof(MenuWidget).Assembly] });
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

    [Theory]
    [InlineData(6, """ "min": 5, "smallIncrement": 2 """, "−", 5)]
    [InlineData(6, """ "min": 5, "max": 3, "smallIncrement": 2 """, "+", 8)]
    [InlineData(60, """ "max": 50, "bigIncrement": 5 """, "−−", 55)]
    [InlineData(60, """ "max": 50, "smallIncrement": 1 """, "+", 50)]
    [InlineData(int.MaxValue - 1, """ "bigIncrement": 10 """, "++", int.MaxValue)]
    public void Numbers_go_up_and_down_between_their_limits(int value, string limits, string button, int expected)
    {
        GetterSetter<int> number = Add("number", value);
        Open("add", limits + """, "pathID": "number" """);
        Press(button);
        Assert.Equal((expected, $"{expected}"), (number.Get(), Text("Value")));
    }

    [Fact]
    public void What_cannot_be_read_sends_the_last_good_value()
    {
        GetterSetter<int> number = Add("number", 1);
        Open("set", """ "pathID": "number", "valueType": "INT" """);
        Part<InputField>("Field").Text = "12";
        Press("Set");
        number.Set(3);
        Part<InputField>("Field").Text = "12a";
        Press("Set");
        Assert.Equal((12, "12"), (number.Get(), Text("Value")));
        Assert.StartsWith("Invalid value in input field. FormatException", TakeProblem());

        GetterSetter<string> answer = Add("answer", "maybe");
        Open("toggle", """ "pathID": "answer" """);
        Assert.Equal("OFF", Text("Value"));
        Press("Button");
        Assert.Equal(("True", "ON"), (answer.Get(), Text("Value")));
        Assert.All(_problems, problem => Assert.StartsWith("Invalid request. ", problem));
        _problems.Clear();
    }

    [Fact]
    public void Buttons_and_sliders_set_fixed_values()
    {
        GetterSetter<string> text = Add("text", "");
        Add("other", "from there");
        Open("setfixed", """ "pathID": "text", "buttons": [ { "name": "a", "value": "here", "pathID": "other" }, { "pathID": "other" }, {}, {}, {}, {}, {}, {} ] """);
        var buttons = new List<CVButton>();
        _panel!.GetBelow<SetFixedWidget>()!.SceneObject.GetAllBelow(buttons);
        buttons[0].Press();
        Assert.Equal((6, "here"), (buttons.Count, text.Get()));
        buttons[1].Press();
        Assert.Equal("from there", text.Get());

        GetterSetter<float> number = Add("number", 3f);
        Open("slider", """ "pathID": "number", "minValue": 1, "maxValue": 9, "wholeNumbers": true """);
        Part<Slider>("Slider").Value = 4.2f;
        Assert.Equal((3, "4"), (number.Get(), Text("Value")));
        Press("Set");
        Assert.Equal(4, number.Get());
    }

    [Fact]
    public void A_choice_stays_while_its_element_is_there()
    {
        GetterSetter<string> owner = Add("owner", "");
        List<object?> names = ["Ada", "Bela", "Chris"];
        _game.Set("names", names);
        MenuWidget menu = Open("select", """ "name": "Who", "pathID": "owner", "optionsPathID": "names" """);
        var choice = Part<ChoiceList>("Choice");
        choice.Value = 2;
        Assert.Equal(("Bela", "Bela"), (owner.Get(), Text("Name")));
        int changes = 0;
        choice.OnChange.Add(_ => changes++);
        names.RemoveAt(0);
        Refresh(menu);
        Assert.Equal((1, "Bela", "Bela", 0), (choice.Value, choice.ChosenText, Text("Name"), changes));
        names.RemoveAt(0);
        Refresh(menu);
        Assert.Equal((0, "Who", "Bela", 0), (choice.Value, Text("Name"), owner.Get(), changes));

        // A list that can't be read shows nothing, and the widgets behind it go on.
        _game.SetGetter("names", static () => throw new InvalidOperationException("No names."));
        Add("number", 1);
        menu = Open("""{ "type": "select", "optionsPathID": "names" }, { "type": "dynamiclabel", "pathID": "number" }""");
        _game.Set("number", 2);
        Refresh(menu);
        Assert.Equal((1, "2"), (Part<ChoiceList>("Choice").Options.Count, Text("Value")));
        Assert.All(_problems, problem => Assert.EndsWith("No names.", problem));
        _problems.Clear();
    }

    [Fact]
    public void Widgets_of_a_selection_belong_to_what_is_chosen()
    {
        var guests = new[] { "Ada", "Bela" }.Select(name => Context.Create().Set("coins", Value(name.Length))).ToArray();
        _game.Set("guests", guests);
        Open("dropdown", """ "name": "Guest", "pathID": "guests", "widgets": [ { "type": "label", "name": "x" }, { "type": "miniadd", "pathID": "coins", "smallIncrement": 1 } ] """);
        SceneObject group = Part<SceneObject>("dropdown content");
        Assert.False(group.IsActive);
        Part<ChoiceList>("Choice").Value = 2;
        Press("+");
        Assert.Equal((true, "5", 5), (group.IsActive, Text("Value"), guests[1].ScriptGetAs<int>("coins")));

        // The choice is still there when another tab was shown meanwhile.
        Part<SceneObject>("tab content").SetActive(false);
        Part<SceneObject>("tab content").SetActive(true);
        Assert.True(group.IsActiveInHierarchy);
        Part<ChoiceList>("Choice").Value = 0;
        Assert.Equal((false, "Guest"), (group.IsActive, Text("Name")));

        _game.Set("table", Enumerable.Range(0, 3).Select(x => Enumerable.Range(0, 3).Select(y => 10 * x + y).ToArray()).ToArray()).Set("numbers", new[] { 0, 1, 2 });
        Open("coordinate", """ "pathID": "numbers", "subcoordinate": { "pathID": "numbers" }, "widgets": [ { "type": "dynamiclabel", "pathID": "table" } ] """);
        Part<ChoiceList>("Choice").Value = 3;
        Assert.Equal("21", Text("Value"));
        Part<SceneObject>("Second").GetNamedChild<ChoiceList>("Choice")!.Value = 1;
        Assert.Equal("20", Text("Value"));
    }

    [Fact]
    public void An_action_waits_for_all_its_parameters()
    {
        var calls = new List<string>();
        _game.Set("stove", Context.Create().SetFunction("cook", (int count, string what) => calls.Add($"{count} {what}")).SetFunction("stop", () => calls.Add("stop")));
        Open("action", """
            "pathID": "stove", "actionName": "cook", "widgets": [
              { "type": "miniadd", "pathID": "count", "smallIncrement": 1 }, { "type": "set", "pathID": "what", "valueType": "string" } ]
            """);
        Press("Run");
        Assert.Empty(calls);
        Part<InputField>("Field").Text = "soups";
        Press("Set");
        Press("+");
        Press("+");
        Press("Run");
        Open("action", """ "pathID": "stove", "actionName": "stop" """);
        Press("Run");
        Assert.Equal(["2 soups", "stop"], calls);

        Open("action", """ "pathID": "stove", "actionName": "clean" """);
        Press("Run");
        Assert.StartsWith("The request for 'stove' failed. ", TakeProblem());
    }

    [Fact]
    public void A_group_is_shown_and_hidden()
    {
        Open("collapse", """ "startCollapsed": true, "widgets": [ { "type": "label" } ] """);
        (bool, float) Look() => (Part<SceneObject>("collapse content").IsActive, Part<Image>("Arrow").Transform.LocalScale.Y);
        Assert.Equal((false, 1), Look());
        Press("Button");
        Assert.Equal((true, -1), Look());
        Press("Button");
        Assert.Equal((false, 1), Look());
    }

    [Fact]
    public void Texts_can_be_copied()
    {
        var map = new Dictionary<string, string> { ["a"] = "1", ["b"] = "2" };
        _game.Set("map", map).Set("text", "Hello");
        Open("kvp", """ "pathID": "map", "disableRefresh": true """);
        map.Remove("b");
        map["a"] = "3";
        _panel!.GetBelow<KeyValuePairWidget>()!.UpdateWidget();
        Press("Copy");
        Assert.Equal(("a: 3\nb: 2\n", false), (_platform.Clipboard, Part<SceneObject>("Refresh").IsActive));

        Open("message", """ "pathID": "text" """);
        Press("Copy");
        Assert.Equal(("Hello", "Copied"), (_platform.Clipboard, Part<CVButton>("Copy").SceneObject.GetBelow<MeshText>()!.Text));
        Press("Refresh");
        Assert.Equal("Copy", Part<CVButton>("Copy").SceneObject.GetBelow<MeshText>()!.Text);
    }

    [Fact]
    public void A_menu_opens_at_the_last_tab_and_leaves_out_what_is_wrong()
    {
        const string tabs = """
            { "type": "tab", "name": "One", "widgets": [ { "type": "nonsense" }, {}, { "type": "secondaryCoordinate" }, { "type": "set" }, { "type": "LABEL", "name": "Here" } ] },
            { "type": "tab", "name": "Two", "height": 300 }
            """;
        OpenTabs(tabs);
        Assert.Equal(["Invalid Widget Type: nonsense", "Invalid Widget Type: Null Widget Type", "Invalid Widget Type: secondarycoordinate"], _problems[..3]);
        Assert.StartsWith("Error setting up widget in widgets. Error type: ArgumentException: Error setting up: set.", _problems[3]);
        Assert.Equal((4, "Here"), (_problems.Count, _panel!.GetBelow<LabelWidget>()!.Text));

        float height = Part<RectTransform>("Menu").Size.Y;
        var buttons = new List<TabWidget>();
        _panel!.GetAllBelow(buttons);
        buttons[1].Button!.Press();
        Assert.Equal(300, Part<RectTransform>("Menu").Size.Y);
        OpenTabs(tabs);
        Assert.Equal((300, null), (Part<RectTransform>("Menu").Size.Y, _panel.GetBelow<LabelWidget>()));
        _panel!.GetBelow<TabWidget>()!.Button!.Press();
        Assert.Equal(height, Part<RectTransform>("Menu").Size.Y);
        _problems.Clear();

        // In a window of another size, too.
        _platform.Resize(1280, 1440);
        _engine.Run(frames: 3);
        Assert.Equal(_panel.Get<Canvas>()!.RectTransform.Size.Y - 32, Part<RectTransform>("Menu").Size.Y);
        buttons.Clear();
        _panel!.GetAllBelow(buttons);
        buttons[1].Button!.Press();
        _platform.Resize(1280, 720);
        _engine.Run(frames: 3);
        Assert.Equal(300, Part<RectTransform>("Menu").Size.Y);

        OpenTabs("");
        _engine.Run(frames: 2);
    }

    [Fact]
    public void Tabs_with_like_names_are_told_apart()
    {
        const string tabs = """
            { "type": "tab", "name": "Level 1", "widgets": [ { "type": "label" }, { "type": "label" } ] }, { "type": "tab", "name": "Level 2", "widgets": [ { "type": "label", "name": "Here" } ] }
            """;
        OpenTabs(tabs);
        var buttons = new List<TabWidget>();
        _panel!.GetAllBelow(buttons);
        buttons[1].Button!.Press();
        OpenTabs(tabs);
        Assert.Equal("Here", _panel!.GetBelow<LabelWidget>()!.Text);
    }

    [Fact]
    public void The_tabs_stand_where_they_were_in_the_last_menu()
    {
        string tabs = string.Join(',', Enumerable.Range(1, 20).Select(static number => $$"""{ "type": "tab", "name": "Number {{number}}" }"""));
        OpenTabs(tabs);
        _engine.Run(frames: 3);
        Part<ScrollBar>("Tab bar").Value = 0.7f;
        OpenTabs(tabs);
        _engine.Run(frames: 3);
        Assert.Equal(0.7f, Part<ScrollBar>("Tab bar").Value, 0.001f);
    }

    [Theory]
    [InlineData(0.05f, false, true)]
    [InlineData(0.1f, true, true)]
    [InlineData(0.95f, true, false)]
    public void Signs_say_that_there_is_more(float at, bool before, bool after)
    {
        MenuWidget menu = OpenTabs("");
        Image start = Part<Image>("Left"), end = Part<Image>("Right");
        menu.Navigate(at, new SceneObject("Bar").Add<ScrollBar>(), start, end);
        Assert.Equal((before, after, at, 1 - at), (start.SceneObject.IsActive, end.SceneObject.IsActive, start.Colour.A, end.Colour.A));
    }

    [Fact]
    public void Developers_open_the_menu_with_a_key_and_use_it_when_the_game_takes_no_input()
    {
        DeveloperMenu.Start(_engine);
        _engine.Run(frames: 2);
        Assert.NotNull(_engine.Scenes.Find<MenuWidget>());
        Type(Key.F1);
        Assert.Null(_engine.Scenes.Find<MenuWidget>());
        Type(Key.F1);
        _panel = _engine.Scenes.Find<MenuWidget>()!.Transform.Root.SceneObject;

        var system = new SceneObject("Events").Add<EventSystem>();
        var canvas = new SceneObject("Game", rectangle: true).Add<Canvas>();
        var button = new SceneObject("Button", rectangle: true);
        button.Transform.SetParent(canvas.Transform, keepWorld: false);
        button.Add<Image>();
        int clicks = 0;
        button.Add<Button>().OnClick.Add(() => clicks++);
        _engine.Run(frames: 2);
        Click(640, 360);
        Assert.Equal(1, clicks);
        system.Enabled = false;
        _engine.Run(frames: 2);
        Click(640, 360);
        Assert.Equal((1, 1), (clicks, Time.Scale));
        CVButton slow = _panel.GetBelow<SetFixedWidget>()!.SceneObject.GetBelow<CVButton>()!;
        Click(slow.Transform.Position.X, slow.Transform.Position.Y);
        Assert.Equal(0, Time.Scale);
    }

    private static GetterSetter<T> Value<T>(T value) => new(() => value, next => value = next, "UX", strictSet: true);

    private static void Refresh(MenuWidget menu) => menu.SceneObject.GetBelow<TogglingWidget>(includeInactive: true)!.Toggle();

    private GetterSetter<T> Add<T>(string name, T value)
    {
        GetterSetter<T> added = Value(value);
        _game.Set(name, added);
        return added;
    }

    private T Part<T>(string name) where T : EngineObject => _panel.GetNamedChild<T>(name)!;

    private string Text(string label) => Part<SceneObject>("tab content").GetNamedChild<MeshText>(label)!.Text;

    private void Press(string button) => Part<CVButton>(button).Press();

    private string TakeProblem()
    {
        string problem = Assert.Single(_problems);
        _problems.Clear();
        return problem;
    }

    private MenuWidget Open(string type, string settings) => Open($"{{ \"type\": \"{type}\", {settings} }}");

    /// <summary>Opens a menu with these widgets. A second tab has a switch, which makes all of them read their values anew.</summary>
    private MenuWidget Open(string widgets)
    {
        _game.Set("switch", Value(false));
        return OpenTabs($$"""{ "type": "tab", "name": "Test", "widgets": [ {{widgets}} ] }, { "type": "tab", "widgets": [ { "type": "toggle", "pathID": "switch" } ] }""");
    }

    private MenuWidget OpenTabs(string tabs)
    {
        _panel?.DestroyNow();
        _panel = _engine.Assets.LoadBuiltIn<SceneObject>("dev/Panel")!.Copy();
        var menu = _panel.GetBelow<MenuWidget>()!;
        var reader = new JSONReader(static text => text);
        menu.GenerateDebugMenu(new SetupMenuData(reader.GetDataFromFile($"{{ \"Tabs\": [ {tabs} ] }}"), new ScriptAPI(_game), reader));
        return menu;
    }

    private void Type(Key key)
    {
        _platform.Send(new(KeyDown, (long)key));
        _platform.Send(new(KeyUp, (long)key));
        _engine.Run(frames: 1);
    }

    private void Click(float x, float y)
    {
        _platform.Click(new Vector2(x, y));
        _engine.Run(frames: 2);
    }
}
