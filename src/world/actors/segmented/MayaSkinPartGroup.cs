/*
 * Keeps an authored list of skin parts as one group.
 */
namespace CV.MayaSkinData;

public sealed class MayaSkinPartGroup : MayaDataGroup
{
    public MayaSkinPart[] parts = [];
}
