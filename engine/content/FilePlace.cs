using System.IO;

namespace Stage.Content;

/// <summary>Where something stands in a file, for messages: "ui/Confirm.prefab: Confirm/Ok: CVButton.onClick[0].method".</summary>
internal sealed class FilePlace
{
    private readonly FilePlace? _above;
    private readonly string _separator;
    private readonly string _name;
    private readonly bool _isValue;

    public FilePlace(string file) : this(null, "", file, false)
    {
    }

    private FilePlace(FilePlace? above, string separator, string name, bool isValue) =>
        (_above, _separator, _name, _isValue) = (above, separator, name, isValue);

    /// <summary>The object that a field belongs to, or the file.</summary>
    public FilePlace Owner => _isValue ? _above!.Owner : this;

    /// <summary>What a template's root is called that has no name of its own: "Confirm" for the file above; null for other places.</summary>
    public string? RootName => _above is null ? Path.GetFileNameWithoutExtension(_name) : null;

    public FilePlace Field(string name) => new(this, _isValue ? "." : ": ", name, true);

    public FilePlace Item(int index) => new(this, "", $"[{index}]", true);

    public FilePlace Object(string name) => new(Owner, Owner._above is null ? ": " : "/", name, false);

    public override string ToString() => _above + _separator + _name;
}
