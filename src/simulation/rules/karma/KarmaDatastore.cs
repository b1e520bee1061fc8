/*
 * Keeps karma states by key in two layers: live objects in the cache, and packed copies in the
 * store. LoadState asks the cache first, since its state may be newer than the packed one. Changes
 * reach the store only when an entry is evicted or the cache is flushed, which PreObjectSerialize
 * does before saving.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// The states of all tables with karma that roll in a play, saved with it. Those in use are in a small cache; the others, and what is
/// saved, are packed.
/// </summary>
public partial class KarmaDatastore : StoredObject
{
    public const int CACHE_CAPACITY = 16;

    /// <summary>
    /// Not among the stored members, so what is only here must be flushed to be saved.
    /// </summary>
    private readonly Dictionary<string, CacheEntry> _cache = new(CACHE_CAPACITY);
    private Dictionary<string, EncodedKarmaState>? _store;

    public static readonly StoredMembers<KarmaDatastore> Stored = new()
    {
        { "_store", datastore => ref datastore._store },
    };

    public enum LoadSource
    {
        NotFound = 0,
        Storage = 1,
        Cache = 2,
    }

    protected override StoredMembers Members => Stored;

    public static KarmaDatastore Create() => new() { _store = [] };

    public static void RegisterTypes(CVSerializableTypeRegistry typeRegistry)
    {
        typeRegistry.Register<EncodedKarmaState>();
        typeRegistry.RegisterDictionaryType<string, EncodedKarmaState>();
    }

    /// <summary>A state that comes out of the store is in the cache from then on.</summary>
    public LoadSource LoadState(string karmaKey, out KarmaState? state) =>
        TryGetKarmaFromCache(karmaKey, out state) ? LoadSource.Cache
        : TryGetKarmaFromStore(karmaKey, out state) ? LoadSource.Storage
        : LoadSource.NotFound;

    /// <summary>
    /// The state isn't packed yet; that waits for an eviction or a flush.
    /// </summary>
    public void SaveState(KarmaState state) => AddToCache(state);

    public void AddToCache(KarmaState state)
    {
        // Room is made first, so the cache never holds more than its capacity.
        if (_cache.Count >= CACHE_CAPACITY) RemoveOldestEntry();
        _cache[state.Key] = new CacheEntry(state);
    }

    public bool TryGetKarmaFromCache(string key, out KarmaState? state)
    {
        state = null;
        if (!_cache.TryGetValue(key, out CacheEntry? entry)) return false;
        // Reading counts as use, so the entry that was left alone longest is evicted first.
        Touch(entry);
        state = entry.KarmaState;
        return true;
    }

    public bool TryGetKarmaFromStore(string key, out KarmaState? state)
    {
        state = null;
        if (_store is null || !_store.TryGetValue(key, out EncodedKarmaState encoded)) return false;
        state = encoded.Decode(key);
        // This replaces a cached entry with the same key, together with changes that weren't
        // packed yet, so ask the cache first, as LoadState does.
        AddToCache(state);
        return true;
    }

    public void Touch(CacheEntry entry) => entry.LastTouched = DateTime.UtcNow;

    public void RemoveOldestEntry()
    {
        // MinBy gives null for an empty cache, and then there is nothing to evict.
        if (_cache.Values.MinBy(static entry => entry.LastTouched) is not { } oldest) return;
        // Packed before it is removed, or the changes made since it was loaded would be lost.
        SaveToStore(oldest.KarmaState);
        _cache.Remove(oldest.KarmaState.Key);
    }

    public void SaveToStore(KarmaState state) => (_store ??= [])[state.Key] = new EncodedKarmaState(state);

    public void FlushCache() => InternalFlushCache(true);

    /// <summary>Brings the store up to date: it alone is saved.</summary>
    public void FlushCacheBeforeSerialization() => InternalFlushCache(false);

    public void InternalFlushCache(bool clear)
    {
        // Only the store changes in this loop, so the cache can be enumerated. After a clear, a
        // state that a caller still holds is no longer tracked: its later changes are kept only if
        // it is saved again.
        foreach (CacheEntry entry in _cache.Values) SaveToStore(entry.KarmaState);
        if (clear) _cache.Clear();
    }

    public CacheStatus GetCacheStatus(string karmaKey)
    {
        // Decoded directly, because TryGetKarmaFromStore would put the state in the cache and
        // might evict another. For a key that isn't cached, the touch time is just the time of
        // this call.
        KarmaState? stored = _store is not null && _store.TryGetValue(karmaKey, out EncodedKarmaState encoded) ? encoded.Decode(karmaKey) : null;
        return _cache.TryGetValue(karmaKey, out CacheEntry? entry)
            ? new CacheStatus(LoadSource.Cache, entry.LastTouched, stored, entry.KarmaState)
            : new CacheStatus(stored is null ? LoadSource.NotFound : LoadSource.Storage, DateTime.UtcNow, stored, null);
    }

    public override void PreObjectSerialize() => FlushCacheBeforeSerialization();

    public class CacheEntry(KarmaState state)
    {
        public DateTime LastTouched { get; set; } = DateTime.UtcNow;

        public KarmaState KarmaState { get; } = state;
    }

    /// <summary>Tells tools where the state of a key is. Reading it changes nothing.</summary>
    public readonly record struct CacheStatus(
        LoadSource Location, DateTime LastCacheTouch, KarmaState? StorageState, KarmaState? CacheState);
}
