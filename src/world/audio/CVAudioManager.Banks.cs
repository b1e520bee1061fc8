using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using Stage;
using Stage.Assets;
using Stage.Device;
using Stage.Sound;

namespace CV.Engine;

/// <summary>How the banks of a project come and go.</summary>
public static partial class CVAudioManager
{
    /// <summary>Banks by the ids of their data.</summary>
    private static readonly Dictionary<string, SoundBank> _banks = [];

    /// <summary>Values that were set before there were banks. Only the newest value of each thing counts.</summary>
    private static readonly Dictionary<(Request Kind, string Name, SceneObject? On), Value> _waiting = [];

    private static bool _isSequenceComplete;
    private static SoundInitializer? _initializer;
    private static InitBankHolder? _initBankHolder;
    private static Stage.Engine? _engine;

    /// <summary>In the order in which they take effect.</summary>
    private enum Request
    {
        Switch,
        State,
        ObjectParameter,
        GlobalParameter,
    }

    /// <summary>The sound settings of a scene. They are looked for again when that scene is gone.</summary>
    private static SoundInitializer? Initializer =>
        _initializer is { IsAlive: true } ? _initializer : _initializer = Stage.Engine.Current.Scenes.Find<SoundInitializer>(includeInactive: true);

    private static InitBankHolder? InitBankHolder => _initBankHolder is { IsAlive: true }
        ? _initBankHolder
        : _initBankHolder = Stage.Engine.Current.Scenes.Find<InitBankHolder>(includeInactive: true);

    private static string? InitBankId => Sound.InitBank is { } bank ? GetWwiseBankData(bank)?.Id : null;

    /// <summary>
    /// Loads the banks of the present project, and starts the sound engine anew where it ran those of another. A call that is overtaken
    /// by a change of the project leaves everything to the next one.
    /// </summary>
    /// <param name="final">Called once, however it ends.</param>
    public static void TryLoadDefaultSoundBanks(Action? final = null)
    {
        if (!Sound.IsInitialized)
        {
            final?.Invoke();
            return;
        }

        Attach();
        string project = GetProjectName(lowerCase: true);
        LoadWrapper(GetAssetWrapperAddress(project, "init"), wrapper =>
        {
            if (project != GetProjectName(lowerCase: true) || wrapper.IsNull())
            {
                final?.Invoke();
                return;
            }

            string id = GetWwiseBankData(wrapper.SoundBank!)!.Id;
            if (id != InitBankId) ResetSoundEngine(wrapper.SoundBank!);
            LoadWrapper(GetAssetWrapperAddress(project, "common"), common =>
            {
                bool isCurrent = project == GetProjectName(lowerCase: true) && id == InitBankId && Sound.IsInitialized;
                if (isCurrent && common.IsNotNull() && (AddBank(common.SoundBank!) || !_isSequenceComplete) && IsLoaded(common.SoundBank!))
                    EndSequence();
                final?.Invoke();
            });
        });
    }

    /// <summary>Loads a bank of the present project.</summary>
    /// <param name="onAssetLoaded">Gets null where there is no such bank.</param>
    /// <param name="onLoadBankQueued">The same, afterwards.</param>
    /// <param name="onBankLoaded">Not called where there is no bank. False for one that was there already.</param>
    public static void LoadBank(
        string bankName, Action<SoundBankAssetWrapper?>? onAssetLoaded, Action<SoundBankAssetWrapper?>? onLoadBankQueued,
        Action<bool, SoundBank>? onBankLoaded)
    {
        Attach();
        LoadWrapper(GetAssetWrapperAddress(bankName), wrapper =>
        {
            onAssetLoaded?.Invoke(wrapper);
            if (wrapper.IsNotNull())
            {
                bool isAdded = AddBank(wrapper.SoundBank!);
                onBankLoaded?.Invoke(isAdded, wrapper.SoundBank!);
            }
            onLoadBankQueued?.Invoke(wrapper);
        });
    }

    public static string GetAssetWrapperAddress(string bankName) => GetAssetWrapperAddress(GetProjectName(lowerCase: true), bankName);

    /// <summary>The bank's data for the present language.</summary>
    public static BankData? GetWwiseBankData(SoundBank bank) => bank.For(Sound.Language);

