using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Tells which types a container holds.</summary>
public interface ICVSerializedTypes
{
    /// <summary>In the order of their ids; null stands for a type that the registry doesn't know.</summary>
    IEnumerable<Type?> GetSerializedTypes();
}
