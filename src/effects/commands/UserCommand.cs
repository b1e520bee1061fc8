using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>A command that the player's side sends into a simulation.</summary>
public abstract class UserCommand : SimCommand
{
    /// <summary>Whether a server takes the command before the simulation does.</summary>
    public bool ServerFirst;

    public object? ValidationData;

    /// <summary>Called when the command was processed.</summary>
    public Action? OnProcessed;

    /// <summary>Takes the answer of a server.</summary>
    public Action<object?>? OnResponse;

    public static new readonly StoredMembers<UserCommand> Stored = new(SimCommand.Stored)
    {
        { "ServerFirst", "server_first", command => ref command.ServerFirst },
        { "ValidationData", "validation_data", command => ref command.ValidationData },
        new ScriptMembers<UserCommand>()
            .Value("mode", command => command.Mode)
            .Value("processed", command => command.Processed)
            .Value("requires_sync", command => command.RequiresSync),
    };

    public bool RequiresSync { get; protected set; }

    public virtual CommandMode Mode => CommandMode.Normal;

    protected override StoredMembers Members => Stored;

    public static void RegisterUserCommandTypes(CVSerializableTypeRegistry typeRegistry)
    {
        typeRegistry.RegisterListType<UserCommand>();
        typeRegistry.Register<TimeStampedCommand<UserCommand>>();
        typeRegistry.RegisterListType<TimeStampedCommand<UserCommand>>();
    }

    /// <summary>Finds out what a server has to do with the command before it is queued in that simulation.</summary>
    public virtual void PreProcess(Simulation sim)
    {
    }

    /// <summary>Hands the command to the simulations that it is for.</summary>
    public abstract void ProcessInApplicableSims(UserCommandProcessorRegistry registry);

    public override string ToString() => $"{GetType()} Mode={Mode} RequiresSync={RequiresSync} ServerFirst={ServerFirst}";

    public enum CommandMode
    {
        Normal = 0,
        Debug = 1,
        Admin = 2,
    }
}

/// <summary>Runs an action of the content. Scripts read its parameters as members.</summary>
public abstract class ActionCommand : UserCommand, IScriptInspectable
{
    /// <summary>The question that a server is asked along with the command, as JSON.</summary>
    public string? Fetch;

    public Dictionary<string, object?>? Params;

    public static new readonly StoredMembers<ActionCommand> Stored = new(UserCommand.Stored)
    {
        { "Fetch", "fetch", command => ref command.Fetch },
        { "Params", "params", command => ref command.Params },
    };

    protected ActionCommand(Dictionary<string, object?>? parameters)
    {
        Params = parameters.CopyOrNull();
        Simulation.SanitizeParams(Params, true);
    }

    protected override StoredMembers Members => Stored;

    public bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, key, out result) || Params.TryGetNamed(key, out result);

    /// <summary>Takes over the definition's question to a server. Without one, the command's own stays.</summary>
    protected void PreProcess(ProtoSimCommand proto, Simulation sim)
    {
        Context scope = Context.Create(Params.Merged(proto.Params, sim.Context, "params"), sim.Context).Set("proto_sim_command", proto);
        if (proto.EvaluateFetch(scope) is { } fetch) (Fetch, ServerFirst) = (Json.Write(fetch, GameJson.CustomSerializer), true);
        ServerFirst |= proto.ServerFirst.EvaluateAs<bool>(scope);
        RequiresSync |= ServerFirst || proto.RequiresSync.EvaluateAs<bool>(scope);
    }

    /// <summary>Performs the action if it may run now. An error says why it may not.</summary>
    protected void Perform(ProtoSimCommand proto, Simulation sim, string failure)
    {
        List<LocalizedString> messages = [];
        if (!proto.CanExecute(sim.Context, Params, messages)) throw new InvalidOperationException($"{failure}. {string.Join('\n', messages)}");
        proto.Execute(sim, sim.Context, Params, null);
    }
}

