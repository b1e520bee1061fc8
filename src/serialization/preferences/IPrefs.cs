using System.Collections.Generic;

namespace CV.Core;

/// <summary>Settings of this device, each under a key.</summary>
public interface IPrefs
{
    /// <summary>The default stands in for what is missing or can't be read.</summary>
    T? Get<T>(string key, T? default_);

    void Set<T>(string key, T? value_);

    bool Has(string key);

    void Delete(IEnumerable<string> keys_);

    /// <summary>Deletes everything, whoever has stored it.</summary>
    void DeleteAll();

    /// <summary>Writes what has changed; without a change only when forced. Tells whether it did.</summary>
    bool Save(bool force_);
}
