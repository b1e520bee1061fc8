using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.SaveState;
using CV.Ivra;
using CV.Ivra.Editor;
using CV.Ivra.Minigames;
using CV.Praxel;
using CV.Spine;
using CVOrmelle.SDKInt._AppsFlyer.IO;

/// <summary>
/// Every type that stored data may hold: what is not listed here can't be saved. A type is listed with the folder it lives in. Adding
/// one is safe; renaming or moving a listed type, or renaming a value of a listed enumeration, breaks saves and stories.
/// </summary>
public sealed class SerializableTypes : CVSerializableTypeRegistry
{
    public static SerializableTypes Instance { get; } = new();

    private SerializableTypes()
    {
        RegisterPlainTypes();
        RegisterFoundation();
        RegisterScript();
        RegisterProtos();
        RegisterValues();
        RegisterSimulation();
        RegisterEffects();
        RegisterShell();
        RegisterHub();
    }

    private void RegisterPlainTypes()
    {
        RegisterObjectType<bool>();
        RegisterObjectType<bool?>();
        RegisterObjectType<short>();
        RegisterObjectType<int>();
        RegisterObjectType<int?>();
        Register<string>();
        Register<System.Type>();

        RegisterArrayType<string>();
        RegisterListType<string>();
        RegisterDictionaryType<object, object>();
        RegisterDictionaryType<long, object>();
        RegisterDictionaryType<string, object>();
        RegisterDictionaryType<string, string>();
        RegisterDictionaryType<string, short>();
        RegisterDictionaryType<string, int>();
    }

    private void RegisterFoundation()
    {
        // numbers
        RegisterObjectType<FixedPointNumber>();
        RegisterObjectType<FixedPointNumber?>();
        RegisterDictionaryType<string, FixedPointNumber>();
        // A seed of zero isn't stored, so that is what the generator starts with.
        Register(typeof(Random), static () => new Random(0));

        // geometry
        RegisterObjectType<FVector2>();
        RegisterObjectType<FVector3>();
        RegisterObjectType<FRectangle>();
        RegisterObjectType<CVColor>();

        // observables
        Register<ICallbackOperation>();
        RegisterListType<ICallbackOperation>();
        RegisterObjectType<SerializableCallbackToken>();
        RegisterObjectType<CVLinkedList<string>>();
        CVLinkedList<string>.RegisterTypes(this);

        // events
        Register<IEventHandler>();
        Register<IEventScope>();
        RegisterObjectType<EventDispatcher>();
        EventDispatcher.RegisterEventDispatcherTypes(this);

        // tags
        RegisterObjectType<TagCollection>();
        RegisterObjectType<TagTest>();
        RegisterDictionaryType<string, TagCollection>();

        // localization
        RegisterObjectType<LocalizedString>();
        RegisterDictionaryType<string, LocalizedString>();
    }

    private void RegisterScript()
    {
        // expressions
        Register<IEvaluatable>();
        RegisterDictionaryType<string, IEvaluatable>();
        Register<Expression>();
        RegisterArrayType<Expression>();
        RegisterListType<Expression>();
        RegisterDictionaryType<Expression, Expression>();
        RegisterDictionaryType<string, Expression>();
        RegisterObjectType<ArrayExpression>();
        RegisterObjectType<FunctionExpression>();
        RegisterObjectType<KeyValueExpression>();
        RegisterObjectType<LambdaExpression>();
        RegisterObjectType<LiteralExpression>();
        RegisterObjectType<LocalizedStringExpression>();
        RegisterObjectType<MapExpression>();
        RegisterObjectType<OptionalExpression>();
        RegisterObjectType<PropertyExpression>();
        RegisterObjectType<StringExpression>();

        // operators
        RegisterObjectType<ScriptMath.Range>();

        // access
        Register<IScriptInspectable>();
    }

