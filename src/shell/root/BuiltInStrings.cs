/*
 * Holds the messages and button labels that error dialogs, login and connection alerts use, as
 * fields that a table named Stored lists by name. The constructor walks that table and puts a
 * placeholder made from the member's name into nearly every field. LoadTexts asks for the string
 * table, and its callback has the current Instance swap the placeholders that are left for keys
 * into that table. Texts set by the program before then are kept, because they no longer equal
 * their placeholder. Forget goes back to the start: the table is unloaded and a new Instance holds
 * placeholders until LoadTexts is called again.
 */
using CV.Core;

namespace CV.Praxel;

/// <summary>The program's own texts, which it needs before any content is loaded. Until then each text is its own name.</summary>
public class BuiltInStrings : StoredObject
{
    /// <summary>
    /// Static and not listed in Stored, so neither the placeholders nor the loaded texts touch it.
    /// </summary>
    public static readonly LocalizedString EMPTY_STRING = LocalizedString.Empty;

    /// <summary>
    /// LoadTexts and Forget must name the same table, or the loaded one would stay behind.
    /// </summary>
    private const string Table = "localization/program";

    /// <summary>
    /// A new field also needs an entry in Stored under its own name. Without one both loops pass it
    /// by and it stays null. The name is part of the key in the string table as well, so renaming
    /// an entry changes which text is looked up.
    /// </summary>
    public LocalizedString? TAP_TO_PLAY, APP_NAME, ERROR, ERROR_CODE, SOMETHING_BAD_HAPPENED, CONNECT_FAILED, UNSUPPORTED_VERSION,
        VERSION_OUTDATED_MSG, GO_TO_STORE, MAX_PLAYERS_REACHED, SERVICE_UNAVAILABLE_TITLE, SERVICE_UNAVAILABLE_MSG, BUTTON_OK,
        BUTTON_CANCEL, BUTTON_TRY_AGAIN, BUTTON_CONTINUE, BUTTON_USE_LOCAL, BUTTON_USE_SYNCED, BUTTON_YES, BUTTON_NO, CONNECTING,
        PROTODATA_VERSION_OUTDATED_MSG, UNABLE_TO_DOWNLOAD_CONTENT, DISK_FULL_MESSAGE, FEEDBACK_SUBJECT, FEEDBACK_DEFAULT_MESSAGE,
        AUTHENTICATION_FAILED, DOWNLOAD_PROMPT_TITLE, DOWNLOAD_PROMPT_MESSAGE_1, DOWNLOAD_PROMPT_MESSAGE_2, DOWNLOAD_STATUS_MESSAGE,
        DOWNLOAD_PROTODATA_STATUS_MESSAGE, GAMESTATE_ALREADY_EXISTS, GAMESTATE_SYNC_CONFIRM, GAMESTATE_CONTINUE_CONFIRM, UNPACKING_ASSETS,
        PROCESSING_ASSETS, LOADING, LOADING_POSTLOGIN, LOADING_PRELOADING, LOADING_INITIAL, LOADING_LOCALPROTODATA, LOADING_LOGIN,
        LOADING_FINISHED, PRESS_OK_TO_RELOAD, TEMP_DOWNLOAD_ERROR;