/// <summary>Runs the action that a simulation knows by that name. Others pass over it.</summary>
public class NamedCommand : ActionCommand
{
    public string? Name;

    public static new readonly StoredMembers<NamedCommand> Stored = new(ActionCommand.Stored)
    {
        { "Name", "name", command => ref command.Name },
    };

    /// <summary>A command to be read.</summary>
    public NamedCommand() : base(null)
    {
    }

    /// <summary>The command has the parameters as they are now, in a form that can be saved.</summary>
    public NamedCommand(string? name, Dictionary<string, object?>? parameters) : base(parameters) => Name = name;

    /// <param name="values">Names and values in turn.</param>
    public NamedCommand(string? name, params object?[] values) : this(name, values.ToNamedValues())
    {
    }

    protected override StoredMembers Members => Stored;

    public override string GetName() => Name ?? "";

    public override void PreProcess(Simulation sim)
    {
        if (sim.TryResolveProtoSimCommandByName(Name, out ProtoSimCommand? proto)) PreProcess(proto!, sim);
    }

    public override void ProcessInApplicableSims(UserCommandProcessorRegistry registry) =>
        registry.ExecuteProcessorsWhere(this, sim => sim.TryResolveProtoSimCommandByName(Name, out _));

    public override void OnProcess(ISimCommandQueue queue)
    {
        var sim = (Simulation)queue;
        if (sim.TryResolveProtoSimCommandByName(Name, out ProtoSimCommand? proto))
            Perform(proto!, sim, $"Failed Executing SimCommand '{Name}'");
    }

    public override string ToString() => $"{base.ToString()} Name: '{Name}'";
}

/// <summary>Runs an action that stands where it is sent, in the simulations that the command names.</summary>
public class AnonymousActionCommand : ActionCommand
{
    /// <summary>The action's number among those of the content.</summary>
    public int ID;

    public string[]? SimNames;

    /// <summary>A developer's action, which the content doesn't have.</summary>
    public ProtoAnonymousSimCommand? ProtoCommand;

    public static new readonly StoredMembers<AnonymousActionCommand> Stored = new(ActionCommand.Stored)
    {
        { "ID", "id", command => ref command.ID },
        { "ProtoCommand", "proto_command", command => ref command.ProtoCommand },
        { "SimNames", "sim_names", command => ref command.SimNames },
    };

    /// <summary>A command to be read.</summary>
    public AnonymousActionCommand() : base(null)
    {
    }

    /// <summary>The command has the parameters as they are now, in a form that can be saved.</summary>
    public AnonymousActionCommand(int id, Dictionary<string, object?>? parameters) : base(parameters) => ID = id;

    protected override StoredMembers Members => Stored;

    private string SimList => string.Join(", ", SimNames ?? []);

    /// <summary>The content's action. Only where it has none, and developers may send their own, the one that the command carries.</summary>
    public ProtoSimCommand GetProtoCommand() =>
        GameProtoData.LoadedData?.AnonymousSimCommands.GetOrDefault(ID)
        ?? (Simulation.DebugEnv ? ProtoCommand : null)
        ?? throw new InvalidOperationException($"No {GetName()} found with {nameof(ID)} {ID} in sims {SimList}");

    public override void PreProcess(Simulation sim) => PreProcess(GetProtoCommand(), sim);

    public override void ProcessInApplicableSims(UserCommandProcessorRegistry registry)
    {
        // Without its action, it reaches no simulation.
        GetProtoCommand();
        registry.ExecuteProcessorForActiveSim(this);
    }

    public override void OnProcess(ISimCommandQueue queue) =>
        Perform(GetProtoCommand(), (Simulation)queue, $"Failed Executing {GetName()} '{ID}'");

    public override string ToString() => $"{base.ToString()} {nameof(ID)}:'{ID}' {nameof(SimNames)}:'{SimList}'";
}
