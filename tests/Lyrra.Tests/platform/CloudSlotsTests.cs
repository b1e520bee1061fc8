using System;
using System.Collections.Generic;
using System.Reflection;
using System.Threading.Tasks;
using CV.Core.SaveService;
using CV.Hub.Core.DataProviders.CVOrmelle;
using Xunit;
using static Ormelle.OrmelleCloudSave;

namespace Lyrra.Tests.Serialization;

public class CloudSlotsTests
{
    [Theory]
    [InlineData(0, true, "Success", "here", null)]
    [InlineData(1, true, "Slot Conflict", "there", "SlotConflict")]
    [InlineData(1003, false, "Network Error", "here", "ErrorNetwork")]
    [InlineData(2000, false, "Error beyond the known results", "here", "2000")]
    public async Task The_cloud_s_status_is_passed_on_and_reported(int status, bool success, string message, string timestamp, string? reported)
    {
        List<string> events = [];
        var conflict = new ConflictResolution(null, new SlotInfo([2], "there"));
        var cloud = Cloud.With(new ReadSlotResult((CloudSaveStatus)status, "unused", new SlotInfo([1], "here"), conflict));
        var slots = new OrmelleSaveServiceImplementation(() => cloud, (name, scope, data) => events.Add($"{name} {scope} {string.Join(' ', data)}"));

        SaveServiceReadResult read = await slots.Read("player");
        Assert.Equal((success, (StatusCode)status, message, timestamp), (read.success, read.status, read.message, read.remoteServerSyncTimestamp));
        Assert.Equal([1], read.result!);
        if (reported is null) Assert.Empty(events);
        else Assert.Equal([$"ormelle_cloud_service_failure Corvane ormelle_save_slot_id player ormelle_cloud_save_status {reported}"], events);
    }

    /// <summary>Answers reads alone.</summary>
    public class Cloud : DispatchProxy
    {
        private ReadSlotResult? _answer;

        public static IOrmelleSDK With(ReadSlotResult answer)
        {
            IOrmelleSDK cloud = Create<IOrmelleSDK, Cloud>();
            ((Cloud)cloud)._answer = answer;
            return cloud;
        }

        protected override object? Invoke(MethodInfo? method, object?[]? arguments) =>
            method!.Name == nameof(IOrmelleSDK.ReadSlot) ? Task.FromResult(_answer) : throw new NotSupportedException(method.Name);
    }
}
