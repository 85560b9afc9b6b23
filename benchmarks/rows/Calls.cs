using System.Diagnostics;
using Microsoft.Extensions.DependencyInjection;
using Tamsel.Server;

namespace Tamsel.Benchmarks;

/// <summary>The share of one core that each speaker in a call costs: encoding, decoding and mixing.</summary>
internal sealed class SpeakerCost : Row
{
    internal override string What => "one speaker in a call";
    internal override string Against => "the time that they speak";
    internal override double Aim => 0.03;

    internal override (double Result, string Details) Measure()
    {
        var encoder = VoiceFormat.CreateEncoder();
        var speaker = new LiveSound();
        var mixer = new Mixer();
        mixer.Add(speaker);
        float[] sound = new float[VoiceFormat.SamplesPerPacket], heard = new float[VoiceFormat.PlaybackSamplesPerPacket * 2];
        byte[] packet = new byte[VoiceFormat.LongestPacket];
        int at = 0;
        ushort number = 0;
        double best = double.PositiveInfinity;
        for (int second = 0; second < 20; second++)
        {
            long start = Stopwatch.GetTimestamp();
            for (int i = 0; i < VoiceFormat.PacketsPerSecond; i++)
            {
                Voice.Speak(sound, ref at);
                speaker.Add(number++, packet[..encoder.Encode(sound, sound.Length, packet, packet.Length)]);
                mixer.Read(heard);
            }
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalSeconds);
        }
        return (best, $"{best * 1000:0.0} ms a second");
    }
}

/// <summary>
/// The seconds from a sound at one player's microphone to the same sound at another player's loudspeaker, with the real server between
/// them. The sound devices are replaced by clocks with the usual buffers.
/// </summary>
internal sealed class MouthToEar : Row
{
    private const double DeviceSeconds = 1024.0 / Mixer.SampleRate;
    private const int Words = 11;

    internal override string What => "a call, from mouth to ear";
    internal override double Aim => 0.25;

    private readonly Stopwatch _clock = Stopwatch.StartNew();

    private readonly List<VoiceLoginSession> _sessions = [];

    /// <summary>The samples that each player's recorder has read. Each has a thread of its own.</summary>
    private readonly ThreadLocal<long> _recorded = new();

    /// <summary>The time at which the current word begins, in seconds of recorded sound.</summary>
    private double _word = 1e6;

    internal override (double Result, string Details) Measure()
    {
        string folder = Directory.CreateTempSubdirectory("tamsel-call-").FullName;
        var server = LocalServer.Start(new ServerOptions { DataFolder = folder, ContentFolder = "", PasswordRounds = 1 });
        Microphone.Source = Record;
        try
        {
            string[] players = [.. new[] { SeedAccounts.Ready, SeedAccounts.Friend }.Select(email => Uuid(server, email))];
            string channel = $"{players[0]}=benchmark";
            var calls = server.Services.GetRequiredService<VoiceCalls>();
            server.Services.GetRequiredService<Turns>().Take(() => calls.TryInvite(players[0], players[1]));
            var speaker = Join(server, players[0], channel);
            var listener = Join(server, players[1], channel);
            listener.IsMuted = true;
            Until(() => listener.ChannelSessions.Values.Single().Participants.Count == 2);
            double[] delays = [.. Enumerable.Range(0, Words).Select(_ => Say()).Order()];
            speaker.Logout();
            listener.Logout();
            return (delays[Words / 2], $"{delays[0] * 1000:0} to {delays[^1] * 1000:0} ms");
        }
        finally
        {
            Microphone.Source = null;
            server.Dispose();
            Directory.Delete(folder, recursive: true);
        }
    }

    private static string Uuid(LocalServer server, string email) => server.Services.GetRequiredService<Turns>()
        .Take(() => server.Services.GetRequiredService<Accounts>().ByEmail(email)!.Uuid);

    private VoiceLoginSession Join(LocalServer server, string player, string channel)
    {
        string key = server.Services.GetRequiredService<Turns>().Take(() => server.Services.GetRequiredService<VoiceLink>().MakeKey(player));
        string Token(string call) => VoiceToken.Write(key, "benchmark", player, call, DateTimeOffset.UtcNow.AddMinutes(1));
        var session = new VoiceLoginSession(new VoiceAccountId("benchmark", player, "", player));
        _sessions.Add(session);
        var login = session.Login($"ws://{Tamsel.Protocol.ServerAddress.Host}:{server.Address.Web}{VoiceSignal.Path}", Token(""));
        Until(() => login.IsCompleted);
        var entry = session.Connect(session.GetChannelSession(new VoiceChannelId("benchmark", channel, "")), Token(channel));
        Until(() => entry.IsCompleted && entry.Result);
        return session;
    }

    private void Until(Func<bool> condition)
    {
        double end = _clock.Elapsed.TotalSeconds + 20;
        while (!condition())
        {
            if (_clock.Elapsed.TotalSeconds > end)
                throw new InvalidOperationException("the call did not begin");
            GameLoop.Frame(0.01f);
            _sessions.ForEach(session => session.Step());
            Thread.Sleep(10);
        }
    }

    /// <summary>
    /// Stands in for the microphone. Mostly silent; a test word lasts a quarter of a second. Like a real device, it delivers whole buffers.
    /// </summary>
    private int Record(Span<float> into)
    {
        long due = (long)(Math.Floor(_clock.Elapsed.TotalSeconds / DeviceSeconds) * DeviceSeconds * VoiceFormat.SampleRate);
        if (_recorded.Value == 0)
            _recorded.Value = due;
        int count = (int)Math.Clamp(due - _recorded.Value, 0, into.Length);
        long at = _recorded.Value - (long)(Volatile.Read(ref _word) * VoiceFormat.SampleRate);
        into = into[..count];
        into.Clear();
        int said = (int)Math.Max(at, 0);
        if (at + count > 0 && at < VoiceFormat.SampleRate / 4)
            Voice.Speak(into, ref said);
        _recorded.Value += count;
        return count;
    }

    /// <summary>Lets one player say a word, and plays the other player's sound until the word can be heard there.</summary>
    /// <returns>The seconds between them.</returns>
    private double Say()
    {
        double now = _clock.Elapsed.TotalSeconds, word = now + 1;
        Volatile.Write(ref _word, word);
        float[] block = new float[Mixer.BlockFrames * 2];
        for (double played = now; ; played += (double)Mixer.BlockFrames / Mixer.SampleRate)
        {
            while (_clock.Elapsed.TotalSeconds < played)
                Thread.Sleep(1);
            AudioSystem.Mixer.Read(block);
            if (played > word && block.Max() > 0.02f)
                return played + DeviceSeconds - word;
            if (played > word + 5)
                throw new InvalidOperationException("nothing was heard");
        }
    }
}

/// <summary>An artificial voice for measurements.</summary>
internal static class Voice
{
    internal static void Speak(Span<float> into, ref int at)
    {
        foreach (ref float sample in into)
        {
            double time = at++ / (double)VoiceFormat.SampleRate, wave = Math.Tau * (170 * time + Math.Sin(9 * time));
            sample = (float)(0.2 * (Math.Sin(wave) + 0.6 * Math.Sin(3 * wave) + 0.3 * Math.Sin(8 * wave)));
        }
    }
}
