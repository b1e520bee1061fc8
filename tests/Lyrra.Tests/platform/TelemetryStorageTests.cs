/*
 * Tests how telemetry records are kept on disk by TelemetryDataStorage and sent in batches by
 * CVKinesisFirehoseSession. The storage writes to one file while it reads from another, and
 * reading leaves the records in place until ClearOut or Keep removes them. A session gets its
 * client from the static ClientFactory, which NewSession replaces and Dispose puts back.
 * FakeClient leaves a request open until a test calls Answer, and the test then runs a frame so
 * that the session can go on.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading.Tasks;
using CV.Praxel.Data;
using Stage.Device;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Platform;

public class TelemetryStorageTests : EngineTest
{
    private readonly Func<string, string, IKinesisFirehoseClient> _factory = CVKinesisFirehoseSession.ClientFactory;

    private static string Folder => Path.Combine(Application.PersistentFolder, "main", "events");

    [Fact]
    public void Records_wait_in_two_files_that_change_roles()
    {
        using (TelemetryDataStorage storage = TelemetryDataStorage.Open())
        {
            storage.SaveToStorage("""{"event_name":"x"}""");
            Assert.Equal("""{"event_name":"x"}""", Read(storage));
            // The first read turned Primary into the read file, so 2 goes to Secondary and stays
            // unseen until Primary is cleared.
            storage.SaveToStorage("2");
            Assert.Equal("""{"event_name":"x"}""", Read(storage));
            Assert.Equal(("Secondary", "Primary"), (Preferences.GetText("EVENT_WRITE_FILE"), Preferences.GetText("EVENT_READ_FILE")));
        }
        // A record is its length in UTF-8 bytes, here 18, as four bytes with the lowest first,
        // followed by the text.
        Assert.Equal([18, 0, 0, 0, .. """{"event_name":"x"}"""u8], File.ReadAllBytes(Path.Combine(Folder, "Primary")));
        using (TelemetryDataStorage storage = TelemetryDataStorage.Open())
        {
            // The roles outlive the storage: a new one clears Primary and then finds 2 in
            // Secondary.
            storage.ClearOut();
            Assert.Equal("2", Read(storage));
        }
    }

    [Fact]
    public void Damage_costs_only_what_is_behind_it()
    {
        Directory.CreateDirectory(Folder);
        // The third record promises nine bytes but has one. The two before it survive, and the
        // record saved next is read right after them.
        File.WriteAllBytes(Path.Combine(Folder, "Primary"), [1, 0, 0, 0, .. "1"u8, 2, 0, 0, 0, .. "22"u8, 9, 0, 0, 0, .. "3"u8]);
        using TelemetryDataStorage storage = TelemetryDataStorage.Open();
        storage.SaveToStorage("4");
        Assert.Equal("1 22 4", Read(storage));
    }

    [Fact]
    public void A_full_file_keeps_what_matters_most()
    {
        using TelemetryDataStorage storage = TelemetryDataStorage.Open();
        // Two records of about 400,000 characters fit, three don't. The third pushes out a, while
        // chapter_complete stays although b is newer.
        string large = new('x', 400_000);
        storage.SaveToStorage($$"""{"event_name":"a","p":"{{large}}"}""");
        storage.SaveToStorage($$"""{"event_name":"chapter_complete","p":"{{large}}"}""");
        storage.SaveToStorage($$"""{"event_name":"b","p":"{{large}}"}""");
        Assert.Equal(["chapter_complete", "b"], Names(Read(storage)));
        storage.ClearOut();
        // With three records of the same kind there is no lesser one to drop: the file ends with a
        // telemetry_storage_full record and one chapter_complete.
        for (int i = 0; i < 3; i++) storage.SaveToStorage($$"""{"event_name":"chapter_complete","p":"{{large}}"}""");
        Assert.Equal(["telemetry_storage_full", "chapter_complete"], Names(Read(storage)));
        storage.SaveToStorage(new string('x', 1_000_001));
        Assert.Contains("too long", Assert.Single(TakeLog()));

        // Cut at the quotes, part 3 is the value of the first property, as in {, event_name, : and
        // a. The payload has no spaces or quotes that would disturb this.
        static IEnumerable<string> Names(string records) => records.Split(' ').Select(record => record.Split('"')[3]);
    }

    [Fact]
    public void What_is_left_stays_until_it_is_written()
    {
        using TelemetryDataStorage storage = TelemetryDataStorage.Open();
        storage.SaveToStorage("1");
        storage.SaveToStorage("2");
        Assert.Equal("1 2", Read(storage));
        string draft = Path.Combine(Folder, "Primary.new");
        // Keep drafts the new content in Primary.new, and a folder of that name makes the draft
        // fail. The old file is untouched by then, so both records can still be read.
        Directory.CreateDirectory(draft);
        Assert.ThrowsAny<SystemException>(() => storage.Keep(["2"]));
        Assert.Equal("1 2", Read(storage));
        Directory.Delete(draft);
        storage.Keep(["2"]);
        Assert.Equal("2", Read(storage));
    }

    [Fact]
    public void A_session_gives_up_after_six_connections_but_goes_on_storing()
    {
        int made = 0;
        using var session = NewSession((_, _) =>
        {
            made++;
            throw new TimeoutException("no way");
        });
        session.CreateConnection(forceNewSession: false);
        session.RecordEvent(new() { ["n"] = 1 });
        session.UploadCachedEvents();
        // Six attempts are made by the end of the first upload; the second adds neither an attempt
        // nor a log line.
        Assert.Equal(6, made);
        session.UploadCachedEvents();
        Assert.Equal(6, TakeLog().Count);
        var loop = new List<object?>();
        // A list that contains itself can't be serialized. The failure is logged with the name of
        // the event, and the caller gets no exception.
        loop.Add(loop);
        session.RecordEvent(new() { ["event_name"] = "odd", ["loop"] = loop });
        Assert.Contains("odd", Assert.Single(TakeLog()));
    }

    [Fact]
    public void Many_records_go_in_several_requests_and_the_next_session_waits_for_the_last()
    {
        var client = new FakeClient();
        CVKinesisFirehoseSession old = NewSession((_, _) => client);
        // 1100 records need requests of 500, 500 and 100, sent one after the other.
        for (int i = 0; i < 1100; i++) old.RecordEvent(new() { ["n"] = i });
        old.UploadCachedEvents();
        old.Dispose();

        using CVKinesisFirehoseSession next = NewSession((_, _) => client);
        next.RecordEvent(new() { ["n"] = "new" });
        // The old session is disposed, but its request is still open, so this upload sends nothing
        // and Sizes stays at one entry.
        next.UploadCachedEvents();
        Assert.Equal([500], client.Sizes);
        client.Answer(null);
        Engine.Run(frames: 1);
        // The second 500 fail and stay stored. The upload below begins with them again: 600 are
        // left, sent as 500 and then 100.
        client.Answer(new TimeoutException("lost"));
        Engine.Run(frames: 1);
        Assert.Contains("lost", Assert.Single(TakeLog()));
        next.UploadCachedEvents();
        for (int i = 0; i < 2; i++)
        {
            client.Answer(null);
            Engine.Run(frames: 1);
        }
        // The new record went into the other file, so it follows the older ones in a request of
        // its own.
        next.UploadCachedEvents();
        Assert.Equal([500, 500, 500, 100, 1], client.Sizes);
        client.Answer(null);
        Engine.Run(frames: 1);
    }

    public override void Dispose()
    {
        // The factory is static and would otherwise reach into tests that run later.
        CVKinesisFirehoseSession.ClientFactory = _factory;
        base.Dispose();
    }

    private static CVKinesisFirehoseSession NewSession(Func<string, string, IKinesisFirehoseClient> factory)
    {
        CVKinesisFirehoseSession.ClientFactory = factory;
        return new CVKinesisFirehoseSession(null);
    }

    /// <summary>
    /// Doesn't clear the storage, so a second call returns the same records.
    /// </summary>
    private static string Read(TelemetryDataStorage storage)
    {
        var records = new Queue<string>();
        storage.ReadFromStorage(records);
        return string.Join(' ', records);
    }

    private sealed class FakeClient : IKinesisFirehoseClient
    {
        private TaskCompletionSource<bool[]> _answer = new();

        public List<int> Sizes { get; } = [];

        public Task<bool[]> PutRecordBatch(string deliveryStream, IReadOnlyList<byte[]> records)
        {
            Sizes.Add(records.Count);
            // Each request gets a fresh source, and Answer completes the newest one. A second
            // Answer to the same request would throw.
            return (_answer = new()).Task;
        }

        public void Answer(Exception? error)
        {
            if (error is null) _answer.SetResult([]);
            else _answer.SetException(error);
        }

        public void Dispose()
        {
        }
    }
}
