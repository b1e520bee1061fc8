using System;
using System.Globalization;
using CV.Core;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Reads and changes values as scripts do. A path is their keys with dots between them, and elements of lists by number. It begins at the
/// scope, unless the request has a root.
/// </summary>
public sealed class ScriptAPI(IScriptInspectable scope) : IDebugAPI
{
    public event RequestReceived? RequestReceivedAction;

    /// <summary>The value as a T. As in scripts, a missing value reads as nothing.</summary>
    public T? GetValueFromLocation<T>(DebugRequest request)
    {
        object? value = Find(request).UnwrapGettable();
        if (value is null) return default;
        return typeof(T) == typeof(object[]) ? (T)(object)ScriptConvert.ConvertToArray<object>(value) : ScriptConvert.Convert<T>(value);
    }

    /// <summary>Runs an action or sets a value. Errors are logged.</summary>
    public void Process(DebugRequest request)
    {
        try
        {
            if (request is ActionRequest action) Find(action).ScriptInvoke(action.actionName ?? "", [.. action.parameters.Values]);
            else if (request is ValueChangeRequest change) Set(change);
        }
        catch (Exception error)
        {
            Log.Error($"The request for '{request.pathID}' failed. {error.Message}");
        }

        Refresh();
    }

    /// <summary>Has all widgets read their values anew.</summary>
    public void Refresh() => RequestReceivedAction?.Invoke();

    /// <summary>The sprite stays loaded as long as the image lives.</summary>
    public void SetSprite(Image? image, string? imagePath)
    {
        if (image is not { IsAlive: true } || string.IsNullOrEmpty(imagePath)) return;
        image.SceneObject.GetOrAddComponent<AssetRequester>().SingleAssetRequest<Sprite>(imagePath, image.SetSprite);
    }

    private void Set(ValueChangeRequest change)
    {
        if (!ScriptConvert.TryConvert(Find(change), out ISettable? target) || target is null)
            throw new InvalidOperationException("It can't be set.");
        target.Set(change.newValue);
    }

    /// <summary>A coordinate as the root picks an element of a table, which lies at the path.</summary>
    private object? Find(DebugRequest request)
    {
        var place = request.root as OrderedPair;
        object? value = place is null && request.root is not null ? request.root : scope;
        foreach (string key in (request.pathID ?? "").Split('.', StringSplitOptions.RemoveEmptyEntries))
        {
            value = int.TryParse(key, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int index)
                && value.ScriptTryGet(index, out object? element) ? element : value.ScriptGet(key);
        }

        return place is null ? value : value.ScriptGet(place.x).ScriptGet(place.y);
    }
}
