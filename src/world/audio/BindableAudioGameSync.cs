using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Engine;

public static partial class CVAudioManager
{
    /// <summary>
    /// Lets a switch, a state or a parameter of the sounds follow a value. The first binding of a name counts, whatever its target, for
    /// as long as that lives; without a target, until its end is told.
    /// </summary>
    public sealed class BindableAudioGameSync
    {
        private static readonly Dictionary<string, BindableAudioGameSync> _active = [];

        private readonly string _gameSyncName;
        private readonly IBindableValue _bindableValue;
        private readonly SceneObject? _target;

        /// <param name="end">Ends the binding.</param>
        public BindableAudioGameSync(string gameSyncName, IBindableValue bindableValue, SceneObject? target = null, CallbackToken? end = null)
        {
            (_gameSyncName, _bindableValue, _target) = (gameSyncName, bindableValue, target);
            if (gameSyncName.Length == 0 || HasEnded || Find(gameSyncName) is not null) return;
            Attach();
            _active[gameSyncName] = this;
            if (bindableValue.OnChange is not null) bindableValue.OnChange += Update;
            end?.OnInvoke(End);
            Update();
        }

        private bool HasEnded => _target is { IsAlive: false };

        /// <summary>Bindings are registered under their name alone: one of a living target isn't found.</summary>
        public static bool IsRegistered(string? gameSyncName, SceneObject? target = null) =>
            !string.IsNullOrEmpty(gameSyncName) && Find(GetGameSyncKey(gameSyncName, target)) is not null;

        public static string GetGameSyncKey(string gameSyncName, SceneObject? target) => gameSyncName + Living(target)?.Id;

        internal static void Clear() => _active.Clear();

        private static BindableAudioGameSync? Find(string key)
        {
            if (!_active.TryGetValue(key, out BindableAudioGameSync? binding)) return null;
            if (!binding.HasEnded) return binding;
            binding.End();
            return null;
        }

        private void End()
        {
            if (_bindableValue.OnChange is not null) _bindableValue.OnChange -= Update;
            if (_active.GetValueOrDefault(_gameSyncName) == this) _active.Remove(_gameSyncName);
        }

        private void Update()
        {
            if (HasEnded)
            {
                End();
                return;
            }

            object? value = _bindableValue.Get().UnwrapGettable();
            if (value is string text)
            {
                if (_target is null) SetState(_gameSyncName, text);
                else SetSwitch(_gameSyncName, text, _target);
            }
            else if (value.IsNumeric())
            {
                float number = ScriptConvert.Convert<float>(value);
                if (_target is null) SetGameParameter(_gameSyncName, number);
                else SetGameParameter(_gameSyncName, number, _target);
            }
            else
            {
                throw new NotImplementedException($"Attempting to set an invalid type: {value?.GetType().Name} to a game sync.");
            }
        }
    }
}
