using System;
using System.Buffers;
using System.Collections.Generic;
using System.Text;
using CV.Core;

namespace CV.Stats;

/// <summary>Writes batches of events as the server reads them. The buffers stay, so that only the finished text is new.</summary>
internal sealed class StatsBody
{
    /// <summary>The values that the server sorts events by: they stand beside the rest. An event without a category gets one.</summary>
    private static readonly (string Key, byte[] Member, bool IsNeeded)[] _lifted =
    [
        ("server_sid", [.. ",\"server_sid\":"u8], false), ("_geo", [.. ",\"_geo\":"u8], false),
        ("cat_01", [.. ",\"cat_01\":"u8], true), ("cat_02", [.. ",\"cat_02\":"u8], true), ("cat_03", [.. ",\"cat_03\":"u8], true),
    ];

    private readonly ArrayBufferWriter<byte> _body = new(), _event = new();
    private readonly JsonWriter _value = new();

    /// <summary>Null where no event is left. One that JSON can't hold is left out.</summary>
    /// <param name="batch">Lose the values that the server sorts by.</param>
    /// <param name="session">Vouches for all of them.</param>
    /// <param name="report">Hears what is wrong with an event.</param>
    public string? Write(IReadOnlyList<AugmentedStatEvent> batch, StatsSession session, Action<Exception>? report = null)
    {
        _body.ResetWrittenCount();
        _body.Write("{\"stats\":["u8);
        int empty = _body.WrittenCount;
        for (int i = 0; i < batch.Count; i++)
        {
            try
            {
                WriteEvent(batch[i]);
            }
            catch (Exception error)
            {
                report?.Invoke(error);
                continue;
            }

            if (_body.WrittenCount > empty) _body.Write(","u8);
            _body.Write(_event.WrittenSpan);
        }

        if (_body.WrittenCount == empty) return null;
        WriteMember(_body, "],\"token\":"u8, session.Token);
        WriteMember(_body, ",\"sid\":"u8, session.Sid);
        _body.Write("}"u8);
        return Encoding.ASCII.GetString(_body.WrittenSpan);
    }

    private void WriteEvent(in AugmentedStatEvent stat)
    {
        _event.ResetWrittenCount();
        WriteMember(_event, "{\"stats_sid\":"u8, stat.Session.Sid);
        WriteNumber(",\"seq\":"u8, stat.StatId);
        WriteNumber(",\"ts\":"u8, stat.Timestamp);
        foreach ((string key, byte[] member, bool isNeeded) in _lifted)
        {
            if (stat.Evt.Remove(key, out object? value) || isNeeded) WriteMember(_event, member, value ?? (isNeeded ? "unspecified" : null));
        }

        _value.Clear();
        _value.Write(stat.Evt);
        _event.Write(",\"json\":\""u8);
        WriteEscaped(_value.Text);
        _event.Write("\"}"u8);
    }

    private void WriteMember(ArrayBufferWriter<byte> target, ReadOnlySpan<byte> name, object? value)
    {
        _value.Clear();
        _value.Write(value);
        target.Write(name);
        target.Write(_value.Text);
    }

    private void WriteNumber(ReadOnlySpan<byte> name, long number)
    {
        _event.Write(name);
        number.TryFormat(_event.GetSpan(20), out int length);
        _event.Advance(length);
    }

    /// <summary>A text of JSON as a text in JSON.</summary>
    private void WriteEscaped(ReadOnlySpan<byte> text)
    {
        while (text.IndexOfAny((byte)'"', (byte)'\\') is >= 0 and int i)
        {
            _event.Write(text[..i]);
            _event.Write("\\"u8);
            _event.Write(text.Slice(i, 1));
            text = text[(i + 1)..];
        }

        _event.Write(text);
    }
}
