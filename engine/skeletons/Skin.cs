using System.Collections.Generic;

namespace Stage.Skeletons;

/// <summary>What a skeleton wears: for every slot, attachments by their names.</summary>
public sealed class Skin(string name)
{
    private readonly Dictionary<(string Slot, string Name), Attachment> _attachments = [];

    public string Name { get; } = name;

    public IReadOnlyCollection<Attachment> Attachments => _attachments.Values;

    /// <summary>Takes over all that another has, in place of what is here for the same slot and name.</summary>
    public void Add(Skin other)
    {
        foreach (Attachment attachment in other.Attachments) Add(attachment);
    }

    internal void Add(Attachment attachment) => _attachments[(attachment.Slot, attachment.Name)] = attachment;
}
