using CV.Core;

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
}
