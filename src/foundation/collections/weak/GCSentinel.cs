using System;

namespace CV.Core;

/// <summary>Tells a weak container that objects have been collected since it last looked, so that entries may be dead.</summary>
public class GCSentinel
{
    private int _version = GC.CollectionCount(0);

    /// <summary>Goes on answering true until it is asked with a reset.</summary>
    public bool Check(bool reset_ = true)
    {
        int version = GC.CollectionCount(0);
        bool collected = version != _version;
        if (reset_) _version = version;
        return collected;
    }
}
