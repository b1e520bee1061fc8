using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading.Tasks;
using CV.Core;
using CV.Engine;
using CV.Praxel;
using Stage.Device;

namespace Lyrra.Desktop;

using Node = Dictionary<string, object?>;

/// <summary>A chapter of a story that its author plays without the catalog.</summary>
internal sealed class SingleStory
{
    public const string Scene = "Standalone";

    /// <summary>A folder of its own below the program's: only the data that is played lies there.</summary>
    private const string DataFolder = "single_story";

    private readonly string _folder, _project, _version, _catalog;
    private readonly Node _chapter;

    private SingleStory(string folder, string project, Node chapter)
    {
        var files = (Node)((Node)chapter["platform"]!).Values.First()!;
        (_folder, _project, _chapter, _catalog) = (folder, project, chapter, (string)files["asset_catalog"]!);
        _version = (string)((Node)((Node)files["protodata"]!).Values.First()!).Values.First()!;
    }

    /// <summary>The one that the program was started with.</summary>
    public static SingleStory? Current { get; private set; }

    private bool IsUpright => _chapter.GetValueOrDefault("play_in_portrait") is true;

    /// <param name="name">A story, for its first chapter, or the entry point of a chapter.</param>
    /// <exception cref="UsageException">There is neither. The message says which there are.</exception>
    public static SingleStory Find(string name)
    {
        string folder = Path.Combine(new ApplicationSettings().DataFolder, "content", "stories");
        var catalog = (Node)Json.Read(File.ReadAllText(Path.Combine(folder, "catalog.json")))!;
        var found = new OrderedDictionary<string, SingleStory>();
        foreach (Node series in ChildrenOf(catalog).Where(static series => series["project_name"] is string))
        {
            var project = (string)series["project_name"]!;
            foreach (Node chapter in ChildrenOf(series).SelectMany(ChildrenOf))
            {
                var story = new SingleStory(folder, project, chapter);
                found.TryAdd(project, story);
                found.TryAdd((string)chapter["protodata_entrypoint"]!, story);
            }
        }

        return found.TryGetValue(name, out SingleStory? one)
            ? one
            : throw new UsageException($"There is no story \"{name}\". There are: {string.Join(", ", found.Keys)}.");
    }

    /// <summary>From now on the program logs in here, and plays this story.</summary>
    public void Offer(ContentServer server)
    {
        Current = this;
        server.OfferAccounts();
        server.OfferGame(new()
        {
            ["protodata_version"] = _version, ["protodata_url_base"] = DataFolder, ["asset_url_base"] = server.Addresses["assets"],
        });
    }

    /// <summary>Brings all that a session expects to be there: the story's data, its assets and texts, and what scripts ask about the chapter.</summary>
    public async System.Threading.Tasks.Task Load()
    {
        UIManager.Instance?.SetScreenOrientationForStory(IsUpright);
        string data = AddressablesManager.GetCachePath($"{DataFolder}/{_version}"), place = Path.GetDirectoryName(data)!;
        // Each build has data of another name.
        if (Directory.Exists(place)) Directory.Delete(place, recursive: true);
        Directory.CreateDirectory(place);
        File.Copy(Path.Combine(_folder, _version), data);
        await AddressablesCatalogManager.LoadContentCatalogAsync(Path.Combine(_folder, _catalog));
        AddressablesManager.UpdateAddressablesAssetsCache();
        foreach (string table in ((List<object?>)_chapter["strings"]!).OfType<string>())
        {
            var loaded = new TaskCompletionSource();
            StringTableManager.Instance.LoadStringTable(table, loaded.SetResult);
            await loaded.Task;
        }

        var entryPoint = (string)_chapter["protodata_entrypoint"]!;
        Stage.Engine.Current.Assets.LoadAhead(entryPoint);
        UXManager.OverrideGameConfig(new() { ["project_name"] = _project, ["episode_name"] = entryPoint });
    }

    private static IEnumerable<Node> ChildrenOf(Node node) => (node.GetValueOrDefault("children") as List<object?>)?.OfType<Node>() ?? [];
}
