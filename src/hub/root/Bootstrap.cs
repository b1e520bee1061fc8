using System;
using System.Collections.Generic;
using System.Linq;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.Core.Managers.Login;
using CV.Hub.Core.Managers.Message;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.Managers.PlayerLevel;
using CV.Hub.Core.Managers.Profile;
using CV.Hub.Core.Util;
using Stage;

namespace CV.Hub.Core;

/// <summary>Makes the hub's lasting services and starts them, without waiting for any.</summary>
public sealed class Bootstrap
{
    /// <summary>In the order in which they start.</summary>
    private static readonly (ManagerGroups Group, ManagerTypes Type, Func<Manager> Make)[] _makers =
    [
        (ManagerGroups.Core, ManagerTypes.Localization, static () => new LocalizationManager()),
        (ManagerGroups.Core, ManagerTypes.Profile, static () => new ProfileManager()),
        (ManagerGroups.Core, ManagerTypes.Login, static () => new LoginManager()),
        (ManagerGroups.Feature, ManagerTypes.Player, static () => new PlayerManager()),
        (ManagerGroups.Feature, ManagerTypes.PlayerLevel, static () => new PlayerLevelManager()),
        (ManagerGroups.Feature, ManagerTypes.Message, static () => new MessageManager()),
    ];

    private static readonly PerEngine<Bootstrap> _instance = new(static () => new Bootstrap());

    private readonly OrderedDictionary<ManagerTypes, (ManagerGroups Group, Manager Manager)> _managers = [];

    private Bootstrap()
    {
    }

    public enum ManagerGroups
    {
        Core = 0,
        Feature = 1,
    }

    /// <summary>Made at its first use.</summary>
    public static Bootstrap Instance => _instance.Current;

    /// <summary>For a reset of the hub. The next use makes new services.</summary>
    public static void Cleanup()
    {
        if (_instance.Known is not { } old) return;
        foreach ((_, Manager manager) in old._managers.Values) Guarded.Run(manager.Cleanup);
        _instance.Known = null;
    }

    public void Initialize()
    {
        foreach ((ManagerGroups group, ManagerTypes type, Func<Manager> make) in _makers)
        {
            if (!_managers.ContainsKey(type)) _managers.Add(type, (group, make()));
        }

        foreach ((ManagerTypes type, (_, Manager manager)) in _managers)
        {
            Guarded.Run(() => manager.Initialize(
                isInitialized => HubDebug.Log($"{type}Manager has completed initialization, Initialized: {isInitialized}")));
        }
    }

    /// <summary>Ends the services, first those that use the others.</summary>
    public void Deinitialize()
    {
        foreach ((ManagerTypes type, (_, Manager manager)) in _managers.OrderByDescending(static entry => entry.Value.Group))
        {
            Guarded.Run(() => manager.Deinitialize(
                isInitialized => HubDebug.Log($"{type}Manager has completed deinitialization, Initialized: {isInitialized}")));
        }
    }
}
