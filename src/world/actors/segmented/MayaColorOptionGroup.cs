/*
 * Holds colours that an actor lists under "group/option" keys.
 */
namespace CV.MayaSkinData;

public sealed class MayaColorOptionGroup : MayaDataGroup
{
    /// <summary>
    /// Of equal names, the first counts.
    /// </summary>
    public MayaColorOption[] options = [];
}
