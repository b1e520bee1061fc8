using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <summary>A shown object with a body in the scene, which follows its values.</summary>
public partial class ScriptableUXObject : UXObject, FXEffect.Handler
{
    private static readonly PerEngine<Dictionary<SceneObject, ScriptableUXObject>> _gameObjects = new(static () => []);

    private static readonly ScriptMembers<ScriptableUXObject> _members = AddMotion(AddPlace(new ScriptMembers<ScriptableUXObject>(UXMembers)))
        .Value("game_object", shown => shown.GameObject)
        .Value("active", shown => shown.Active)
        .Value("attachments", shown => shown.Attachments)
        .Value("lights", shown => shown.Lights)
        .Value("bones", shown => shown.Bones)
        .Value("started", shown => shown.Started);

    /// <summary>One without a body.</summary>
    public ScriptableUXObject()
    {
    }

    public ScriptableUXObject(
        UXManager? manager_, UXObject? parent_, ProtoUX? proto_, ScriptedObject? scriptedObject_, Dictionary<string, object?>? params_)
        : base(manager_, parent_, ResolveProto(proto_, scriptedObject_), scriptedObject_, params_)
    {
    }

    /// <summary>The bodies of all living objects.</summary>
    public static Dictionary<SceneObject, ScriptableUXObject> GameObjectToScriptableUXObjectMap => _gameObjects.Current;

    /// <summary>Runs once, when the object has started; at once where it has already.</summary>
    public event Action OnStart
    {
        add => throw Missing(nameof(OnStart));
        remove => throw Missing(nameof(OnStart));
    }

    /// <summary>The body. Null while it is loading.</summary>
    public SceneObject? GameObject { get; protected set; }

    /// <summary>The part of the body that its clips move.</summary>
    public SceneObject? Model { get; protected set; }

    public bool Started { get; set; }

    /// <summary>Whether the object is shown.</summary>
    public VarValue<bool> Active { get; } = new(true, "UX");

    /// <summary>What hangs on the body, by name.</summary>
    public Dictionary<string, SceneObject> Attachments { get; } = [];

    public Dictionary<string, ScriptableUXLight> Lights { get; protected set; } = [];

    protected override ScriptMembers Members => _members;

    private BoneInspector? Bones => throw Missing(nameof(Bones));

    public static new ScriptableUXObject Create(
        UXManager? manager_, UXObject? parent_, ProtoUX? proto_, ScriptedObject? scriptedObject_, Dictionary<string, object?>? params_)
    {
        var created = new ScriptableUXObject(manager_, parent_, proto_, scriptedObject_, params_);
        created.InitializeOrDestroy();
        return created;
    }

    /// <summary>The definition that counts. One without a model is an error, before anything is made.</summary>
    public static ProtoUX ResolveProto(ProtoUX? proto_, ScriptedObject? scriptedObject_)
    {
        ProtoUX proto = proto_ ?? scriptedObject_?.ProtoScripted?.UX ?? throw new InvalidOperationException("Unable to Resolve ProtoUX");
        return proto.Model is null ? throw new InvalidOperationException("Proto.Model = null") : proto;
    }

    /// <summary>The object whose body this is, or stands above it. Null where there is none.</summary>
    public static ScriptableUXObject? FromGameObject(SceneObject? gameObject_)
    {
        for (Transform? at = gameObject_ is { IsAlive: true } ? gameObject_.Transform : null; at is not null; at = at.Parent)
        {
            if (_gameObjects.Current.TryGetValue(at.SceneObject, out ScriptableUXObject? shown)) return shown;
        }
        return null;
    }

    /// <summary>Called once, before the body is seen.</summary>
    public virtual void Start() => throw Missing(nameof(Start));

    /// <summary>Called in each frame while the body is active.</summary>
    public virtual void Update() => throw Missing(nameof(Update));

    public virtual void LateUpdate()
    {
    }

    private static NotSupportedException Missing(string member) => new($"ScriptableUXObject.{member} is missing");
}
