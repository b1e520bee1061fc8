using System;
using System.Collections.Generic;
using System.Numerics;
using Corvane.Kelvar;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Ivra;
using Stage;
using Stage.Animation;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>A shown object with a body in the scene, which follows its values.</summary>
public partial class ScriptableUXObject : UXObject, FXEffect.Handler, IGrounded
{
    private static readonly PerEngine<Dictionary<SceneObject, ScriptableUXObject>> _gameObjects = new(static () => []);

    internal static readonly ScriptMembers<ScriptableUXObject> BodyMembers = AddMotion(AddPlace(new ScriptMembers<ScriptableUXObject>(UXMembers)))
        .Value("game_object", shown => shown.GameObject)
        .Value("active", shown => shown.Active)
        .Value("attachments", shown => shown.Attachments)
        .Value("lights", shown => shown.Lights)
        .Value("bones", shown => shown.Bones)
        .Value("started", shown => shown.Started);

    private readonly List<Action> _onStart = [];
    private ModelLoads? _loads;
    private BoneInspector? _bones;

    /// <summary>The model that the body serves again when this object is gone.</summary>
    private string? _pool;

    /// <summary>Whether the body's root has the scale of the model. Else a part below it has.</summary>
    private bool _carriesScale = true;

    private Dictionary<string, ScriptableUXLight> _ownLights = [];
    private DateTime _lastUpdate;

    /// <summary>An object without a body.</summary>
    public ScriptableUXObject()
    {
    }

    public ScriptableUXObject(
        UXManager? manager, UXObject? parent, ProtoUX? proto, ScriptedObject? scriptedObject, Dictionary<string, object?>? parameters)
        : base(manager, parent, ResolveProto(proto, scriptedObject), scriptedObject, parameters)
    {
    }

    /// <summary>The bodies of all living objects.</summary>
    public static Dictionary<SceneObject, ScriptableUXObject> GameObjectToScriptableUXObjectMap => _gameObjects.Current;

    /// <summary>Runs once, when the object has started; at once where it has already. One that never starts ends the wait when it goes.</summary>
    public event Action OnStart
    {
        add
        {
            if (Started || Destroyed) value();
            else _onStart.Add(value);
        }
        remove => _onStart.Remove(value);
    }

    /// <summary>The body. Null while it is loading.</summary>
    public SceneObject? GameObject { get; protected set; }

    /// <summary>The part of the body that its clips move.</summary>
    public SceneObject? Model { get; protected set; }

    public bool Started { get; set; }

    /// <summary>Whether the object is shown.</summary>
    public VarValue<bool> Active { get; } = new(true, "UX");

    /// <summary>The things that hang on the body, by name.</summary>
    public Dictionary<string, SceneObject> Attachments { get; } = [];

    public Dictionary<string, ScriptableUXLight> Lights { get; protected set; } = [];

    /// <summary>The body can go alone, with what it hangs on.</summary>
    bool IGrounded.Holds => GameObject is not { IsAlive: false };

    protected override ScriptMembers Members => BodyMembers;

    /// <summary>A part that isn't loaded yet is none: what scripts take for it now, they would keep.</summary>
    private BoneInspector Bones => _bones ??= new BoneInspector(() => Started ? GameObject : null, Proto?.Model?.Bones);

    public static new ScriptableUXObject Create(
        UXManager? manager, UXObject? parent, ProtoUX? proto, ScriptedObject? scriptedObject, Dictionary<string, object?>? parameters)
    {
        var created = new ScriptableUXObject(manager, parent, proto, scriptedObject, parameters);
        created.InitializeOrDestroy();
        return created;
    }

    /// <summary>The definition that counts. One without a model is an error, before anything is made.</summary>
    public static ProtoUX ResolveProto(ProtoUX? own, ScriptedObject? scriptedObject)
    {
        ProtoUX proto = own ?? scriptedObject?.ProtoScripted?.UX ?? throw new InvalidOperationException("Unable to Resolve ProtoUX");
        return proto.Model is null ? throw new InvalidOperationException("Proto.Model = null") : proto;
    }

    /// <summary>The object whose body this is, or stands above it. Null where there is none.</summary>
    public static ScriptableUXObject? FromGameObject(SceneObject? gameObject)
    {
        for (Transform? at = gameObject is { IsAlive: true } ? gameObject.Transform : null; at is not null; at = at.Parent)
        {
            if (_gameObjects.Current.TryGetValue(at.SceneObject, out ScriptableUXObject? shown)) return shown;
        }
        return null;
    }