    private void RegisterProtos()
    {
        // protos
        Register<ProtoBase>();
        RegisterListType<ProtoBase>();
        RegisterDictionaryType<string, ProtoBase>();
        Register<IProtoIdentifiable>();
        RegisterDictionaryType<int, IProtoIdentifiable>();
        RegisterObjectType<ProtoNamed>();
        RegisterObjectType<ProtoIdentifiable>();
        RegisterObjectType<SerializableProtoReference>();
        RegisterObjectType<GameProtoData>();
        RegisterObjectType<ProtoMap>();
        RegisterObjectType<ProtoList>();
        RegisterObjectType<ListMerge>();
        RegisterObjectType<ProtoParams>();
        RegisterObjectType<ProtoParameterInfo>();
        RegisterDictionaryType<string, ProtoParameterInfo>();

        // protos: effects
        RegisterObjectType<ProtoEffect>();
        RegisterDictionaryType<string, ProtoEffect>();
        RegisterObjectType<ProtoEffectHandlers>();
        RegisterObjectType<ProtoEffectHandler>();
        RegisterListType<ProtoEffectHandler>();
        RegisterDictionaryType<string, ProtoEffectHandler>();
        RegisterObjectType<ProtoLogicGraph>();
        RegisterDictionaryType<int, ProtoLogicGraph>();
        RegisterObjectType<ProtoLogicGraph.Connection>();
        RegisterDictionaryType<string, ProtoLogicGraph.Connection>();
        RegisterObjectType<ProtoLogicElement>();
        RegisterListType<ProtoLogicElement>();
        RegisterDictionaryType<string, ProtoLogicElement>();
        RegisterObjectType<ProtoLogicNode>();
        RegisterListType<ProtoLogicNode>();

        // protos: simulation
        RegisterObjectType<ProtoSimulation>();
        RegisterObjectType<ProtoSimObject>();
        RegisterObjectType<ProtoScriptedObject>();
        RegisterObjectType<ProtoSimAction>();
        RegisterDictionaryType<string, ProtoSimAction>();
        RegisterObjectType<ProtoSimActionHandlers>();
        RegisterObjectType<ProtoSimActionHandler>();
        RegisterListType<ProtoSimActionHandler>();
        RegisterDictionaryType<string, ProtoSimActionHandler>();
        RegisterObjectType<ProtoSimCommand>();
        RegisterDictionaryType<string, ProtoSimCommand>();
        RegisterObjectType<ProtoMultiSimCommand>();
        RegisterObjectType<ProtoUXSimulation>();

        // protos: presentation
        RegisterObjectType<ProtoUX>();
        RegisterObjectType<ProtoPreloads>();
        RegisterObjectType<ProtoDialog>();
        RegisterObjectType<ProtoPopup>();
        RegisterObjectType<ProtoExclusivePopup>();
        RegisterObjectType<ProtoModel>();
        RegisterObjectType<ProtoAttachment>();
        RegisterDictionaryType<string, ProtoAttachment>();
        RegisterObjectType<ProtoColorSet>();
        RegisterListType<ProtoColorSet>();
        RegisterDictionaryType<string, List<ProtoColorSet>>();
        RegisterObjectType<ProtoOptionalMeshSet>();
        RegisterListType<ProtoOptionalMeshSet>();
        RegisterObjectType<ProtoAnimSet>();
        RegisterDictionaryType<string, ProtoAnimSet>();
        RegisterObjectType<ProtoAnimInfo>();
        RegisterDictionaryType<string, ProtoAnimInfo>();
        RegisterObjectType<ProtoOffset>();
        RegisterDictionaryType<string, ProtoOffset>();
        RegisterObjectType<ProtoCameraTransform>();
        RegisterObjectType<ProtoLight>();
        RegisterDictionaryType<string, ProtoLight>();
        RegisterObjectType<ProtoUXVfx>();
        RegisterObjectType<ProtoUIBinding>();
        RegisterListType<ProtoUIBinding>();
        RegisterObjectType<ProtoUIBindingList>();
        RegisterListType<ProtoUIBindingList>();
        RegisterObjectType<ProtoPrefabBinding>();
        RegisterObjectType<ProtoPrefabBindingList>();

        // protos: editor
        Register<ProtoVisualElement>();
        RegisterObjectType<ProtoBox>();
        RegisterObjectType<ProtoFoldout>();
        RegisterObjectType<ProtoHelpBox>();
        RegisterObjectType<ProtoPanel>();
        RegisterObjectType<ProtoScrollView>();
        RegisterObjectType<ProtoToolbar>();
        RegisterObjectType<ProtoColorField>();
        RegisterObjectType<ProtoFloatField>();
        RegisterObjectType<ProtoIntField>();
        RegisterObjectType<ProtoLongField>();
        RegisterObjectType<ProtoMinMaxSlider>();
        RegisterObjectType<ProtoObjectField>();
        RegisterObjectType<ProtoPopupField>();
        RegisterObjectType<ProtoSlider>();
        RegisterObjectType<ProtoSliderInt>();
        RegisterObjectType<ProtoTextField>();
        RegisterObjectType<ProtoVector2Field>();
        RegisterObjectType<ProtoVector3Field>();
        RegisterObjectType<ProtoButton>();
        RegisterObjectType<ProtoIconButton>();
        RegisterObjectType<ProtoInputPort>();
        RegisterObjectType<ProtoLabel>();
        RegisterObjectType<ProtoOutputPort>();
        RegisterObjectType<ProtoPopupButton>();
        RegisterObjectType<ProtoPopupIconButton>();
        RegisterObjectType<ProtoPopupWindow>();
        RegisterObjectType<ProtoRadioGrid>();
        RegisterObjectType<ProtoRadioGroup>();
        RegisterObjectType<ProtoToggle>();
        RegisterObjectType<ProtoNodeEditor>();
        RegisterObjectType<AddUIElementEffect>();

        // execution
        Register<IExecutable>();
        RegisterListType<IExecutable>();
        RegisterListType<List<IExecutable>>();
        Register<Effect>();
        RegisterListType<Effect>();
        RegisterDictionaryType<string, Effect>();
        RegisterDictionaryType<string, List<Effect>>();
        RegisterObjectType<ExecuteEffect>();
        RegisterObjectType<ModifyEffect>();
        RegisterObjectType<RemoveModifierEffect>();
        RegisterObjectType<ExpressionMap>();
        RegisterListType<ExpressionMap>();
        RegisterDictionaryType<string, ExpressionMap>();

        // rules
        RegisterObjectType<Requirement>();
        RegisterListType<Requirement>();
        RegisterDictionaryType<string, Requirement>();
        RegisterObjectType<Requirement.Op>();
        RegisterObjectType<Cost>();
        RegisterListType<Cost>();

        // rules: tables
        RegisterObjectType<ProtoRandomItem>();
        RegisterListType<ProtoRandomItem>();
        RegisterDictionaryType<string, ProtoRandomItem>();
        RegisterObjectType<ProtoRandomTable>();
        RegisterDictionaryType<string, ProtoRandomTable>();

        // rules: karma
        RegisterObjectType<ProtoKarmaSystem>();
        RegisterObjectType<KarmaDatastore>();
        KarmaDatastore.RegisterTypes(this);

        // rules: minigames
        Register<Dice>();
        Register<Dice.Die>();
        RegisterListType<Dice.Die>();
        Register<Card>();
        RegisterObjectType<Chess>();
        RegisterObjectType<Chess.Location>();
        Register<Chess.Board>();
        RegisterDictionaryType<Chess.Location, ChessPiece>();
        Register<ChessPiece>();
        RegisterObjectType<Bishop>();
        RegisterObjectType<King>();
        RegisterObjectType<Knight>();
        RegisterObjectType<Pawn>();
        RegisterObjectType<Queen>();
        RegisterObjectType<Rook>();
    }

