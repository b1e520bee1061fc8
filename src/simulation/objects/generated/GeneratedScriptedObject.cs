using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>
/// A template of an object, made by the content: a definition with parameters and values of its own. It stands outside the simulation, and
/// may have templates below it.
/// </summary>
public class GeneratedScriptedObject : StoredObject, IDelayedRemovable, IGenerationModifier, IScriptInspectable
{
    /// <summary>The name under which scopes know who takes part when templates are made.</summary>
    public const string GENERATION_MODIFIER = "generation_modifier";

    private int _protoID;

    /// <summary>The top of the tree, which is its own root.</summary>
    public GeneratedScriptedObject? Root;

    public GeneratedScriptedObject? Parent;
    public BindableList<GeneratedScriptedObject>? Children;
    public Dictionary<string, object?>? InitParams;
    public ValueCollection? Values;
    public int ID;

    public static readonly StoredMembers<GeneratedScriptedObject> Stored = new()
    {
        { "_protoID", generated => ref generated._protoID, Unless.Never },
        { "Children", generated => generated.Children is { Count: > 0 } children ? children : null, (generated, children) => generated.Children = children },
        { "ID", "id", generated => ref generated.ID },
        { "InitParams", generated => ref generated.InitParams },
        { "Parent", "parent", generated => ref generated.Parent },
        { "Root", "root", generated => ref generated.Root },
        { "Values", generated => ref generated.Values },
        new ScriptMembers<GeneratedScriptedObject>()
            .Value("children", generated => generated.Children)
            .Value("params", generated => generated.ScriptParams)
            .Value("potential", generated => generated.Potential)
            .Value("proto", generated => generated.Proto)
            .Value("rand", generated => generated.Rand)
            .Value("script_name", generated => generated.ScriptName),
    };

    public ProtoScriptedObject? Proto { get; private set; }

    public Dictionary<string, object?>? Params => InitParams;

    /// <summary>The name by which scripts know the template.</summary>
    public virtual string ScriptName => Proto?.ScriptName ?? "object";

    /// <summary>What the scripts that take part in the making read and change.</summary>
    public object? ScriptParams => throw new NotSupportedException("GeneratedScriptedObject.ScriptParams is missing");

    /// <summary>Whether the tree shows what could be made, without a draw.</summary>
    public bool Potential { get; private set; }

    public CV.Core.Random? Rand { get; private set; }

    /// <summary>The names from the root to here.</summary>
    public string GeneratedParentPath => throw new NotSupportedException("GeneratedScriptedObject.GeneratedParentPath is missing");

    protected override StoredMembers Members => Stored;

    /// <summary>The default also stands in for a value that doesn't convert.</summary>
    public T? Param<T>(string name_, T? default_ = default) => InitParams.GetOrDefaultAs(name_, default_);

    /// <summary>An object of this template. Those below it aren't made.</summary>
    public virtual SimObject Instantiate(SimObject? parent_, Simulation sim_, Dictionary<string, object?>? params_) =>
        ScriptedObject.Create(this, null, parent_, sim_, params_);

    public virtual void Initialize(
        GeneratedScriptedObject? parent_, ProtoScriptedObject proto_, Dictionary<string, object?>? params_, IScriptInspectable? context_) =>
        throw new NotSupportedException("GeneratedScriptedObject.Initialize is missing");

    public virtual void AddChild(GeneratedScriptedObject child_) => throw new NotSupportedException("GeneratedScriptedObject.AddChild is missing");

    public virtual void RemoveChild(GeneratedScriptedObject child_) =>
        throw new NotSupportedException("GeneratedScriptedObject.RemoveChild is missing");

    /// <summary>Called on the root for each template of its tree.</summary>
    public virtual void Register(GeneratedScriptedObject generated_)
    {
    }

    public virtual void Generate(IScriptInspectable? context_) => Proto?.GenerateEffects?.Execute(context_);

    /// <summary>Ends the making of the whole tree.</summary>
    public virtual void FinalizeGeneration() => throw new NotSupportedException("GeneratedScriptedObject.FinalizeGeneration is missing");

    public virtual void ModifyScriptedObjectGeneration(
        IScriptInspectable? context_, string effectName_, Dictionary<string, object?>? parameters_) =>
        throw new NotSupportedException("GeneratedScriptedObject.ModifyScriptedObjectGeneration is missing");

    public void Remove() => Parent?.RemoveChild(this);

    /// <summary>At once, whatever the time.</summary>
    public void Remove(IScriptInspectable? context_, DateTime? specificTime_, TimeSpan? delay_) => Remove();

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, key, out result) || ((object?)Values).ScriptTryGet(key, out result);

    public override void PreObjectSerialize() => Simulation.SanitizeParams(InitParams, true);

    public override void PostObjectDeserialize() => throw new NotSupportedException("GeneratedScriptedObject.PostObjectDeserialize is missing");

    public override string ToString() => $"({GetType().Name}){Proto?.Name}";
}

/// <summary>Takes part when templates are made.</summary>
public interface IGenerationModifier
{
    void ModifyScriptedObjectGeneration(IScriptInspectable? context_, string effectName_, Dictionary<string, object?>? parameters_);
}
