using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Engine;
using CV.Hub.App.FlowStates.Auth;
using CV.Hub.Core.ActionPaths;
using CV.Hub.Core.DataProviders.Config;
using CV.Hub.Core.DataProviders.Config.Models;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Praxel;
using Stage.Device;
using Stage.Drawing;

namespace CV.Hub.App.FlowStates;

using Task = System.Threading.Tasks.Task;

/// <summary>The first one: it finds out whether the program can go on at all.</summary>
public class InitFlowState : BaseDialogHubFlowState
{
    /// <summary>Seconds that the first loading screen has for itself.</summary>
    private const float LoadingPause = 0.5f;

    /// <summary>The flow doesn't wait for the server: that may take long.</summary>
    public override async Task Enter(IHubFlowStateAsync? prevState)
    {
        await base.Enter(prevState);
        Begin();
    }

    public override async Task Exit(IHubFlowStateAsync nextState)
    {
        await base.Exit(nextState);
        if (nextState is LoginFlowState) _ = HubLoadingScreenCoordinator.Instance.EndLoading(HubLoadingScreenKey.AppLoadingKey);
    }

    /// <summary>Whether this program is older than its servers allow. One that can't be compared isn't.</summary>
    public static bool UpdateRequired(ConfigDataModel? config)
    {
        if (config is null) return false;
        try
        {
            return Version.Parse(Application.Version) < Version.Parse(config.GetMinVersionRequired());
        }
        catch (Exception error) when (error is FormatException or ArgumentException or OverflowException)
        {
            HubDebug.LogError(error.ToString(), true);
            return false;
        }
    }

    private async void Begin()
    {
        ConfigDataModel? config = null;
        if (!await GetConfig()) await ErrorDisplay.ShowUntil(LyrraErrorCodes.FatalNetworkError, GetConfig);
        if (HubFlow.Instance.CurrentFlowState != this) return;
        Try(() => InitializeTelemetry(config!));
        Try(SendSystemInfoTelemetry);
        if (UpdateRequired(config))
        {
            HubDebug.LogError($"Update required from Version: {Application.Version} to {config!.GetMinVersionRequired()}", true);
            UIManager.Instance?.RequestDialog<HubForceUpdateDialog>(callback: static (dialog, _) => dialog.PreShow(dialog.Show));
            return;
        }

        HubLoadingScreenCoordinator.Instance.BeginLoading(HubLoadingScreenKey.AppLoadingKey);
        await HubAsyncUtil.Until(static () => false, LoadingPause);
        HubFlow.Instance.RequestFlowState<LoginFlowState>(typeof(PostLoginFlowState));

        async Task<bool> GetConfig()
        {
            if (!Application.IsReachable) return false;
            ActionPathManager.Instance.Initialize(HubActionPathConfig.Instance.Config, GameManager.UX?.Manager, new HubEpisodeActionPathHandler());
            var answer = new TaskCompletionSource<ConfigDataModel?>();
            ConfigProvider.Instance.GetConfig(found => answer.TrySetResult(found));
            config = await HubAsyncUtil.AwaitWithTimeout(answer.Task, HubAsyncUtil.DownloadLimit);
            return config is not null;
        }
    }

    private static void InitializeTelemetry(ConfigDataModel config)
    {
        if (GameManager.CurrentConfig.GetValue<string>("environment", null) == "dev_offline")
        {
            Telemetry.AddTelemetryProvider(new CVNullTelemetryProvider());
            return;
        }

        var studio = new CVKinesisFirehoseProvider(config);
        studio.StartSession(null);
        Telemetry.AddTelemetryProvider(studio);
        Telemetry.AddTelemetryProvider(new CVOrmelleTelemetryProvider());
        Telemetry.Publish("app_start", TelemetryScope.Corvane, "restart_flag", HubManager.HasReset);
    }

    private static void SendSystemInfoTelemetry()
    {
        GraphicsDevice? graphics = Machine.Graphics;
        string? platform = GameManager.CurrentConfig.assetPlatform;
        Dictionary<string, object?> data = Telemetry.RequestDictionary();
        data.Add("install_id", Preferences.GetText("INSTALL_ID"));
        data.Add("client_assets", $"{platform}-{GameManager.CurrentConfig.bundleVersion}");
        data.Add("used_os_memory", CVNativeAppUtility.GetUsedOSMemory());
        data.Add("free_os_memory", CVNativeAppUtility.GetFreeOSMemory());
        data.Add("used_mono_heap", CVNativeAppUtility.GetMonoHeapUsedSize());
        data.Add("reserved_mono_heap", CVNativeAppUtility.GetMonoHeapReservedSize());
        data.Add("physical_footprint", CVNativeAppUtility.GetPhysicalFootprint());
        data.Add("device_model", Machine.Model);
        data.Add("device_os", Machine.OperatingSystem);
        data.Add("device_platform", platform);
        data.Add("device_unique_id", Machine.Id);
        data.Add("graphics_device_name", graphics?.Name);
        data.Add("graphics_device_type", graphics?.Api);
        data.Add("graphics_memory_size", graphics?.MemorySize ?? 0);
        data.Add("graphics_device_version", graphics?.Version);
        data.Add("graphics_shader_level", graphics?.ShaderLevel ?? 0);
        data.Add("processor_count", Machine.ProcessorCount);
        data.Add("processor_frequency", Machine.ProcessorFrequency);
        data.Add("processor_type", Machine.ProcessorType);
        Telemetry.PublishImmediately("perf_sys_info", data, true, TelemetryScope.Corvane);
    }

    /// <summary>Runs a step that players don't see, so that its errors don't keep them out.</summary>
    private static void Try(Action step) => Stage.Guarded.Run(step);
}
