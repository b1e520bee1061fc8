using System.Collections.Generic;

namespace Stage.Skeletons;

/// <summary>The attachments that the slots of a character can show. Several skins can be put together into one.</summary>
public sealed class Skin(string name)
{
    private readonly Dictionary<(int Slot, string Name), Attachment> _attachments = [];

    public string Name { get; } = name;

    /// <summary>In the order of the file.</summary>
    public IReadOnlyCollection<Attachment> Attachments => _attachments.Values;

    /// <summary>Takes in what another one has. Where both have something, that of the other one counts.</summary>
    public void Add(Skin other)
    {
        foreach (((int Slot, string Name) key, Attachment attachment) in other._attachments) _attachments[key] = attachment;
    }

    internal void Add(int slot, string name, Attachment attachment) => _attachments[(slot, name)] = attachment;

    internal Attachment? Find(int slot, string name) => _attachments.GetValueOrDefault((slot, name));
}