    // The names are in the order in which they are written: "_" comes before letters.
    public static readonly StoredMembers<BuiltInStrings> Stored = new()
    {
        { "APP_NAME", strings => ref strings.APP_NAME },
        { "AUTHENTICATION_FAILED", strings => ref strings.AUTHENTICATION_FAILED },
        { "BUTTON_CANCEL", strings => ref strings.BUTTON_CANCEL },
        { "BUTTON_CONTINUE", strings => ref strings.BUTTON_CONTINUE },
        { "BUTTON_NO", strings => ref strings.BUTTON_NO },
        { "BUTTON_OK", strings => ref strings.BUTTON_OK },
        { "BUTTON_TRY_AGAIN", strings => ref strings.BUTTON_TRY_AGAIN },
        { "BUTTON_USE_LOCAL", strings => ref strings.BUTTON_USE_LOCAL },
        { "BUTTON_USE_SYNCED", strings => ref strings.BUTTON_USE_SYNCED },
        { "BUTTON_YES", strings => ref strings.BUTTON_YES },
        { "CONNECT_FAILED", strings => ref strings.CONNECT_FAILED },
        { "CONNECTING", strings => ref strings.CONNECTING },
        { "DISK_FULL_MESSAGE", strings => ref strings.DISK_FULL_MESSAGE },
        { "DOWNLOAD_PROMPT_MESSAGE_1", strings => ref strings.DOWNLOAD_PROMPT_MESSAGE_1 },
        { "DOWNLOAD_PROMPT_MESSAGE_2", strings => ref strings.DOWNLOAD_PROMPT_MESSAGE_2 },
        { "DOWNLOAD_PROMPT_TITLE", strings => ref strings.DOWNLOAD_PROMPT_TITLE },
        { "DOWNLOAD_PROTODATA_STATUS_MESSAGE", strings => ref strings.DOWNLOAD_PROTODATA_STATUS_MESSAGE },
        { "DOWNLOAD_STATUS_MESSAGE", strings => ref strings.DOWNLOAD_STATUS_MESSAGE },
        { "ERROR", strings => ref strings.ERROR },
        { "ERROR_CODE", strings => ref strings.ERROR_CODE },
        { "FEEDBACK_DEFAULT_MESSAGE", strings => ref strings.FEEDBACK_DEFAULT_MESSAGE },
        { "FEEDBACK_SUBJECT", strings => ref strings.FEEDBACK_SUBJECT },
        { "GAMESTATE_ALREADY_EXISTS", strings => ref strings.GAMESTATE_ALREADY_EXISTS },
        { "GAMESTATE_CONTINUE_CONFIRM", strings => ref strings.GAMESTATE_CONTINUE_CONFIRM },
        { "GAMESTATE_SYNC_CONFIRM", strings => ref strings.GAMESTATE_SYNC_CONFIRM },
        { "GO_TO_STORE", strings => ref strings.GO_TO_STORE },
        { "LOADING", strings => ref strings.LOADING },
        { "LOADING_FINISHED", strings => ref strings.LOADING_FINISHED },
        { "LOADING_INITIAL", strings => ref strings.LOADING_INITIAL },
        { "LOADING_LOCALPROTODATA", strings => ref strings.LOADING_LOCALPROTODATA },
        { "LOADING_LOGIN", strings => ref strings.LOADING_LOGIN },
        { "LOADING_POSTLOGIN", strings => ref strings.LOADING_POSTLOGIN },
        { "LOADING_PRELOADING", strings => ref strings.LOADING_PRELOADING },
        { "MAX_PLAYERS_REACHED", strings => ref strings.MAX_PLAYERS_REACHED },
        { "PRESS_OK_TO_RELOAD", strings => ref strings.PRESS_OK_TO_RELOAD },
        { "PROCESSING_ASSETS", strings => ref strings.PROCESSING_ASSETS },
        { "PROTODATA_VERSION_OUTDATED_MSG", strings => ref strings.PROTODATA_VERSION_OUTDATED_MSG },
        { "SERVICE_UNAVAILABLE_MSG", strings => ref strings.SERVICE_UNAVAILABLE_MSG },
        { "SERVICE_UNAVAILABLE_TITLE", strings => ref strings.SERVICE_UNAVAILABLE_TITLE },
        { "SOMETHING_BAD_HAPPENED", strings => ref strings.SOMETHING_BAD_HAPPENED },
        { "TAP_TO_PLAY", strings => ref strings.TAP_TO_PLAY },
        { "TEMP_DOWNLOAD_ERROR", strings => ref strings.TEMP_DOWNLOAD_ERROR },
        { "UNABLE_TO_DOWNLOAD_CONTENT", strings => ref strings.UNABLE_TO_DOWNLOAD_CONTENT },
        { "UNPACKING_ASSETS", strings => ref strings.UNPACKING_ASSETS },
        { "UNSUPPORTED_VERSION", strings => ref strings.UNSUPPORTED_VERSION },
        { "VERSION_OUTDATED_MSG", strings => ref strings.VERSION_OUTDATED_MSG },
    };

    /// <summary>
    /// A new object never starts with the real texts, even when the string table is loaded already.
    /// Only TakeTexts, which runs on the Instance of that moment, brings them in.
    /// </summary>
    public BuiltInStrings() => FillUninitializedStrings();

    /// <summary>The program may replace single texts, or all.</summary>
    public static BuiltInStrings Instance { get => field ??= new BuiltInStrings(); set; }

    /// <summary>
    /// Hands the base class the same table that both loops here walk, so what is stored and what is
    /// filled can't drift apart.
    /// </summary>
    protected override StoredMembers Members => Stored;

    /// <summary>Loads the program's own string table, for the texts that nobody has replaced.</summary>
    public static void LoadTexts() => StringTableManager.Instance.LoadStringTable(Table, static () => Instance.TakeTexts(), static () => { });

    /// <summary>
    /// Texts that the program had replaced are lost too, since the whole object is exchanged. Code
    /// that kept a reference to the former Instance goes on seeing its old fields.
    /// </summary>
    internal static void Forget()
    {
        StringTableManager.Instance.UnloadStringTable(Table);
        Instance = new BuiltInStrings();
    }

    private void TakeTexts()
    {
        foreach (StoredMember member in Stored)
        {
            // Compares the texts, as the placeholder is made anew here and needn't be the same
            // object. A null member gives null, which doesn't match, so a feedback text that
            // nobody has set stays null.
            bool isPlaceholder = member.Get(this)?.ToString() == LocalizedString.Invalid(member.Name).ToString();
            if (isPlaceholder) member.Set(this, new LocalizedString($"program_{member.Name.ToLowerInvariant()}"));
        }
    }

    /// <summary>
    /// Runs in the constructor, before anyone can have set a text, so nothing is overwritten.
    /// </summary>
    private void FillUninitializedStrings()
    {
        foreach (StoredMember member in Stored)
        {
            // The two feedback texts start as null instead of as their names, so their readers
            // have to expect null. The comparison is by name and relies on the entries in Stored
            // being spelled like the fields.
            if (member.Name is not (nameof(FEEDBACK_SUBJECT) or nameof(FEEDBACK_DEFAULT_MESSAGE)))
                member.Set(this, LocalizedString.Invalid(member.Name));
        }
    }
}