    /// <summary>Called once, before the body is seen.</summary>
    public virtual void Start()
    {
        if (Started || Destroyed || GameObject is not { } body) return;
        ProtoModel? model = Proto?.Model;
        _materials = new ModelMaterials(body);
        using Pool<List<IMaterialOwner>>.Returner _ = ListPool<IMaterialOwner>.Use(out List<IMaterialOwner> owners);
        body.GetAllBelow(owners, includeInactive: true);
        foreach (IMaterialOwner owner in owners) _materials.Add(owner.OwnedMaterials);
        Tint.Set(CVColor.white);
        HomeTint.Set(CVColor.white);
        if (!string.IsNullOrEmpty(model?.Texture)) body.GetBelow<ReplaceTexture>()?.SetTexture(model.Texture);

        Time?.OnChange.Add(this, _updateTimeRate);
        Active.OnChange.Add(this, _updateActive);
        Tint.OnChange.Add(this, _updateTint);
        Layer.OnChange.Add(this, _updateLayer);
        UpdateLayer();
        UpdateActive();

        float scale = (float)(model?.Scale ?? FixedPointNumber.One);
        if (_clips?.Player.SceneObject is { } moved && moved != body)
        {
            moved.Transform.LocalScale = new(scale);
            _carriesScale = false;
        }
        Link.Connect(body.Transform, _carriesScale ? scale : 1);
        _clips?.Start();
        FXHandler = new FXEffectHandler(this);
        AddLights(body);
        Started = true;
        if (_visibleFromStart is { } visible) Visible = visible;
        Manager.Teardown.Run(() =>
        {
            EndWait();
            Manager.Publish(new NamedEvent("start"), this);
        });
    }

    /// <summary>Called in each frame while the body is active.</summary>
    public virtual void Update()
    {
        if (Destroyed) return;
        Link.Pull();
        DateTime now = Manager.Now;
        Link.Move(Velocity, (now - _lastUpdate).ToFixedPointNumber());
        _lastUpdate = now;
        if (_refit != Refit.None) RefitCollider(_refit);
    }

    public virtual void LateUpdate()
    {
    }

    protected override void Initialize()
    {
        base.Initialize();
        // The create effect can have removed it.
        if (Destroyed) return;
        Context.Set("flyoff_handler", this).Set("fx_handler", this).Set("remove_ux_handler", this)
            .Set("time_provider", Time).SetGetter("now", () => Time!.Now);
        _lastUpdate = Manager.Now;

        ProtoModel model = Proto!.Model!;
        if (Params.Remove("prefab_object", out object? given) && given.UnwrapGettable() is SceneObject { IsAlive: true } template)
        {
            MakeBody(template);
            FindClips();
            ListenToAnimations();
            Appear();
            return;
        }

        if (model.Pool && !string.IsNullOrEmpty(model.Prefab))
        {
            _pool = model.Prefab;
            if (BodyPool.Current.TryTake(_pool, out PooledBody body))
            {
                Revive(body);
                return;
            }
        }
        _loads = new ModelLoads(model) { WhenBodyFound = TakeBody, WhenComplete = CompleteBody };
        _loads.Begin();
    }

    /// <summary>Each object has a clock, so that scripts can slow it down.</summary>
    protected override void InitializeTaskManagement(bool manage, bool index)
    {
        base.InitializeTaskManagement(manage, index);
        if (Time is not null) return;
        Time = new ScaledTimeProvider(Context.ScriptGetOrDefault<ITimeProvider>("time_provider") ?? Manager);
        Context.Set("time_provider", Time);
    }

    protected override void OnDestroy()
    {
        Teardown teardown = Manager.Teardown;
        teardown.Step(base.OnDestroy);
        teardown.Step(EndWait);
        teardown.Step(() =>
        {
            Link.Disconnect();
            Active.OnChange.Remove(this, _updateActive);
        });
        teardown.Step(ReleaseBody);
        teardown.Step(() => FXHandler?.StopFX(null, true));
        teardown.Step(ReleaseSet);
    }

    private void EndWait()
    {
        Action[] waiting = [.. _onStart];
        _onStart.Clear();
        foreach (Action handler in waiting) Manager.Teardown.Step(handler);
    }

    /// <summary>All that was asked for is there, or couldn't be loaded.</summary>
    private void CompleteBody()
    {
        ProtoModel model = Proto!.Model!;
        MakeBody(_loads!.Template(model.Prefab));
        InitializeSoundHandler();
        try
        {
            new ModelBuilder(this, GameObject!, model, _loads).Build();
        }
        finally
        {
            // A part that fails mustn't hide the others.
            _loads.ForgetTemplates();
            FindClips();
            ListenToAnimations();
            Appear();
        }
    }

