/*
 * Turns a kind of touch feedback into calls of Android's vibrator through the Java bridge. Haptic
 * picks a duration or a pattern with its strengths, and the AndroidVibrate overloads choose by the
 * system's level between a plain call and a VibrationEffect built in Play. The activity, the
 * vibrator and the effect class are held per engine, while the settings and the level that was
 * read are shared by the whole process. Only Haptic heeds Enabled; the other methods vibrate
 * regardless.
 */
using System;
using Stage.Bridge;
using Stage.Device;

namespace CV.Praxel;

/// <summary>Lets the device vibrate, where it can.</summary>
public static class TapticsManager
{
    /// <summary>The last system that knows neither strengths nor patterns with them.</summary>
    private const int PlainLevel = 25;

    /// <summary>Whether <see cref="Haptic"/> does anything.</summary>
    public static bool Enabled = true;

    /// <summary>In milliseconds.</summary>
    public static long LightDuration = 20, MediumDuration = 40, HeavyDuration = 80;

    /// <summary>From 1 to 255.</summary>
    public static int LightAmplitude = 40, MediumAmplitude = 120, HeavyAmplitude = 255;

    // Rests and shakes by turns, from a rest on.
    private static readonly long[]
        _successPattern = [0, LightDuration, LightDuration, HeavyDuration],
        _warningPattern = [0, HeavyDuration, LightDuration, MediumDuration],
        _failurePattern = [0, MediumDuration, LightDuration, MediumDuration, LightDuration, HeavyDuration, LightDuration, LightDuration];

    /// <summary>
    /// Each strength belongs to the time at the same index, so both arrays must stay equally long,
    /// with 0 at the rests. Success shakes 20 ms at 40, rests 20 ms, then shakes 80 ms at 255. The
    /// values are taken once, when the type is initialised: changing the public fields later alters
    /// single impacts but not patterns.
    /// </summary>
    private static readonly int[]
        _successPatternAmplitude = [0, LightAmplitude, 0, HeavyAmplitude],
        _warningPatternAmplitude = [0, HeavyAmplitude, 0, MediumAmplitude],
        _failurePatternAmplitude = [0, MediumAmplitude, 0, MediumAmplitude, 0, HeavyAmplitude, 0, LightAmplitude];

    private static readonly Stage.PerEngine<JavaObject> _activity = new(static () => new JavaClass(JavaClasses.Entry).Get<JavaObject>("currentActivity")!);
    private static readonly Stage.PerEngine<JavaObject> _vibrator = new(static () => CurrentActivity.Call<JavaObject>("getSystemService", "vibrator")!);
    /// <summary>
    /// Used by Play alone, which is reached only above PlainLevel: Android has this class from
    /// level 26 on.
    /// </summary>
    private static readonly Stage.PerEngine<JavaClass> _effects = new(static () => new JavaClass("android.os.VibrationEffect"));
    /// <summary>
    /// -1 until the level is first asked for. An unreadable one is kept as 0, so it isn't parsed
    /// again.
    /// </summary>
    private static int _sdkVersion = -1;

    public static JavaObject CurrentActivity => _activity.Current;
    public static JavaObject AndroidVibrator => _vibrator.Current;

    /// <summary>The one made last.</summary>
    public static JavaObject? VibrationEffect { get; private set; }

    public static void Haptic(HapticTypes type)
    {
        if (!Enabled) return;
        switch (type)
        {
            case HapticTypes.Selection or HapticTypes.LightImpact: AndroidVibrate(LightDuration, LightAmplitude); break;
            case HapticTypes.MediumImpact: AndroidVibrate(MediumDuration, MediumAmplitude); break;
            case HapticTypes.HeavyImpact: AndroidVibrate(HeavyDuration, HeavyAmplitude); break;
            case HapticTypes.Success: AndroidVibrate(_successPattern, _successPatternAmplitude, -1); break;
            case HapticTypes.Warning: AndroidVibrate(_warningPattern, _warningPatternAmplitude, -1); break;
            case HapticTypes.Failure: AndroidVibrate(_failurePattern, _failurePatternAmplitude, -1); break;
        }
    }

    /// <summary>Lets the device vibrate, whatever the player has chosen.</summary>
    public static void Vibrate() => AndroidVibrate(MediumDuration);

    public static void AndroidVibrate(long milliseconds) => AndroidVibrator.Call("vibrate", milliseconds);

    public static void AndroidVibrate(long milliseconds, int amplitude)
    {
        // Up to level 25 the strength is dropped and only the time counts.
        if (AndroidSDKVersion() <= PlainLevel) AndroidVibrate(milliseconds);
        else Play("createOneShot", milliseconds, amplitude);
    }

    /// <param name="repeat">Where the pattern begins again; -1 for nowhere.</param>
    public static void AndroidVibrate(long[] pattern, int repeat)
    {
        if (AndroidSDKVersion() <= PlainLevel) AndroidVibrator.Call("vibrate", pattern, repeat);
        else Play("createWaveform", pattern, repeat);
    }

    /// <inheritdoc cref="AndroidVibrate(long[], int)"/>
    public static void AndroidVibrate(long[] pattern, int[] amplitudes, int repeat)
    {
        // Older systems get the same rhythm without its strengths.
        if (AndroidSDKVersion() <= PlainLevel) AndroidVibrate(pattern, repeat);
        else Play("createWaveform", pattern, amplitudes, repeat);
    }

    public static void AndroidCancelVibrations() => AndroidVibrator.Call("cancel");

    public static int AndroidSDKVersion() => _sdkVersion < 0 ? _sdkVersion = ReadLevel(Machine.OperatingSystem) : _sdkVersion;

    /// <summary>The three characters behind the first dash. A system that doesn't tell counts as an old one.</summary>
    internal static int ReadLevel(string system)
    {
        int dash = system.IndexOf('-');
        // "API-28 (x" gives "28 ", and the parser ignores the space: 28. Without a dash the index
        // is -1, so reading starts at the first character; Math.Min keeps short or empty text
        // within bounds.
        return int.TryParse(system.AsSpan(dash + 1, Math.Min(3, system.Length - dash - 1)), out int level) ? level : 0;
    }

    private static void Play(string kind, params object[] arguments)
    {
        // The kind is the name of the static Java method that builds the effect, and the arguments
        // must match one of its overloads.
        VibrationEffect = _effects.Current.Call<JavaObject>(kind, arguments);
        AndroidVibrator.Call("vibrate", VibrationEffect);
    }
}

/// <summary>
/// Haptic needs a case for each kind; one without a case does nothing.
/// </summary>
public enum HapticTypes
{
    Selection = 0,
    Success = 1,
    Warning = 2,
    Failure = 3,
    LightImpact = 4,
    MediumImpact = 5,
    HeavyImpact = 6,
}