    private void RegisterValues()
    {
        // values
        RegisterObjectType<VarValue>();
        RegisterObjectType<ValueModifier>();
        RegisterObjectType<ValueModifier.Ops>();
        RegisterObjectType<ModifierList>();
        ModifierList.RegisterTypes(this);

        // collections
        RegisterObjectType<ValueCollection>();
        ValueCollection.RegisterTypes(this);
        RegisterObjectType<ProtoValueCollection>();
        RegisterDictionaryType<int, ProtoValueCollection>();
        RegisterObjectType<ProtoValueCollectionsByID>();
        ProtoValueCollectionsByID.RegisterTypes(this);
        RegisterObjectType<ProtoSharedObject>();

        // collections: definitions
        Register<IProtoValue>();
        RegisterDictionaryType<string, IProtoValue>();
        RegisterObjectType<ProtoValue>();
        RegisterObjectType<ProtoValue.AdminInfo>();
        RegisterObjectType<ProtoVarValue>();
        RegisterObjectType<ProtoIntValue>();
        RegisterObjectType<ProtoFixValue>();
        RegisterObjectType<ProtoBoolValue>();
        RegisterObjectType<ProtoVec2Value>();
        RegisterObjectType<ProtoVec3Value>();
        RegisterObjectType<ProtoModifiedLong>();
        RegisterObjectType<ProtoModifiedFixedPointNumber>();
        RegisterObjectType<ProtoRegen>();
        RegisterObjectType<ProtoInterval>();
        RegisterObjectType<ProtoMirroredValue>();
        RegisterObjectType<Corvane.Kelvar.ProtoAnimParamValue>();

        // collections: contents
        RegisterObjectType<ProtoListValue>();
        RegisterObjectType<ProtoDictionaryValue>();
        RegisterObjectType<ProtoFunc>();
        RegisterDictionaryType<string, ProtoFunc>();
        RegisterObjectType<ProtoFilterValue>();
        RegisterObjectType<ProtoTagsValue>();
        RegisterObjectType<ProtoBitfieldSet>();
        ProtoBitfieldSet.RegisterTypes(this);
        Register<BitfieldSet>();

        // rules
        RegisterObjectType<InvokableKey>();
        RegisterObjectType<Regen.Command>();
    }

