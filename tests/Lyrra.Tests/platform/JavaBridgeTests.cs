using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using System.Threading.Tasks;
using Stage.Bridge;
using Stage.Platform;
using Xunit;

namespace Stage.Tests.Bridge;

public class JavaBridgeTests : EngineTest
{
    private readonly JavaObject _sdk;

    public JavaBridgeTests()
    {
        JavaClasses.Register("test.Sdk", typeof(Sdk));
        _sdk = new JavaObject("test.Sdk", "main");
    }

    [Fact]
    public void Members_are_found_by_name_and_arguments()
    {
        (object? Found, object? Expected)[] rows =
        [
            (_sdk.Call<string>("describe", 1), "int 1"),
            (_sdk.Call<string>("describe", 1L), "long 1"),
            (_sdk.Call<string>("describe", (short)1), "int 1"),
            (_sdk.Call<string>("describe", 1.5f), "double 1.5"),
            (_sdk.Call<string>("Describe", "a"), "text a"),
            (_sdk.Call<string>("describe", new[] { "a", "b" }, null), "texts a b"),
            (_sdk.Call<string>("describe", _sdk), "sdk main"),
            (_sdk.CallBySignature<string>("describe", "(J)Ljava/lang/String;", [1]), "long 1"),
            (_sdk.CallBySignature<string>("describe", "([Ljava/lang/String;Landroid/app/Activity;)V", [new[] { "a" }, null]), "texts a"),
            (_sdk.Get<string>("name"), "main"),
            (_sdk.Get<long>("status"), 3L),
            (_sdk.Get<DayOfWeek>("status"), DayOfWeek.Wednesday),
            (_sdk.Get<JavaObject>("missing"), null),
            (new JavaClass("test.Sdk").Call<int>("count"), 7),
        ];
        Assert.All(rows, row => Assert.Equal(row.Expected, row.Found));

        JavaObject list = _sdk.Get<JavaObject>("entries")!;
        Assert.Equal(["x", null], Enumerable.Range(0, list.Call<int>("size")).Select(i => list.Call<string>("get", i)));
    }

    [Fact]
    public void What_is_missing_is_named()
    {
        (Action Do, string[] Names)[] rows =
        [
            (() => _ = new JavaClass("test.Other"), ["test.Other"]),
            (() => _ = new JavaObject("test.Sdk", 1), ["test.Sdk", "Int32"]),
            (() => _sdk.Call("open"), ["test.Sdk", "\"open\""]),
            (() => _sdk.Call("describe", 1, 2), ["test.Sdk", "\"describe\"", "Int32, Int32"]),
            (() => _sdk.CallBySignature<string>("describe", "(F)V", [1]), ["test.Sdk", "describe(F)V"]),
            (() => _sdk.Get<int>("size"), ["test.Sdk", "\"size\""]),
            (() => _sdk.Get<int>("name"), ["test.Sdk", "\"name\"", "Int32"]),
        ];
        foreach ((Action act, string[] names) in rows)
        {
            string message = Assert.Throws<JavaException>(act).Message;
            Assert.All(names, name => Assert.Contains(name, message));
        }

        Assert.Equal("broken", Assert.Throws<TimeoutException>(() => _sdk.Call("fail")).Message);
    }

    [Fact]
    public void A_proxy_is_called_from_any_thread()
    {
        var callback = new Callback();
        _sdk.Call("ask", callback);
        Assert.True(callback.Called.Wait(10_000, TestContext.Current.CancellationToken));
        Assert.Equal("3 main", callback.Answer);
        Assert.NotEqual(Environment.CurrentManagedThreadId, callback.Thread);
        Assert.Contains("test.Callback has no method \"onOther\"", callback.Failure);
    }

    [Fact]
    public void The_device_answers_to_its_java_names()
    {
        JavaObject activity = new JavaClass(JavaClasses.Entry).Get<JavaObject>("currentActivity")!;
        Engine.Run(frames: 30);
        Assert.Equal(500, new JavaClass("android.os.SystemClock").Call<long>("elapsedRealtime"));
        Assert.Equal("-1 1", ReadBattery());
        Platform.Battery = new Battery(BatteryState.Charging, 0.37f);
        Assert.Equal("37 2", ReadBattery());

        JavaObject runtime = new JavaClass("java.lang.Runtime").Call<JavaObject>("getRuntime")!;
        Assert.InRange(runtime.Call<long>("totalMemory") - runtime.Call<long>("freeMemory"), 1, runtime.Call<long>("maxMemory"));

        JavaObject effect = new JavaClass("android.os.VibrationEffect")
            .Call<JavaObject>("createWaveform", new long[] { 0, 20 }, new[] { 0, 40 }, -1)!;
        activity.Call<JavaObject>("getSystemService", "vibrator")!.Call("vibrate", effect);

        var links = new LinkHandler();
        activity.Call("RegisterIntentCallbackHandler", links);
        Platform.Send(new PlatformEvent(PlatformEventKind.LinkOpened, Text: "lyrra://auth"));
        Engine.Run(frames: 1);
        Assert.Equal("lyrra://auth", links.Opened);

        string ReadBattery()
        {
            JavaObject intent = activity.Call<JavaObject>("registerReceiver", null,
                new JavaObject("android.content.IntentFilter", "android.intent.action.BATTERY_CHANGED"))!;
            return $"{intent.Call<int>("getIntExtra", "level", -1)} {intent.Call<int>("getIntExtra", "status", -1)}";
        }
    }

    public sealed class Sdk(string name)
    {
        public int status = 3;

        public string Name => name;

        public object? Missing => null;

        public List<string?> Entries { get; } = ["x", null];

        public static int Count() => 7;

        public string describe(int value) => $"int {value}";

        public string describe(long value) => $"long {value}";

        public string describe(double value) => FormattableString.Invariant($"double {value}");

        public string describe(string value) => $"text {value}";

        public string describe(string[] values, object? activity) => $"texts {string.Join(' ', values)}";

        public string describe(Sdk other) => $"sdk {other.Name}";

        public void Fail() => throw new TimeoutException("broken");

        public void Ask(JavaObject callback) => Task.Run(() =>
        {
            try
            {
                callback.Call("onResult", status, this);
                callback.Call("onOther");
            }
            catch (JavaException error)
            {
                callback.Call("onFailure", error.Message);
            }
        });
    }

    private sealed class Callback() : JavaProxy("test.Callback")
    {
        public ManualResetEventSlim Called { get; } = new();

        public string? Answer { get; private set; }

        public string? Failure { get; private set; }

        public int Thread { get; private set; }

        public void OnResult(int status, JavaObject result) =>
            (Answer, Thread) = ($"{status} {result.Get<string>("name")}", Environment.CurrentManagedThreadId);

        public void OnFailure(string message)
        {
            Failure = message;
            Called.Set();
        }
    }

    private sealed class LinkHandler() : JavaProxy("test.LinkHandler")
    {
        public string? Opened { get; private set; }

        public void onHandleIntent(string link) => Opened = link;
    }
}
