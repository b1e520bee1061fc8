using System;
using System.Collections.Generic;
using System.IO;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Util;

namespace CV.Hub.Core.DataProviders.Catalog.Models;

/// <summary>A node of the catalog, as the server sent it.</summary>
internal abstract class BaseProviderModel : ICatalogEntryInternal
{
    private readonly List<ICatalogProviderEntry> _children = [];
    private HashSet<ICatalogProviderEntry>? _known;

    public string Identifier { get; protected set; } = "";

    public ICatalogProviderEntry? Parent { get; private set; }

    /// <summary>All entries below this one, not only the next ones.</summary>
    public IReadOnlyList<ICatalogProviderEntry> Children => _children;

    public bool IsInitialized { get; protected set; }

    /// <summary>
    /// An entry that lacks something is known all the same, but players aren't led to it. An error leaves it out, with all below it.
    /// </summary>
    public virtual bool Initialize(object? value, ICatalogProviderEntry? parent)
    {
        if (IsInitialized) return false;
        Parent = parent;
        if (value is not Dictionary<string, object?> node || node.GetOrDefaultAs<string>("id") is not { Length: > 0 } id)
            throw new InvalidDataException("Missing id");
        Identifier = id;
        bool isWhole = InitializeProperties(node);
        if (!isWhole) HubDebug.LogError($"{Identifier} failed to initialize properties.", true);
        InitializeChildren(node);
        IsInitialized = isWhole;
        AddEntry(this);
        return isWhole;
    }

    public void AddEntry(ICatalogProviderEntry entry)
    {
        (Parent as ICatalogEntryInternal)?.AddEntry(entry);
        AddChild(entry);
    }

    public virtual bool AddChild(ICatalogProviderEntry? entry)
    {
        if (entry is null || entry == this || entry.Parent == Parent || !(_known ??= []).Add(entry)) return false;
        _children.Add(entry);
        return true;
    }

    public virtual void Cleanup() => IsInitialized = false;

    public override string ToString() => Identifier;

    /// <summary>False when something is missing that the entry can't do without.</summary>
    protected abstract bool InitializeProperties(Dictionary<string, object?> node);

    protected abstract void InitializeChildren(List<object?> children);

    protected void InitializeChildren(Dictionary<string, object?> node)
    {
        if (node.GetValueOrDefault("children") is List<object?> children) InitializeChildren(children);
        else HubDebug.LogWarning($"{Identifier} has no children, this may be expected.");
    }

    /// <summary>For lists to which entries are added one by one. Those with the same place stay in their order.</summary>
    protected static void OrderBySort<T>(List<T> list) where T : ISort
    {
        for (int i = list.Count - 1; i > 0 && list[i].Sort < list[i - 1].Sort; i--) (list[i], list[i - 1]) = (list[i - 1], list[i]);
    }
}