    private void RegisterSimulation()
    {
        // sim
        RegisterObjectType<Simulation>();
        Simulation.RegisterTypes(this);
        RegisterObjectType<SimRand>();
        RegisterObjectType<SimCommand>();
        SimCommand.RegisterSimCommandTypes(this);
        RegisterObjectType<SimObject>();
        RegisterDictionaryType<int, SimObject>();
        RegisterObjectType<CVLinkedList<SimObject>>();
        CVLinkedList<SimObject>.RegisterTypes(this);

        // objects
        RegisterObjectType<ScriptedObject>();
        RegisterObjectType<ScriptedSim>();
        RegisterObjectType<GeneratedScriptedObject>();
        RegisterObjectType<BindableList<GeneratedScriptedObject>>();
        RegisterObjectType<QueuedActionCommand>();
        RegisterObjectType<BindableList<QueuedActionCommand>>();

        // execution
        RegisterObjectType<LogicGraphTask>();
    }

    private void RegisterEffects()
    {
        // effects: flow
        RegisterObjectType<SerialEffect>();
        RegisterObjectType<ParallelEffect>();
        RegisterObjectType<AsyncEffect>();
        RegisterObjectType<ImmediateEffect>();
        RegisterObjectType<InvokeEffect>();
        RegisterObjectType<WaitEffect>();
        RegisterObjectType<CancelTaskEffect>();
        RegisterObjectType<CancelAllTasksEffect>();
        RegisterObjectType<IfEffect>();
        RegisterObjectType<IfEffect.Branch>();
        RegisterListType<IfEffect.Branch>();
        RegisterObjectType<IfDefEffect>();
        RegisterObjectType<SwitchEffect>();
        RegisterObjectType<SwitchEffect.Case>();
        RegisterListType<SwitchEffect.Case>();
        RegisterObjectType<ForEachEffect>();
        RegisterObjectType<WhileEffect>();
        RegisterObjectType<WithEffect>();

        // effects: calls
        RegisterObjectType<CustomEffect>();
        RegisterObjectType<EventEffect>();
        RegisterObjectType<LogEffect>();
        RegisterObjectType<LogEffect.LogType>();
        RegisterObjectType<ThrowEffect>();
        RegisterObjectType<BindEffect>();
        RegisterObjectType<UnbindEffect>();
        RegisterObjectType<LoadValuesEffect>();

        // effects: commands
        Register<UserCommand>();
        UserCommand.RegisterUserCommandTypes(this);
        Register<ActionCommand>();
        RegisterObjectType<NamedCommand>();
        RegisterObjectType<AnonymousActionCommand>();
        RegisterObjectType<ProtoAnonymousSimCommand>();
        RegisterDictionaryType<int, ProtoAnonymousSimCommand>();
        Register<DevContextCommand>();
        RegisterObjectType<EffectCommand>();
        RegisterObjectType<ExpressionCommand>();
        ExpressionCommand.RegisterExpressionCommandTypes(this);
        RegisterObjectType<SimCommandEffect>();
        RegisterObjectType<SimActionEffect>();
        RegisterObjectType<PerformActionEffect>();
        RegisterObjectType<QueueSimActionEffect>();

        // effects: spawning
        RegisterObjectType<SpawnEffect>();
        RegisterObjectType<GenerateEffect>();
        RegisterObjectType<CloneEffect>();
        RegisterObjectType<SpawnUXEffect>();
        RegisterObjectType<SpawnUXSimEffect>();
        RegisterObjectType<SpawnPrefabEffect>();
        RegisterObjectType<AttachEffect>();
        RegisterObjectType<DetachEffect>();
        RegisterObjectType<RemoveEffect>();

        // effects: motion
        RegisterObjectType<SequenceEffect>();
        RegisterObjectType<AnimationEffect>();
        RegisterObjectType<TweenEffect>();
        RegisterObjectType<NavigateEffect>();
        RegisterObjectType<UpdateBoxCollliderEffect>();
        RegisterObjectType<PlaySpineAnimation>();

        // effects: sound
        RegisterObjectType<PlaySoundEffect>();
        RegisterObjectType<StopSoundEffect>();
        RegisterObjectType<PlayMusicEffect>();
        RegisterObjectType<StopMusicEffect>();
        RegisterObjectType<PlayAmbientEffect>();
        RegisterObjectType<StopAmbientEffect>();
        RegisterObjectType<SetAudioSwitchEffect>();
        RegisterObjectType<SetAudioGameSyncEffect>();

        // effects: fx
        RegisterObjectType<StartFXEffect>();
        RegisterObjectType<StopFXEffect>();

        // effects: requests
        Register<RequestEffect>();
        RegisterObjectType<FetchDataEffect>();
        RegisterObjectType<UserRequestEffect>();
        RegisterObjectType<UserRequestType>();
        RegisterObjectType<ServerActionEffect>();
        RegisterObjectType<ModerateTextEffect>();
        RegisterObjectType<ProtoSharedValueOperation>();
        RegisterDictionaryType<int, ProtoSharedValueOperation>();
        RegisterObjectType<ModifySharedValuesEffect>();
        RegisterObjectType<RefreshSharedValuesEffect>();

        // effects: device
        RegisterObjectType<ScheduleNotificationEffect>();
        RegisterObjectType<CancelNotificationEffect>();
        RegisterObjectType<ShowWaitingNotificationPromptEffect>();
        RegisterObjectType<ProtoNotification>();
        RegisterObjectType<ProtoNotificationSettings>();
        RegisterObjectType<ProtoNotificationPrompt>();
        RegisterObjectType<OpenUrlEffect>();
        RegisterObjectType<MemoryStatEffect>();
        RegisterObjectType<Corvane.Kelvar.PlayTapticsEffect>();
        RegisterObjectType<CV.Tolliver.OnTouchInputEffect>();
        RegisterObjectType<ProtoExperiment>();

        // effects: dialogs
        RegisterObjectType<BaseDialogStackEffect>();
        RegisterObjectType<GotoDialogEffect>();
        RegisterObjectType<PushDialogEffect>();
        RegisterObjectType<PopDialogEffect>();
        RegisterObjectType<ShowDialogEffect>();
        RegisterObjectType<HideDialogEffect>();
        RegisterObjectType<ClickEffect>();
        RegisterObjectType<OnClickEffect>();
        RegisterObjectType<NextScreenEffect>();
        RegisterObjectType<PreviousScreenEffect>();
        RegisterObjectType<ShowTitleDialogEffect>();
        RegisterObjectType<ToasterEffect>();
        RegisterObjectType<AddPointerEffect>();
        RegisterObjectType<RemovePointerEffect>();
        RegisterObjectType<RemoveAllPointersEffect>();
        RegisterObjectType<AddArrowEffect>();
        RegisterObjectType<RemoveArrowEffect>();
        RegisterObjectType<FlashAbilityButtonEffect>();
        RegisterObjectType<BeginLoadingScreenEffect>();
        RegisterObjectType<EndLoadingScreenEffect>();
        RegisterObjectType<ForceCloseLoadingScreenEffect>();

        // effects: telemetry
        RegisterObjectType<TelemetryEffect>();
        RegisterObjectType<SetTelemetryParamsEffect>();
    }