    /// <summary>Gives the object a body. Without a template, scripts still have an object to work with.</summary>
    private void MakeBody(SceneObject? template)
    {
        if (GameObject is not null) return;
        if (template is null) _pool = null;
        (Vector3 position, Quaternion rotation) = (Position.Get().ToVector3(), Stage.Rotation.FromEuler(Rotation.Get().ToVector3()));
        TakeBody(Manager.MakeAtHome(() =>
        {
            if (template is not null) return template.Copy(position, rotation, _pool is null ? null : BodyPool.Current.Holder);
            var missing = new SceneObject($"{Proto!.Name} (Missing Prefab)");
            (missing.Transform.Position, missing.Transform.Rotation) = (position, rotation);
            return missing;
        }));
    }

    private void TakeBody(SceneObject body)
    {
        // Two scenes can have a root of the same name.
        if (GameObject is not null) return;
        GameObject = body;
        GameObjectToScriptableUXObjectMap[body] = this;
        body.SetActive(false);
    }

    private void Revive(PooledBody body)
    {
        _carriesScale = body.CarriesScale;
        TakeBody(body.Object);
        (body.Object.Transform.Position, body.Object.Transform.EulerAngles) = (Position.Get().ToVector3(), Rotation.Get().ToVector3());
        OnEngineEventComponent relay = body.Object.GetEventDispatcher();
        relay.Handler = this;
        ListenToAnimations();
        if (!relay.Started)
        {
            Appear();
            return;
        }
        // Nothing in a scene starts twice.
        body.Object.SetActive(true);
        Start();
    }

    private void FindClips()
    {
        SceneObject body = GameObject!;
        body.GetEventDispatcher().Handler = this;
        if (body.GetBelow<ClipPlayer>(includeInactive: true) is { } player)
        {
            player.Culling = CullingMode.AlwaysAnimate;
            _clips = new ModelClips(player, Proto?.Model, UpdateTimeRate);
        }
        Model = _clips?.Player.SceneObject ?? body.GetBelow<Renderer>(includeInactive: true)?.SceneObject;
    }

    /// <summary>
    /// Makes the body active at the beginning of a frame, so that it starts before it is drawn. During an update it would start in the next
    /// frame, but be drawn in this one: at the origin, and in no pose.
    /// </summary>
    private void Appear()
    {
        SceneObject body = GameObject!;
        MainThread.Post(() =>
        {
            if (!Destroyed) body.SetActive(true);
        });
    }

    private void AddLights(SceneObject body)
    {
        if (Proto?.Lights is not { Count: > 0 } lights) return;
        _ownLights = lights.CreateScriptLights(Context, body)!;
        foreach ((string name, ScriptableUXLight light) in _ownLights) Lights[name] = light;
    }

    /// <summary>
    /// Takes the bodies of other objects out of a part that goes, or rests until another object gets it. The simulation still has them.
    /// </summary>
    private void TakeOffOthers(Transform part)
    {
        if (GameObjectToScriptableUXObjectMap.ContainsKey(part.SceneObject))
        {
            Manager.BringHome(part.SceneObject);
            return;
        }
        for (int i = part.Children.Count - 1; i >= 0; i--) TakeOffOthers(part.Children[i]);
    }

    private void ReleaseSet()
    {
        foreach (Scene scene in _loads?.Scenes ?? [])
        {
            for (int i = scene.Tops.Count - 1; i >= 0; i--) TakeOffOthers(scene.Tops[i]);
        }
        _loads?.Release();
    }

    private void ReleaseBody()
    {
        foreach (SceneObject attached in Attachments.Values)
        {
            if (attached.Get<ObjectTracker>() is not null) attached.Destroy();
        }
        if (GameObject is not { } body) return;
        GameObjectToScriptableUXObjectMap.Remove(body);
        TakeOffOthers(body.Transform);
        body.GetBelow<CVRagdoll>(includeInactive: true)?.Rest();
        if (_pool is null)
        {
            body.Destroy();
        }
        else
        {
            if (body.Get<OnEngineEventComponent>() is { } relay) relay.Handler = null;
            _materials?.Tint(Colour.White);
            foreach ((Renderer renderer, bool isEnabled) in _firstEnabled) renderer.Enabled = isEnabled;
            if (_firstCollider is not null) RefitCollider(Refit.Restore);
            // The next object makes its own.
            foreach (ScriptableUXLight light in _ownLights.Values) light.Light?.SceneObject.DestroyNow();
            BodyPool.Current.Give(_pool, new PooledBody(body, _carriesScale));
        }
        (GameObject, Model, _clips, _materials, _pool) = (null, null, null, null, null);
    }
}
