/*
 * Tells whether the key or the value of a dictionary entry failed to be read; catching the base
 * type takes both, and the cause is in InnerException.
 */
using System;

namespace CV.Core;

/// <summary>An entry of a dictionary could not be read.</summary>
public class DeserializeDictionaryEntryException(string message_, Exception inner_) : Exception(message_, inner_);

public class DeserializeDictionaryKeyException(Exception inner_)
    : DeserializeDictionaryEntryException("Failed to Deserialize Dictionary Key", inner_);

public class DeserializeDictionaryValueException(object? key_, Exception inner_)
    : DeserializeDictionaryEntryException($"Failed to Deserialize Dictionary Value for Key: {key_}", inner_);
