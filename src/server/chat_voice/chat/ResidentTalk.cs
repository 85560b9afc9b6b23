using System.Globalization;
using System.Numerics;
using System.Text.Json;
using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>Lets residents answer players who talk to them, in the player's language. What they say is in "talk.json".</summary>
[ServerPart]
internal sealed class ResidentTalk : IDisposable
{
    /// <summary>Metres within which residents hear a player. Alone in a room, a player is heard from further away.</summary>
    private const float HearingDistance = 7, HearingDistanceWhenAlone = 40;

    private static readonly TimeSpan _step = TimeSpan.FromSeconds(0.25);
    private static readonly TimeSpan _shortestPause = TimeSpan.FromSeconds(1.2);
    private static readonly TimeSpan _pausePerLetter = TimeSpan.FromMilliseconds(12);
    private static readonly CompareInfo _compare = CultureInfo.InvariantCulture.CompareInfo;

    /// <summary>The level with the lighthouse and the old stones, of which some answers speak.</summary>
    private const string Island = LevelDefDefines.CITYULMORA;

    /// <summary>Answers to a message that holds one of some words. A topic without words fits every message.</summary>
    /// <param name="Hear">The words.</param>
    /// <param name="Say">The answers in each language.</param>
    /// <param name="Elsewhere">The answers to players who aren't on the island, if those differ.</param>
    private sealed record Topic(string[] Hear, Dictionary<string, string[]> Say, Dictionary<string, string[]>? Elsewhere = null);

    private sealed record PlannedAnswer(long Time, Action Say);

    private static readonly Topic[] _topics = ReadTopics();

    private readonly Turns _turns;
    private readonly People _people;
    private readonly TimeProvider _time;
    private readonly Ticker _ticker;
    private readonly List<PlannedAnswer> _planned = [];

    /// <summary>The last answer of each resident, who doesn't repeat it at once.</summary>
    private readonly Dictionary<string, string> _lastAnswers = [];

    public ResidentTalk(Turns turns, People people, TimeProvider time, ILogger<ResidentTalk> log)
    {
        (_turns, _people, _time) = (turns, people, time);
        _ticker = new Ticker(turns, time, log, _step, SayPlanned);
    }

    private static Topic[] ReadTopics()
    {
        using var text = typeof(ResidentTalk).Assembly.GetManifestResourceStream("talk.json")!;
        return JsonSerializer.Deserialize<Topic[]>(text, JsonSerializerOptions.Web)!;
    }

    /// <summary>A player has written something in a room. The resident whom they mean answers.</summary>
    /// <param name="say">Gets the resident's id and answer, in a later turn.</param>
    public void Hear(Player player, string text, Action<string, string> say)
    {
        if (player is not { IsReady: true, Room: { } room } || FindAddressed(player, room, text) is not { } resident)
            return;
        resident.Heed(player);
        Answer(player, text, resident.Uuid, answer => say(resident.Uuid, answer));
    }

    /// <summary>The resident whose name is in the text, or else the nearest one, unless another player is nearer.</summary>
    private static Resident? FindAddressed(Player player, Room room, string text)
    {
        Resident? nearest = null;
        float least = room.Players.Count > 1 ? HearingDistance : HearingDistanceWhenAlone;
        foreach (var resident in room.Residents)
        {
            float distance = Vector3.Distance(resident.Place.Position, player.Place.Position);
            if (distance < HearingDistanceWhenAlone && HasWord(text, resident.Name))
                return resident;
            if (distance < least)
                (nearest, least) = (resident, distance);
        }
        bool isPlayerNearer =
            room.Players.Any(other => other != player && other.IsReady && Vector3.Distance(other.Place.Position, player.Place.Position) < least);
        return isPlayerNearer ? null : nearest;
    }

    private static bool HasWord(string text, string word)
    {
        for (int from = 0; from < text.Length; from++)
        {
            int at = _compare.IndexOf(text, word, from, CompareOptions.IgnoreCase | CompareOptions.IgnoreNonSpace);
            if (at < 0)
                return false;
            if ((at == 0 || !char.IsLetter(text[at - 1])) && (at + word.Length >= text.Length || !char.IsLetter(text[at + word.Length])))
                return true;
            from = at;
        }
        return false;
    }

    /// <param name="say">Gets the resident's answer, in a later turn.</param>
    public void Answer(Player player, string text, string resident, Action<string> say)
    {
        var topic = Array.Find(_topics, topic => topic.Hear.Length == 0 || topic.Hear.Any(word => HasWord(text, word)));
        if (topic is null)
            return;
        var answers = player.Room?.LevelDefId == Island ? topic.Say : topic.Elsewhere ?? topic.Say;
        string[] lines = answers.GetValueOrDefault(player.Language) ?? answers["en"];
        string line = lines[RandomNumbers.Shared.Next(lines.Length)];
        if (line == _lastAnswers.GetValueOrDefault(resident))
            line = lines[(Array.IndexOf(lines, line) + 1) % lines.Length];
        _lastAnswers[resident] = line;
        string answer = line.Replace("{player}", player.Name).Replace("{me}", _people.NameOf(resident));
        var pause = _shortestPause + answer.Length * _pausePerLetter;
        _planned.Add(new PlannedAnswer(_time.GetTimestamp() + (long)(pause.TotalSeconds * _time.TimestampFrequency), () => say(answer)));
    }

    private void SayPlanned()
    {
        long now = _time.GetTimestamp();
        var due = _planned.FindAll(answer => answer.Time <= now);
        _planned.RemoveAll(answer => answer.Time <= now);
        _turns.ForEach(due, static answer => answer.Say(), static _ => "A resident's answer");
    }

    public void Dispose() => _ticker.Dispose();
}
