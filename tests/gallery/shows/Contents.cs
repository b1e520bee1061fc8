/*
 * Copies a button template once for each JSON page in the gallery folder, and sets up one object
 * outliving the page that loads the contents again on Escape.
 */
using System.IO;
using System.Linq;
using Stage;
using Stage.Input;
using Stage.Text;
using Stage.UI;

namespace Gallery;

/// <summary>Lists all pages. From each of them, Escape leads back here.</summary>
internal sealed class Contents : ScriptBehaviour
{
    private const string Address = "gallery/contents";

    /// <summary>An inactive button.</summary>
    [Authored] private Button? _entry = null;

    protected override void WhenStarted()
    {
        Scenes scenes = Engine.Current.Scenes;
        // The contents page lies in the same folder, so it is left out; Order keeps the buttons'
        // order from depending on the file system.
        foreach (string page in Directory.EnumerateFiles(Path.Combine(Engine.Current.Assets.Folder, "gallery"), "*.json")
            .Select(file => Path.GetFileNameWithoutExtension(file)).Where(page => $"gallery/{page}" != Address).Order())
        {
            Button entry = _entry!.Copy(Transform);
            entry.SceneObject.GetBelow<MeshTextUI>(includeInactive: true)!.Text = char.ToUpperInvariant(page[0]) + page[1..];
            entry.OnClick.Add(() => scenes.Load($"gallery/{page}"));
            entry.SceneObject.SetActive(true);
        }

        // This runs again at each return to the contents, so the search prevents a second
        // listener.
        if (scenes.Find<WayBack>() is null) scenes.Keep(scenes.Create("Way back").Add<WayBack>().SceneObject);
    }

    private sealed class WayBack : ScriptBehaviour
    {
        protected override void EachFrame()
        {
            if (Keyboard.WentDown(Key.Escape)) Engine.Current.Scenes.Load(Address);
        }
    }
}
