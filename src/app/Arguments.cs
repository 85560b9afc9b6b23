using System.Globalization;

namespace Tamsel.App;

/// <summary>Reads the command line. Each call removes the words that it has read; words left at the end are unknown options.</summary>
internal sealed class Arguments(IEnumerable<string> words)
{
    private readonly List<string> _words = [.. words];

    internal bool Flag(string name) => _words.Remove(name);

    internal string? Text(string name)
    {
        int at = _words.IndexOf(name);
        if (at < 0)
            return null;
        if (at + 1 == _words.Count || _words[at + 1] is "" or ['-', '-', ..])
            throw new ArgumentException($"{name} needs a value.");
        string value = _words[at + 1];
        _words.RemoveRange(at, 2);
        return value;
    }

    /// <summary>
    /// Reads the path of a folder. A relative path begins in the folder from which ./play was called. Earlier versions looked in the project's
    /// folder instead. If they have stored a game there, that folder is used.
    /// </summary>
    /// <param name="file">The name of a file that each stored game has.</param>
    internal string? Folder(string name, string file)
    {
        if (Text(name) is not { } text)
            return null;
        string folder = Path.GetFullPath(text, Environment.GetEnvironmentVariable("TAMSEL_FOLDER") ?? Environment.CurrentDirectory);
        return !File.Exists(Path.Combine(folder, file)) && File.Exists(Path.Combine(text, file)) ? Path.GetFullPath(text) : folder;
    }

    /// <summary>Reads a size such as 1280x720.</summary>
    internal (int Width, int Height)? Size(string name)
    {
        if (Text(name) is not { } text)
            return null;
        if (text.Split('x') is [var width, var height] && int.TryParse(width, out int w) && int.TryParse(height, out int h)
            && w is >= 16 and <= 8192 && h is >= 16 and <= 8192)
            return (w, h);
        throw new ArgumentException($"{name} {text}: a size looks like 1280x720, from 16 to 8192.");
    }

    /// <summary>Reads a whole number from 1 to 10,000.</summary>
    internal int? Count(string name)
    {
        if (Text(name) is not { } text)
            return null;
        if (int.TryParse(text, out int count) && count is >= 1 and <= 10_000)
            return count;
        throw new ArgumentException($"{name} {text}: a number from 1 to 10,000 is expected.");
    }

    /// <summary>Reads a time such as 2s or 0.5.</summary>
    internal float? Seconds(string name)
    {
        if (Text(name) is not { } text)
            return null;
        if (float.TryParse(text.TrimEnd('s'), NumberStyles.Float, CultureInfo.InvariantCulture, out float seconds) && seconds is >= 0 and <= 3600)
            return seconds;
        throw new ArgumentException($"{name} {text}: a time looks like 2s or 0.5s.");
    }

    /// <summary>Reads a part of a whole, such as 1/3 for the first of three.</summary>
    internal Share? Share(string name)
    {
        if (Text(name) is not { } text)
            return null;
        if (text.Split('/') is [var number, var count] && int.TryParse(number, out int n) && int.TryParse(count, out int of) && n >= 1 && n <= of)
            return new Share(n, of);
        throw new ArgumentException($"{name} {text}: a part looks like 1/3.");
    }

    /// <summary>Takes the next word that is not an option.</summary>
    internal string? Word()
    {
        int at = _words.FindIndex(word => !word.StartsWith('-'));
        if (at < 0)
            return null;
        string word = _words[at];
        _words.RemoveAt(at);
        return word;
    }

    internal void End()
    {
        if (_words.Count > 0)
            throw new ArgumentException($"Unknown: {string.Join(' ', _words)}. --help lists what there is.");
    }
}

/// <summary>One of several equal parts; the first has number 1.</summary>
internal readonly record struct Share(int Number, int Of);
