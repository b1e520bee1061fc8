using System;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>How scripts start and stop the particles of an object.</summary>
public static class FXEffect
{
    public enum Loop
    {
        True = 0,
        False = 1,

        /// <summary>The particles loop if the template's do.</summary>
        Default = 2,
    }

    public interface Handler
    {
        /// <param name="attach">The part of the object where the effect starts.</param>
        /// <param name="child">Whether the effect follows that part.</param>
        void StartFX(string? id, string? path, string? attach, bool child, FXDescriptor fxDesc);

        void StartFX(string? id, string? path, FVector3 position, FXDescriptor fxDesc);

        /// <summary>Stops the effects of one id, or all of them.</summary>
        /// <param name="immediate">Otherwise their particles die out.</param>
        void StopFX(string? id, bool immediate);
    }

    public struct FXDescriptor
    {
        public Loop Loop;

        /// <summary>Without one, the effect lasts until its particles are gone.</summary>
        public TimeSpan Duration;

        /// <summary>In degrees.</summary>
        public FVector3? Rotation;

        public CallbackToken? StopToken;

        /// <summary>Runs the effect's task, and holds its queue until the effect is there.</summary>
        public ITaskManager? TaskManager;

        public IBindable<FixedPointNumber>? Rate;

        /// <summary>Gets the effect's object; null where there is none.</summary>
        public Action<SceneObject?>? Callback;

        private Flags _flags;

        [Flags]
        public enum Flags
        {
            None = 0,
            RotateToTarget = 1,
            ScaleToTarget = 2,
            GenericScale = 4,
        }

        public bool RotateToTarget { readonly get => CheckFlag(Flags.RotateToTarget); set => ToggleFlag(value, Flags.RotateToTarget); }

        public bool ScaleToTarget { readonly get => CheckFlag(Flags.ScaleToTarget); set => ToggleFlag(value, Flags.ScaleToTarget); }

        public bool UseGenericScale { readonly get => CheckFlag(Flags.GenericScale); set => ToggleFlag(value, Flags.GenericScale); }

        public readonly bool CheckFlag(Flags flag) => (_flags & flag) == flag;

        public void ToggleFlag(bool on, Flags flag) => _flags = on ? _flags | flag : _flags & ~flag;
    }
}
