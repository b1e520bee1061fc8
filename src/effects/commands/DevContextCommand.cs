using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>A developer's command, which runs in the scope of one object of a simulation. Players' sessions refuse it.</summary>
public abstract class DevContextCommand : UserCommand
{
    /// <summary>The object in whose scope the command runs. Without one it runs in that of the simulation.</summary>
    public int ContextObjectID;

    /// <summary>The simulation that carries the command out. That isn't saved.</summary>
    public Simulation? Sim;

    public static new readonly StoredMembers<DevContextCommand> Stored = new(UserCommand.Stored)
    {
        { "ContextObjectID", command => ref command.ContextObjectID },
    };

    public override CommandMode Mode => CommandMode.Debug;

    protected override StoredMembers Members => Stored;

    public override void ProcessInApplicableSims(UserCommandProcessorRegistry registry) => Sim?.ProcessCommandNow(this);

    public override void OnProcess(ISimCommandQueue queue)
    {
        if (!Simulation.DebugEnv) throw new InvalidOperationException("Attempting to process a DevContextCommand in non-CV_DEBUG environment");
        var sim = (Simulation)queue;
        Execute(
            sim.GetOrDefaultSimObjectByIDAs<ScriptedObject>(ContextObjectID)?.Context ?? sim.Context
            ?? throw new InvalidOperationException("Unable to find context"));
    }

    public abstract void Execute(IScriptInspectable? context);
}

/// <summary>Runs an effect that a developer sends.</summary>
public class EffectCommand : DevContextCommand, IScriptInspectable
{
    public IExecutable? Effect;

    public static new readonly StoredMembers<EffectCommand> Stored = new(DevContextCommand.Stored)
    {
        { "serializedEffect", command => command.serializedEffect, (command, value) => command.serializedEffect = value },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>The effect as a text that can be saved, whatever it is made of.</summary>
    private string? serializedEffect
    {
        get => Effect is null ? null : CVSerializer.SerializeAndBase64Encode(Effect, SerializableTypes.Instance);
        set => Effect = string.IsNullOrEmpty(value)
            ? null
            : CVDeserializer.Base64DecodeAndDeserialize<IExecutable>(value, SerializableTypes.Instance);
    }

    public override void Execute(IScriptInspectable? context)
    {
        Exception? failure = null;
        try
        {
            Effect?.Execute(context);
        }
        catch (Exception error)
        {
            failure = error;
        }
        if (failure is not null) throw new ExecutableException(Effect, context, failure);
    }

    public bool ScriptTryGet(object? key, out object? result)
    {
        result = null;
        return false;
    }

    public override string ToString() => $"EffectCommand: ContextID:{ContextObjectID} Effect:{Effect}";
}

/// <summary>Evaluates an expression that a developer sends.</summary>
public class ExpressionCommand : DevContextCommand, IScriptInspectable
{
    public Expression? Expression;

    /// <summary>Takes the value.</summary>
    public Action<object?>? Callback;

    public static new readonly StoredMembers<ExpressionCommand> Stored = new(DevContextCommand.Stored)
    {
        { "Expression", command => ref command.Expression },
    };

    protected override StoredMembers Members => Stored;

    public static void RegisterExpressionCommandTypes(CVSerializableTypeRegistry typeRegistry) =>
        typeRegistry.Register<TimeStampedCommand<ExpressionCommand>>();

    public override void Execute(IScriptInspectable? context)
    {
        object? value = Expression?.Evaluate(context);
        Callback?.Invoke(value);
    }

    public bool ScriptTryGet(object? key, out object? result)
    {
        result = null;
        return false;
    }

    public override string ToString() => $"ExpressionCommand: ContextID:{ContextObjectID} Expression:{Expression}";
}
