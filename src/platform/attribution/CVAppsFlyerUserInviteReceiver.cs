/*
 * Writes a generated invite link, or the error in its place, as a debug line, which throws while
 * no live attribution object exists.
 */
using Stage;
using static CVOrmelle.SDKInt._AppsFlyer.CVAppsFlyerReferenceMixins;

namespace CVOrmelle.SDKInt._AppsFlyer;

public class CVAppsFlyerUserInviteReceiver : ScriptBehaviour
{
    public void onInviteLinkGenerated(string link) => WriteDebugLine("onInviteLinkGenerated", link);

    public void onInviteLinkGeneratedFailure(string error) => WriteDebugLine("onInviteLinkGeneratedFailure", error);

    /// <summary>The store opens by itself.</summary>
    public void onOpenStoreLinkGenerated(string link)
    {
    }
}
