using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

public partial class GameUX
{
    /// <summary>A simulation that runs beside what is shown, with what is shown of it.</summary>
    public class UXSim : UXObject
    {
        public UXSim(GameUX ux_, string name_, ProtoUXSimulation protoUXSim_, Dictionary<string, object?>? params_ = null)
            : base(ux_.Manager, null, protoUXSim_, null, params_) => Name = name_;

        public string Name { get; }

        public new ProtoUXSimulation? Proto => base.Proto as ProtoUXSimulation;

        /// <summary>None until it is started.</summary>
        public ScriptedSim? Sim { get; private set; }

        /// <param name="saveData_">As Base64.</param>
        public void InstantiateSim(string? saveData_) => throw new NotImplementedException("UXSim.InstantiateSim is missing");

        /// <summary>Goes on from a save, or begins.</summary>
        public void InstantiateSim(byte[]? saveData_) => throw new NotImplementedException("UXSim.InstantiateSim is missing");
    }
}
