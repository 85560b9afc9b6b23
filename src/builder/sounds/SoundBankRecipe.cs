/*
 * Turns the XML of a sound bank into the bytes of a finished bank. Build renders the sounds and
 * music in parallel, collects them by name, and only then reads the events, because an event is
 * checked against the names of the rendered clips. Try wraps both kinds of work and turns a
 * FormatException or ArgumentException into a call of report, so that one faulty element does not
 * hide mistakes in its neighbours.
 */
using System.Globalization;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Renders the sounds of a SoundBank file, checks its events, and writes both as a bank.</summary>
internal static class SoundBankRecipe
{
    /// <param name="bank">The recipes and events.</param>
    /// <param name="report">Called for each mistake, with its line. The bank is of no use then.</param>
    internal static byte[] Build(XElement bank, Action<int, string> report)
    {
        var clips = new Dictionary<string, SoundClip>();
        var recipes = bank.Elements().Where(e => e.Name.LocalName is "Sound" or "Music").ToArray();
        var rendered = new SoundClip?[recipes.Length];
        // Render number i writes only rendered[i], so the array needs no lock and keeps the order
        // of the file, whichever render ends first.
        Parallel.ForEach(Packer.OneByOne(Enumerable.Range(0, recipes.Length)), i => rendered[i] = Render(recipes[i], report));
        // Events that play a faulty sound would seem to have a mistake, too.
        if (!Array.TrueForAll(rendered, static clip => clip.Exists()))
            return [];
        foreach (var (recipe, clip) in recipes.Zip(rendered))
        {
            // The first sound of a name stays in clips, a later one is only reported.
            if (clip.Exists() && !clips.TryAdd(clip.Name, clip))
                report(XmlFile.LineOf(recipe), $"there are two sounds named \"{clip.Name}\"");
        }
        var events = new List<SoundEventData>();
        // Takes whatever is not a sound, not just Event, so that a misspelt element is reported
        // instead of skipped.
        foreach (var element in bank.Elements().Where(e => e.Name.LocalName is not ("Sound" or "Music")))
        {
            if (element.Name.LocalName != "Event")
                report(XmlFile.LineOf(element), $"a SoundBank holds Sound, Music and Event, not {element.Name.LocalName}");
            else if (Try(element, report, () => Event(element, clips)) is { } data)
                events.Add(data);
        }
        // Also reached after a duplicate name or a faulty event, which is then left out. So
        // callers must go by the reports, not by whether bytes came back.
        return SoundBank.Encode(events, clips.Values);
    }

    /// <summary>The paths of all events in a bank.</summary>
    internal static IEnumerable<string> EventPaths(XElement bank) => bank.Elements("Event").Select(e => (string?)e.Attribute("path") ?? "");

    private static SoundClip? Render(XElement recipe, Action<int, string> report) => Try(recipe, report, () => SoundRecipe.Render(recipe));

    private static T? Try<T>(XElement element, Action<int, string> report, Func<T> work) where T : class
    {
        try
        {
            return work();
        }
        catch (Exception exception) when (exception is FormatException or ArgumentException)
        {
            // Renders can fail on several threads at once, and the lock lets them report one at a
            // time.
            lock (report)
                report(exception is RecipeException mistake ? mistake.Line : XmlFile.LineOf(element), exception.Message);
            return null;
        }
    }

    private static SoundEventData Event(XElement element, Dictionary<string, SoundClip> clips)
    {
        var data = new SoundEventData
        {
            Path = element.Text("path") ?? "",
            Group = element.Text("group") ?? "group:/SFX",
            Loops = element.Flag("loop"),
            Volume = element.Number("volume", 1),
        };
        if (!data.Path.StartsWith("event:/", StringComparison.Ordinal))
            throw new FormatException($"an event's path begins with event:/, this one is \"{data.Path}\"");
        if (element.Text("pick") is { } pick && !Enum.TryParse(pick, out data.Pick))
            throw new FormatException($"pick is one of {string.Join(", ", Enum.GetNames<SoundPick>())}");
        data.Sounds.AddRange((element.Text("sounds") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries));
        // Find gives null if all names are known. With sounds="drop walk" and only drop in the
        // bank, it gives "walk". An event without sounds fails here, too.
        if (data.Sounds.Count == 0 || data.Sounds.Find(sound => !clips.ContainsKey(sound)) is { } missing && missing.Length > 0)
            throw new FormatException($"the event {data.Path} names a sound that this bank does not have: \"{string.Join(' ', data.Sounds)}\"");
        // The pattern does not match null, so without the attribute the event keeps its defaults
        // and Is3D is not set here.
        if (Pair("space") is var (near, far))
            (data.Is3D, data.Near, data.Far) = (true, near, far);
        if (Pair("pitch") is var (from, to))
            (data.PitchFrom, data.PitchTo) = (from, to);
        if (Pair("fade") is var (fadeIn, fadeOut))
            (data.FadeIn, data.FadeOut) = (fadeIn, fadeOut);
        foreach (var parameter in element.Elements("Parameter"))
        {
            data.Parameters.Add(new SoundParameterData
            {
                Name = parameter.Text("name") ?? throw new FormatException("a parameter needs a name"),
                Default = parameter.Number("default", 0),
                SeekSpeed = parameter.Number("seek", 0),
                Volume = SoundRecipe.CurveOf(parameter, "volume"),
                Pitch = SoundRecipe.CurveOf(parameter, "pitch"),
                Choice = SoundRecipe.CurveOf(parameter, "choice"),
            });
        }
        // Stays behind the reads above: a new attribute has to be read before this call.
        RecipeAttributes.RejectUnread(element);
        return data;

        (float, float)? Pair(string name)
        {
            if (element.Text(name) is not { } text)
                return null;
            // Exactly one space may part the numbers: "2 30" gives (2, 30), but a second space
            // makes three parts and throws.
            string[] parts = text.Split(' ');
            if (parts.Length == 2 && float.TryParse(parts[0], CultureInfo.InvariantCulture, out float a)
                && float.TryParse(parts[1], CultureInfo.InvariantCulture, out float b))
                return (a, b);
            throw new FormatException($"{name} takes two numbers, not \"{text}\"");
        }
    }
}
