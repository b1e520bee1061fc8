/*
 * Cuts one link between two bindables when executed, by asking the depender to drop the dependee;
 * without a depender it does nothing. Stored exposes both ends by name, so they can be filled in
 * after the parameterless constructor.
 */
using CV.Core;

namespace CV.Ivra;

/// <summary>Ends a dependency when a lifetime ends.</summary>
public class RemoveDependencyOperation : StrictStoredObject, ICallbackOperation
{
    private IBindable? _depender;
    private IBindable? _dependee;

    public static readonly StoredMembers<RemoveDependencyOperation> Stored = new()
    {
        { "depender", operation => ref operation._depender },
        { "dependee", operation => ref operation._dependee },
    };

    public RemoveDependencyOperation()
    {
    }

    public RemoveDependencyOperation(IBindable? depender, IBindable? dependee) => (_depender, _dependee) = (depender, dependee);

    protected override StoredMembers Members => Stored;

    public void Execute() => _depender?.RemoveDependency(_dependee);

    public bool IsValid() => true;
}
