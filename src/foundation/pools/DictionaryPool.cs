/*
 * Binds the shared pool to dictionaries, and lets callers return one without spelling out its type
 * arguments.
 */
using System.Collections.Generic;

namespace CV.Core.CollectionPool;

public abstract class DictionaryPool<K, V> : SharedPool<Dictionary<K, V>, KeyValuePair<K, V>> where K : notnull;

public static class DictionaryPool
{
    public static void Return<K, V>(Dictionary<K, V>? dictionary_) where K : notnull => DictionaryPool<K, V>.Return(dictionary_);
}
