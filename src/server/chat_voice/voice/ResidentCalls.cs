/*
 * Takes the client's part for residents in voice calls. Answer plans a reply to an invitation, and
 * GoOn sends it as CANJOIN once it is due. When the player's client sends CANJOINYES, Answer joins
 * the call and adds a Singer, whose packets Sing hands to VoiceMember.Speak on a timer of its own.
 * GoOn also takes residents out of calls in which no player is left. Sing runs outside of turns,
 * so the _singers array is replaced as a whole and never changed in place.
 */
using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>Lets residents take calls. They don't speak, they hum.</summary>
[ServerPart]
internal sealed class ResidentCalls : IDisposable
{
    private static readonly TimeSpan _step = TimeSpan.FromSeconds(0.25);
    private static readonly TimeSpan _ringing = TimeSpan.FromSeconds(1.5);
    private static readonly TimeSpan _packet = TimeSpan.FromSeconds(1) / VoiceFormat.PacketsPerSecond;

    /// <summary>A server that was busy sends at most this many packets at once, and leaves out the others.</summary>
    private const int MostPacketsAtOnce = 5;

    private sealed record PlannedAnswer(long Time, Player To, string Resident, string Channel);

    private sealed class Singer(VoiceMember member, long start)
    {
        /// <summary>
        /// Made when the first packet is due, in Sing, so encoding the tune doesn't hold up the
        /// turn that joins the call.
        /// </summary>
        private readonly Lazy<byte[]?[]> _tune = new(() => Hum.Of(member.Uuid));
        private long _next = start;
        private int _at;
        private ushort _number;

        public VoiceMember Member { get; } = member;

        public void Sing(long now, long pause)
        {
            for (int i = 0; i < MostPacketsAtOnce && _next <= now; i++)
            {
                _next += pause;
                if (_tune.Value[_at++ % _tune.Value.Length] is not { } packet)
                    continue;
                // Speak overwrites the leading 0 with the member's number. The packet's number
                // follows, low byte first: 258 becomes 2, 1. Silence moves _at on but not _number,
                // so a pause leaves no gap in the numbers.
                Member.Speak([0, (byte)_number, (byte)(_number >> 8), .. packet]);
                _number++;
            }
            // Skips what is still overdue. Twelve pauses behind, five steps of the tune are taken,
            // _next is still seven pauses back, and is moved to one pause before now.
            _next = Math.Max(_next, now - pause);
        }
    }

    private readonly Turns _turns;
    private readonly People _people;
    private readonly VoiceCalls _calls;
    private readonly TimeProvider _time;
    private readonly Ticker _ticker;
    private readonly ITimer _beat;
    private readonly Lock _singing = new();
    private readonly List<PlannedAnswer> _planned = [];
    private volatile Singer[] _singers = [];

    public ResidentCalls(Turns turns, People people, VoiceCalls calls, TimeProvider time, ILogger<ResidentCalls> log)
    {
        (_turns, _people, _calls, _time) = (turns, people, calls, time);
        _ticker = new Ticker(turns, time, log, _step, GoOn);
        _beat = time.CreateTimer(_ => Sing(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    private long After(TimeSpan pause) => _time.GetTimestamp() + (long)(pause.TotalSeconds * _time.TimestampFrequency);

    /// <summary>A player's client has sent a resident a message about a call.</summary>
    public void Answer(Player player, string resident, TempChatMessage message)
    {
        if (message.Message == EChatMessage.INVITE)
            _planned.Add(new PlannedAnswer(After(_ringing), player, resident, message.Channel));
        else if (message.Message == EChatMessage.CANJOINYES)
        {
            var member = new VoiceMember(resident, _people.NameOf(resident)!, send: null);
            if (!_calls.Join(member, message.Channel))
                return;
            _singers = [.. _singers, new Singer(member, After(_ringing))];
            // Starts the beat, or restarts it if others hum already. Their tempo stays, as each
            // Singer keeps its own time in _next.
            _beat.Change(_packet, _packet);
            _calls.Say(player, resident, message.Channel, EChatMessage.ACCEPTED);
        }
    }

    private void GoOn()
    {
        long now = _time.GetTimestamp();
        _turns.ForEach(_planned.FindAll(answer => answer.Time <= now), answer =>
        {
            // FindAll has made a list of its own, so removing here doesn't disturb the loop.
            _planned.Remove(answer);
            _calls.Say(answer.To, answer.Resident, answer.Channel, EChatMessage.CANJOIN);
        }, static answer => $"The call of {answer.To.Name}");
        // A singer without a call is found too: the expression is null then, and null != false is
        // true.
        var alone = Array.FindAll(_singers, singer => singer.Member.Call?.Members.All(member => member.IsResident) != false);
        if (alone.Length == 0)
            return;
        foreach (var singer in alone)
            _calls.Leave(singer.Member);
        _singers = [.. _singers.Except(alone)];
        if (_singers.Length == 0)
            _beat.Change(Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Sends the next sounds. Needs no turn.</summary>
    private void Sing()
    {
        // The timer doesn't wait until the last call has ended.
        if (!_singing.TryEnter())
            return;
        try
        {
            foreach (var singer in _singers)
                singer.Sing(_time.GetTimestamp(), (long)(_packet.TotalSeconds * _time.TimestampFrequency));
        }
        finally
        {
            _singing.Exit();
        }
    }

    public void Dispose()
    {
        _ticker.Dispose();
        _beat.Dispose();
    }
}
