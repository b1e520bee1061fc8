/*
 * Turns the JSON of a scene, a template or a data asset into objects, in one order for all three.
 * The JSON is first read into plans or field values, while _reader collects the templates and
 * assets that they name. After load.ToMain the objects are made, and what was collected is awaited
 * into _links. Values are set last, since they look up their references there.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using System.Threading.Tasks;
using Stage.Assets;

namespace Stage.Content;

/// <summary>
/// The file of a scene, a template or a data asset, on its way. Its mistakes are logged, and the rest of it loads; one that isn't JSON
/// fails, and so does one that needs a file from the web that doesn't come.
/// </summary>
internal sealed class DataFile(AssetLoad load, AssetLibrary library, TypeNames types)
{
    /// <summary>A level of objects takes two of the file, and what an object holds takes some more.</summary>
    private const int DeepestJson = 2 * Transform.DeepestLevel + 100;

    private readonly FileLocation _location = new(load.Address);
    private readonly ValueReader _reader = new(types, library.Values, address => library.TypeOf(address, load.Catalog));
    /// <summary>
    /// Filled by NeedOne and by the template's root, and read when fields and settings get their
    /// values.
    /// </summary>
    private readonly Links _links = new();

    /// <summary>Others may refer to the template as soon as its root is there.</summary>
    public async Task<object> LoadTemplate()
    {
        ObjectPlan plan;
        // The document is disposed at the end of this statement, so a plan can't keep elements of
        // it for later.
        using (JsonDocument file = Parse("object")) plan = Read<ObjectPlan>(file, "object");
        plan.Name ??= plan.Use is null ? _location.RootName : null;
        await load.ToMain();
        var builder = new ObjectBuilder(_links);
        // A root that uses no template is published before the first wait for other files. One
        // that does is a copy, so it can only begin once its template is finished.
        SceneObject? root = plan.Use is null ? Begin() : null;
        await NeedTemplates();
        root ??= Begin();
        builder.AddChildren(plan, root);
        await NeedAssets();
        builder.Fill();
        TemplateParts.Set(root, _links.Objects);
        return root;

        SceneObject Begin()
        {
            SceneObject made = _links.Objects[""] = builder.Begin(plan);
            load.Publish(made);
            return made;
        }
    }

    public async Task<object> LoadScene()
    {
        ObjectPlan[] plans;
        List<(string Name, Value Value)> settings;
        using (JsonDocument file = Parse("objects", "settings"))
        {
            plans = Read<ObjectPlan[]>(file, "objects");
            // Spread into a list at once: ReadSettings is lazy, and would otherwise run after the
            // document is disposed.
            settings = [.. ReadSettings(file)];
        }

        await load.ToMain();
        var builder = new ObjectBuilder(_links);
        await NeedTemplates();
        var content = new SceneContent { Address = load.Address };
        foreach (ObjectPlan plan in plans) content.Objects.Add(builder.Add(plan));
        await NeedAssets();
        builder.Fill();
        // Comes after NeedAssets because a setting may refer to an asset.
        foreach ((string name, Value value) in settings) content.Settings[name] = value.Get(_links);
        return content;
    }

    public async Task<object> LoadAsset(Type type)
    {
        FieldValues fields;
        using (JsonDocument file = Parse("data", "fields"))
        {
            fields = file.RootElement.TryGetProperty("fields", out JsonElement json)
                ? _reader.ReadFields(json, type, _location)
                : new FieldValues(_location);
        }

        await load.ToMain();
        // The constructor may be private but must take no arguments; without such a one this
        // throws and the load fails.
        var asset = (EngineObject)Activator.CreateInstance(type, nonPublic: true)!;
        asset.Name = _location.RootName!;
        // Published while still empty, so that two assets that refer to each other can both be
        // completed.
        load.Publish(asset);
        await NeedAssets();
        fields.Set(asset, _links);
        return asset;
    }

    /// <summary>
    /// Takes the words that may stand at the top, the main one first. Others are only logged, while
    /// a repeated property or too deep nesting throws. The caller disposes the result.
    /// </summary>
    private JsonDocument Parse(params string[] words)
    {
        using Stream text = load.Open();
        JsonDocument file = JsonDocument.Parse(text, new JsonDocumentOptions
        {
            CommentHandling = JsonCommentHandling.Skip,
            AllowTrailingCommas = true,
            AllowDuplicateProperties = false,
            MaxDepth = DeepestJson,
        });
        foreach (JsonProperty property in file.RootElement.EnumerateObject())
        {
            if (!words.Contains(property.Name)) Problems.Add(_location.Field(property.Name), $"it can't stand beside \"{words[0]}\"");
        }

        return file;
    }

    /// <summary>
    /// Reads with Links.None, as nothing is loaded yet. A missing word throws in GetProperty, a
    /// null result here.
    /// </summary>
    private T Read<T>(JsonDocument file, string word) where T : class =>
        (T?)_reader.Read(file.RootElement.GetProperty(word), typeof(T), _location)?.Get(Links.None)
            ?? throw new FormatException($"\"{word}\" says nothing.");

    private IEnumerable<(string, Value)> ReadSettings(JsonDocument file)
    {
        if (!file.RootElement.TryGetProperty("settings", out JsonElement settings)) yield break;
        foreach (JsonProperty setting in settings.EnumerateObject())
        {
            FileLocation location = _location.Field(setting.Name);
            if (library.SceneSettings.Find(setting.Name) is not { } type) Problems.Add(location, "scenes have no such setting");
            else if (_reader.Read(setting.Value, type, location) is { } value) yield return (setting.Name, value);
        }
    }

    /// <summary>Loads the templates. They have to be finished, since they are copied.</summary>
    private Task NeedTemplates() => Need(_reader.Templates, mayBeUnfinished: false);

    private Task NeedAssets() => Need(_reader.References, mayBeUnfinished: true);

    private Task Need(Dictionary<AssetReference, FileLocation> references, bool mayBeUnfinished)
    {
        // All are requested together, and the wait lasts until each has come or failed.
        return Task.WhenAll(references.Select(item => NeedOne(item.Key, item.Value)));

        async Task NeedOne(AssetReference reference, FileLocation location)
        {
            try
            {
                // After a logged failure the reference has no entry in _links, and the others
                // still load.
                _links.Assets[reference] = await load.Need(reference.Address, reference.Type, mayBeUnfinished);
            }
            catch (AssetFileException error)
            {
                Problems.Add($"{error.Message.TrimEnd('.')}. It is needed by {location}.");
            }
            catch (Exception error) when (error is not AssetDownloadException)
            {
                // A failed download passes this filter, so it ends the whole load instead of being
                // logged.
                Problems.Add(location, error.Message.TrimEnd('.'));
            }
        }
    }
}
