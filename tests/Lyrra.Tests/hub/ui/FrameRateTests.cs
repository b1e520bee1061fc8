using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Praxel;
using Lyrra.Tests.Platform;
using Stage;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Hub;

public class FrameRateTests : EngineTest
{
    private readonly FakeProvider _heard = new(TelemetryScope.Corvane);

    public FrameRateTests()
    {
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        Telemetry.AddTelemetryProvider(_heard);
        new SceneObject("tracker").Add<FPSTracker>().Initialize();
    }

    public override void Dispose()
    {
        GameManager.UX = null;
        base.Dispose();
    }

    [Fact]
    public void An_episode_tells_its_slowest_and_its_fastest_rate()
    {
        EndLoading();
        HubFlow.Instance.RequestFlowState(new Playing(), "episode");
        Engine.Run(frames: 5);
        Run(frames: 1000, seconds: 0.039);
        Assert.Empty(_heard.Events);

        EndLoading();
        EndLoading();
        Run(frames: 300, seconds: 0.039);
        Run(frames: 500, seconds: 0.0499);
        Assert.Equal(["""perf_frame_rate {"frame_rate_min":20,"frame_rate_max":25}"""], _heard.Events);
        _heard.Events.Clear();

        // Nothing is measured while the story goes at another speed than the clock.
        Run(frames: 100, seconds: 0.039);
        Time.Scale = 2;
        Run(frames: 1000, seconds: 0.039);
        Time.Scale = 1;
        _heard.Events.Clear();
        GameManager.UX!.Manager!.Publish(new HubFlowStateEnterEvent(new UnloadEpisodeFlowState()), HubEventScope.Instance);
        Run(frames: 1000, seconds: 0.039);
        Assert.Empty(_heard.Events);
    }

    private static void EndLoading() =>
        GameManager.UX!.Manager!.Publish(new HubLoadingScreenEndEvent(HubLoadingScreenKey.GameLoadingKey), HubEventScope.Instance);

    private void Run(int frames, double seconds)
    {
        for (int i = 0; i < frames; i++)
        {
            Platform.Skip(seconds - 1 / 60.0);
            Engine.Run(frames: 1);
        }
    }

    private sealed class Playing : BaseEpisodeFlowState
    {
        public override bool Initialize(object?[]? initData) => true;

        public override System.Threading.Tasks.Task Enter(IHubFlowStateAsync? prevState) => System.Threading.Tasks.Task.CompletedTask;
    }
}
