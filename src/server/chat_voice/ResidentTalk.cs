/*
 * Picks an answer for a resident and says it after a short pause. Words spoken in a room come in
 * through Hear, which first works out which resident is meant. Private chats and prompts already
 * know the resident and call Answer directly. Answer chooses a line from the topics in "talk.json"
 * and queues it with a due time, and the ticker's callback later hands due lines to the caller's
 * delegate. So nothing is said during the call itself, and the delegate must cope with whatever
 * changed meanwhile.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;
using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>Lets residents answer whoever talks to them, in the language of the player.</summary>
[ServerPart]
internal sealed class ResidentTalk : IDisposable
{
    private const float Earshot = 7, CallingDistance = 40;
    private static readonly TimeSpan _step = TimeSpan.FromSeconds(0.25);
    private static readonly TimeSpan _shortestThought = TimeSpan.FromSeconds(1.2);
    private static readonly CompareInfo _words = CultureInfo.InvariantCulture.CompareInfo;

    /// <summary>What is said when one of these words is heard; without words, when nothing else fits.</summary>
    private sealed record Topic(string[] Hear, Dictionary<string, string[]> Say);

    private sealed record Answering(long Due, Action Say);

    private static readonly Topic[] _topics = ReadTopics();

    private readonly People _people;
    private readonly TimeProvider _time;
    private readonly Ticker _ticker;
    /// <summary>
    /// Not sorted by due time: a short answer queued later can be due before a long one.
    /// </summary>
    private readonly List<Answering> _answers = [];

    /// <summary>Nobody says the same thing twice in a row.</summary>
    private readonly Dictionary<string, string> _lastSaid = [];

    public ResidentTalk(Turns turns, People people, TimeProvider time, ILogger<ResidentTalk> log)
    {
        (_people, _time) = (people, time);
        _ticker = new Ticker(turns, time, log, _step, SayWhatIsDue);
    }

    private static Topic[] ReadTopics()
    {
        using var text = typeof(ResidentTalk).Assembly.GetManifestResourceStream("talk.json")!;
        return JsonSerializer.Deserialize<Topic[]>(text, JsonSerializerOptions.Web)!;
    }

    // --- Listening ----------------------------------------------------------------------------------------------

    /// <summary>Somebody says something in a room: whom they mean answers.</summary>
    /// <param name="say">Gets the resident's id and the words, in a later turn.</param>
    public void Hear(Player player, string text, Action<string, string> say)
    {
        if (player is not { IsReady: true, Room: { } room } || Addressed(player, room, text) is not { } resident)
            return;
        resident.Heed(player);
        Answer(player, text, resident.Uuid, answer => say(resident.Uuid, answer));
    }

    /// <summary>Who is called by name, else who stands nearest. Players who stand nearer are meant first.</summary>
    private static Resident? Addressed(Player player, Room room, string text)
    {
        Resident? nearest = null;
        // A player alone in the room is heard from farther away, since nobody else can be meant.
        float least = room.Players.Count > 1 ? Earshot : CallingDistance;
        foreach (var resident in room.Residents)
        {
            float distance = Vector3.Distance(resident.Here.Position, player.Place.Position);
            // A name beats distance: a resident called from 30 away answers even if another stands
            // 2 away, and the check for nearer players is skipped.
            if (distance < CallingDistance && Holds(text, resident.Name))
                return resident;
            if (distance < least)
                (nearest, least) = (resident, distance);
        }
        // Here "least" is the distance of the nearest resident, or still the limit if none is in
        // reach. With a resident at 5, another player at 3 keeps the resident silent, but one at 6
        // doesn't.
        return room.Players.Any(other => other != player && other.IsReady && Vector3.Distance(other.Place.Position, player.Place.Position) < least) ? null : nearest;
    }

    /// <summary>
    /// Finds the word only where no letter touches it, ignoring case and accents. For "art" in
    /// "start art", the match at 2 follows a letter, so the search goes on from 3 and succeeds at
    /// 6.
    /// </summary>
    private static bool Holds(string text, string word)
    {
        const CompareOptions alike = CompareOptions.IgnoreCase | CompareOptions.IgnoreNonSpace;
        for (int from = 0; from < text.Length; from++)
        {
            int at = _words.IndexOf(text, word, from, alike);
            if (at < 0)
                return false;
            if ((at == 0 || !char.IsLetter(text[at - 1])) && (at + word.Length >= text.Length || !char.IsLetter(text[at + word.Length])))
                return true;
            from = at;
        }
        return false;
    }

    // --- Answering ----------------------------------------------------------------------------------------------

    public void Answer(Player player, string text, string resident, Action<string> say)
    {
        // The first match wins, so a topic without words hides those after it and belongs at the
        // end.
        var topic = Array.Find(_topics, topic => topic.Hear.Length == 0 || topic.Hear.Any(word => Holds(text, word)));
        if (topic is null)
            return;
        // Every topic needs lines for "en", the fallback for languages it lacks.
        string[] lines = topic.Say.GetValueOrDefault(player.Language) ?? topic.Say["en"];
        string last = _lastSaid.GetValueOrDefault(resident, "");
        string line = lines[Random.Shared.Next(lines.Length)];
        // Moves on to the next line, from the last back to the first; a topic with a single line
        // repeats it.
        if (line == last)
            line = lines[(Array.IndexOf(lines, line) + 1) % lines.Length];
        // Keeps the line with its placeholders, so that a repetition is noticed even when the next
        // player has another name.
        _lastSaid[resident] = line;
        string answer = line.Replace("{player}", player.Name).Replace("{me}", _people.NameOf(resident));
        // An answer of 50 characters takes 1.2 + 0.6 = 1.8 seconds.
        var thought = _shortestThought + TimeSpan.FromMilliseconds(answer.Length * 12);
        _answers.Add(new Answering(_time.GetTimestamp() + (long)(thought.TotalSeconds * _time.TimestampFrequency), () => say(answer)));
    }

    private void SayWhatIsDue()
    {
        long now = _time.GetTimestamp();
        var due = _answers.FindAll(answer => answer.Due <= now);
        // Removed before anything is said, with the same "now" as above, so that both calls pick
        // the same answers and the delegates may queue new ones.
        _answers.RemoveAll(answer => answer.Due <= now);
        foreach (var answer in due)
            answer.Say();
    }

    public void Dispose() => _ticker.Dispose();
}
