using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.RegularExpressions;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.Localization;
using Stage.Platform;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>All dialogs of the hub, as their templates are, in all languages and in windows of any shape.</summary>
[Collection("Engine")]
public sealed partial class HubTemplateTests
{
    private static readonly string _folder = Path.Combine(AppContext.BaseDirectory, "content");

    public static TheoryData<int, int> Shapes => new() { { 1280, 720 }, { 800, 600 }, { 390, 844 } };

    private static IEnumerable<string> Addresses => Directory.EnumerateFiles(Path.Combine(_folder, "hub/ui/Dialogs"), "*.prefab.json", SearchOption.AllDirectories)
        .Order().Select(static file => Path.GetRelativePath(_folder, file)[..^".json".Length].Replace('\\', '/'));

    [Theory]
    [MemberData(nameof(Shapes))]
    public void No_text_is_missing_or_cut(int width, int height)
    {
        var problems = new List<string>();
        using var engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(width: width, height: height), Components = [typeof(UIManager).Assembly],
        });
        Log.Written += Note;
        HubUIManager ui = engine.Assets.LoadBuiltIn<SceneObject>("hub/ui/HubUI.prefab")!.Copy().Get<HubUIManager>()!;
        engine.Run(frames: 1);
        foreach (string address in Addresses)
        {
            SceneObject dialog = engine.Assets.LoadBuiltIn<SceneObject>(address)!.Copy(ui.TopLayerRoot);
            foreach (Locale locale in engine.Localizer.Locales)
            {
                engine.Localizer.Selected = locale;
                engine.Run(frames: 2);
                var labels = new List<MeshText>();
                dialog.GetAllBelow(labels);
                foreach (MeshText label in labels.Where(label => IsBad(label, ui.UICanvas!.RectTransform)))
                    problems.Add($"{dialog.Name}/{label.Name} in {locale.Code}: {label.Text}");
            }

            dialog.DestroyNow();
        }

        Log.Written -= Note;
        Assert.Empty(problems);

        void Note(LogEntry entry)
        {
            // Some pages ask for a catalog, which isn't there. Mistakes in files name the file.
            if (entry.Kind != LogKind.Log && entry.Text.Contains(".json")) problems.Add(entry.Text);
        }
    }

    /// <summary>An empty path is one, too: without any, the button's name counts as its path, and each press as a mistake.</summary>
    [Fact]
    public void Every_button_says_where_it_leads()
    {
        using var engine = new Engine(new EngineSettings { Platform = new NullPlatform(), Components = [typeof(UIManager).Assembly] });
        List<string> silent = [];
        foreach (string address in Addresses)
        {
            SceneObject template = engine.Assets.LoadBuiltIn<SceneObject>(address)!;
            List<Button> buttons = [];
            if (template.Get<HubGenericDialog>() is not null) template.GetAllBelow(buttons, includeInactive: true);
            silent.AddRange(buttons.Where(static button => button.SceneObject.IsActive && button is not HubActionPathButtonBehaviour && button.SceneObject.Get<HubActionPathBehaviour>() is null)
                .Select(button => $"{address}: {button.Name}"));
        }

        Assert.Empty(silent);
    }

    [Fact]
    public void All_languages_have_the_same_texts_with_the_same_words_to_fill_in()
    {
        using var engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        engine.Localizer.InitializeNow();
        string[] tables = [.. engine.Localizer.Locales.Select(locale => string.Join('\n', engine.Assets.LoadBuiltIn<StringTable>($"HubStringTable_{locale.Code}")!.Entries
            .Select(static entry => $"{entry.Key}: {string.Join(' ', Word().Matches(entry.Value).Select(static word => word.Value).Distinct().Order())}").Order()))];
        Assert.All(tables, table => Assert.Equal(tables[0], table));
    }

    /// <summary>A text may only be cut off if it ends in an ellipsis, and only be longer than the window if it scrolls.</summary>
    private static bool IsBad(MeshText label, RectTransform canvas)
    {
        if (label.Text.Length == 0) return false;
        if (label.Text.Contains("No translation found") || label.Overflow != TextOverflow.Ellipsis && (label.IsOverflowing || label.IsTruncated)) return true;
        Rect rect = label.RectTransform.Rect, room = canvas.Rect;
        Matrix4x4 toCanvas = label.Transform.LocalToWorld * canvas.WorldToLocal;
        (Vector2 min, Vector2 max) = (Vector2.Transform(rect.Min, toCanvas), Vector2.Transform(rect.Max, toCanvas));
        return min.X < room.X - 1 || max.X > room.Max.X + 1
            || label.SceneObject.GetAbove<RectMask>() is null && (min.Y < room.Y - 1 || max.Y > room.Max.Y + 1);
    }

    [GeneratedRegex(@"\{\{[\w|.]+\}\}")]
    private static partial Regex Word();
}
