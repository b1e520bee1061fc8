using System;
using CVOrmelle.SDKInt._AppsFlyer.IO;

namespace CV.Hub.Core.Managers.Player;

/// <summary>What is kept of a player beside the stories.</summary>
public class Player
{
    /// <summary>UTC.</summary>
    public DateTime CreateDate { get; set; }

    public CVAppsFlyerValueObject? AppsFlyerData { get; set; } = new();
}
