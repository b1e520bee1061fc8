using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Random = CV.Core.Random;

namespace CV.Praxel;

/// <remarks>The root of all scopes of the session's scripts.</remarks>
public partial class GameUX
{
    private static readonly ScriptMembers<GameUX> _members = new ScriptMembers<GameUX>()
        .Value("time_scale", ux => ux.TimeScale)
        .Value("sims", ux => ux._simulations)
        .Value("lighting_configs", ux => ux.LightingConfigs)
        .Settable("lighting_config", ux => ux.LightingConfig, (ux, name) => ux.LightingConfig = name)
        .Kept("render_settings", ux => ux.RenderSettings)
        .Value("task_manager", ux => ux.Manager.SerialTaskManager)
        .Value("async_task_manager", ux => ux.Manager.AsyncTaskManager);

    private readonly SoundEffectHandler _soundHandler = new();
    private ValueCollection? _globalFunctions;
    private RenderSettingsInspector? _renderSettings;
    private object?[]? _kept;

    /// <summary>Whether dialogues run through without the player.</summary>
    public static bool SkipDialogue
    {
        get => Preferences.GetInt("SkipDialogue") != 0;
        set => Preferences.SetInt("SkipDialogue", value ? 1 : 0);
    }

    /// <summary>The name of the set of lights that is on.</summary>
    public string? LightingConfig
    {
        get => CVLightingManager.CurrentLightSet;
        set => CVLightingManager.SetLightSet(value, force: true);
    }

    public IReadOnlyDictionary<string, CVRenderSettings?>? LightingConfigs => CVLightingManager.LightSets;

    /// <summary>The render settings of the main camera.</summary>
    public RenderSettingsInspector RenderSettings => _renderSettings ??= new RenderSettingsInspector(Camera.Main);

    /// <summary>The application's part of the scope of all UX scripts. Null before <see cref="InitializeContext"/>.</summary>
    protected Context? RootContext { get; private set; }

    public IExecutable? GetNamedEffect(string name) => Context.ScriptInspect<IExecutable>(IExecutableExtensions.NAMED_EFFECTS, name);

    /// <summary>Runs a named effect, where there is one.</summary>
    /// <param name="parameters">Names and values in turn.</param>
    public void Execute(string name, params object?[] parameters) => GetNamedEffect(name)?.Execute(Context, parameters.ToNamedValues());

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, ref _kept, key, out result) || _globalFunctions is not null && _globalFunctions.ScriptTryGet(key, out result);

    /// <summary>Makes <see cref="RootContext"/>.</summary>
    protected virtual void InitializeContext() => RootContext ??= Context.Create(TweenEffect.EaseContext)
        .Set("context_name", this)
        .Set("ux", this)
        .Set(SimCommandEffect.HandlerKey, this)
        .Set(SimActionEffect.HandlerKey, this)
        .Set("play_sound_handler", _soundHandler)
        .Set("moderate_text_handler", Session)
        .Set("request_factory", Session)
        .Set("request_processor", Session)
        .SetGetter("ui", static () => UIManager.Instance)
        .SetGetter("proto_data", static () => GameProtoData.LoadedData)
        .SetGetter("frame_number", static () => Time.Frame)
        .SetGetter("skip_dialogue", static () => SkipDialogue)
        .SetFunction("rng", RNG)
        .SetFunction("find_game_object", FindGameObject)
        .SetFunction("find_game_object_with_tag", FindGameObjectWithTag)
        .Set("engine_editor", false)
        .MergeNamedEffects(GameProtoData.LoadedData?.UXEffects)
        .SetNamedEffect("hide_title_dialog", static () => UIManager.Instance?.HideAndUnloadTitleDialog())
        .SetNamedEffect<string?>("open_url", static url => Application.OpenLink(url ?? ""), "url")
        .SetNamedEffect<string?>("leave_breadcrumb", LeaveBreadcrumb, "message");

    protected virtual void LeaveBreadcrumb(string? message)
    {
    }

    private static Random RNG(long? fixedSeed = null) => fixedSeed is { } seed ? new Random(seed) : new Random();

    private static SceneObject? FindGameObject(string name) => Stage.Engine.Current.Scenes.Find(name);

    private static SceneObject? FindGameObjectWithTag(string tag) => Stage.Engine.Current.Scenes.FindTagged(tag);

    private static string B64Encode(object? value) =>
        CVSerializer.SerializeAndBase64Encode(ScriptValues.Plain(value), SerializableUXTypes.Instance);

    private static object? B64Decode(string? text) =>
        CVDeserializer.Base64DecodeAndDeserialize<object>(text, SerializableUXTypes.Instance);
}
