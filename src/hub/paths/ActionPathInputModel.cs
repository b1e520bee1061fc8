namespace CV.Hub.Core.ActionPaths.Models;

/// <summary>A path that is followed word by word. Capital letters don't count.</summary>
public sealed class ActionPathInputModel
{
    private readonly string[] _paths;

    private ActionPathInputModel(string path) => _paths = path.ToLowerInvariant().Split(ActionPathConstants.Separator);

    public int CurrentIndex { get; private set; }

    public int SegmentCount => _paths.Length;

    public string CurrentSegment => _paths[CurrentIndex];

    public bool HasNextSegment => CurrentIndex + 1 < _paths.Length;

    /// <summary>Null for an empty path.</summary>
    public static ActionPathInputModel? Create(string? path) => string.IsNullOrEmpty(path) ? null : new ActionPathInputModel(path);

    /// <summary>False at the last one.</summary>
    public bool NextSegment()
    {
        if (!HasNextSegment) return false;
        CurrentIndex++;
        return true;
    }
}
