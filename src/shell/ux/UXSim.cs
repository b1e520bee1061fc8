using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

public partial class GameUX
{
    /// <summary>A simulation that runs beside what is shown, with what is shown of it.</summary>
    public class UXSim : UXObject
    {
        internal static readonly ScriptMembers<UXSim> SimMembers = new ScriptMembers<UXSim>(UXMembers)
            .Value("name", simulation => simulation.Name)
            .Value("sim", simulation => simulation.Sim);

        private readonly GameUX _ux;

        /// <summary>Milliseconds that have passed for the player, and not yet in the simulation, which counts whole ones.</summary>
        private double _rest;

        public UXSim(GameUX ux, string name, ProtoUXSimulation protoUXSim, Dictionary<string, object?>? parameters = null)
            : base(CheckedManager(ux, name), null, protoUXSim, null, parameters)
        {
            (_ux, Name) = (ux, name);
            // A story can have another one played within it.
            Episode = new EpisodeScope(Manager, this, Episode);
            InitializeOrDestroy();
        }

        public string Name { get; }

        public new ProtoUXSimulation? Proto => base.Proto as ProtoUXSimulation;

        /// <summary>Null until the simulation is started, and after its end.</summary>
        public ScriptedSim? Sim { get; private set; }

        /// <summary>Whether nothing happens in the simulation in this frame.</summary>
        internal bool IsIdle => Sim is not { } sim || !(sim.NextCommandTime <= sim.Now + WholeMilliseconds(Passed));

        protected override ScriptMembers Members => SimMembers;

        private double Passed => _rest + Stage.Time.Delta * 1000.0 * (double)(Time?.GlobalRate ?? FixedPointNumber.One);

        /// <param name="saveData">As Base64.</param>
        public void InstantiateSim(string? saveData) =>
            InstantiateSim(string.IsNullOrEmpty(saveData) ? null : Convert.FromBase64String(saveData));

        /// <summary>Starts the simulation, from a save if there is one.</summary>
        public void InstantiateSim(byte[]? saveData)
        {
            if (Sim is not null) throw new InvalidOperationException($"UXSim {Name} already has a Sim");
            ScriptedSim? saved = saveData is { Length: > 0 } ? Read(saveData) : null;
            ScriptedSim sim = saved ?? new ScriptedSim(
                Proto?.Sim ?? throw new InvalidOperationException($"The definition of {Name} has no simulation"), Manager.Now);
            // All that scripts make below it from now on goes with it.
            ShownSimulation = Sim = sim;
            Manager.SetEpisode(sim, Episode);
            Values?.SetFallback(sim);
            sim.Context.SetGetter("game_config", static () => UXManager.GameConfig);
            sim.Roots.ForEach(root => Manager.ConditionallySpawnUX(root, null, true));
            sim.OnSimObjectAdded += ShowObject;
            sim.OnSimObjectRemoved += Manager.ConditionallyDestroyUX;
            // A save holds what it has done.
            if (saved is null) sim.PerformCreateAction();
        }

        /// <summary>In each frame, before the simulation goes on.</summary>
        public void Update() => Proto?.UpdateEffect?.Execute(Context);

        /// <summary>Lets as much time pass in the simulation as has passed for the player since the last frame.</summary>
        public void UpdateToNow()
        {
            if (Sim is not { } sim) return;
            double passed = Passed;
            TimeSpan step = WholeMilliseconds(passed);
            _rest = passed - step.TotalMilliseconds;
            sim.UpdateTo(sim.Now + step);
        }

        protected override void InitializeContext()
        {
            base.InitializeContext();
            Context.Set("ux_sim", this)
                .Set("spawn_ux_parent", this)
                .SetGetter("sim", () => Sim)
                .SetNamedEffect<string?>(nameof(InstantiateSim).Scriptify()!, InstantiateSim, "save_data");
        }

        /// <summary>Gives the simulation tasks of its own, also where its definition asks for none.</summary>
        protected override void InitializeTaskManagement(bool manage, bool index) => base.InitializeTaskManagement(true, true);

        protected override void OnDestroy()
        {
            Episode!.EndTasks(Manager.Teardown);
            base.OnDestroy();
            if (Sim is { } sim)
            {
                Manager.Teardown.Step(sim.Remove);
                sim.OnSimObjectAdded -= ShowObject;
                sim.OnSimObjectRemoved -= Manager.ConditionallyDestroyUX;
                Manager.Teardown.Step(() => Manager.DestroyUXFor(sim));
                Manager.SetEpisode(sim, null);
                _ux.ForgetWhatComesFrom(this);
                Sim = null;
            }
            Episode.End(Manager.Teardown);
            if (_ux.GetUXSim(Name) == this) _ux._simulations.Remove(Name);
        }

        private static UXManager CheckedManager(GameUX ux_, string name_)
        {
            ArgumentNullException.ThrowIfNull(ux_);
            ArgumentException.ThrowIfNullOrEmpty(name_);
            return ux_.Manager;
        }

        private static TimeSpan WholeMilliseconds(double milliseconds) => TimeUtils.FromMilliseconds(Math.Floor(milliseconds));

        /// <summary>
        /// Shows a new object, unless a rule that heard of it first has removed it, or its parent, with which it goes: nothing would end its
        /// view. Its parent may be shown only together with it, so that the parent is sought then.
        /// </summary>
        private void ShowObject(SimObject added)
        {
            if (!added.HasGone && added.Parent is not { HasGone: true }) Manager.ConditionallySpawnUX(added, null, false);
        }

        /// <summary>Null for a save that can't be read. The next save will replace it, and so its bytes are put aside.</summary>
        private ScriptedSim? Read(byte[] bytes)
        {
            try
            {
                if (CVDeserializer.Deserialize<ScriptedSim>(bytes, SerializableTypes.Instance) is { } sim)
                {
                    sim.PostDeserialize();
                    return sim;
                }
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
            Log.Error("Failed to deserialize sim from save data.");
            DamagedSaves.Keep(Name, bytes);
            return null;
        }
    }
}