    /// <summary>Begins anew with another init bank.</summary>
    public static void ResetSoundEngine(SoundBank initBank)
    {
        UnloadAllBanks(includeInitBank: true);
        Sound.Terminate();
        DropEmitter();
        Sound.InitBank = initBank;
        if (Initializer is { } initializer) initializer.StartEngine();
        else Sound.Initialize(new SoundSettings { Language = Sound.Language });
    }

    public static void UnloadAllBanks(bool includeInitBank)
    {
        Sound.UnloadAll();
        if (includeInitBank)
        {
            Sound.InitBank = null;
            _isSequenceComplete = false;
        }
        _banks.Clear();
    }

    /// <param name="key">The id of its data.</param>
    public static void UnloadBank(string key)
    {
        if (_banks.Remove(key, out SoundBank? bank)) Sound.Unload(bank);
    }

    public static void UnloadBank(SoundBank? bank)
    {
        if (bank is not null && GetWwiseBankData(bank) is { } data) UnloadBank(data.Id);
    }

    /// <summary>Silence, as before the first banks came.</summary>
    public static void Cleanup()
    {
        if (Stage.Engine.Running is null) return;
        Sound.StopAll();
        DropEmitter();
        UnloadAllBanks(includeInitBank: true);
        Sound.InitBank = InitBankHolder?.Bank;
    }

    private static string GetAssetWrapperAddress(string project, string bank) =>
        $"{project}.assets.wwisedata.{Path.GetFileNameWithoutExtension(bank)}assetwrapper.asset";

    /// <summary>Calls back even if the load is given up: a login waits for this.</summary>
    private static void LoadWrapper(string address, Action<SoundBankAssetWrapper?> then) =>
        AddressablesManager.LoadAssetAsync<SoundBankAssetWrapper>(address).Completed += load =>
        {
            SoundBankAssetWrapper? wrapper = load.Result;
            load.Release();
            then(wrapper);
        };

    /// <summary>False where it was there already, or couldn't be loaded.</summary>
    private static bool AddBank(SoundBank bank)
    {
        string id = GetWwiseBankData(bank)!.Id;
        if (!_banks.TryAdd(id, bank)) return false;
        if (Sound.Load(bank)) return true;
        _banks.Remove(id);
        return false;
    }

    private static bool IsLoaded(SoundBank bank) => _banks.ContainsKey(GetWwiseBankData(bank)!.Id);

    private static void EndSequence()
    {
        _isSequenceComplete = true;
        SetMusicVolume(Preferences.GetFloat(MusicVolume, 1));
        SetEffectsVolume(Preferences.GetFloat(StoredSoundVolume, 1));
        PostEvent("game_start");
        foreach (((Request kind, string name, SceneObject? on), Value value) in _waiting.OrderBy(request => request.Key.Kind).ToArray())
        {
            if (on is { IsAlive: false }) continue;
            switch (kind)
            {
                case Request.Switch: TrySetSwitchImmediate(name, value.Text, on); break;
                case Request.State: TrySetStateImmediate(name, value.Text); break;
                case Request.ObjectParameter: TrySetGameParameterImmediate(name, value.Number, on); break;
                case Request.GlobalParameter: TrySetGameParameterImmediate(name, value.Number); break;
            }
        }
        _waiting.Clear();
    }

    private static void Keep(Request kind, string name, SceneObject? on, Value value)
    {
        Attach();
        // The default emitter may be another one by then.
        _waiting[(kind, name, on == _defaultEmitter ? null : Living(on))] = value;
    }

    private static void DropEmitter()
    {
        _defaultEmitter?.Destroy();
        _defaultEmitter = null;
    }

    /// <summary>Banks, objects and what waits for them end with the engine.</summary>
    private static void Attach()
    {
        if (_engine == Stage.Engine.Current) return;
        _engine = Stage.Engine.Current;
        _engine.Disposing += static () =>
        {
            _banks.Clear();
            _waiting.Clear();
            (_isSequenceComplete, _defaultEmitter, _initializer, _initBankHolder, _engine) = (false, null, null, null, null);
            (_effectsVolume, _musicVolume) = (1, 1);
            BindableAudioGameSync.Clear();
        };
    }

    private readonly record struct Value(string Text, float Number);
}
