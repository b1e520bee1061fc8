using System.Collections.Generic;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel.Data;
using Stage.Device;

namespace CV.Praxel;

/// <summary>Opens an address in the browser, or in the program that is registered for it.</summary>
public class OpenUrlEffect : Effect
{
    public Expression? Url;

    public static new readonly StoredMembers<OpenUrlEffect> Stored = new(Effect.Stored)
    {
        { "Url", effect => ref effect.Url },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        Application.OpenLink(Url.EvaluateAs(context, ""));
    }
}

/// <summary>Tells the analytics how much memory is in use.</summary>
public class MemoryStatEffect : Effect
{
    /// <summary>Says where in the story it was measured.</summary>
    public string? Name;

    public static new readonly StoredMembers<MemoryStatEffect> Stored = new(Effect.Stored)
    {
        { "Name", effect => ref effect.Name },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        Dictionary<string, object?> data = Telemetry.RequestDictionary();
        data[TelemetryConstants.Param_Category_1] = "perf";
        data[TelemetryConstants.Param_Category_2] = "memory";
        data[TelemetryConstants.Param_Category_3] = Name;
        data[TelemetryConstants.Param_Memory_OS_Used] = CVNativeAppUtility.GetUsedOSMemory();
        data[TelemetryConstants.Param_Memory_OS_Free] = CVNativeAppUtility.GetFreeOSMemory();
        data[TelemetryConstants.Param_Mono_Heap_Used] = CVNativeAppUtility.GetMonoHeapUsedSize();
        data[TelemetryConstants.Param_Mono_Heap_Reserved] = CVNativeAppUtility.GetMonoHeapReservedSize();
        data[TelemetryConstants.Param_Physical_Footprint] = CVNativeAppUtility.GetPhysicalFootprint();
        Telemetry.Publish(TelemetryConstants.Event_Performance_Low_Memory, data, dictionaryIsPooled: true, TelemetryScope.Corvane);
    }
}
