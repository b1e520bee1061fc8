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
    private ValueCollection? _values;

    /// <summary>Whether the values still have to be made after a load. Their scope lies within those of the templates above.</summary>
    private bool _isReadingValues;

    /// <summary>The layer of the scripts that take part in the making.</summary>
    private string? _initScope;

    private DictionaryValue? _scriptParams;
    private Context? _context;

    /// <summary>The top of the tree, which is its own root.</summary>
    public GeneratedScriptedObject? Root;

    public GeneratedScriptedObject? Parent;
    public BindableList<GeneratedScriptedObject>? Children;
    public Dictionary<string, object?>? InitParams;
    public int ID;

    public static readonly StoredMembers<GeneratedScriptedObject> Stored = new()
    {
        { "_protoID", generated => ref generated._protoID, Unless.Never },
        { "Children", generated => generated.Children is { Count: > 0 } children ? children : null, (generated, children) => generated.Children = children },
        { "ID", "id", generated => ref generated.ID },
        { "InitParams", generated => Simulation.GetStorable(generated.InitParams), (generated, parameters) => generated.InitParams = parameters },
        { "Parent", "parent", generated => ref generated.Parent },
        { "Root", "root", generated => ref generated.Root },
        { "Values", generated => ref generated._values },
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

    /// <summary>The parameters, for the scripts that take part in the making: they read and change them.</summary>
    public object? ScriptParams => string.IsNullOrEmpty(_initScope) ? InitParams : _scriptParams ??= new DictionaryValue(InitParams ??= [], _initScope);

    /// <summary>Null for a definition that has none for templates.</summary>
    public ValueCollection? Values
    {
        get
        {
            if (_isReadingValues)
            {
                _isReadingValues = false;
                // Values that were made are saved. The others wait for a reader: this scope has no random numbers, which they may need.
                (_values ??= new()).WaitsForReaders = true;
                _values.Initialize(Proto!.GeneratedValues, GetContext(ScriptFunctions.Context.WithProtoData()), "IMMUTABLE");
            }
            return _values;
        }
    }

    /// <summary>Whether the tree shows what could be made, without a draw.</summary>
    public bool Potential { get; private set; }

    public CV.Core.Random? Rand { get; private set; }

    /// <summary>The names from the root to here.</summary>
    public string GeneratedParentPath => (Parent is null ? "" : Parent.GeneratedParentPath + ".") + (Proto?.Name ?? ScriptName + "<null>");

    protected override StoredMembers Members => Stored;

    /// <summary>The default also stands in for a value that doesn't convert.</summary>
    public T? Param<T>(string name, T? fallback = default) => InitParams.GetOrDefaultAs(name, fallback);

    /// <summary>An object of this template. Those below it aren't made.</summary>
    public virtual SimObject Instantiate(SimObject? parent, Simulation sim, Dictionary<string, object?>? parameters) =>
        ScriptedObject.Create(this, null, parent, sim, parameters);

    /// <summary>
    /// Makes the template. The definitions from here up to the root take part in it, and then the simulation: they may change the parameters
    /// first, and the template itself at the end.
    /// </summary>
    public virtual void Initialize(
        GeneratedScriptedObject? parent, ProtoScriptedObject proto_, Dictionary<string, object?>? parameters, IScriptInspectable? outer)
    {
        if (proto_ is null) throw new ArgumentNullException("proto_ == null: " + GeneratedParentPath);
        (Proto, Parent, Root, _protoID) = (proto_, parent, parent?.Root ?? this, proto_.ProtoID);
        if (Root == this) ChooseRand(parameters, outer);
        else (Potential, Rand) = (Root.Potential, Root.Rand);
        _initScope = outer.ScriptGetOrDefault<string>("value_scope");
        Context context = GetContext(outer);
        var modifier = outer.ScriptGetOrDefault<IGenerationModifier>(GENERATION_MODIFIER);

        InitParams = ModifyParams(parameters, context, modifier).CopyOrNull().Merge(proto_.Params, context) ?? [];
        // Scripts on the way may have asked for the parameters, when there were none yet.
        _scriptParams = null;
        Simulation.SanitizeParams(InitParams, true);
        Children = new BindableList<GeneratedScriptedObject>();
        if (proto_.GeneratedValues is not null) (_values = new() { WaitsForReaders = Potential }).Initialize(proto_.GeneratedValues, context);
        parent?.AddChild(this);
        Generate(context);

        string name = "generated_" + ScriptName;
        Modify(context, "modify_" + name, new() { [name] = this }, modifier);
        Root.Register(this);
        modifier?.ModifyScriptedObjectGeneration(context, "modify_generated_root", new Dictionary<string, object?>
        {
            ["generated_root"] = this, ["root"] = this, [name] = this, [ScriptName] = this,
        });
    }

    public virtual void AddChild(GeneratedScriptedObject child)
    {
        (Children ??= new()).Add(child);
        (child.Parent, child.Root) = (this, Root);
    }

    public virtual void RemoveChild(GeneratedScriptedObject child) => Children?.Remove(child);

    /// <summary>Called on the root for each template of its tree.</summary>
    public virtual void Register(GeneratedScriptedObject generated)
    {
    }

    public virtual void Generate(IScriptInspectable? context) => Proto?.GenerateEffects?.Execute(context);

    /// <summary>Ends the making of the whole tree.</summary>
    public virtual void FinalizeGeneration()
    {
        _initScope = null;
        _scriptParams = null;
        foreach (GeneratedScriptedObject child in Children ?? []) child.FinalizeGeneration();
    }

    public virtual void ModifyScriptedObjectGeneration(
        IScriptInspectable? context, string effectName, Dictionary<string, object?>? parameters)
    {
        for (GeneratedScriptedObject? node = this; node is not null; node = node.Parent)
            node.Proto?.NamedEffects.GetOrDefault(effectName)?.Execute(context, parameters);
    }

    public void Remove() => Parent?.RemoveChild(this);

    /// <summary>At once, whatever the time.</summary>
    public void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? delay) => Remove();

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, key, out result) || ((object?)Values).ScriptTryGet(key, out result);

    public override void PreObjectSerialize() => Simulation.SanitizeParams(InitParams, true);

    /// <summary>Without its definition a template can still be read. Objects can't be made of it.</summary>
    public override void PostObjectDeserialize()
    {
        Proto = ProtoIDResolver.Resolver?.GetOrDefaultProtoByID(_protoID) as ProtoScriptedObject;
        Children ??= new();
        _isReadingValues = Proto?.GeneratedValues is not null;
        if (Proto is not null && !_isReadingValues) _values = null;
    }

    public override string ToString() => $"({GetType().Name}){Proto?.Name}";

    /// <summary>A tree that only shows what could be made has no generator.</summary>
    private void ChooseRand(Dictionary<string, object?>? parameters, IScriptInspectable? context)
    {
        Potential = parameters.GetOrDefaultAs<bool>("potential");
        parameters?.Remove("potential");
        if (Potential) return;
        Rand = parameters.GetOrDefaultAs<CV.Core.Random>("rand") ?? context.ScriptGetOrDefault<CV.Core.Random>("rand");
        parameters?.Remove("rand");
    }

    /// <summary>Built once, within that of the parent.</summary>
    private Context GetContext(IScriptInspectable? context)
    {
        if (_context is not null) return _context;
        _context = Context.Create(Parent?.GetContext(context) ?? context);
        foreach (string name in new[] { "this", "generated", "generated_" + ScriptName, ScriptName }) _context.Set(name, this);
        return _context.Set("context_name", ToString());
    }

    private Dictionary<string, object?>? ModifyParams(
        Dictionary<string, object?>? parameters, IScriptInspectable? context, IGenerationModifier? modifier)
    {
        var modified = new DictionaryValue(parameters.CopyOrNull() ?? [], _initScope);
        var changes = new Changes();
        modified.OnChange.Add(changes, static it => it.Any = true);
        Modify(context, $"modify_{ScriptName}_params", new()
        {
            ["proto_" + ScriptName] = Proto, [ScriptName + "_params"] = parameters, ["modified_params"] = modified,
        }, modifier);
        return changes.Any ? (Dictionary<string, object?>)modified.Get() : parameters;
    }

    private void Modify(IScriptInspectable? context, string effect, Dictionary<string, object?> parameters, IGenerationModifier? modifier)
    {
        ModifyScriptedObjectGeneration(context, effect, parameters);
        modifier?.ModifyScriptedObjectGeneration(context, effect, parameters);
    }

    private sealed class Changes
    {
        public bool Any;
    }
}

/// <summary>Takes part when templates are made.</summary>
public interface IGenerationModifier
{
    void ModifyScriptedObjectGeneration(IScriptInspectable? context, string effectName, Dictionary<string, object?>? parameters);
}
