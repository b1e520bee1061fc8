using System.IO;

namespace Stage.Content;

/// <summary>A place in a file, for messages: "ui/Confirm.prefab: Confirm/Ok: CVButton.onClick[0].method".</summary>
internal sealed class FileLocation
{
    private readonly FileLocation? _above;
    private readonly string _separator;
    private readonly string _name;
    private readonly bool _isValue;

    public FileLocation(string file) : this(null, "", file, false)
    {
    }

    private FileLocation(FileLocation? above, string separator, string name, bool isValue) =>
        (_above, _separator, _name, _isValue) = (above, separator, name, isValue);

    /// <summary>The object that a field belongs to, or the file.</summary>
    public FileLocation Owner => _isValue ? _above!.Owner : this;

    /// <summary>The name for a template's root that has none of its own: "Confirm" for the file above; null for other places.</summary>
    public string? RootName => _above is null ? Path.GetFileNameWithoutExtension(_name) : null;

    public FileLocation Field(string name) => new(this, _isValue ? "." : ": ", name, true);

    public FileLocation Item(int index) => new(this, "", $"[{index}]", true);

    public FileLocation Object(string name) => new(Owner, Owner._above is null ? ": " : "/", name, false);

    public override string ToString() => _above + _separator + _name;
}
