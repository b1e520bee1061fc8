/*
 * Forwards platform calls over the Java bridge and turns what comes back into C# values. Calls go
 * through the Sdk property, which creates and initialises one Java object at its first use; the
 * feature APIs made by the Create methods are handed that same object. Events travel the other
 * way: CreateSdk registers a callback, which passes each message with the holder to
 * OrmelleEventSenderImpl. The base class keeps the feature APIs once they are made and does the
 * crash reporting.
 */
using System.Collections.Generic;
using System.Threading;
using Stage.Bridge;
using Stage.Content;

namespace Ormelle;

/// <summary>Passes everything on to the platform's object on the other side of the Java bridge.</summary>
public sealed class OrmelleSdkAndroidImpl : OrmelleSdkImpl
{
    private readonly Lock _creation = new();
    /// <summary>
    /// Null until Sdk is first read. It is written only while _creation is held.
    /// </summary>
    private JavaObject? _sdk;

    /// <summary>Events of the platform go to the program that made it, also when they come late.</summary>
    private readonly SdkHolder _holder = SdkHolder.Now;

    /// <summary>
    /// Looked up anew at each use, so that a call gets the activity that is current at that moment.
    /// </summary>
    private static JavaObject Activity => new JavaClass(JavaClasses.Entry).Get<JavaObject>("currentActivity")!;

    /// <summary>
    /// The first read avoids the lock once the object exists. Two threads may both find null there,
    /// so ??= looks again inside the lock and only one of them runs CreateSdk. If CreateSdk throws,
    /// the field stays null and the next use tries again.
    /// </summary>
    private JavaObject Sdk
    {
        get
        {
            if (Volatile.Read(ref _sdk) is { } made) return made;
            lock (_creation) return _sdk ??= CreateSdk();
        }
    }

    public override void CheckUserAuth()
    {
        Log("CheckUserAuth");
        Sdk.Call("checkUserAuth", Activity);
    }

    public override void HideOrmelleMenu()
    {
        Log("HideOrmelleMenu");
        Sdk.Call("hideOrmelleMenu", Activity);
    }

    public override void ShowOrmelleMenu(int location)
    {
        Log("ShowOrmelleMenu");
        Sdk.Call("showOrmelleMenu", Activity, location);
    }

    public override void ShowOrmelleAccessButton()
    {
        Log("ShowOrmelleAccessButton");
        Sdk.Call("showOrmelleAccessButton", Activity);
    }

    public override void HideOrmelleAccessButton()
    {
        Log("HideOrmelleAccessButton");
        Sdk.Call("hideOrmelleAccessButton", Activity);
    }

    public override void SetLocale(OrmelleSdk.Locale locale)
    {
        Log("SetLocale");
        Sdk.Call("setLocale", locale.language, locale.country, locale.variant);
    }

    public override SdkApi.CrashReporterConfig GetCrashReporterConfig()
    {
        Log("GetCrashReporterConfig");
        // SetupCrashReporter comes here while the implementation is being set up, so this is
        // normally the read of Sdk that creates the Java object.
        SdkApi.CrashReporterConfig configuration = OrmelleJavaConverter.ToCrashReporterConfig(Sdk.Call<JavaObject>("getCrashReporterConfig"));
        OmLog.Log($"guid: {configuration.guid}");
        return configuration;
    }

    public override void SendCLEvent(string clTypeName, string eventDataJson)
    {
        Log("SendInGameEvent");
        Sdk.Call("sendCLEvent", clTypeName, eventDataJson);
    }

    public override void LogInGameEvent(InGameEvent inGameEvent)
    {
        Log("LogInGameEvent");
        // Ends in the same Java method as SendCLEvent; ToJson runs now, so the event goes out with
        // its present properties.
        Sdk.Call("sendCLEvent", inGameEvent.name, inGameEvent.ToJson());
    }

    public override string? GetEngineSdkVersion() => Sdk.Call<string>("getEngineSdkVersion");

    public override string? GetNativeSdkVersion() => Sdk.Call<string>("getOmgSdkVersion");

    public override Dictionary<string, string> GetTestParams()
    {
        string? text = Sdk.Call<string>("getTestParams");
        OmLog.Log($"GetTestParams() returned {text}");
        // A text whose explicitCheckUserAuth reads as "true" gives a dictionary with that one
        // entry. A null or empty text, or one without the field, gives an empty dictionary.
        return !string.IsNullOrEmpty(text) && RecordJson.Read<TestParams>(text)?.explicitCheckUserAuth is { } isExplicit
            ? new() { [nameof(TestParams.explicitCheckUserAuth)] = isExplicit }
            : [];
    }

    public override void PublishToEventSink(string name, string data)
    {
        OmLog.Log($"LogToEventSink({name}, {data})");
        Sdk.Call("logToEventSink", name, data);
    }

    /// <summary>
    /// These factories run while the base class holds its API lock, and reading Sdk may then take
    /// _creation as well. Code under _creation must therefore not ask for a feature API, or two
    /// threads could block each other.
    /// </summary>
    protected override SdkApi.ILeaderboards CreateLeaderboardsApi() => new OrmelleAndroidLeaderboardsApi(Sdk);

    protected override SdkApi.IStats CreateStatsApi() => new OrmelleAndroidStatsApi(Sdk);

    protected override SdkApi.IPlayerIdentity CreatePlayerIdentityApi() => new OrmelleAndroidPlayerIdentitiesApi(Sdk);

    protected override SdkApi.IAchievements CreateAchievementsApi() => new OrmelleAndroidAchievementsApi(Sdk);

    protected override SdkApi.ICloudSave CreateCloudSaveApi() => new OrmelleAndroidCloudSaveApi(Sdk);

    protected override SdkApi.IMessaging CreateMessagingApi() => new OrmelleAndroidMessagingApi(Sdk);

    private static void Log(string operation) => OmLog.Log($"OrmelleSdkAndroidImpl {operation}");

    private JavaObject CreateSdk()
    {
        var sdk = new JavaObject("com.ormelle.engine.api.OmEngineSdk");
        OmLog.Log("SdkBridge calling init");
        sdk.Call("init", Activity.Call<JavaObject>("getApplicationContext"));
        sdk.Call("registerOrmelleCallback", new OrmelleAndroidCallback(_holder));
        OmLog.Log("SdkBridge init called");
        // Sdk stores the object only after this return, so other threads cannot use it before init
        // and the registration are done.
        return sdk;
    }

    private sealed class TestParams
    {
        /// <summary>
        /// Its name is also the dictionary key that GetTestParams returns, so renaming it changes
        /// what callers must look up.
        /// </summary>
        public string? explicitCheckUserAuth;
    }

    private sealed class OrmelleAndroidCallback(SdkHolder holder) : JavaProxy("com.ormelle.engine.api.OrmellePluginCallback")
    {
        public void onOmEvent(string eventMessage)
        {
            // Only the length is logged: a user state event carries profiles, and their access
            // token must not be shown.
            OmLog.Log($"OrmelleAndroidCallback onOmEvent length={eventMessage.Length}");
            OrmelleEventSenderImpl.Add(holder, eventMessage);
        }
    }
}
