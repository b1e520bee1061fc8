using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Threading;
using Stage;
using Stage.Content;
using Stage.Device;

namespace Lyrra.Desktop.Publisher;

/// <summary>A player. The public fields are what is stored.</summary>
internal sealed class Profile
{
    public const int LongestName = 24;

    public string name = "";

    /// <summary>The code of one of the program's locales, like "de-DE".</summary>
    public string locale = "";

    public Dictionary<string, long> stats = [];

    /// <summary>The achievements that are unlocked.</summary>
    public HashSet<string> achievements = [];

    public string Id { get; init; } = "";

    /// <summary>Whether the player's file couldn't be read: the name is the id then.</summary>
    public bool IsDamaged { get; init; }

    /// <summary>Names are shown as rich text, and in one line.</summary>
    public static bool CanBeCalled(string name) =>
        name.Length is > 0 and <= LongestName && !string.IsNullOrWhiteSpace(name) && !name.Any(static part => char.IsControl(part) || part == '<');
}

/// <summary>The players of this machine: a folder each, named by the player's id. For calls from any thread.</summary>
internal sealed class Profiles
{
    private const string FileName = "profile.json";

    private readonly string _folder;
    private readonly Func<string, string> _toLocale;
    private readonly Lock _lock = new();
    private List<Profile> _all;

    /// <param name="toLocale">Gives one of the program's locales, also for a code that isn't.</param>
    public Profiles(string folder, Func<string, string> toLocale)
    {
        (_folder, _toLocale) = (folder, toLocale);
        _all = Directory.Exists(folder)
            ? [.. Directory.EnumerateDirectories(folder).Select(Path.GetFileName).Where(IsId).Select(id => Read(id!)).OfType<Profile>()
                .OrderBy(NameOf, StringComparer.InvariantCultureIgnoreCase)]
            : [];
    }

    private static StringComparer ByName => StringComparer.OrdinalIgnoreCase;

    /// <summary>By their names. The list that is given out never changes.</summary>
    public IReadOnlyList<Profile> All => _all;

    public Profile? Find(string? id) => _all.Find(profile => profile.Id == id);

    /// <summary>Capitals make no difference between two names.</summary>
    public Profile? FindByName(string name) => _all.Find(profile => ByName.Equals(profile.name, name));

    /// <exception cref="IOException">Nothing was made.</exception>
    public Profile Add(string name, string locale)
    {
        var added = new Profile { Id = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16)), name = name, locale = _toLocale(locale) };
        lock (_lock)
        {
            if (!Profile.CanBeCalled(name) || FindByName(name) is not null) throw new ArgumentException($"No player can be called {name}.");
            try
            {
                Write(added);
            }
            catch
            {
                if (Directory.Exists(FolderOf(added.Id))) Directory.Delete(FolderOf(added.Id));
                throw;
            }

            _all = [.. _all.Append(added).OrderBy(NameOf, StringComparer.InvariantCultureIgnoreCase)];
        }

        return added;
    }

    /// <summary>Changes a player's figures, and stores them.</summary>
    public void Change(Profile profile, Action<Profile> change)
    {
        lock (_lock)
        {
            change(profile);
            Write(profile);
        }
    }

    /// <summary>The profiles don't change meanwhile.</summary>
    public T Look<T>(Func<IReadOnlyList<Profile>, T> look)
    {
        lock (_lock) return look(_all);
    }

    public string FolderOf(string id) => Path.Combine(_folder, id);

    private static string NameOf(Profile profile) => profile.name;

    private static bool IsId(string? folder) => folder is { Length: 32 } && folder.All(char.IsAsciiHexDigitLower);

    /// <summary>Null where the folder has nothing but the draft of this file, or not even that: the player was never stored.</summary>
    private Profile? Read(string id)
    {
        string path = Path.Combine(FolderOf(id), FileName);
        try
        {
            byte[]? content = Files.Read(path);
            if (content is null && Directory.EnumerateFileSystemEntries(FolderOf(id)).All(file => file == Files.DraftOf(path))) return null;
            if (content is not null
                && RecordJson.Read<Profile>(Encoding.UTF8.GetString(content)) is { } read && Profile.CanBeCalled(read.name ?? ""))
            {
                return new Profile
                {
                    Id = id, name = read.name!, locale = _toLocale(read.locale), stats = read.stats ?? [], achievements = read.achievements ?? [],
                };
            }

            Log.Warning($"The file of the player {id} doesn't say who it is.");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Warning($"The file of the player {id} can't be read. {error.Message}");
        }

        return new Profile { Id = id, name = id, locale = _toLocale(""), IsDamaged = true };
    }

    /// <summary>A file that couldn't be read may still be mended by hand: it stays as it is.</summary>
    private void Write(Profile profile)
    {
        if (!profile.IsDamaged)
            Files.Write(Path.Combine(FolderOf(profile.Id), FileName), Encoding.UTF8.GetBytes(RecordJson.Write(profile)));
    }
}
