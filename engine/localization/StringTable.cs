using System.Collections.Generic;

namespace Stage.Localization;

/// <summary>Texts of one locale by id. Its address is the table's name, an underscore and the locale's code.</summary>
public sealed class StringTable : DataAsset
{
    public Dictionary<string, string> Entries = [];
}

/// <summary>Pictures and other assets that differ from language to language: the address of one for each id.</summary>
public sealed class AssetTable : DataAsset
{
    public Dictionary<string, string> Entries = [];
}
