/*
 * Checks the view of stored preferences that scripts get: first a type such as int, then a key.
 * The tests compare the view with CVPlayerPrefs.Instance, which they read and write directly, to
 * see whether a script's access really arrives there. The second test runs through keys that
 * scripts may use and keys that stay out of their reach.
 */
using CV.Core;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Script;

public class PrefsInspectorTests : EngineTest
{
    [Fact]
    public void Scripts_read_and_set_preferences_by_type_and_key()
    {
        IPrefs prefs = CVPlayerPrefs.Instance;
        IScriptInspectable view = ((object)prefs).AsScriptInspectable()!, numbers = view.ScriptInspect<IScriptInspectable>("int")!;
        // Reading a missing key gives the default of the type and doesn't create the entry, as Has
        // still answers false. Type names depend on case, so "Int" isn't found, and the text "5"
        // is converted to the int 5 when it is set.
        Rows.AreEqual(
            (0, numbers.ScriptGet("x").UnwrapGettable()), (null, view.ScriptInspect("string", "x").UnwrapGettable()),
            (false, prefs.Has("x")), (false, view.ScriptTryGet("Int", out _)),
            (true, numbers.ScriptSet("x", "5")), (5, prefs.Get("x", 0)));

        object? value = numbers.ScriptGet("x");
        // The view hands out the same object for a key each time. That object reads through to the
        // store, so after Delete the key gives 0 again and not the 5 from before.
        Assert.Same(value, numbers.ScriptGet("x"));
        prefs.Delete(["x"]);
        Assert.Equal(0, numbers.ScriptGetAs<int>("x"));
    }

    /// <summary>
    /// Case decides here too: cvlogfile can be reached and CVLogFile can't.
    /// </summary>
    [Theory]
    [InlineData("MusicVolume", true)]
    [InlineData("SFXVolume", true)]
    [InlineData("SkipDialogue", true)]
    [InlineData("ChatLanguage", true)]
    [InlineData("cvlogfile", true)]
    [InlineData("CVLogFile", false)]
    [InlineData("CVAuthDod_RefreshToken", false)]
    [InlineData("CVAuth_LastUsedProvider", false)]
    [InlineData("shouldAutoLogin", false)]
    [InlineData("INSTALL_ID", false)]
    [InlineData("DefaultAppServerVersion", false)]
    [InlineData("resolution_divisor", false)]
    [InlineData("TimeScale", false)]
    [InlineData("DisableSavingPlayerData", false)]
    public void Scripts_reach_settings_of_stories_but_none_of_the_program(string key, bool isReached)
    {
        CheckView("int", 7, 8, 0);
        CheckView("float", 0.5f, 0.25f, 0f);
        CheckView("string", "own", "other", null);

        // Works on one type at a time. The three values differ, so a result shows whether it came
        // from the store, from the script's write or from the default.
        void CheckView<T>(string type, T stored, T written, T missing)
        {
            IPrefs prefs = CVPlayerPrefs.Instance;
            // Stored directly and not through the view, so the entry exists even for a key that
            // scripts can't reach.
            prefs.Set(key, stored);
            IScriptInspectable view = ((object)prefs).AsScriptInspectable().ScriptInspect<IScriptInspectable>(type)!;
            Assert.Equal(isReached ? stored : missing, view.ScriptGet(key).UnwrapGettable());
            // For a key out of reach this raises no error and changes nothing: the store keeps the
            // old value and the view goes on giving the default.
            view.ScriptSet(key, written);
            Assert.Equal((isReached ? written : stored, isReached ? written : missing), (prefs.Get(key, missing), view.ScriptGet(key).UnwrapGettable()));
            ((IPrefValue)view.ScriptGet(key)!).Remove(null, null, null);
            // Removing goes through the view as well, so only a key within reach is gone
            // afterwards.
            Assert.Equal(!isReached, prefs.Has(key));
        }
    }
}