    private void RegisterShell()
    {
        // root
        RegisterObjectType<BuiltInStrings>();
    }

    private void RegisterHub()
    {
        // attribution
        RegisterObjectType<CVAppsFlyerValueObject>();
        RegisterObjectType<CVAppsFlyerConsecutiveDaysPlayed>();

        // players
        RegisterObjectType<Player>();

        // saves
        RegisterObjectType<ContentHubSummaries>();
        RegisterObjectType<ContentHubSeriesSummary>();
        RegisterDictionaryType<string, ContentHubSeriesSummary>();
        RegisterObjectType<ContentHubSeasonSummary>();
        RegisterDictionaryType<string, ContentHubSeasonSummary>();
        RegisterObjectType<ContentHubEpisodeSummary>();
        RegisterDictionaryType<string, ContentHubEpisodeSummary>();
        RegisterObjectType<ContentProjectState>();
        RegisterObjectType<ContentProjectSeriesState>();
        RegisterDictionaryType<string, ContentProjectSeriesState>();
        RegisterObjectType<ContentProjectSeasonState>();
        RegisterDictionaryType<string, ContentProjectSeasonState>();
        RegisterObjectType<ContentProjectEpisodeState>();
        RegisterDictionaryType<string, ContentProjectEpisodeState>();
    }
}
