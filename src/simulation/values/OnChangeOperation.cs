using CV.Core;

namespace CV.Ivra;

/// <summary>Announces a change when a lifetime ends.</summary>
public class OnChangeOperation : StrictStoredObject, ICallbackOperation
{
    private IBindable? _bindable;

    public static readonly StoredMembers<OnChangeOperation> Stored = new()
    {
        { "bindable", operation => ref operation._bindable },
    };

    public OnChangeOperation()
    {
    }

    public OnChangeOperation(IBindable? bindable) => _bindable = bindable;

    protected override StoredMembers Members => Stored;

    public void Execute() => _bindable?.OnChange?.Invoke();

    public bool IsValid() => true;
}
