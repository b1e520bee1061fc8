/*
 * Writes either outcome of a receipt validation as a debug line, which needs a live attribution
 * object in the scene.
 */
using Stage;
using static CVOrmelle.SDKInt._AppsFlyer.CVAppsFlyerReferenceMixins;

namespace CVOrmelle.SDKInt._AppsFlyer;

public class CVAppsFlyerValidateReceiptReceiver : ScriptBehaviour
{
    public void didFinishValidateReceipt(string result) => WriteDebugLine("didFinishValidateReceipt", result);

    public void didFinishValidateReceiptWithError(string error) => WriteDebugLine("didFinishValidateReceiptWithError", error);
}
